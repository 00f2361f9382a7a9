#pragma once
// What is in a tree or a rock. Players get what the server draws; this side of it is for whoever writes the tables: it
// tries them out and writes them down as servers take them.

#include <map>
#include <random>
#include <string>
#include <vector>

#include "engine/Registry.h"

struct LootReward;

enum class LootKind : uint8_t { Currency, ItemDrop, Merit, Mount };
constexpr std::string_view LootKindKeys[] = {"currency", "item_drop", "merit", "mount"};

struct FarmTileLootEntry {
    bool lootOnly = false;  // of all these entries at most one drops at a time; the others drop each for itself
    std::string displayName = "Loot";
    LootKind kind = LootKind::ItemDrop;
    std::string type;  // of the currency or item
    int minAmount = 1, maxAmount = 5;
    float dropChance = 1;
    bool randomEvolved = false;  // from 0 to evolvedMax, else always evolvedFixed
    int evolvedMax = 0, evolvedFixed = 0;

    bool Drops(std::mt19937& random) const;
    LootReward BuildReward(std::mt19937& random) const;
    void Read(const Row& in);

    // ---- used nowhere else

    int RollAmount(std::mt19937& random) const;
    int RollEvolved(std::mt19937& random) const;
};

struct FarmTileLootData {
    static constexpr const char* File = "tiles";

    std::string tileKey;
    std::vector<FarmTileLootEntry> lootEntries;
    std::map<std::string, std::vector<FarmTileLootEntry>> perMapLoot;  // maps with a table of their own

    void Read(const Row& in) { in("key", tileKey)("loot", lootEntries).Optional("mapLoot", perMapLoot); }

    std::vector<LootReward> GenerateLootRewards(std::mt19937& random) const;
    std::string BuildLootJson() const;
};
