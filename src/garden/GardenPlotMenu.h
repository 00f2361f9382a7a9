#pragma once
// The menu of one plot, beside it: seeds for an empty one, else what can be done with the plant. A press anywhere else
// closes it.

#include "engine/Pointer.h"
#include "engine/ScrollList.h"
#include "garden/Garden.h"
#include "garden/SeedChip.h"

class GardenPlotMenu : public Box, public PressHandler {
public:
    GardenPlotMenu();

    std::function<void(int kind)> onSow;
    std::function<void(const std::string& action)> onAction;  // "care", "harvest" or "remove"

    // Opens, or shows what is new. `isBusy`: the server has not answered yet, so nothing can be pressed.
    void Show(const Garden& garden, int place, Element& plot, bool isBusy);
    void ShowStatus(const Garden& garden);  // its countdown runs
    void Close();
    int Selected() const { return IsShown() ? _selected : -1; }

    void OnCreate() override;
    void OnClick(const Touch& touch) override;

    // ---- used nowhere else

    // Where in a layer a menu lies: to the right of its plot, else to the left, and never outside.
    static Vec2 PlaceNextTo(const Rect& plot, Vec2 menu, Vec2 layer);

private:
    void ShowActions(const GardenPlotData& plot, int64_t now, bool isBusy);
    void ShowRemoval();
    void Act(const std::string& action);

    Ref<Box> _menu, _seedBox, _actionBox;
    Ref<::Text> _title, _status, _noSeed;
    Rows<SeedChip> _seeds;
    Ref<::Button> _care, _harvest, _remove;

    int _selected = -1;
    Ref<Element> _plot;
    bool _confirmRemove = false;  // it has been tapped once
};
