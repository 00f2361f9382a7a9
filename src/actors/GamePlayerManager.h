#pragma once
// The figures of all players on the map, by username. It makes one for each player who comes and tells it what the
// server says of him.
//
//     if (RemotePlayer* target = GamePlayerManager::GetRemotePlayer(message.username)) …

#include <map>
#include <string>

#include "engine/Singleton.h"

class BelongingsOwners;
class FarmTile;
class Player;
class PlayerBase;
class RemotePlayer;
struct ClanHealMessage;
struct ClanTurretHitMessage;
struct PlayerObject;
struct PlayerTakenDamageMessage;
struct PotionUseResultMessage;

class GamePlayerManager : public MonoSingleton<GamePlayerManager> {
public:
    // Who leaves and comes back within so many seconds of real time finds his figure again.
    static constexpr double PARK_GRACE_SECONDS = 10;

    // Null outside the game's scene, and before that has built it.
    static Player* LocalPlayer();
    static Node* LocalPlayerTransform();
    void SetLocalPlayer(Player& player);

    // Null for the local player, and for one who is not here.
    static RemotePlayer* GetRemotePlayer(const std::string& username);
    // The local player's figure too.
    static PlayerBase* GetPlayer(const std::string& username);
    // The one in front of all others that a finger touches there, or null.
    RemotePlayer* RemotePlayerAt(Vec2 world) const;

    // Another player has struck something: the fire that goes with his mount flares up there.
    static void OnRemoteHit(const std::string& attackerUsername, const Node& target);

    void OnSingletonAwake() override;
    void OnEnable() override;
    void OnFrame() override;

private:
    static constexpr size_t MostPlayers = 600;  // on one map; the others are not shown

    struct Parked {
        Ref<RemotePlayer> figure;
        double parkedAt;
    };

    void HandlePlayerJoin(const std::string& key, const PlayerObject& player);
    void HandlePlayerLeave(const std::string& username);
    void HandleRoomReconnected();
    void HandlePlayerRemoteChat(const std::string& username, const std::string& message);
    void HandlePlayerTakenDamage(const PlayerTakenDamageMessage& message);
    void OnFarmTileHit(const FarmTile& tile);
    void HandleClanHeal(const ClanHealMessage& message);
    void HandlePotionUseResult(const PotionUseResultMessage& result);
    void HandleClanTurretHit(const ClanTurretHitMessage& message);
    void HandlePlayerDataLoaded();
    void HandleLocalClanChanged();
    void RefreshAllClanVisuals();
    RemotePlayer& FigureFor(const std::string& username);

    // Tells the figure that an event is about, if it is here.
    template <class Call>
    static void Tell(const std::string& username, Call call) {
        if (RemotePlayer* figure = GetRemotePlayer(username)) call(*figure);
    }

    Ref<BelongingsOwners> _owners;
    Ref<Player> _localPlayer;
    std::map<std::string, Ref<RemotePlayer>> _remotePlayers;
    std::map<std::string, Parked> _parkedPlayers;
};
