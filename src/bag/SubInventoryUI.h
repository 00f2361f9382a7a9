#pragma once
// The quick bar: eight cells on the HUD for what the player keeps at hand. A double tap eats, drinks or puts on; while
// a page of the bag is open it puts the thing back there.

#include "bag/UIInventoryItem.h"

class SubInventoryUI : public Component {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnLateFrame() override;

private:
    void Redraw();
    void HandleDoubleClick(const BagEntry& entry);
    static bool ReturnToPage(const BagEntry& entry);  // false while the bag is closed

    std::vector<Ref<UIInventoryItem>> _cells;
    BagEntry _selected;
    bool _isStale = false;
};
