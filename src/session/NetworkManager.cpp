#include "session/NetworkManager.h"

#include "engine/Clock.h"
#include "engine/Http.h"
#include "engine/Log.h"
#include "engine/PerLogin.h"
#include "protocol/Messages.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Protection.h"
#include "session/AuthSession.h"
#include "session/ClanCache.h"
#include "session/DataPreloader.h"
#include "session/LostAnswers.h"
#include "session/MapRules.h"
#include "session/MapSession.h"
#include "session/NetworkSender.h"
#include "session/Notices.h"
#include "session/PlayersCache.h"
#include "session/Room.h"
#include "session/ServerConfig.h"
#include "session/StateMessages.h"
#include "ui/LoadingPopup.h"
#include "ui/LoadingProgressUI.h"

static constexpr double REPLAY_PATIENCE_SEC = 8;
static constexpr const char* ReplayCall = "AskForReplay";

// ---- begin and end

void NetworkManager::OnStart() {
    Listen(NetworkEvents::OnRequestReloadItems, [] { NetworkSender::SendRequestLoadItems(); });
    Listen(NetworkEvents::OnRoomReconnected, [] { NetworkSender::SendUnansweredSetting(); });
    Listen(NetworkEvents::OnRoomReconnected, LostAnswers::HandleReconnected);
    Listen(NetworkEvents::OnEatSoupResult, [](auto& result) { NetworkSender::OnEatSoupResult(result); });
    Listen(NetworkEvents::OnSoupExpired, [] { NetworkSender::OnSoupExpired(); });
    Listen(NetworkEvents::OnAppPaused, &NetworkManager::HandleAppPaused);
    Listen(NetworkEvents::OnAppResumed, &NetworkManager::HandleAppResumed);

    // The room that login joined may have closed while the scene was loading.
    if (const auto room = DataPreloader::CachedRoom(); DataPreloader::IsPreloaded() && room && room->IsOpen()) {
        AdoptRoom(room);
    } else {
        ConnectToRoom();
    }
    Run(PingLoop());
    Run(DisconnectWatchdogLoop());
}

void NetworkManager::OnDestroy() {
    RetireRoom(_room);
    NetworkSender::SetRoom(nullptr);
}

void NetworkManager::ClearSessionCaches() {
    loginState.ClearAll();
    MapRules::Clear();
}

// ---- the room's address

std::string NetworkManager::NormalizeWsScheme(const std::string& url) { return Http::WithScheme(url, "http", "ws"); }

std::string NetworkManager::URL() {
    const auto server = ServerConfig::SelectedServer();
    // The directory may list a server without a room address of its own.
    return NormalizeWsScheme(server && !server->WsUrl.empty() ? server->WsUrl : ServerConfig::RootWsUrl());
}

Task<std::shared_ptr<Room>> NetworkManager::JoinRoom(const std::string& accessToken) {
    const auto server = ServerConfig::SelectedServer();
    const std::string& mapId = MapSession::CurrentMapId();
    return RoomClient(URL()).JoinOrCreate("my_room", Value::Map({{"token", accessToken},
                                                                 {"tenantId", server ? server->Id : "dev"},
                                                                 {"mapId", mapId.empty() ? Value() : Value(mapId)}}));
}

// ---- taking over the room that login joined

void NetworkManager::AdoptRoom(std::shared_ptr<Room> room) {
    _preloadedFromLogin = true;
    _keepAlive.MarkAlive();
    HoldRoom(std::move(room));
    Run(ReplayCachedDataNextFrame());
}

// What the room told during login has passed by: here are the ones who listen, so it tells everything again. One that
// is lost meanwhile does so when it is back, or the next one does.
Task<> NetworkManager::ReplayCachedDataNextFrame() {
    LoadingPopup::Show();
    co_await NextFrame();
    AskForReplay();
    DataPreloader::Clear();
    StartFinishLoading();
}

// A server may not know how to tell everything again. To those who join it does.
void NetworkManager::AskForReplay() {
    _room->Send("request_replay");
    Later(ReplayCall, REPLAY_PATIENCE_SEC, [this] {
        if (_room->IsOpen() && _canConnect && !_switchingMap) GiveUpSeatAndRejoin();
    });
}

void NetworkManager::HandleLoadComplete() {
    CancelLater(ReplayCall);
    _preloadedFromLogin = false;
    LostAnswers::HandleLoadComplete();
    NetworkEvents::OnLoadComplete();
}

// ---- joining afresh

