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
#include "session/Protection.h"
#include "session/Room.h"
#include "session/ServerConfig.h"
#include "session/StateMessages.h"
#include "ui/L10n.h"
#include "ui/LoadingProgressUI.h"
#include "ui/Notify.h"

static constexpr double REPLAY_PATIENCE_SEC = 8;
static constexpr const char* ReplayCall = "AskForReplay";

// ---- begin and end

void NetworkManager::OnStart() {
    Listen(NetworkEvents::OnRequestReloadItems, [] { NetworkSender::SendRequestLoadItems(); });
    Listen(NetworkEvents::OnRoomReconnected, [] { NetworkSender::SendUnansweredSetting(); });
    Listen(NetworkEvents::OnRoomReconnected, LostAnswers::HandleReconnected);
    Listen(NetworkEvents::OnAppPaused, &NetworkManager::HandleAppPaused);
    Listen(NetworkEvents::OnAppResumed, &NetworkManager::HandleAppResumed);

    // The room that login joined may have closed while the scene was loading.
    if (const auto room = DataPreloader::CachedRoom(); DataPreloader::IsPreloaded() && room && room->IsOpen()) {
        Enter(room);
        Run(AskForReplayNextFrame());
    } else {
        if (room) Cover(LoadingPopup::Reconnecting);
        JoinAfresh(0, FIRST_AND_RECONNECTS);
    }
    Run(PingLoop());
    Run(DisconnectWatchdogLoop());
}

void NetworkManager::OnDestroy() {
    if (!_room) return;
    _room->Retire();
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

// ---- joining

void NetworkManager::JoinAfresh(double delay, int attempts) {
    _stage = Stage::Joining;
    CancelLater(ReplayCall);
    _keepAlive.ResetPingWindow();
    if (_room) _room->Retire();
    Run(Join(delay, attempts));
}

Task<> NetworkManager::Join(double delay, int attempts) {
    constexpr double RECONNECT_DELAY = 5, CONNECT_TIMEOUT_SEC = 20;
    for (; attempts > 0; --attempts, delay = RECONNECT_DELAY) {
        co_await Wait(delay);
        PlayersCache::Clear();
        Protection::ForgetMap();
        ClanCache::Clear();  // it may have changed since, so the server is asked
        DataPreloader::Clear();
        if (std::exchange(_mayHaveTravelled, false)) MapSession::Clear();  // where to, is asked anew
        Cover(LoadingPopup::Waiting);
        if (auto room = co_await Within(CONNECT_TIMEOUT_SEC, TryToJoin())) {
            Enter(std::move(room));
            NetworkSender::SendPlayerMoveData({0, 0}, {0, -1}, 0, 0, 0);
            StartFinishLoading();
            co_return NetworkEvents::OnRoomReconnected();
        }
    }
    Notify(L10n::Get("network.connection.lost"), "global");
    LeaveAndReturnToLogin();
}

Task<std::shared_ptr<Room>> NetworkManager::TryToJoin() {
    try {
        if (MapSession::CurrentMapId().empty()) co_await MapApiClient::FetchMaps();
        co_return co_await JoinRoom(AuthSession::Token());
    } catch (const std::exception& error) {
        Log::Warning(std::string("[NetworkManager] could not join: ") + error.what());
    }
    co_return nullptr;
}

void NetworkManager::Enter(std::shared_ptr<::Room> room) {
    _stage = Stage::Here;
    _room = std::move(room);
    _keepAlive.ResetPingWindow();
    NetworkSender::SetRoom(_room);
    RegisterRoomHandlers(*_room);
    SendClientCaps();
    NetworkSender::SendGetPlayerClan();
}

// ---- being told everything again

// What the room told during login has passed by: here are the ones who listen. One that is lost meanwhile tells it when
// it is back, or the next one does.
Task<> NetworkManager::AskForReplayNextFrame() {
    Cover(LoadingPopup::Waiting);
    co_await NextFrame();
    if (_stage == Stage::Here) AskForReplay();
    DataPreloader::Clear();
    StartFinishLoading();
}

// A server may not know how to tell everything again. To those who join it does.
void NetworkManager::AskForReplay() {
    _room->Send("request_replay");
    Later(ReplayCall, REPLAY_PATIENCE_SEC, [this] {
        if (_room->IsOpen() && _stage == Stage::Here) JoinAfresh(SHORT_DELAY);
    });
}

void NetworkManager::HandleLoadComplete() {
    CancelLater(ReplayCall);
    LostAnswers::HandleLoadComplete();
    NetworkEvents::OnLoadComplete();
}

// Nothing here outlives the manager: its end severs every handler, whatever the room still delivers.
void NetworkManager::RegisterRoomHandlers(::Room& room) {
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
        if (IsLive(room)) HandleAnotherPlayerLoginAccount();
    });
    on.Signal("pause_kick", [this, &room] {
        if (IsLive(room)) HandlePauseKick();
    });
    on.Signal("load_complete", [this] { HandleLoadComplete(); });

    Listen(room.OnLeft, [this, &room](int code) {
        if (IsLive(room)) HandleDisconnected(code);
    });
    Listen(room.OnDropped, [this, &room](int) {
        if (IsLive(room)) _stage = Stage::Returning;  // the watchdog looks how long that takes
    });
    Listen(room.OnReestablished, [this, &room] { IsLive(room) ? HandleSocketReconnected() : void(room.Leave()); });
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
    _cover.reset();
    LoadingProgressUI::Hide();
}
