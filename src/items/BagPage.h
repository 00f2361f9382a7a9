#pragma once
// A page of the bag, as those know it who let the player pick from it. The panel itself is bag/UIInventoryPage.

#include <functional>

#include "items/IInventoryFilter.h"
#include "ui/UIPanelBase.h"

// Who picks, and what happens with it. With a quantity comes how many the cell shows.
struct BagPick {
    FilterPtr filter;  // null accepts everything
    std::function<void(const BagEntry&)> onItemSelected = {};
    std::function<void(const BagEntry&, int)> onItemSelectedQty = {};  // instead of the one above
    std::function<void(const BagEntry&, int)> onItemHoldQty = {};      // the page stays open
    bool offersInUse = false;                                          // also what is worn or on the quick bar
};

class BagPage : public UIPanelBase {
public:
    virtual void OpenForSelectionOnly(BagPick pick) = 0;
    virtual bool IsFull() const { return false; }  // what came now wouldn't be seen
};
