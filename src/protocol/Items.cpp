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
    in(in.Filled({"extEffects", "ext_effect"}), extEffects);
    if (Utf8::EqualsIgnoringCase(itemType, "rune")) MoveRefineCount(*this);
}

bool IsRefineCount(const Stat& line) { return Utf8::EqualsIgnoringCase(line.key, "Count_Refine"); }

void MoveRefineCount(PlayerItem& rune) {
    const auto count = std::ranges::find_if(rune.stats, IsRefineCount);
    if (count != rune.stats.end()) rune.countRefine = Rounded(count->value);
    std::erase_if(rune.stats, IsRefineCount);
}

std::vector<PlayerItem> ReadStacks(const Fields& in, const char* itemType) {
    auto stacks = in.Or("stacks", std::vector<PlayerItem>());
    for (PlayerItem& stack : stacks)
        if (stack.itemType.empty()) stack.itemType = itemType;
    return stacks;
}

void PotionExtractResultMessage::Read(const Fields& in) {
    in("success", success)("message", message)("tier", tier)("count", count)("amount", amount);
    newGold = in.Amount({"newGold", "new_gold"});
    stacks = ReadStacks(in, "herb");
    for (PlayerItem& stack : stacks)
        if (stack.itemType == "stone") stack.itemType = "herb";  // some servers call every stack a stone

    const Fields brewed = in.Inside("potion");
    if (!success || brewed.Or("id", "").empty()) return;
    PlayerItem& item = potion.emplace();
    brewed("id", item.id)("itemId", item.itemId)("playerId", item.playerId);
    brewed("itemName", item.itemName)("itemDescription", item.itemDescription);
    item.itemType = "potion";
    item.quantity = 1;
    item.canSelected = true;
    item.stats = {{"HealHp", float(brewed.Or("amount", 0))}};
}

std::string BackpackDto::* BackpackDto::Slot(std::string_view slotKey) const {
    if (slotKey == "helmet") return &BackpackDto::helmetItemId;
    if (slotKey == "armor") return &BackpackDto::armorItemId;
    if (slotKey == "cloak") return &BackpackDto::cloakItemId;
    if (slotKey == "boots") return &BackpackDto::bootsItemId;
    if (slotKey == "weapon") return &BackpackDto::weaponItemId;
    if (slotKey == "mount") return &BackpackDto::mountId;
    return nullptr;
}

std::string BackpackDto::GetSlot(std::string_view slotKey) const {
    const auto slot = Slot(slotKey);
    return slot ? this->*slot : std::string();
}

void BackpackDto::SetSlot(std::string_view slotKey, const std::string& itemId) {
    if (const auto slot = Slot(slotKey)) this->*slot = itemId;
}
