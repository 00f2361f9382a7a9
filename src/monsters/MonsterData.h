#pragma once
// The kinds of monsters, from assets/data/monsters.json.

#include "monsters/CreatureKind.h"

struct MonsterData : CreatureKind {
    static constexpr const char* File = "monsters";

    std::string monsterID;    // as the server names it: "slime"
    std::string monsterName;  // a localisation key

    void Read(const Row& in);

    static const MonsterData* Find(std::string_view monsterId);  // null when there is no such kind

    // ---- used nowhere else

    // The record of one that nobody has met yet.
    PlayerObject CreateEmptyPlayerObject(const std::string& nameOverride = "") const;
};

// Writes the stat lines that the server gives a monster into its record. Of two lines with one key the later counts;
// lines about behaviour are the server's own business.
void ApplyMonsterEffect(const std::vector<Stat>& effect, std::string_view monsterId, PlayerObject& target);
