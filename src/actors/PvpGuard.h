#pragma once
// Whether the local player may strike another one now.

#include <string>

struct PlayerObject;

// By a shield, or where he stands.
bool IsProtected(const std::string& username);

// Never within a clan, never in safe or invasion zones, and not while either one is shielded.
bool CannotAttackPvP(const PlayerObject& target);
