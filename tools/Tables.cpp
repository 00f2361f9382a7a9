// Writes the tables of assets/data/ down as a game server takes them, to be copied into its own:
//
//     tables loot farmtile_wood         what is in a tree, or what a monster leaves
//     tables draw farmtile_wood         what one of them gives, drawn anew with every call
//     tables behaviour slime            how a monster moves and hunts
//     tables reward forest_lord         what a boss gives to those who fought it

#include <cstdio>

#include "engine/Assets.h"
#include "engine/Numbers.h"
#include "monsters/MonsterLootData.h"
#include "protocol/Monsters.h"

template <class Record>
const Record* Find(std::string Record::* id, const std::string& wanted) {
    for (const Record& record : Registry<Record>::Rows())
        if (record.*id == wanted) return &record;
    return nullptr;
}

static std::string Draw(const auto& table) {
    std::mt19937 random{std::random_device()()};
    std::string text = "loot:";
    for (const LootReward& reward : table.GenerateLootRewards(random))
        text += Filled(" {0} {1}", reward.amount, reward.itemType);
    return text;
}

static std::string Table(const std::string& kind, const std::string& id) {
    const auto* tile = Find(&FarmTileLootData::tileKey, id);
    const auto* monster = Find(&MonsterLootData::monsterID, id);
    if (kind == "loot" && tile) return tile->BuildLootJson();
    if (kind == "loot" && monster) return monster->BuildLootJson();
    if (kind == "draw" && tile) return Draw(*tile);
    if (kind == "draw" && monster) return Draw(*monster);
    if (kind == "behaviour" && monster) return monster->BuildBehaviorJson();
    if (kind == "reward" && monster) return monster->BuildBossRewardConfigJson();
    return "";
}

int main(int count, char** words) try {
    Assets::Open();
    const std::string table = count == 3 ? Table(words[1], words[2]) : "";
    if (table.empty()) {
        std::fputs("tables loot|draw|behaviour|reward ID, with an id from assets/data/tiles.json or monsters.json\n",
                   stderr);
        return 2;
    }
    std::puts(table.c_str());
} catch (const BadRegistry& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
