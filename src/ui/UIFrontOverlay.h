#pragma once
// Raises one element above all panels: what is opened from a panel and must lie in front of it, whichever opens later.

#include "engine/Element.h"

namespace UIFrontOverlay {

constexpr int INVENTORY_PICKER = 3000, ITEM_INFO = 3100, STORAGE_SPLIT = 3200;

inline void Apply(Element* target, int sortingOrder) {
    if (!target) return;
    target->SetOrder(sortingOrder);
    target->catches = true;
}

}  // namespace UIFrontOverlay
