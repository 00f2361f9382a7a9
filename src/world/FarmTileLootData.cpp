#include "world/FarmTileLootData.h"

#include <algorithm>

#include "engine/Numbers.h"
#include "engine/Utf8.h"
#include "protocol/Monsters.h"

void FarmTileLootEntry::Read(const Row& in) {
    static const std::map<std::string, LootKind> kinds{{"currency", LootKind::Currency},
                                                       {"item_drop", LootKind::ItemDrop},
                                                       {"merit", LootKind::Merit},
                                                       {"mount", LootKind::Mount}};
    std::string kindKey;
    in("kind", kindKey)("type", type)("minAmount", minAmount)("maxAmount", maxAmount)("dropChance", dropChance);
    in.Optional("lootOnly", lootOnly).Optional("displayName", displayName).Optional("randomEvolved", randomEvolved);
    in.Optional("evolvedMax", evolvedMax).Optional("evolvedFixed", evolvedFixed);
    if (!kinds.contains(kindKey)) in.Refuse("kind", "must be currency, item_drop, merit or mount");
    if (minAmount > maxAmount) in.Refuse("minAmount", "must not be above maxAmount");
    if (dropChance < 0 || dropChance > 1) in.Refuse("dropChance", "must be from 0 to 1");
    if (evolvedMax < 0) in.Refuse("evolvedMax", "must not be below 0");
    kind = kinds.at(kindKey);
}

// ---- trying a table out

bool FarmTileLootEntry::Drops(std::mt19937& random) const {
    return std::uniform_real_distribution<float>(0, 1)(random) <= dropChance;
}

LootReward FarmTileLootEntry::BuildReward(std::mt19937& random) const {
    const auto draw = [&](int least, int most) { return std::uniform_int_distribution(least, most)(random); };
    LootReward reward;
    reward.kind = kind == LootKind::Currency ? "currency" : "item_drop";
    reward.itemType = type;
    reward.itemName = displayName;
    reward.amount = draw(minAmount, maxAmount);
    if (kind == LootKind::ItemDrop) reward.evolved = randomEvolved ? draw(0, evolvedMax) : evolvedFixed;
    return reward;
}

std::vector<LootReward> FarmTileLootData::GenerateLootRewards(std::mt19937& random) const {
    std::vector<LootReward> rewards;
    std::vector<const FarmTileLootEntry*> group;
    for (const FarmTileLootEntry& entry : lootEntries)
        if (entry.lootOnly) group.push_back(&entry);
    std::ranges::shuffle(group, random);
    const auto first = std::ranges::find_if(group, [&](auto* entry) { return entry->Drops(random); });
    if (first != group.end()) rewards.push_back((*first)->BuildReward(random));

    for (const FarmTileLootEntry& entry : lootEntries)
        if (!entry.lootOnly && entry.Drops(random)) rewards.push_back(entry.BuildReward(random));
    return rewards;
}

// ---- as servers take it

static std::string Quoted(std::string_view text) { return Json::Write(Value(text)); }
static const char* Truth(bool value) { return value ? "true" : "false"; }

static std::string BuildEntriesJson(const std::vector<FarmTileLootEntry>& entries, size_t indent) {
    const std::string margin(indent, ' ');
    if (entries.empty()) return margin + "[]";
    std::string text = margin + "[\n";
    for (const FarmTileLootEntry& entry : entries) {
        const bool isItem = entry.kind == LootKind::ItemDrop;
        std::vector<std::pair<const char*, std::string>> members{{"lootOnly", Truth(entry.lootOnly)},
                                                                 {"kind", Quoted(isItem ? "item_drop" : "currency")},
                                                                 {"type", Quoted(entry.type)},
                                                                 {"displayName", Quoted(entry.displayName)},
                                                                 {"minAmount", std::to_string(entry.minAmount)},
                                                                 {"maxAmount", std::to_string(entry.maxAmount)},
                                                                 {"dropChance", Shortest(entry.dropChance)}};
        if (isItem) {
            members.emplace_back("randomEvolved", Truth(entry.randomEvolved));
            members.emplace_back(entry.randomEvolved ? "evolvedMax" : "evolvedFixed",
                                 std::to_string(entry.randomEvolved ? entry.evolvedMax : entry.evolvedFixed));
        }
        text += margin + "  {\n";
        for (const auto& [name, value] : members)
            text += margin + "    " + Quoted(name) + ": " + value + (name == members.back().first ? "\n" : ",\n");
        text += margin + (&entry == &entries.back() ? "  }\n" : "  },\n");
    }
    return text + margin + "]";
}

std::string FarmTileLootData::BuildLootJson() const {
    std::string maps;
    for (const auto& [mapId, entries] : perMapLoot) {
        const std::string_view name = Utf8::Trimmed(mapId);
        if (name.empty()) continue;
        if (!maps.empty()) maps += ",\n";
        maps += "    " + Quoted(name) + ":\n" + BuildEntriesJson(entries, 4);
    }
    if (maps.empty()) return BuildEntriesJson(lootEntries, 0);
    return "{\n  \"default\":\n" + BuildEntriesJson(lootEntries, 2) + ",\n  \"byMap\": {\n" + maps + "\n  }\n}";
}
