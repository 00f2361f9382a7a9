#include "actors/GamePlayerManager.h"

#include "actors/Player.h"
#include "actors/RemotePlayer.h"
#include "session/GameManager.h"

Player* GamePlayerManager::LocalPlayer() const { return _localPlayer.Get(); }
Node* GamePlayerManager::LocalPlayerTransform() const { return _localPlayer ? &_localPlayer->node : nullptr; }
void GamePlayerManager::SetLocalPlayer(Player& player) { _localPlayer = player; }

RemotePlayer* GamePlayerManager::GetRemotePlayer(const std::string& username) const {
    const auto found = _remotePlayers.find(username);
    return found == _remotePlayers.end() ? nullptr : found->second.Get();
}

PlayerBase* GamePlayerManager::GetPlayer(const std::string& username) const {
    if (!username.empty() && username == GameManager::Username()) return LocalPlayer();
    return GetRemotePlayer(username);
}
