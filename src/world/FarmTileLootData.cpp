/*
 * Reads loot entries, rolls rewards from them and writes the tables out as JSON text. The rolls
 * draw on the caller's random engine, so their order decides what a given seed yields. Trying out
 * uses lootEntries alone, while the JSON also takes in the tables of single maps.
 */
#include "world/FarmTileLootData.h"

#include <algorithm>

#include "engine/Utf8.h"
#include "protocol/Monsters.h"
#include "world/LootJson.h"

void FarmTileLootEntry::Read(const Row& in) {
    std::string kindKey;
    in("kind", kindKey)("type", type)("minAmount", minAmount)("maxAmount", maxAmount)("dropChance", dropChance);
    in.Optional("lootOnly", lootOnly).Optional("displayName", displayName).Optional("randomEvolved", randomEvolved);
    in.Optional("evolvedMax", evolvedMax).Optional("evolvedFixed", evolvedFixed);
    const auto found = std::ranges::find(LootKindKeys, kindKey);
    if (found == std::end(LootKindKeys)) in.Refuse("kind", "must be currency, item_drop, merit or mount");
    if (minAmount > maxAmount) in.Refuse("minAmount", "must not be above maxAmount");
    if (dropChance < 0 || dropChance > 1) in.Refuse("dropChance", "must be from 0 to 1");
    if (evolvedMax < 0) in.Refuse("evolvedMax", "must not be below 0");
    // The place in LootKindKeys becomes the enum value, so both must keep the same order: "merit"
    // at index 2 is LootKind::Merit.
    kind = LootKind(found - std::begin(LootKindKeys));
}

// ---- trying a table out

bool FarmTileLootEntry::Drops(std::mt19937& random) const {
    // The draw isn't above 1, so an entry with a dropChance of 1 drops every time.
    return std::uniform_real_distribution<float>(0, 1)(random) <= dropChance;
}

int FarmTileLootEntry::RollAmount(std::mt19937& random) const {
    return std::uniform_int_distribution(minAmount, maxAmount)(random);
}

int FarmTileLootEntry::RollEvolved(std::mt19937& random) const {
    // Both ends count: an evolvedMax of 3 gives 0, 1, 2 or 3.
    return randomEvolved ? std::uniform_int_distribution(0, evolvedMax)(random) : evolvedFixed;
}

LootReward FarmTileLootEntry::BuildReward(std::mt19937& random) const {
    LootReward reward;
    reward.kind = kind == LootKind::Currency ? "currency" : "item_drop";
    reward.itemType = type;
    reward.itemName = displayName;
    reward.amount = RollAmount(random);
    if (kind == LootKind::ItemDrop) reward.evolved = RollEvolved(random);
    return reward;
}

std::vector<LootReward> FarmTileLootData::GenerateLootRewards(std::mt19937& random) const {
    std::vector<LootReward> rewards;
    std::vector<const FarmTileLootEntry*> group;
    for (const FarmTileLootEntry& entry : lootEntries)
        if (entry.lootOnly) group.push_back(&entry);
    // Shuffled, so that an entry's place in the table gives it no advantage: the first whose roll
    // succeeds ends the search. Two entries with a chance of 0.5 leave this group without a drop
    // in a quarter of the draws.
    std::ranges::shuffle(group, random);
    const auto first = std::ranges::find_if(group, [&](auto* entry) { return entry->Drops(random); });
    if (first != group.end()) rewards.push_back((*first)->BuildReward(random));

    for (const FarmTileLootEntry& entry : lootEntries)
        if (!entry.lootOnly && entry.Drops(random)) rewards.push_back(entry.BuildReward(random));
    return rewards;
}

// ---- as servers take it

static Value RecordOf(const FarmTileLootEntry& entry) {
    const char* kind = entry.kind == LootKind::ItemDrop ? "item_drop" : "currency";
    Value record = Value::Map({{"lootOnly", entry.lootOnly}, {"kind", kind}, {"type", entry.type}});
    LootJson::AddAmounts(record, entry);
    LootJson::AddEvolved(record, entry);
    return record;
}

static std::string BuildEntriesJson(const std::vector<FarmTileLootEntry>& entries, size_t indent) {
    // With an indent of 4 the brackets stand at 4 spaces, the braces at 6 and the members at 8.
    const std::string margin(indent, ' '), inner = margin + "    ";
    if (entries.empty()) return margin + "[]";
    std::vector<std::string> records;
    for (const FarmTileLootEntry& entry : entries)
        records.push_back(margin + "  {\n" + inner + LootJson::Members(RecordOf(entry), ",\n" + inner) + "\n" + margin +
                          "  }");
    return margin + "[\n" + LootJson::Joined(records, ",\n") + "\n" + margin + "]";
}

std::string FarmTileLootData::BuildLootJson() const {
    std::vector<std::string> maps;
    // Names that are blank after trimming are left out. If none remains, the result is the plain
    // default array instead of an object with "default" and "byMap".
    for (const auto& [mapId, entries] : perMapLoot)
        if (const std::string_view name = Utf8::Trimmed(mapId); !name.empty())
            maps.push_back("    " + Json::Write(name) + ":\n" + BuildEntriesJson(entries, 4));
    if (maps.empty()) return BuildEntriesJson(lootEntries, 0);
    return "{\n  \"default\":\n" + BuildEntriesJson(lootEntries, 2) + ",\n  \"byMap\": {\n" +
           LootJson::Joined(maps, ",\n") + "\n  }\n}";
}
