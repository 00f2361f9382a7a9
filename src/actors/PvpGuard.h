#pragma once
// How the local player and another one stand to each other: friend or foe, and whether a blow is allowed now.

#include <string>

struct PlayerObject;

bool IsSameClan(const PlayerObject& player);  // as the local player's; who has none has no friends

// By a shield, or where he stands.
bool IsProtected(const std::string& username);

// Never within a clan, on a peaceful map, in safe or invasion zones, and not while either one is shielded.
bool CannotAttackPvP(const PlayerObject& target);
