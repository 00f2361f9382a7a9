/*
 * Keeps the server's last word on the auto-farm and passes the player's wishes on to it.
 * HandleState and HandleCatalog store what arrives in one state per login and then raise their
 * event; the static getters read that same state. A start waits for the server's message before it
 * counts as active, while a stop takes effect here first. The stop stays marked as unheard until
 * the server reports the farm as off or the player asks for a new start.
 */
#include "actors/AutoFarmSession.h"

#include <algorithm>
#include <optional>

#include "engine/Clock.h"
#include "engine/Numbers.h"
#include "engine/PerLogin.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Quests.h"
#include "session/NetworkSender.h"
#include "ui/Durations.h"
#include "ui/L10n.h"
#include "ui/Notify.h"

namespace {

struct State {
    bool active = false, isConfigKnown = false;
    bool isStopUnheard = false;  // the player has ended it, and the server has not said that it heard
    AutoFarmConfigData config;
    std::optional<AutoFarmCatalogMessage> catalog;
    int dailySeconds = 18000;
    float syncSeconds = 0;        // that were left …
    double syncAtRealtime = 0;    // … at this moment
    double ignoreInputUntil = 0;  // game time
};
PerLogin<State> _state;

// It may end by a mere touch, so the player is told.
void TellWhetherItRuns() { Notify(L10n::Get(_state->active ? "msg.auto.on" : "msg.auto.off")); }

}  // namespace

void AutoFarmSession::OnEnable() {
    Listen(NetworkEvents::OnAutoFarmState, HandleState);
    Listen(NetworkEvents::OnAutoFarmCatalog, HandleCatalog);
    // The old connection may have swallowed the stop, and without a second one the server would go
    // on walking the player.
    Listen(NetworkEvents::OnRoomReconnected, [] {
        if (_state->isStopUnheard) NetworkSender::SendAutoFarmStop();
    });
}

// ---- what the server says

void AutoFarmSession::HandleState(const AutoFarmStateMessage& message) {
    constexpr double INPUT_GRACE_SECONDS = 0.5;
    State& state = *_state;
    if (!message.active) state.isStopUnheard = false;
    // A message that still says active after RequestStop may have been sent before the stop
    // arrived, so it must not switch the farm on again.
    const bool wasActive = std::exchange(state.active, message.active && !state.isStopUnheard);
    // Only the change from off to on opens the grace; later messages of the same run do not
    // lengthen it.
    if (state.active && !wasActive) state.ignoreInputUntil = Clock::Time() + INPUT_GRACE_SECONDS;
    state.isConfigKnown = true;
    state.syncSeconds = float(std::max(0, message.secondsLeft));
    state.syncAtRealtime = Clock::RealTime();
    if (message.dailySeconds > 0) state.dailySeconds = message.dailySeconds;
    if (message.config) state.config = *message.config;
    // RequestStop has already cleared the flag and told the player, so the server's confirmation
    // brings no second notice.
    if (state.active != wasActive) TellWhetherItRuns();
    OnStateChanged();
}

void AutoFarmSession::HandleCatalog(const AutoFarmCatalogMessage& message) {
    _state->catalog = message;
    if (message.dailySeconds > 0) _state->dailySeconds = message.dailySeconds;
    OnCatalogChanged();
}

int AutoFarmSession::DailySeconds() { return _state->dailySeconds; }
bool AutoFarmSession::Active() { return _state->active; }
const AutoFarmConfigData& AutoFarmSession::Config() { return _state->config; }
bool AutoFarmSession::IsConfigKnown() { return _state->isConfigKnown; }

const AutoFarmCatalogMessage* AutoFarmSession::Catalog() { return _state->catalog ? &*_state->catalog : nullptr; }

bool AutoFarmSession::InputGraceActive() { return Clock::Time() < _state->ignoreInputUntil; }

float AutoFarmSession::SecondsLeft() {
    if (!_state->active) return _state->syncSeconds;
    return std::max(0.0f, _state->syncSeconds - float(Clock::RealTime() - _state->syncAtRealtime));
}

// ---- what the player wants

void AutoFarmSession::RequestStart(const AutoFarmConfigData& config) {
    _state->config = config;
    // A mark left by an earlier stop would make HandleState reject the server's answer to this
    // start.
    _state->isStopUnheard = false;
    NetworkSender::SendAutoFarmStart(&config);
}

void AutoFarmSession::SaveConfig(const AutoFarmConfigData& config) {
    _state->config = config;
    NetworkSender::SendAutoFarmConfig(&config);
}

// Ends here at once, whatever the line does; a request that was lost with it goes out again.
void AutoFarmSession::RequestStop() {
    if (!_state->active) return;
    // Must come before the flag is cleared, since SecondsLeft counts down only while active. With
    // 600 seconds reported 45 seconds ago this keeps 555; afterwards it would give 600 again.
    _state->syncSeconds = SecondsLeft();
    _state->active = false;
    _state->isStopUnheard = true;
    NetworkSender::SendAutoFarmStop();
    TellWhetherItRuns();
    OnStateChanged();
}

std::string AutoFarmSession::FormatTime(float seconds) { return HoursMinutesSeconds(Saturated<int>(seconds)); }
