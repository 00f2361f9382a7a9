/*
 * Builds a random sparring partner and describes it as text. Generate rolls five items of three
 * stat lines each and a mount, then ComputeStats adds the lines to fixed base values. StatRanges
 * serves both steps: GenerateItem draws keys and values from it, and ComputeStats uses it to find
 * the field a key belongs to. The mount adds nothing to the stats.
 */
#include "actors/TestNpcRandomizer.h"

#include <algorithm>

#include "engine/Chance.h"
#include "engine/Numbers.h"

namespace {

// Six borders enclose five rarities: rarity r runs from borders[r] to borders[r + 1]. Neighbours
// share a border, so an Epic atk line, rarity 2, lies between 40 and 70 and a Legend one starts at
// 70.
struct StatRange {
    const char* key;
    float PlayerObject::* field;
    float borders[6];  // from the least value of a common line to the greatest of a mystic one
};

constexpr StatRange StatRanges[] = {
    {"atk", &PlayerObject::atk, {10, 20, 40, 70, 110, 160}},
    {"maxHealth", &PlayerObject::maxHealth, {50, 100, 200, 400, 700, 1200}},
    {"armor", &PlayerObject::armor, {5, 10, 25, 50, 80, 120}},
    {"critical", &PlayerObject::critical, {2, 4, 8, 15, 25, 40}},
    {"atkSpeed", &PlayerObject::atkSpeed, {1, 3, 7, 12, 18, 25}},
    {"lifeSteal", &PlayerObject::lifeSteal, {2, 4, 8, 12, 18, 25}},
    {"counter", &PlayerObject::counter, {1, 2, 4, 6, 8, 12}},
    {"accuracy", &PlayerObject::accuracy, {2, 5, 10, 20, 35, 50}},
    {"speed", &PlayerObject::speed, {1, 2, 5, 10, 15, 25}},
};
// Indexed by the value of StatRarity, so the order must be the same as there.
constexpr const char* RarityLabels[] = {"Common", "Rare", "Epic", "Legend", "Mystic"};

}  // namespace

TestNpcRoll TestNpcRandomizer::Generate() {
    constexpr const char* MountTypePool[] = {"horse", "wolf", "unicorn", "tiger"};
    TestNpcRoll roll;
    for (const char* type : {"weapon", "helmet", "armor", "cloak", "boots"}) roll.items.push_back(GenerateItem(type));
    // Whole can return both of its ends, so the upper one is the size of the pool less one and has
    // to grow with it.
    roll.mountType = MountTypePool[Chance::Whole(0, 3)];
    roll.mountEvolved = roll.mountType == "tiger" ? 0 : Chance::Whole(0, 2);
    roll.stats = ComputeStats(roll.items);
    return roll;
}

// Three different stat lines.
TestItemData TestNpcRandomizer::GenerateItem(const std::string& type) {
    TestItemData item{type, Chance::Whole(0, 2), {}};
    // The stats not yet drawn for this item. Nine ranges and three draws mean that it never runs
    // empty.
    std::vector<const StatRange*> left;
    for (const StatRange& range : StatRanges) left.push_back(&range);
    for (int line = 0; line < 3; ++line) {
        const auto drawn = left.begin() + Chance::Whole(0, int(left.size()) - 1);
        const StatRarity rarity = RollRarity();
        // Points at the lower border, with the upper one right behind it. For a Legend armor line,
        // rarity 3, these are 50 and 80.
        const float* borders = (*drawn)->borders + size_t(rarity);
        item.StatLines.push_back(
            {(*drawn)->key, float(RoundHalfEven(Chance::Between(borders[0], borders[1]))), rarity});
        // Comes last, because drawn is no longer valid after the erase.
        left.erase(drawn);
    }
    return item;
}

StatRarity TestNpcRandomizer::RollRarity() {
    // The weights must add up to 100, the number of possible draws, or the loop below could run
    // past the end. A draw of 35 loses 10, then 20, and the 5 left is below 30, so it is Epic.
    constexpr int RarityWeights[] = {10, 20, 30, 25, 15};
    int drawn = Chance::Whole(0, 99);
    size_t rarity = 0;
    while (drawn >= RarityWeights[rarity]) drawn -= RarityWeights[rarity++];
    return StatRarity(rarity);
}

PlayerObject TestNpcRandomizer::ComputeStats(const std::vector<TestItemData>& items) {
    PlayerObject stats;
    stats.username = "Test NPC";
    stats.maxHealth = 500;
    stats.atk = 50;
    stats.armor = 10;
    stats.speed = 3;
    stats.atkSpeed = 4;
    for (const TestItemData& item : items)
        for (const TestStatLine& line : item.StatLines) {
            // Lines of the same stat on several items add up: 30 and 45 atk on the base of 50 make
            // 125. A key without a range is passed over.
            const auto range = std::ranges::find(StatRanges, line.Key, &StatRange::key);
            if (range != std::end(StatRanges)) stats.*range->field += line.Value;
        }
    // Only after the sum, so that it starts with full health.
    stats.health = stats.maxHealth;
    return stats;
}

std::string TestNpcRandomizer::FormatLog(const TestNpcRoll& roll) {
    std::string text = "══════════ [TEST NPC SPAWNED] ══════════\n";
    text += Filled("Mount: {0} (evo {1})\n\n", roll.mountType, roll.mountEvolved);
    for (const TestItemData& item : roll.items) {
        std::string type = item.Type;
        std::ranges::transform(type, type.begin(), [](char letter) { return char(std::toupper(letter)); });
        text += Filled("[{0}]  evo {1}\n", type, item.Evolved);
        for (const TestStatLine& line : item.StatLines)
            text += Filled("  • {0}: +{1}  [{2}]\n", line.Key, line.Value, RarityLabels[size_t(line.Rarity)]);
    }
    const PlayerObject& stats = roll.stats;
    text += "\n── TOTAL STATS ──────────────────────\n";
    text +=
        Filled("  HP         : {0}\n  ATK        : {1}\n  ARMOR      : {2}\n", stats.maxHealth, stats.atk, stats.armor);
    text += Filled("  SPEED      : {0}\n  ATK SPEED  : {1}\n  CRITICAL   : {2}\n", stats.speed, stats.atkSpeed,
                   stats.critical);
    text += Filled("  LIFESTEAL  : {0}\n  REFLECT    : {1}\n  ACCURACY   : {2}\n", stats.lifeSteal, stats.counter,
                   stats.accuracy);
    return text + "══════════════════════════════════════";
}
