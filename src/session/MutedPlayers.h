#pragma once
// Whose chat the player does not want to read. Nobody is told: the list stays on this device, one for each account.

#include <string>

#include "engine/Event.h"

class MutedPlayers {
public:
    static constexpr size_t MAX_ENTRIES = 500;

    static bool IsMuted(const std::string& username);
    static bool Toggle(const std::string& username);  // whether the player is muted now
    static constinit inline Event<const std::string&, bool> OnMuteChanged;

    // ---- used nowhere else

    static void SetMuted(const std::string& username, bool muted);
};
