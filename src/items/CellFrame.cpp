/*
 * Reduces a bag entry to one StatRarity and maps that to the sprite of its cell's ring.
 */
#include "items/CellFrame.h"

#include <algorithm>

#include "items/StoneItem.h"

std::string CellFrame(const BagEntry& entry) {
    if (!entry) return "ui/cell/empty";
    StatRarity best = StatRarity::Common;
    for (const Stat& line : entry.Item() ? entry.Item()->stats : entry.Mount()->ext_effect)
        best = std::max(best, StatRarityResolver::GetRarity(line.key, line.value));
    // A stone's tier replaces what its lines gave; ClampTier comes first because the result
    // indexes frames unchecked.
    if (entry.Item() && StoneItem::IsStone(*entry.Item()))
        best = StatRarity(StoneItem::ClampTier(entry.Item()->evolved));
    return CellFrame(best);
}

std::string CellFrame(StatRarity rarity) {
    // Indexed by StatRarity's value, so both orders must agree.
    constexpr const char* frames[] = {"ui/cell/common", "ui/cell/rare", "ui/cell/epic", "ui/cell/legend",
                                      "ui/cell/mystic"};
    return frames[size_t(rarity)];
}
