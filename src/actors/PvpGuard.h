#pragma once
// Whether the local player may strike another one now.

struct PlayerObject;

// Never within a clan, never in safe or invasion zones, and not while either one is shielded.
bool CannotAttackPvP(const PlayerObject& target);
