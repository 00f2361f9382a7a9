/*
 * Formats the golden hour's multiplier and maps the starter period's keys to counts and targets.
 * Read takes both from two nested maps that use the same names, and GetValue and GetMilestone then
 * pick the field for a key, so a new key has to be added in all the places that concern it.
 */
#include "protocol/Rankings.h"

#include "engine/Numbers.h"

std::string GoldenHourStateMessage::MultiplierLabel() const {
    const double whole = RoundHalfEven(multiplier);
    // Within 0.001 of a whole number the label shows that number: 1.9995 gives "x2". 1.5 is 0.5
    // away from 2 and stays "x1.5".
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
    // Reached only by a value outside the enum. With no default above, a compiler can warn when a
    // new key lacks its case.
    return 0;
}

int StarterStatsMessage::GetMilestone(StarterStatKey key) const {
    switch (key) {
        case StarterStatKey::KillMonster: return msKillMonster;
        case StarterStatKey::BreakTileMaterial: return msBreakTileMaterial;
        case StarterStatKey::BreakTileWood: return msBreakTileWood;
        case StarterStatKey::BreakTileIron: return msBreakTileIron;
        // Bosses, players, pets and buildings have no target. A new key also ends here, without a
        // warning, until it gets a case.
        default: return 0;
    }
}

void StarterStatsMessage::Read(const Fields& in) {
    in("isStarter", isStarter);
    // The same name means a count in one map and a target in the other: "killMonster" may be 12 in
    // "stats" and 50 in "milestones".
    const Fields stats = in.Inside("stats"), milestones = in.Inside("milestones");
    stats("killMonster", killMonster)("killBoss", killBoss)("killPlayer", killPlayer)("killPet", killPet);
    stats("killBuilding", killBuilding)("breakTileMaterial", breakTileMaterial);
    stats("breakTileWood", breakTileWood)("breakTileIron", breakTileIron);
    milestones("killMonster", msKillMonster)("breakTileMaterial", msBreakTileMaterial);
    milestones("breakTileWood", msBreakTileWood)("breakTileIron", msBreakTileIron);
}
