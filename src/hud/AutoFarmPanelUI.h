#pragma once
// What the auto-farm shall do: which tiles it harvests and how far away, what it sells at once, which monsters it
// hunts. The player changes a draft; the server hears of it when the farm is started or the panel closes.

#include <array>

#include "engine/ScrollList.h"
#include "protocol/Quests.h"
#include "ui/UIPanelBase.h"

class AutoFarmPanelUI : public UIPanelBase {
public:
    void OnBuild() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

private:
    struct AutoFarmOptionView {
        Ref<Toggle> toggle;
        Ref<Image> icon;
        Ref<Text> label;
    };
    using Keys = std::vector<std::string>;

    void AddTiles();
    void AddTile(size_t index);
    Rows<AutoFarmOptionView> AddOptions(Box& row, Label title, std::string name);
    void TakeConfig();
    void HandleStateChanged();
    void RebuildLists();
    void ApplyToUI();
    void OnRadiusChanged(float value);
    void OnStartClicked();
    void ShowTime();
    void ShowCentre();

    AutoFarmConfigData _draft, _taken;  // what the player wants, and what that was when the panel took it over

    int _shownSeconds = -1;
    std::optional<Vec2> _shownCentre;

    Ref<Text> _timeText, _centerLabel, _radiusLabel, _missing;
    Ref<Box> _tiles;
    std::array<Ref<Toggle>, 3> _tileToggles;
    Ref<Slider> _radiusSlider;
    Rows<AutoFarmOptionView> _sellViews, _killViews;
    Ref<Button> _startButton;
};
