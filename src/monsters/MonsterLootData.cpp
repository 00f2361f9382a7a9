/*
 * Reads the server's side of a monster kind, rolls plain loot from it and writes its tables as
 * JSON text. Read fills the fields that the other methods use without changing them. The three
 * Build methods share RecordOf for an entry, and InOneLine and Lines for the layout, so a change
 * in one of these helpers shows in several tables.
 */
#include "monsters/MonsterLootData.h"

#include <algorithm>

#include "engine/Log.h"
#include "protocol/Monsters.h"
#include "world/LootJson.h"

// This list is both the check in Read and the order in which BuildBossRewardConfigJson writes the
// tiers.
constexpr const char* Tiers[] = {"top_1", "top_2", "top_3", "killer", "default"};

void MonsterLootData::Read(const Row& in) {
    in("id", monsterID)("speed", speed)("detectionRange", detectionRange)("attackRange", attackRange);
    in("chaseRange", chaseRange)("loot", lootEntries);
    in.Optional("chaseSpeedBonus", chaseSpeedBonus).Optional("wanderMaxRadius", wanderMaxRadius);
    in.Optional("wanderStepLength", wanderStepLength).Optional("wanderPauseDuration", wanderPauseDuration);
    in.Optional("autoDetectAndAttack", autoDetectAndAttack).Optional("autoMoveAround", autoMoveAround);
    in.Optional("rewardThreshold", bossDefaultThreshold).Optional("rewards", bossRewards);
    // A misspelt tier has to be caught here, since the writer walks Tiers and would drop an
    // unknown one without a word.
    for (const auto& [tier, entries] : bossRewards)
        if (std::ranges::find(Tiers, tier) == std::end(Tiers)) in.Refuse("rewards", "has no tier " + tier);
}

// Each entry is rolled by itself, so one kill can give nothing, several rewards or all of them, in
// table order.
std::vector<LootReward> MonsterLootData::GenerateLootRewards(std::mt19937& random) const {
    std::vector<LootReward> rewards;
    for (const MonsterLootEntry& entry : lootEntries)
        if (entry.Drops(random)) rewards.push_back(entry.BuildReward(random));
    return rewards;
}

namespace {

// The kind's value is the index into LootKindKeys, so that array must keep the order of the enum.
// A mount's type goes under "mountType", that of the other kinds under "type".
Value RecordOf(const MonsterLootEntry& entry) {
    Value record = Value::Map({{"kind", LootKindKeys[size_t(entry.kind)]}});
    LootJson::AddAmounts(record, entry);
    record.Set(entry.kind == LootKind::Mount ? "mountType" : "type", entry.type);
    LootJson::AddEvolved(record, entry);
    return record;
}

std::string InOneLine(const Value& record) { return "{" + LootJson::Members(record, ", ") + "}"; }

// One below the other, indented; none leaves no line.
std::string Lines(const std::vector<std::string>& items, const std::string& margin) {
    // The margin goes before the first item and, through the separator, before each later one: "a"
    // and "b" with a margin of two spaces give "  a,\n  b\n".
    return items.empty() ? "" : margin + LootJson::Joined(items, ",\n" + margin) + "\n";
}

}  // namespace

// The pairs hold floats, so the two switches are written as numbers too: true becomes 1 and false
// 0.
std::string MonsterLootData::BuildBehaviorJson() const {
    const std::pair<const char*, float> values[] = {{"speed", speed},
                                                    {"detectionRange", detectionRange},
                                                    {"attackRange", attackRange},
                                                    {"chaseRange", chaseRange},
                                                    {"chaseSpeedBonus", chaseSpeedBonus},
                                                    {"wanderMaxRadius", wanderMaxRadius},
                                                    {"wanderStepLength", wanderStepLength},
                                                    {"wanderPauseDuration", wanderPauseDuration},
                                                    {"autoDetectAndAttack", autoDetectAndAttack},
                                                    {"autoMoveAround", autoMoveAround}};
    std::vector<std::string> items;
    for (const auto& [key, value] : values) items.push_back(InOneLine(Value::Map({{"key", key}, {"value", value}})));
    return "[\n" + Lines(items, "  ") + "]";
}

std::string MonsterLootData::BuildLootJson() const {
    if (lootEntries.empty()) return "[]";
    std::vector<std::string> items;
    for (const MonsterLootEntry& entry : lootEntries) {
        // A Merit entry is left out with a warning and the rest of the table is still written. If
        // there was nothing but Merit, the list stays empty and the result is "[\n]", still a
        // valid empty array.
        if (entry.kind == LootKind::Merit)
            Log::Warning("[MonsterData] '" + monsterID + "': Merit entry '" + entry.displayName +
                         "' skipped — Merit chỉ valid trong Boss Reward, không phải loot_config.");
        else
            items.push_back("{\n    " + LootJson::Members(RecordOf(entry), ",\n    ") + "\n  }");
    }
    return "[\n" + Lines(items, "  ") + "]";
}

std::string MonsterLootData::BuildBossRewardConfigJson() const {
    std::vector<std::string> tiers;
    for (const char* tier : Tiers) {
        std::vector<std::string> items;
        // A tier without rewards is still written, with an empty loot list, so the output has all
        // five tiers for each kind. Merit entries are kept here, unlike in BuildLootJson.
        if (const auto found = bossRewards.find(tier); found != bossRewards.end())
            for (const MonsterLootEntry& entry : found->second) items.push_back(InOneLine(RecordOf(entry)));
        tiers.push_back(Json::Write(tier) + ": {\"loot\": [\n" + Lines(items, "      ") + "    ]}");
    }
    return "{\n  \"default_threshold\": " + std::to_string(bossDefaultThreshold) + ",\n  \"rewards\": {\n" +
           Lines(tiers, "    ") + "  }\n}";
}
