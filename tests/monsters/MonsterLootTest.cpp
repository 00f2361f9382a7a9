// The server's tables of a kind of monster, written down.

#include <gtest/gtest.h>

#include "engine/Assets.h"
#include "monsters/MonsterLootData.h"

// Writes loot, boss rewards and behaviour as JSON and reads them back, so that quotes in names and
// small fractions such as 0.004 survive the way. The tables are built in memory from one ordinary
// and one merit entry. A second test opens the packaged assets and expects the registry to hold
// rows.
TEST(MonsterLoot, TablesAreProperJsonWithAllTheirDigits) {
    MonsterLootEntry fang{.displayName = "a \"fine\" fang", .type = "fang", .dropChance = 0.004f};
    fang.randomEvolved = true, fang.evolvedMax = 3;
    const MonsterLootEntry merit{.kind = LootKind::Merit, .type = "war_merit"};
    MonsterLootData data;
    EXPECT_EQ(data.BuildLootJson(), "[]");
    data.lootEntries = {merit};
    // With every entry left out the brackets still close around a line break, unlike the "[]" of
    // an empty list; both are valid JSON.
    EXPECT_EQ(data.BuildLootJson(), "[\n]");  // only bosses give merit
    data.lootEntries = {fang, merit};
    data.bossRewards["killer"] = {merit, fang};
    data.speed = 1.35f;

    const Value loot = Json::Read(data.BuildLootJson());
    ASSERT_EQ(loot.Size(), 1u);
    EXPECT_EQ(loot[0]["displayName"].Text(), fang.displayName);
    EXPECT_FLOAT_EQ(float(loot[0]["dropChance"].Number()), 0.004f);
    EXPECT_EQ(loot[0]["evolvedMax"].Whole(), 3);

    const Value reward = Json::Read(data.BuildBossRewardConfigJson());
    EXPECT_EQ(reward["default_threshold"].Whole(), 2000);
    EXPECT_EQ(reward["rewards"]["killer"]["loot"][0]["type"].Text(), "war_merit");
    // Rewards of a boss keep the merit entry that the plain loot leaves out.
    EXPECT_EQ(reward["rewards"]["killer"]["loot"].Size(), 2u);
    EXPECT_TRUE(reward["rewards"]["top_1"]["loot"].IsList());

    const Value behaviour = Json::Read(data.BuildBehaviorJson());
    EXPECT_EQ(behaviour.Size(), 10u);
    EXPECT_FLOAT_EQ(float(behaviour[0]["value"].Number()), 1.35f);
}

TEST(MonsterLoot, ThePackagedTablesFit) {
    Assets::Open();
    EXPECT_FALSE(Registry<MonsterLootData>::Rows().empty());
    runState.ClearAll();
}
