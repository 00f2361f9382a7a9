/*
 * Turns loot entries into named values and those into text: the Add functions fill a record,
 * Members writes each pair as JSON and Joined strings the pairs together.
 */
#include "world/LootJson.h"

#include "world/FarmTileLootData.h"

void LootJson::AddAmounts(Value& record, const FarmTileLootEntry& entry) {
    record.Set("displayName", entry.displayName);
    record.Set("minAmount", entry.minAmount);
    record.Set("maxAmount", entry.maxAmount);
    record.Set("dropChance", entry.dropChance);
}

// Kinds other than ItemDrop get no such members. Of `evolvedMax` and `evolvedFixed` a record gets
// one, chosen by `randomEvolved`.
void LootJson::AddEvolved(Value& record, const FarmTileLootEntry& entry) {
    if (entry.kind != LootKind::ItemDrop) return;
    record.Set("randomEvolved", entry.randomEvolved);
    if (entry.randomEvolved)
        record.Set("evolvedMax", entry.evolvedMax);
    else
        record.Set("evolvedFixed", entry.evolvedFixed);
}

std::string LootJson::Members(const Value& record, std::string_view between) {
    std::vector<std::string> members;
    for (const auto& [name, value] : record.Entries()) members.push_back(Json::Write(name) + ": " + Json::Write(value));
    return Joined(members, between);
}

std::string LootJson::Joined(const std::vector<std::string>& parts, std::string_view between) {
    std::string text;
    for (const std::string& part : parts) {
        // Compares addresses, not texts, so a later part equal to the first still gets its
        // separator.
        if (&part != &parts.front()) text += between;
        text += part;
    }
    return text;
}
