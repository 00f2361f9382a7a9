/*
 * Shows or hides a shield icon over a unit's name, depending on whether IsProtected holds for the
 * username in its PlayerData. Server events and a loop that wakes once a second all end in
 * SyncFromCache, which compares the answer with the icon's present state and acts only on a
 * difference. The events make it prompt; the loop catches what no event tells, such as data that
 * arrives late.
 */
#include "actors/PlayerShieldOverhead.h"

#include "actors/PlayerBase.h"
#include "actors/PvpGuard.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Protection.h"
#include "session/Protection.h"

void PlayerShieldOverhead::OnCreate() {
    constexpr float AboveName = 32;
    _shieldIcon =
        _unit->GetOverhead()->Names().Image("Icons/Inline/shield", {.at = At::Top, .margin = {.top = -AboveName}});
    _shieldIcon->Hide();
}

// The session has taken note of each change before it is told.
void PlayerShieldOverhead::OnEnable() {
    // An event names one user, but each icon hears it; only the one whose unit bears that name
    // looks again.
    const auto look = [this](const std::string& username) {
        const PlayerObject* data = _unit->PlayerData();
        if (data && data->username == username) SyncFromCache();
    };
    Listen(NetworkEvents::OnShieldState, [look](const ShieldStateMessage& state) { look(state.username); });
    Listen(NetworkEvents::OnShieldExpired, [look](const ShieldExpiredMessage& expired) { look(expired.username); });
    Listen(NetworkEvents::OnSafeZoneState, [look](const SafeZoneStateMessage& state) { look(state.username); });
    Listen(NetworkEvents::OnInvasionZoneState, [look](const std::string& username, bool) { look(username); });
    Listen(NetworkEvents::OnPlayerDataLoaded, &PlayerShieldOverhead::SyncFromCache);
    Run(Watch());
}

// A shield also runs out by itself.
Task<> PlayerShieldOverhead::Watch() {
    for (int seconds = 0;; ++seconds) {
        SyncFromCache();
        const PlayerObject* data = _unit->PlayerData();
        // Equal to 10, not at least 10: the loop runs on, and the warning is not to come back
        // every second.
        if (seconds == 10 && (!data || data->username.empty()))
            Log::Warning("[PlayerShieldOverhead] Chưa resolve được username sau 10s cho '" + node.name +
                         "' — vẫn đang chờ PlayerData.");
        co_await Wait(1);
    }
}

void PlayerShieldOverhead::SyncFromCache() {
    const PlayerObject* data = _unit->PlayerData();
    const bool isProtected = data && IsProtected(data->username);
    // Without data the icon stays as it is. An unchanged state ends here too, which keeps the log
    // to real changes.
    if (!data || isProtected == _shieldIcon->node.IsActiveSelf()) return;
    _shieldIcon->Show(isProtected);
    const std::string& username = data->username;
    Log::Info(Filled("[PlayerShieldOverhead] '{0}' isProtected={1} (shield={2} zone={3} invasion={4})", username,
                     isProtected, Protection::GetShieldExpireAt(username) > 0, Protection::IsUserInSafeZone(username),
                     Protection::IsUserInInvasionZone(username)));
}
