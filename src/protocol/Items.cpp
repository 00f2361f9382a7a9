/*
 * Reads owned items and evens them out: a rune's refine count moves from its stat lines into
 * countRefine, and untyped stacks get a type. ReadStacks has Read run on each row first and fills
 * in the type after it, so a type set there does not start the rune step.
 */
#include "protocol/Items.h"

#include <algorithm>

#include "engine/Numbers.h"
#include "engine/Utf8.h"

void PlayerItem::Read(const Fields& in) {
    in("id", id)("itemId", itemId)("playerId", playerId)("quantity", quantity);
    in("isEquipped", isEquipped)("isSelected", isSelected)("stats", stats)("pos", pos);
    in("itemName", itemName)("itemDescription", itemDescription)("itemType", itemType)("evolved", evolved);
    in("canSelected", canSelected)("evoStats", evoStats)("activeSet", activeSet)("evoRarity", evoRarity);
    in("countRefine", countRefine)("outfitId", outfitId)("is_hatching", is_hatching);
    in("isMarketListed", isMarketListed)("owned", owned)("canCraftEquipment", canCraftEquipment);
    in("ext_effect", ext_effect);  // a number, or the lines
    // A list under "ext_effect" makes the number above 0, and a number there gives no lines.
    // "extEffects" goes first unless it is nil.
    in(in.Filled({"extEffects", "ext_effect"}), extEffects);
    // Has to follow stats and countRefine, which it changes, and itemType, which decides.
    if (Utf8::EqualsIgnoringCase(itemType, "rune")) MoveRefineCount(*this);
}

std::string PlayerItem::ToText() const {
    const auto said = [](bool flag) { return flag ? "True" : "False"; };
    return Filled(
        "ItemID: {0}, PlayerID: {1}, Name: {2}, Description: {3}, Quantity: {4}, "
        "IsEquipped: {5}, IsSelected: {6}, Position: {7}",
        itemId, playerId, itemName, itemDescription, quantity, said(isEquipped), said(isSelected), pos);
}

std::string PlayerItem::DebugStats() const {
    std::string text;
    for (const Stat& stat : stats) text += Filled("{0}: {1}\t", stat.key, stat.value);
    return text;
}

bool IsRefineCount(const Stat& line) { return Utf8::EqualsIgnoringCase(line.key, "Count_Refine"); }

void MoveRefineCount(PlayerItem& rune) {
    const auto count = std::ranges::find_if(rune.stats, IsRefineCount);
    // Taken before the erase, which removes every such line; of several the first counts. Without
    // one, the countRefine that was read stays.
    if (count != rune.stats.end()) rune.countRefine = Rounded(count->value);
    std::erase_if(rune.stats, IsRefineCount);
}

std::vector<PlayerItem> ReadStacks(const Fields& in, const char* itemType) {
    auto stacks = in.Or("stacks", std::vector<PlayerItem>());
    for (PlayerItem& stack : stacks)
        if (stack.itemType.empty()) stack.itemType = itemType;
    return stacks;
}
