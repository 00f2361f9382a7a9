#pragma once
// What the player's stats would be with another set of equipment, in whole numbers. The server's totals are taken
// apart: a mount's bonus is a share of everything, the lines of all pieces are added up below it.

#include <vector>

#include "protocol/Players.h"
#include "protocol/Stats.h"

struct Outfitting {
    std::vector<Stat> lines;   // of all pieces and the mount
    std::vector<Stat> shares;  // of the mount, in percent

    void Add(const std::vector<Stat>& more) { lines.insert(lines.end(), more.begin(), more.end()); }
};

PlayerObject StatsWith(PlayerObject player, const Outfitting& worn, const Outfitting& draft);
