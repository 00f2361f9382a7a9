// How NetworkManager ends a session, and how it leaves one map for another.

#include "engine/Loop.h"
#include "engine/Scene.h"
#include "protocol/World.h"
#include "session/AuthSession.h"
#include "session/MapSession.h"
#include "session/NetworkManager.h"
#include "session/NetworkSender.h"
#include "session/Notices.h"
#include "session/Room.h"
#include "ui/L10n.h"
#include "ui/LoadingProgressUI.h"
#include "ui/Notify.h"

// ---- back to the login form

void NetworkManager::AbandonSession() {
    _stage = Stage::Over;
    StopTasks();  // a join on its way ends with them
    if (_room) _room->Retire();
    NetworkSender::SetRoom(nullptr);
    AuthSession::End();
}

// In order: the scene plays on until the other one stands.
void NetworkManager::LeaveAndReturnToLogin() {
    if (_stage == Stage::Over) return;
    AbandonSession();
    Loop::RunForApp(TaskLoadLoginScene());
}

// The server has ended it: from here on nothing may reach it in this scene's name.
void NetworkManager::HardReturnToLogin() {
    AbandonSession();
    Loop::RunForApp(TaskLoadLoginScene());
    Destroy(node);
}

// It outlives the scene and the manager that began it. What the old scene still reads is cleared only when that is
// gone.
Task<> NetworkManager::TaskLoadLoginScene() {
    const LoadingPopup::Cover cover;
    Scenes::Enter("Login");
    co_await Until([] { return Scenes::Current() == "Login"; });
    ClearSessionCaches();
    LoadingProgressUI::Hide();
}

// ---- the server says so

void NetworkManager::HandlePauseKick() {
    if (_stage == Stage::Over) return;
    Notify(L10n::Get("network.pause.kicked"), "global");
    LeaveAndReturnToLogin();
}

void NetworkManager::HandleAnotherPlayerLoginAccount() { HardReturnToLogin(); }

void NetworkManager::HandleMaintenanceKick(const Fields& in) {
    Notify(MaintenanceKickText(in), "global");
    HardReturnToLogin();
}

// ---- another map

void NetworkManager::RequestSwitchMap(const std::string& mapId) {
    if (!_room || mapId.empty() || mapId == MapSession::CurrentMapId()) return;
    _mayHaveTravelled |= _room->Send("switchMapRequest", Value::Map({{"mapId", mapId}}));
}

void NetworkManager::HandleSwitchMapResultRaw(const Fields& in) {
    _mayHaveTravelled = false;
    const bool success = in.Or("success", false);
    const std::string mapId = in.Or("mapId", "");
    const std::string text = in.Or(success ? "mapName" : "reason", "");
    NetworkEvents::OnSwitchMapResult(success, mapId, text);
    if (!success) return Notify(L10n::Get(text.empty() ? "map.switch.error" : text));
    MapSession::SetCurrentMap(mapId);
    if (HasRoom()) Run(LeaveForAnotherMap());  // a server may say it twice
}

// The old seat is free before another one is asked for.
Task<> NetworkManager::LeaveForAnotherMap() {
    _stage = Stage::Joining;
    Cover(LoadingPopup::Waiting);
    co_await _room->Leave();
    JoinAfresh(0.25, FIRST_AND_RECONNECTS);
}