void NetworkManager::ConnectToRoom() {
    if (_preloadedFromLogin) _isReconnecting = false;
    if (!_canConnect || _preloadedFromLogin || _connecting) return;
    _connecting = true;
    _connectStarted = Clock::RealTime();
    Run(Join(++_connectGen));
}

Task<> NetworkManager::Join(int generation) {
    CancelLater(ReplayCall);
    RetireRoom(_room);
    _socketDropped = false;
    PlayersCache::Clear();
    ClanCache::Clear();  // it may have changed since, so the server is asked
    DataPreloader::Clear();
    if (std::exchange(_mayHaveTravelled, false)) MapSession::Clear();  // where to, is asked anew
    LoadingPopup::Show();

    std::shared_ptr<Room> room;
    try {
        if (MapSession::CurrentMapId().empty()) co_await MapApiClient::FetchMaps();
        room = co_await JoinRoom(AuthSession::Token());
    } catch (const std::exception& error) {
        Log::Warning(std::string("[NetworkManager] could not join: ") + error.what());
    }
    if (generation != _connectGen) co_return;  // too late: nobody holds the room, so it is left at once
    _connecting = _isReconnecting = false;
    if (!room) co_return AttemptReconnect();

    _keepAlive.ResetPingWindow();
    HoldRoom(std::move(room));
    NetworkSender::SendPlayerMoveData({0, 0}, {0, -1}, 0, 0, 0);
    _reconnectAttempts = 0;
    StartFinishLoading();
    NetworkEvents::OnRoomReconnected();
}

// ---- a room at last

void NetworkManager::HoldRoom(std::shared_ptr<Room> room) {
    _room = std::move(room);
    NetworkSender::SetRoom(_room);
    RegisterRoomHandlers(*_room);
    SendClientCaps();
    NetworkSender::SendGetPlayerClan();
}

// Nothing here outlives the manager: its end severs every handler, whatever the room still delivers.
void NetworkManager::RegisterRoomHandlers(Room& room) {
    const MessageTable on([this, &room](const std::string& type, const MessageHandler& handler) {
        room.On(type, Bound(*this, [this, type, handler](const Value& payload) {
                    if (type == "info") CancelLater(ReplayCall);
                    LostAnswers::HandleMessage(type);
                    handler(payload);
                }));
    });
    RegisterMessages(on);
    RegisterStateMessages(on);
    RegisterNotices(on);
    on.Map("switch_map_result", [this](auto& in) { HandleSwitchMapResultRaw(in); });
    on.Always("server_maintenance_kick", [this](auto& in) { HandleMaintenanceKick(in); });
    on.Signal("anotherDeviceLogin", [this, &room] {
        if (IsLiveRoom(room)) HandleAnotherPlayerLoginAccount();
    });
    on.Signal("pause_kick", [this, &room] {
        if (IsLiveRoom(room)) HandlePauseKick();
    });
    // On a room from login, the preloader's own handler ends the replay.
    if (!_preloadedFromLogin) on.Signal("load_complete", [this] { HandleLoadComplete(); });

    Listen(room.OnLeft, [this, &room](int code) {
        if (IsLiveRoom(room)) HandleDisconnected(code);
    });
    Listen(room.OnDropped, [this, &room](int) {
        if (IsLiveRoom(room)) HandleSocketDropped();
    });
    Listen(room.OnReestablished, [this, &room] {
        if (IsLiveRoom(room)) {
            HandleSocketReconnected();
        } else {
            room.Leave();
        }
    });
    Listen(room.OnFrame, [this, &room] {
        if (_room.get() == &room) _keepAlive.MarkAlive();
    });
}

// The server may send the moves of many players in one message.
void NetworkManager::SendClientCaps() { _room->Send("client_caps", Value::Map({{"mvb", 1}})); }

// ---- from the loading screen into the world

void NetworkManager::StartFinishLoading() {
    if (!_finishingLoading) Run(FinishGameSceneLoading());
}

Task<> NetworkManager::FinishGameSceneLoading() {
    constexpr double LongestWait = 8;
    const auto hold = _finishingLoading.Take();
    double begin = Clock::RealTime();
    co_await Until([&] {
        // A map without its room is empty: the wait begins anew when there is one again.
        if (!_room->IsOpen()) begin = Clock::RealTime();
        const bool isLate = Clock::RealTime() - begin >= LongestWait;
        return isLate || (_room->IsOpen() && IsMapReady && IsMapReady(MapSession::CurrentMapId()));
    });
    OnReveal();
    LoadingPopup::Hide();
    LoadingProgressUI::Hide();
}
