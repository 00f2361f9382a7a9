#pragma once
// The local player of this login.

#include <optional>
#include <string>

#include "engine/PerLogin.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Players.h"

class GameManager {
public:
    // Null until the server's first "info", which is also raised as NetworkEvents::OnPlayerDataLoaded. Later ones
    // write into the same record.
    static PlayerObject* PlayerData() { return _state->player ? &*_state->player : nullptr; }
    static void SetPlayerData(PlayerObject player) { _state->player = std::move(player); }

    // Empty until the player is known.
    static std::string Username() { return PlayerData() ? PlayerData()->username : std::string(); }
    static bool IsLocalPlayer(const std::string& username) { return !username.empty() && username == Username(); }

    static std::string& PlayerDbId() { return _state->playerDbId; }

    // ---- used nowhere else

    static void Reset() { *_state = {}; }

private:
    struct State {
        std::optional<PlayerObject> player;
        std::string playerDbId;
    };
    static inline PerLogin<State> _state;
};
