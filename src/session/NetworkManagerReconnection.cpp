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
#include "ui/LoadingPopup.h"
#include "ui/Notify.h"

namespace {
constexpr double PING_INTERVAL_SEC = 1;
constexpr double WATCHDOG_INTERVAL_SEC = 0.25;
constexpr double LONGEST_STALL_SEC = 1;  // between two looks: then the game was silent, not the server

constexpr double DROP_POPUP_SEC = 3;
constexpr double DISCONNECT_SUSPECT_SEC = 6;
constexpr double CONNECT_TIMEOUT_SEC = 20;
constexpr double PAUSE_GRACE_SECONDS = 20;  // away for longer, the player is sent back to the login form

constexpr int MAX_RECONNECT_ATTEMPTS = 5;
constexpr double RECONNECT_DELAY = 5;
constexpr double SHORT_DELAY = 0.5;  // when the seat is known to be gone

constexpr const char* ConnectCall = "ConnectToRoom";
}  // namespace

// ---- rooms that count, and rooms that don't

bool NetworkManager::IsLiveRoom(const Room& room) const {
    return _room.get() == &room && !_retiredRooms.contains(_room);
}

void NetworkManager::RetireRoom(const std::shared_ptr<Room>& room) {
    if (!room) return;
    std::erase_if(_retiredRooms, [](auto& retired) { return retired.expired(); });
    _retiredRooms.insert(room);
    room->SetRetryLimit(0);
    room->SetReconnectionToken("retired");
    room->Leave();
}

// ---- what the room reports

// It is coming back by itself; the watchdog looks how long that takes.
void NetworkManager::HandleSocketDropped() {
    if (!_canConnect || _socketDropped) return;
    _socketDropped = true;
    _dropPopupShown = false;
}

void NetworkManager::HandleSocketReconnected() {
    // The seat is on the old map, but the server may have sent the player to another one: its answer is lost.
    if (_mayHaveTravelled) return GiveUpSeatAndRejoin();
    _socketDropped = _isReconnecting = false;
    _reconnectAttempts = 0;
    CancelLater(ConnectCall);
    _keepAlive.ResetPingWindow();
    LoadingPopup::ShowReconnecting();
    PlayersCache::Clear();
    SendClientCaps();
    if (std::exchange(_resumeMayBeLost, false)) _room->Send("player_resume");
    NetworkSender::SendGetPlayerClanForce();  // it may be another one by now
    AskForReplay();
    StartFinishLoading();
    NetworkEvents::OnRoomReconnected();
}

void NetworkManager::HandleDisconnected(int code) {
    if (!_canConnect) return;
    _keepAlive.ResetPingWindow();
    _socketDropped = _preloadedFromLogin = false;
    if (std::exchange(_switchingMap, false)) {
        LoadingPopup::Show();
        return ScheduleConnectToRoom(0.25);
    }
    switch (code) {
        case CLOSE_MAINTENANCE: Notify(L10n::Get("server.maintenance.kick"), "global"); return LeaveAndReturnToLogin();
        case CLOSE_PAUSE_KICK: return HandlePauseKick();
        case CLOSE_ANOTHER_DEVICE: return HandleAnotherPlayerLoginAccount();
    }
    LoadingPopup::ShowReconnecting();
    if (code == Room::SeatRefused && _reconnectAttempts < MAX_RECONNECT_ATTEMPTS) {
        ScheduleFreshJoin(SHORT_DELAY);
    } else {
        AttemptReconnect();
    }
}

// ---- joining afresh, later

void NetworkManager::ScheduleConnectToRoom(double delay) {
    Later(ConnectCall, delay, [this] { ConnectToRoom(); });
}

void NetworkManager::ScheduleFreshJoin(double delay) {
    _isReconnecting = true;
    ++_reconnectAttempts;
    ScheduleConnectToRoom(delay);
}

void NetworkManager::AttemptReconnect() {
    if (_reconnectAttempts >= MAX_RECONNECT_ATTEMPTS) {
        Notify(L10n::Get("network.connection.lost"), "global");
        LeaveAndReturnToLogin();
    } else if (!_isReconnecting) {
        ScheduleFreshJoin(RECONNECT_DELAY);
    }
}

void NetworkManager::GiveUpSeatAndRejoin() {
    _preloadedFromLogin = _socketDropped = false;
    _keepAlive.MarkAlive();
    _keepAlive.StopRamp();
    LoadingPopup::ShowReconnecting();
    RetireRoom(_room);
    _reconnectAttempts = 0;
    ScheduleFreshJoin(SHORT_DELAY);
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
    if (seconds > LONGEST_STALL_SEC || !_room || _switchingMap || !_canConnect || _connecting || _isReconnecting) {
        _keepAlive.MarkAlive();
        _keepAlive.StopRamp();
        if (seconds <= LONGEST_STALL_SEC) GiveUpLateJoin();
        return;
    }
    const auto system = ApplicationLifecycleHandler::Instance;
    const bool isMeasurable = KeepAlive::RttMs >= 0 || _preloadedFromLogin || _socketDropped ||
                              _keepAlive.isSuspected || _keepAlive.IsRamping();
    if (isMeasurable && !(system && system->IsPaused())) return WatchSilence(seconds);
    _keepAlive.MarkAlive();
}

void NetworkManager::GiveUpLateJoin() {
    if (!_connecting || Clock::RealTime() - _connectStarted <= CONNECT_TIMEOUT_SEC) return;
    _connecting = _isReconnecting = false;
    ++_connectGen;
    AttemptReconnect();
}

void NetworkManager::WatchSilence(double seconds) {
    const double silence = _keepAlive.SecondsSinceAlive();
    if (_socketDropped && !_dropPopupShown && silence >= DROP_POPUP_SEC) {
        _dropPopupShown = true;
        LoadingPopup::ShowReconnecting();
    }
    _keepAlive.ShowSilence(seconds);
    if (silence >= DISCONNECT_SUSPECT_SEC && !_keepAlive.isSuspected) {
        _keepAlive.isSuspected = true;
        _room->Drop();
    }
    if (silence >= KeepAlive::DISCONNECT_TOTAL_BUDGET_SEC) GiveUpSeatAndRejoin();
}

// ---- the player goes away and comes back

void NetworkManager::HandleAppPaused() { _pauseReported = _room && _room->IsOpen() && _room->Send("player_pause"); }

void NetworkManager::HandleAppResumed(float secondsAway) {
    _keepAlive.MarkAlive();
    const bool wasReported = std::exchange(_pauseReported, false);
    _resumeMayBeLost |= wasReported;
    if (!_room || !_canConnect) return;
    if (secondsAway >= PAUSE_GRACE_SECONDS && wasReported) return HandlePauseKick();
    if (_room->IsOpen()) {
        _room->Send("player_resume");
    } else if (_room->IsReconnecting()) {
        HandleSocketDropped();
    } else if (!_isReconnecting && !_connecting) {
        _reconnectAttempts = 0;
        ScheduleFreshJoin(0);
    }
}
