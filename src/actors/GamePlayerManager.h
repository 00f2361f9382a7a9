#pragma once
// The figures of all players on the map, by username.
//
//     if (const auto players = GamePlayerManager::Instance) target = players->GetRemotePlayer(message.username);

#include <map>
#include <string>

#include "engine/Singleton.h"

class Player;
class PlayerBase;
class RemotePlayer;

class GamePlayerManager : public MonoSingleton<GamePlayerManager> {
public:
    // Null before the scene has built it.
    Player* LocalPlayer() const;
    Node* LocalPlayerTransform() const;
    void SetLocalPlayer(Player& player);

    // Null for the local player, and for one who is not here.
    RemotePlayer* GetRemotePlayer(const std::string& username) const;
    // The local player's figure too.
    PlayerBase* GetPlayer(const std::string& username) const;

private:
    Ref<Player> _localPlayer;
    std::map<std::string, Ref<RemotePlayer>> _remotePlayers;
};
