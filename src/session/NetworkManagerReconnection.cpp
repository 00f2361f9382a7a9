// How NetworkManager notices that the room has fallen silent or closed, and comes back.

#include "engine/Clock.h"
#include "engine/Loop.h"
#include "protocol/NetworkEvents.h"
#include "session/ApplicationLifecycleHandler.h"
#include "session/LostAnswers.h"
#include "session/NetworkManager.h"
#include "session/NetworkSender.h"
#include "session/PlayersCache.h"
#include "session/Room.h"
#include "ui/L10n.h"
#include "ui/Notify.h"

namespace {
constexpr double PING_INTERVAL_SEC = 1;
constexpr double WATCHDOG_INTERVAL_SEC = 0.25;
constexpr double LONGEST_STALL_SEC = 1;  // between two looks: then the game was silent, not the server

constexpr double DROP_POPUP_SEC = 3;
constexpr double DISCONNECT_SUSPECT_SEC = 6;
constexpr double PAUSE_GRACE_SECONDS = 20;  // away for longer, the player is sent back to the login form
}  // namespace

// ---- what the room reports

void NetworkManager::HandleSocketReconnected() {
    Cover(LoadingPopup::Reconnecting);
    // The seat is on the old map, but the server may have sent the player to another one: its answer is lost.
    if (_mayHaveTravelled) return JoinAfresh(SHORT_DELAY);
    _stage = Stage::Here;
    _keepAlive.ResetPingWindow();
    PlayersCache::Clear();
    SendClientCaps();
    if (std::exchange(_resumeMayBeLost, false)) _room->Send("player_resume");
    NetworkSender::SendGetPlayerClanForce();  // it may be another one by now
    AskForReplay();
    StartFinishLoading();
    NetworkEvents::OnRoomReconnected();
}

void NetworkManager::HandleDisconnected(int code) {
    switch (code) {
        case CLOSE_MAINTENANCE: Notify(L10n::Get("server.maintenance.kick"), "global"); return LeaveAndReturnToLogin();
        case CLOSE_PAUSE_KICK: return HandlePauseKick();
        case CLOSE_ANOTHER_DEVICE: return HandleAnotherPlayerLoginAccount();
    }
    Cover(LoadingPopup::Reconnecting);
    JoinAfresh(code == ::Room::SeatRefused ? SHORT_DELAY : LONG_DELAY);
}

// ---- looking after the connection

// Whatever fails in these loops costs one round, never the loop itself.

Task<> NetworkManager::PingLoop() {
    while (true) {
        Loop::Guard("a ping", [this] { SendPing(); });
        co_await WaitReal(PING_INTERVAL_SEC);
    }
}

void NetworkManager::SendPing() {
    if (!_room) return;
    _room->Ping(Bound(*this, [this, sent = Clock::NowSeconds()] {
        _keepAlive.RecordPingSample(int64_t((Clock::NowSeconds() - sent) * 1000));
    }));
}

Task<> NetworkManager::DisconnectWatchdogLoop() {
    _lastWatch = Clock::RealTime();
    while (true) {
        co_await Wait(WATCHDOG_INTERVAL_SEC);
        Loop::Guard("the look at the connection", [this] { Watch(); });
        if (_room && _room->IsOpen()) Loop::Guard("the look at lost answers", LostAnswers::Watch);
    }
}

// Silence counts only while the server is expected to speak.
void NetworkManager::Watch() {
    const double seconds = Clock::RealTime() - std::exchange(_lastWatch, Clock::RealTime());
    if (seconds > LONGEST_STALL_SEC || !HasRoom()) {
        _keepAlive.MarkAlive();
        return _keepAlive.StopRamp();
    }
    const auto system = ApplicationLifecycleHandler::Instance;
    const bool isMeasurable =
        KeepAlive::RttMs >= 0 || _stage == Stage::Returning || _keepAlive.isSuspected || _keepAlive.IsRamping();
    if (isMeasurable && !(system && system->IsPaused())) return WatchSilence(seconds);
    _keepAlive.MarkAlive();
}

void NetworkManager::WatchSilence(double seconds) {
    const double silence = _keepAlive.SecondsSinceAlive();
    if (_stage == Stage::Returning && silence >= DROP_POPUP_SEC) Cover(LoadingPopup::Reconnecting);
    _keepAlive.ShowSilence(seconds);
    if (silence >= DISCONNECT_SUSPECT_SEC && !_keepAlive.isSuspected) {
        _keepAlive.isSuspected = true;
        _room->Drop();
    }
    if (silence >= KeepAlive::DISCONNECT_TOTAL_BUDGET_SEC) {
        Cover(LoadingPopup::Reconnecting);
        JoinAfresh(SHORT_DELAY);
    }
}

// ---- the player goes away and comes back

void NetworkManager::HandleAppPaused() { _pauseReported = _room && _room->IsOpen() && _room->Send("player_pause"); }

void NetworkManager::HandleAppResumed(float secondsAway) {
    _keepAlive.MarkAlive();
    const bool wasReported = std::exchange(_pauseReported, false);
    _resumeMayBeLost |= wasReported;
    if (!HasRoom()) return;
    if (secondsAway >= PAUSE_GRACE_SECONDS && wasReported) return HandlePauseKick();
    if (_room->IsOpen()) _room->Send("player_resume");
}
