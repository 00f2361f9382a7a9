#pragma once
// The other players on the map, by username. There is one record of each, which the session and his figure keep up to
// date. It may be held: it goes on after he has left.

#include <map>
#include <memory>
#include <string>

#include "engine/PerLogin.h"
#include "protocol/Players.h"

class PlayersCache {
public:
    // Null for a player who is not here.
    static std::shared_ptr<PlayerObject> Find(const std::string& username);
    // After each join and each return to the seat: everyone is announced afresh.
    static void Clear() { _players->clear(); }

    static void HandleOtherPlayersRaw(const Value& payload);
    static void HandleNewPlayerJoinRaw(const Fields& in);
    static void HandlePlayerLeave(const std::string& username);
    static void HandleRemotePlayerMove(const Fields& in);
    static void HandleMoveBatchRaw(const Fields& in);
    static void HandleRemotePlayerStop(const Fields& in);

    // Worn effects, of the local player too.
    static void HandleVfxAnimRaw(const Fields& in);
    static void HandleVfxNametagRaw(const Fields& in);
    static void HandleVfxAuraRaw(const Fields& in);

private:
    static void Join(const PlayerObject& player);
    static void ApplyRemotePlayerMove(const PlayerMoveMessage& message);

    static inline PerLogin<std::map<std::string, std::shared_ptr<PlayerObject>, std::less<>>> _players;
};
