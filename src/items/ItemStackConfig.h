#pragma once
// Which things are kept in stacks, and how many of them lie in one cell. The server sends several rows of one kind; the
// bag shows their sum.

#include <string>
#include <string_view>
#include <utility>

struct PlayerItem;

class ItemStackConfig {
public:
    static bool IsStackSplittable(std::string_view itemType);
    static int GetMaxStack(std::string_view itemType);  // the largest int where there is no limit

    // How many cells a total takes, and what the one at `slotIndex` shows.
    static int SlotCount(int totalQty, int maxStack);
    static int QuantityForSlot(int totalQty, int maxStack, int slotIndex);

    // What lies in one stack has the same key: the type in lower case, and the tier where each has a stack of its own.
    using Key = std::pair<std::string, int>;
    static Key KeyOf(const PlayerItem& item);
};
