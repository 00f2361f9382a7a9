#include "monsters/MonsterLootData.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "protocol/Monsters.h"

constexpr const char* Tiers[] = {"top_1", "top_2", "top_3", "killer", "default"};

void MonsterLootData::Read(const Row& in) {
    in("id", monsterID)("speed", speed)("detectionRange", detectionRange)("attackRange", attackRange);
    in("chaseRange", chaseRange)("loot", lootEntries);
    in.Optional("chaseSpeedBonus", chaseSpeedBonus).Optional("wanderMaxRadius", wanderMaxRadius);
    in.Optional("wanderStepLength", wanderStepLength).Optional("wanderPauseDuration", wanderPauseDuration);
    in.Optional("autoDetectAndAttack", autoDetectAndAttack).Optional("autoMoveAround", autoMoveAround);
    in.Optional("rewardThreshold", bossDefaultThreshold).Optional("rewards", bossRewards);
    for (const auto& [tier, entries] : bossRewards)
        if (std::ranges::find(Tiers, tier) == std::end(Tiers)) in.Refuse("rewards", "has no tier " + tier);
}

std::vector<LootReward> MonsterLootData::GenerateLootRewards(std::mt19937& random) const {
    std::vector<LootReward> rewards;
    for (const MonsterLootEntry& entry : lootEntries)
        if (entry.Drops(random)) rewards.push_back(entry.BuildReward(random));
    return rewards;
}

namespace {

std::string Quoted(std::string_view text) { return Json::Write(Value(text)); }

std::string Joined(const std::vector<std::string>& parts, std::string_view between) {
    std::string text;
    for (const std::string& part : parts) text += (text.empty() ? "" : std::string(between)) + part;
    return text;
}

// `"name": value`, in the order in which servers list them.
std::vector<std::string> MembersOf(const MonsterLootEntry& entry) {
    constexpr const char* Kinds[] = {"currency", "item_drop", "merit", "mount"};
    std::vector<std::string> members;
    const auto add = [&](const char* name, const std::string& value) {
        members.push_back(Quoted(name) + ": " + value);
    };
    add("kind", Quoted(Kinds[size_t(entry.kind)]));
    add("displayName", Quoted(entry.displayName));
    add("minAmount", std::to_string(entry.minAmount));
    add("maxAmount", std::to_string(entry.maxAmount));
    add("dropChance", Shortest(entry.dropChance));
    add(entry.kind == LootKind::Mount ? "mountType" : "type", Quoted(entry.type));
    if (entry.kind != LootKind::ItemDrop) return members;
    add("randomEvolved", entry.randomEvolved ? "true" : "false");
    add(entry.randomEvolved ? "evolvedMax" : "evolvedFixed",
        std::to_string(entry.randomEvolved ? entry.evolvedMax : entry.evolvedFixed));
    return members;
}

// One below the other, indented; none leaves no line.
std::string Lines(const std::vector<std::string>& items, const std::string& margin) {
    return items.empty() ? "" : margin + Joined(items, ",\n" + margin) + "\n";
}

}  // namespace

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
    for (const auto& [key, value] : values)
        items.push_back("{\"key\": " + Quoted(key) + ", \"value\": " + Shortest(value) + "}");
    return "[\n" + Lines(items, "  ") + "]";
}

std::string MonsterLootData::BuildLootJson() const {
    if (lootEntries.empty()) return "[]";
    std::vector<std::string> items;
    for (const MonsterLootEntry& entry : lootEntries) {
        if (entry.kind == LootKind::Merit)
            Log::Warning("[MonsterData] '" + monsterID + "': Merit entry '" + entry.displayName +
                         "' skipped — Merit chỉ valid trong Boss Reward, không phải loot_config.");
        else
            items.push_back("{\n    " + Joined(MembersOf(entry), ",\n    ") + "\n  }");
    }
    return "[\n" + Lines(items, "  ") + "]";
}

std::string MonsterLootData::BuildBossRewardConfigJson() const {
    std::vector<std::string> tiers;
    for (const char* tier : Tiers) {
        std::vector<std::string> items;
        if (const auto found = bossRewards.find(tier); found != bossRewards.end())
            for (const MonsterLootEntry& entry : found->second)
                items.push_back("{" + Joined(MembersOf(entry), ", ") + "}");
        tiers.push_back(Quoted(tier) + ": {\"loot\": [\n" + Lines(items, "      ") + "    ]}");
    }
    return "{\n  \"default_threshold\": " + std::to_string(bossDefaultThreshold) + ",\n  \"rewards\": {\n" +
           Lines(tiers, "    ") + "  }\n}";
}
