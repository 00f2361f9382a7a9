// The tables of what tiles hold: drawing from them, and writing them down for a server.

#include <gtest/gtest.h>

#include "engine/Assets.h"
#include "protocol/Monsters.h"
#include "world/FarmTileLootData.h"

namespace {

// Builds small loot tables by hand, draws from them with a fixed seed, and reads their JSON back
// to compare it. Entries marked lootOnly form a group that gives one reward at most, while the
// others are drawn each by its own chance. The last test counts the tables that come with the
// game.
FarmTileLootEntry Entry(const char* type, float chance, bool lootOnly = false) {
    FarmTileLootEntry entry;
    entry.type = type, entry.dropChance = chance, entry.lootOnly = lootOnly;
    return entry;
}

TEST(Loot, OfAGroupAtMostOneDropsAndEachAsOften) {
    FarmTileLootData table;
    table.lootEntries = {Entry("a", 1, true), Entry("b", 1, true), Entry("c", 1, true), Entry("d", 1), Entry("e", 0)};
    std::mt19937 random{1};
    std::map<std::string, int> drawn;
    for (int i = 0; i < 3000; ++i) {
        const auto rewards = table.GenerateLootRewards(random);
        // One of a, b and c, then d, whose chance is 1; e has chance 0 and never comes.
        ASSERT_EQ(rewards.size(), 2u);
        ++drawn[rewards[0].itemType];
        EXPECT_EQ(rewards[1].itemType, "d");
    }
    // 3000 draws among three give 1000 each with a standard deviation of about 26, so 120 leaves
    // ample room.
    for (const char* type : {"a", "b", "c"}) EXPECT_NEAR(drawn[type], 1000, 120) << type;
}

TEST(Loot, ATableIsWrittenWithAllItsDigitsAndAsProperJson) {
    FarmTileLootData table;
    table.lootEntries = {Entry("wood", 0.004f)};
    table.lootEntries[0].displayName = "a \"fine\" log";
    const Value plain = Json::Read(table.BuildLootJson());
    // Written with two decimals, this chance would come back as 0.
    EXPECT_FLOAT_EQ(float(plain[0]["dropChance"].Number()), 0.004f);
    EXPECT_EQ(plain[0]["displayName"].Text(), "a \"fine\" log");
    EXPECT_EQ(table.BuildLootJson().substr(0, 31), "[\n  {\n    \"lootOnly\": false,\n  ");

    // Keys are trimmed: the blank one vanishes, the other loses its spaces and keeps its empty
    // list.
    table.perMapLoot = {{" ", {}}, {" map_highland ", {}}};
    const Value byMap = Json::Read(table.BuildLootJson());
    EXPECT_EQ(byMap["default"].Size(), 1u);
    EXPECT_EQ(byMap["byMap"].Size(), 1u);
    EXPECT_TRUE(byMap["byMap"]["map_highland"].IsList());
}

TEST(Loot, ThePackagedTablesFit) {
    Assets::Open();
    EXPECT_EQ(Registry<FarmTileLootData>::Rows().size(), 3u);
    runState.ClearAll();
}

}  // namespace
