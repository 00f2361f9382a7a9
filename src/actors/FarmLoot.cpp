/*
 * Turns one random draw into a drop: a scroll, gold, an item or nothing, where the tile's type
 * only decides which item it is.
 */
#include "actors/FarmLoot.h"

#include "engine/Chance.h"

static std::vector<std::string> DrawScrollLines() {
    static const std::vector<std::string> ScrollAffixPool = {
        "+ATK", "+DEF", "+HP", "+CRIT", "+MOVE SPD", "+Lifesteal", "FarmDmg+1", "Gold+10%", "Drop+5%", "Regen+1/s"};
    constexpr int Lines = 3;
    std::vector<std::string> lines;
    for (int i = 0; i < Lines; ++i) lines.push_back(ScrollAffixPool[size_t(Chance::Whole(0, 9))]);
    return lines;
}

LootResult FarmLoot::RollLoot(TileType tile) {
    const float drawn = Chance::Between(0, 1);
    // The chances lie end to end: below 0.05 is a scroll, from there to 0.35 gold, and on to 0.65
    // an item. So 0.5 gives an item and 0.8 the empty result.
    if (drawn < ChanceScroll) return {DropKind::Item, "Bùa", 1, DrawScrollLines()};
    if (drawn < ChanceScroll + ChanceGold) return {DropKind::Gold, "Vàng", Chance::Whole(5, 25), {}};
    if (drawn >= ChanceScroll + ChanceGold + ChanceItem) return {};
    switch (tile) {
        case TileType::Iron: return {DropKind::Item, "Sắt", Chance::Whole(1, 2), {}};
        case TileType::Wood: return {DropKind::Item, "Gỗ", Chance::Whole(1, 4), {}};
        case TileType::Normal: break;
    }
    return {DropKind::Item, "Nguyên liệu thô", Chance::Whole(1, 8), {}};
}
