#pragma once
// What the server knows of each kind of monster: how it behaves, what it leaves and how a boss rewards those who fought
// it. The game itself has no use for it; this side of it writes the tables down as servers take them (see
// tools/Tables.cpp).

#include "world/FarmTileLootData.h"

using MonsterLootEntry = FarmTileLootEntry;

struct MonsterLootData {
    static constexpr const char* File = "monsters";

    std::string monsterID;
    float speed = 2;  // units a second
    float detectionRange = 5, attackRange = 1.2f, chaseRange = 8;
    float chaseSpeedBonus = 0;  // per cent
    float wanderMaxRadius = 8, wanderStepLength = 2, wanderPauseDuration = 3;
    bool autoDetectAndAttack = true, autoMoveAround = true;
    std::vector<MonsterLootEntry> lootEntries;                         // of a plain monster
    int bossDefaultThreshold = 2000;                                   // damage that earns the lowest reward
    std::map<std::string, std::vector<MonsterLootEntry>> bossRewards;  // by tier

    void Read(const Row& in);

    std::vector<LootReward> GenerateLootRewards(std::mt19937& random) const;  // of a plain monster
    std::string BuildBehaviorJson() const;
    std::string BuildLootJson() const;
    std::string BuildBossRewardConfigJson() const;
};
