#pragma once
// The events that join the session to the game. A message becomes a record and is raised; whoever shows it listens:
//
//     Listen(NetworkEvents::OnPlayerDeath, &DeathDialog::Show);
//
// Each event stands below its record, in the same header; here are those of the session itself. Records are valid
// during the raise: keep a copy, not a reference. What is raised from a cache is a copy, too, for a listener may empty
// the cache.

#include <string>

#include "engine/Event.h"

class Value;

namespace NetworkEvents {
inline constinit Event<> OnPlayerDataLoaded;  // after each "info"; the first may say nothing of the player
inline constinit Event<float, float> OnEvolveRatesUpdated;  // craft, breed
inline constinit Event<int> OnMountLineCapChanged;
inline constinit Event<const Value&> OnPlayerSettingLoaded;
inline constinit Event<const Value&> OnPlayerSettingSaved;
inline constinit Event<const std::string&, const std::string&>
    OnNotifyReceived;  // kind ("global", "user" …) and the text of the toast
inline constinit Event<> OnAppPaused;
inline constinit Event<float> OnAppResumed;  // seconds away
inline constinit Event<> OnRoomReconnected;
inline constinit Event<> OnLoadComplete;
inline constinit Event<> OnRequestReloadItems;
}  // namespace NetworkEvents
