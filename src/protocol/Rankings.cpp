#include "protocol/Rankings.h"

#include "engine/Numbers.h"

std::string GoldenHourStateMessage::MultiplierLabel() const {
    const double whole = RoundHalfEven(multiplier);
    const bool isWhole = std::abs(multiplier - whole) <= 0.001;
    return Filled("x{0:0.##}", isWhole ? whole : double(multiplier));
}

int StarterStatsMessage::GetValue(StarterStatKey key) const {
    switch (key) {
        case StarterStatKey::KillMonster: return killMonster;
        case StarterStatKey::KillBoss: return killBoss;
        case StarterStatKey::KillPlayer: return killPlayer;
        case StarterStatKey::KillPet: return killPet;
        case StarterStatKey::KillBuilding: return killBuilding;
        case StarterStatKey::BreakTileMaterial: return breakTileMaterial;
        case StarterStatKey::BreakTileWood: return breakTileWood;
        case StarterStatKey::BreakTileIron: return breakTileIron;
    }
    return 0;
}

int StarterStatsMessage::GetMilestone(StarterStatKey key) const {
    switch (key) {
        case StarterStatKey::KillMonster: return msKillMonster;
        case StarterStatKey::BreakTileMaterial: return msBreakTileMaterial;
        case StarterStatKey::BreakTileWood: return msBreakTileWood;
        case StarterStatKey::BreakTileIron: return msBreakTileIron;
        default: return 0;
    }
}

void StarterStatsMessage::Read(const Fields& in) {
    in("isStarter", isStarter);
    if (const Value* sent = in.FindMap("stats")) {
        const Fields stats(*sent);
        stats("killMonster", killMonster)("killBoss", killBoss)("killPlayer", killPlayer)("killPet", killPet);
        stats("killBuilding", killBuilding)("breakTileMaterial", breakTileMaterial);
        stats("breakTileWood", breakTileWood)("breakTileIron", breakTileIron);
    }
    if (const Value* sent = in.FindMap("milestones")) {
        const Fields milestones(*sent);
        milestones("killMonster", msKillMonster)("breakTileMaterial", msBreakTileMaterial);
        milestones("breakTileWood", msBreakTileWood)("breakTileIron", msBreakTileIron);
    }
}
