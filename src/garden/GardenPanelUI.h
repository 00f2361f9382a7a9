#pragma once
// The clan's herb garden, open: its plots, what can be done with them, and the player's seeds. It covers the whole
// screen and closes by itself when the building is gone.
//
//     PanelDirectory::Get<GardenPanelUI>()->Show(building.id);

#include "engine/ScrollList.h"
#include "garden/Garden.h"
#include "garden/SeedChip.h"
#include "ui/UIPanelBase.h"

struct GardenResultMessage;
class GardenPlotMenu;
class GardenPlotView;
class GardenSparks;

class GardenPanelUI : public UIPanelBase {
public:
    void Show(const std::string& objectId);
    const std::string& ObjectId() const { return _objectId; }
    const Garden* Shown() const { return _hasState ? &_garden : nullptr; }

    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;
    void OnBackKey() override;

private:
    struct Gain {
        Ref<Image> icon;
        Ref<Text> text;
    };

    void OnBuild() override;
    void BuildPlots(Box& screen);
    void BuildSign(Box& screen);
    void BuildSeedBag(Box& screen);
    void BuildToast(Box& screen);

    void Begin();
    void RequestState();
    void OnState(const GardenStateMessage& state);
    void OnResult(const GardenResultMessage& result);
    void StartAnew();

    void RefreshPlots(bool isNews);
    void RefreshMenu();
    void RefreshSeedBag();

    Vec2 TopOf(int place);  // the middle of a plot's upper edge, among the plots

    void OnPlotClicked(int place);
    void Send(const std::string& action, int seed);
    void ToggleQuickWater();
    void OpenHelp();

    void Toast(const std::string& text, bool isError);
    void ShowGainToast(const GardenResultMessage& result);

    std::string _objectId;  // of the building
    Garden _garden;
    bool _hasState = false;
    int _request = 0;                  // of the open menu
    std::optional<double> _refreshAt;  // when to ask for the state again, in real time as the next three
    double _lastRefresh = 0, _nextCheck = 0, _toastUntil = 0;

    bool _quickWater = false;  // a tap on a thirsty plot waters it at once

    Ref<Text> _title, _sub, _loading, _noSeed, _toastText, _quickWaterText;
    Ref<ScrollList> _list;
    Ref<Box> _grid, _toast, _gainRow;
    Rows<Ref<GardenPlotView>> _plots;
    Ref<GardenSparks> _sparks;
    Ref<GardenPlotMenu> _menu;
    Rows<SeedChip> _seedBag;
    Rows<Gain> _gains;
    Ref<Button> _quickWaterButton;
};
