#include "protocol/Items.h"

#include <algorithm>

#include "engine/Numbers.h"

bool IsRefineCount(const Stat& line) { return EqualsIgnoringCase(line.key, "Count_Refine"); }

void MoveRefineCount(PlayerItem& rune) {
    const auto count = std::ranges::find_if(rune.stats, IsRefineCount);
    if (count != rune.stats.end()) rune.countRefine = Rounded(count->value);
    std::erase_if(rune.stats, IsRefineCount);
}

std::vector<PlayerItem> ReadStacks(const Fields& in, const char* itemType) {
    std::vector<PlayerItem> stacks;
    const Value* rows = in.Find("stacks");
    if (!rows) return stacks;
    for (const Value& row : rows->Items()) {
        if (!row.IsMap()) continue;
        PlayerItem& stack = stacks.emplace_back();
        const Fields fields(row);
        fields("id", stack.id)("itemId", stack.itemId)("playerId", stack.playerId)("itemType", stack.itemType);
        fields("evolved", stack.evolved)("quantity", stack.quantity);
        fields("itemName", stack.itemName)("itemDescription", stack.itemDescription);
        if (stack.itemType.empty()) stack.itemType = itemType;
    }
    return stacks;
}

void PotionExtractResultMessage::Read(const Fields& in) {
    in("success", success)("message", message)("tier", tier)("count", count)("amount", amount);
    newGold = in.Amount({"newGold", "new_gold"});
    stacks = ReadStacks(in, "herb");
    for (PlayerItem& stack : stacks)
        if (stack.itemType == "stone") stack.itemType = "herb";  // some servers call every stack a stone

    const Value* brewed = success ? in.FindMap("potion") : nullptr;
    if (!brewed || Fields(*brewed).Or("id", "").empty()) return;
    const Fields fields(*brewed);
    PlayerItem& item = potion.emplace();
    fields("id", item.id)("itemId", item.itemId)("playerId", item.playerId);
    fields("itemName", item.itemName)("itemDescription", item.itemDescription);
    item.itemType = "potion";
    item.quantity = 1;
    item.canSelected = true;
    item.stats = {{"HealHp", float(fields.Or("amount", 0))}};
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
