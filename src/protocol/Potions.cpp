/*
 * Turns the answer to a brewing request into one message: the outcome and the herb stacks first,
 * then, after a success, a potion item put together from a few fields of the nested "potion" map.
 */
#include "protocol/Potions.h"

void PotionExtractResultMessage::Read(const Fields& in) {
    in("success", success)("message", message)("tier", tier)("count", count)("amount", amount);
    newGold = in.Amount({"newGold", "new_gold"});
    stacks = ReadStacks(in, "herb");
    for (PlayerItem& stack : stacks)
        if (stack.itemType == "stone") stack.itemType = "herb";  // some servers call every stack a stone

    const Fields brewed = in.Inside("potion");
    // A failure, or a potion without an id, leaves `potion` unset; all read before this still
    // counts.
    if (!success || brewed.Or("id", "").empty()) return;
    PlayerItem& item = potion.emplace();
    brewed("id", item.id)("itemId", item.itemId)("playerId", item.playerId);
    brewed("itemName", item.itemName)("itemDescription", item.itemDescription);
    item.itemType = "potion";
    item.quantity = 1;
    item.canSelected = true;
    // An amount of 50 becomes a single HealHp stat of 50, a missing one a stat of 0.
    item.stats = {{"HealHp", float(brewed.Or("amount", 0))}};
}
