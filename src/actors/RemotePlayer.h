#pragma once
// The figure of another player.

#include "actors/PlayerBase.h"

class RemotePlayer : public PlayerBase {
public:
    explicit RemotePlayer(const PlayerObject& player);

    const std::string& Username() const { return _username; }

    // The record that the session keeps up to date; for one who has left, the last one that was known.
    PlayerObject* PlayerData() override;
    bool CannotAttackPvP() override;
    void RequestTakeDamage(bool isPartialContact) override;

private:
    const std::string _username;
};
