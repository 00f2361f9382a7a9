/*
 * Keeps one figure for each remote player and passes the server's events on to it. A join takes a
 * figure that is present, parked or new, and the events that follow find it by username through
 * Tell. A leave moves the figure from the active map to the parked one, where OnFrame destroys it
 * once its grace is over. The local player is held apart from both maps: GetPlayer reaches him,
 * Tell does not. A change of his clan refreshes all active figures, since their colours depend on
 * it.
 */
#include "actors/GamePlayerManager.h"

#include "actors/BelongingsOwners.h"
#include "actors/DamagePopupSpawner.h"
#include "actors/Player.h"
#include "actors/PlayerChatBubble.h"
#include "actors/PlayerShieldOverhead.h"
#include "actors/RemotePlayer.h"
#include "engine/Clock.h"
#include "engine/Drawing.h"
#include "engine/Log.h"
#include "protocol/Clan.h"
#include "protocol/ClanTerritory.h"
#include "protocol/Items.h"
#include "protocol/Mounts.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Players.h"
#include "protocol/Potions.h"
#include "protocol/Protection.h"
#include "session/GameManager.h"
#include "session/MutedPlayers.h"
#include "session/PlayersCache.h"
#include "session/Protection.h"
#include "ui/SoundManager.h"
#include "world/FarmTile.h"

// ---- who is here

Player* GamePlayerManager::LocalPlayer() { return Instance ? Instance->_localPlayer.Get() : nullptr; }
Node* GamePlayerManager::LocalPlayerTransform() { return LocalPlayer() ? &LocalPlayer()->node : nullptr; }
void GamePlayerManager::SetLocalPlayer(Player& player) { _localPlayer = player; }

RemotePlayer* GamePlayerManager::GetRemotePlayer(const std::string& username) {
    if (!Instance) return nullptr;
    const auto found = Instance->_remotePlayers.find(username);
    // Parked figures are not searched, so a player who has left counts as absent although his
    // figure still exists. An entry whose figure is gone gives null as well.
    return found == Instance->_remotePlayers.end() ? nullptr : found->second.Get();
}

PlayerBase* GamePlayerManager::GetPlayer(const std::string& username) {
    // The local name is settled first: it gives null while his figure is missing and never falls
    // through to the remote ones.
    if (GameManager::IsLocalPlayer(username)) return LocalPlayer();
    return GetRemotePlayer(username);
}

RemotePlayer* GamePlayerManager::RemotePlayerAt(Vec2 world) const {
    RemotePlayer* front = nullptr;
    std::pair<int, int> frontPlace;
    for (const auto& [username, figure] : _remotePlayers) {
        if (!figure || !figure->IsUnderFinger(world)) continue;
        // Figures in one row are drawn in the order in which they came.
        const std::pair place{figure->node.Get<SortingGroup>()->order, figure->node.SiblingIndex()};
        // Pairs compare by sorting order first and by sibling index second. A figure at (5, 7)
        // beats one at (5, 2), and (6, 0) beats both.
        if (front && place < frontPlace) continue;
        front = figure.Get();
        frontPlace = place;
    }
    return front;
}

// ---- what the server says of them

void GamePlayerManager::OnSingletonAwake() { _owners = node.Add<BelongingsOwners>(); }

// Several handlers use the owners made in OnSingletonAwake, so that must have run before the first
// of these events comes.
void GamePlayerManager::OnEnable() {
    Listen(NetworkEvents::OnPlayerJoin, &GamePlayerManager::HandlePlayerJoin);
    Listen(NetworkEvents::OnPlayerLeave, &GamePlayerManager::HandlePlayerLeave);
    Listen(NetworkEvents::OnRoomReconnected, &GamePlayerManager::HandleRoomReconnected);

    // Tell drops whatever concerns a player without an active figure, so late messages about
    // someone who has left do nothing.
    Listen(NetworkEvents::OnPlayerRemoteMove, [](const PlayerMoveMessage& message) {
        Tell(message.username, [&](RemotePlayer& figure) { figure.UpdateMovement(message); });
    });
    Listen(NetworkEvents::OnPlayerRemoteStop, [](const PlayerStopMessage& message) {
        Tell(message.username, [&](RemotePlayer& figure) { figure.ApplyStop(message); });
    });
    // Everybody on the map was listed anew: where he is, and how he is.
    Listen(NetworkEvents::OnPlayerRemoteTeleport, [](const std::string& username, Vec2 position) {
        Tell(username, [&](RemotePlayer& figure) {
            figure.UpdateFromServerData();
            figure.ApplyTeleport(position);
        });
    });

    Listen(NetworkEvents::OnPlayerRemoteAttack, [](const std::string& username, float cycleSeconds) {
        Tell(username, [&](RemotePlayer& figure) { figure.UpdateAttack(cycleSeconds); });
    });
    Listen(NetworkEvents::OnPlayerRemoteStopAttack,
           [](const std::string& username) { Tell(username, [](RemotePlayer& figure) { figure.ApplyStopAttack(); }); });
    Listen(NetworkEvents::OnPlayerTakenDamage, &GamePlayerManager::HandlePlayerTakenDamage);
    // Death is passed on as a health of 0, not as a call of its own.
    Listen(NetworkEvents::OnPlayerRemoteDeath, [](const PlayerDeathMessage& message) {
        Tell(message.username, [](RemotePlayer& figure) { figure.UpdateHealth({0}); });
    });
    Listen(NetworkEvents::OnPlayerRemoteRespawn, [](const PlayerRemoteRespawnMessage& message) {
        Tell(message.username,
             [&](RemotePlayer& figure) { figure.HandleRemoteRespawn(message.health, {message.x, message.y}); });
    });
    Listen(NetworkEvents::OnPlayerRemoteStatsUpdate, [](const PlayerStatsUpdateMessage& message) {
        Tell(message.username, [&](RemotePlayer& figure) { figure.UpdateStats(message); });
    });

    // A list of belongings is one player's.
    Listen(NetworkEvents::OnLoadRemotePlayerItem, [this](const std::vector<PlayerItem>& items) {
        // An empty list names no owner, and front() must not be called on it. It therefore clears
        // nothing on any figure.
        if (items.empty()) return;
        Tell(_owners->OwnerOf(items.front().playerId), [&](RemotePlayer& figure) { figure.LoadItemData(items); });
    });
    Listen(NetworkEvents::OnLoadRemotePlayerMount, [this](const std::vector<PlayerMount>& mounts) {
        if (mounts.empty()) return;
        Tell(_owners->OwnerOf(mounts.front().playerId), [&](RemotePlayer& figure) { figure.LoadMountData(mounts); });
    });
    Listen(NetworkEvents::OnPlayerRemoteEquip, [](const PlayerEquipInforMessage& message) {
        Tell(message.username, [&](RemotePlayer& figure) { figure.UpdateRemotePlayerItem(message); });
    });

    // Aura, nametag and effects go through GetPlayer and not Tell, because the local player's
    // figure has to follow these changes too.
    Listen(NetworkEvents::OnPlayerAuraUpdate, [](const std::string& username, const std::string&) {
        if (PlayerBase* figure = GetPlayer(username)) figure->RefreshAura();
    });
    Listen(NetworkEvents::OnPlayerNametagUpdate, [](const std::string& username) {
        if (PlayerBase* figure = GetPlayer(username)) figure->RefreshNametag();
    });

    Listen(NetworkEvents::OnPlayerVfxAnimUpdate, [](const std::string& username) {
        if (PlayerBase* figure = GetPlayer(username)) figure->RefreshVfxAnim();
    });
    Listen(FarmTile::OnStruck, &GamePlayerManager::OnFarmTileHit);

    Listen(NetworkEvents::OnPlayerRemoteChat, &GamePlayerManager::HandlePlayerRemoteChat);
    Listen(MutedPlayers::OnMuteChanged, [](const std::string& username, bool muted) {
        // Muting takes down the bubble that is already up. Unmuting needs nothing here: the next
        // message simply gets through again.
        if (muted) Tell(username, [](RemotePlayer& figure) { PlayerChatBubble::Over(figure).Hide(); });
    });

    // Found, joined or lost: the server need not describe the clan each time.
    Listen(NetworkEvents::OnClanInfo, [this](const ClanInfoMessage&) { HandleLocalClanChanged(); });
    Listen(NetworkEvents::OnClanResult, [this](const ClanResultMessage&) { HandleLocalClanChanged(); });
    Listen(NetworkEvents::OnClanKicked, [this](const ClanKickedMessage&) { HandleLocalClanChanged(); });
    Listen(NetworkEvents::OnPlayerDataLoaded, &GamePlayerManager::HandlePlayerDataLoaded);
    // Another player's clan concerns his own figure only, unlike the local player's, which changes
    // how everyone is shown.
    Listen(NetworkEvents::OnRemotePlayerClanUpdate, [](const std::string& username, const std::string&) {
        Tell(username, [](RemotePlayer& figure) {
            figure.RefreshHealthBarColor();
            figure.RefreshClanNameTag();
        });
    });
    Listen(NetworkEvents::OnClanHeal, &GamePlayerManager::HandleClanHeal);
    Listen(NetworkEvents::OnPotionUseResult, &GamePlayerManager::HandlePotionUseResult);
    Listen(NetworkEvents::OnClanTurretHit, &GamePlayerManager::HandleClanTurretHit);
}

// ---- coming and going

void GamePlayerManager::HandlePlayerJoin(const std::string& username, const PlayerObject&) {
    if (GameManager::IsLocalPlayer(username)) return;
    // Only a new name is turned away when the map is full; a player already listed may be
    // announced again. Whoever is turned away has no figure, so later events about him are dropped
    // by Tell.
    if (_remotePlayers.size() >= MostPlayers && !_remotePlayers.contains(username))
        return Log::Warning("[GamePlayerManager] one player too many: " + username);
    RemotePlayer& figure = FigureFor(username);
    // A repeated join stores the same figure again and initialises it anew, so no second one
    // appears for a name.
    _remotePlayers[username] = figure;
    figure.Initialize(PlayersCache::Find(username));
    _owners->AskFor(username);
}

RemotePlayer& GamePlayerManager::FigureFor(const std::string& username) {
    if (RemotePlayer* present = GetRemotePlayer(username)) return *present;
    // Extracting takes the entry out of the parked map, so OnFrame can't destroy a figure that is
    // in use again. If the parked figure is already gone, a new one is made below.
    if (const auto parked = _parkedPlayers.extract(username); parked && parked.mapped().figure)
        return *parked.mapped().figure;
    Node& figure = node.AddChild("RemotePlayer_" + username);
    RemotePlayer& made = figure.Add<RemotePlayer>(PlayersCache::Find(username));
    // Added only to a new figure; a reused one already has it.
    figure.Add<PlayerShieldOverhead>(made);
    return made;
}

void GamePlayerManager::HandlePlayerLeave(const std::string& username) {
    // A server may tell it by an id of its own.
    if (const std::string& owner = _owners->KnownOwnerOf(username); !owner.empty())
        return PlayersCache::HandlePlayerLeave(owner);
    const auto left = _remotePlayers.extract(username);
    // A leave for a name that isn't listed ends here, so a repeated one can't restart the grace of
    // a parked figure.
    if (!left) return;
    Protection::ClearRemoteStateCache(username);
    if (!left.mapped()) return;
    left.mapped()->Park();
    _parkedPlayers[username] = {left.mapped(), Clock::RealTime()};
}

void GamePlayerManager::OnFrame() {
    std::erase_if(_parkedPlayers, [](auto& entry) {
        const Parked& parked = entry.second;
        // A figure parked at 100 s is still there at 109.9 s and goes in the first frame at or
        // after 110 s. Entry and figure go together.
        if (Clock::RealTime() - parked.parkedAt < PARK_GRACE_SECONDS) return false;
        if (parked.figure) Destroy(parked.figure->node);
        return true;
    });
}

// Everybody is announced afresh.
void GamePlayerManager::HandleRoomReconnected() {
    // The exchange empties the map before the first figure is destroyed, so nothing can look up a
    // figure that is on its way out. Parked ones go too, so whoever is announced next gets a new
    // figure.
    for (const auto& [username, figure] : std::exchange(_remotePlayers, {}))
        if (figure) Destroy(figure->node);
    for (const auto& [username, parked] : std::exchange(_parkedPlayers, {}))
        if (parked.figure) Destroy(parked.figure->node);
}

// Before the server says who the player is, he looks like everybody else who is announced.
void GamePlayerManager::HandlePlayerDataLoaded() {
    // HandlePlayerJoin could not recognise him while his name was unknown, so his remote double is
    // removed now. Then the others are refreshed, as his clan may only now be known.
    const auto self = _remotePlayers.extract(GameManager::Username());
    if (self && self.mapped()) Destroy(self.mapped()->node);
    RefreshAllClanVisuals();
}

// ---- chat, health and clans

void GamePlayerManager::HandlePlayerRemoteChat(const std::string& username, const std::string& message) {
    // A muted player's message is dropped, not kept for later.
    if (MutedPlayers::IsMuted(username)) return;
    Tell(username, [&](RemotePlayer& figure) { PlayerChatBubble::Over(figure).ShowMessage(message); });
}

// The local player's own health is its figure's business.
void GamePlayerManager::HandlePlayerTakenDamage(const PlayerTakenDamageMessage& message) {
    // Reflected damage shows no hit by the attacker, but the blow itself still reaches the figure
    // below. When the local player is struck it is the other way round: the attacker's effect
    // shows, and Tell finds no remote figure to take the blow.
    const PlayerBase* struck = message.isReflect ? nullptr : GetPlayer(message.username);
    if (struck) OnRemoteHit(message.attackerUsername, struck->node);
    Tell(message.username, [&](RemotePlayer& figure) { figure.TakeBlow(message); });
}

void GamePlayerManager::OnRemoteHit(const std::string& attackerUsername, const Node& target) {
    Tell(attackerUsername, [&](RemotePlayer& attacker) { attacker.VfxAnimHit(target); });
}

// Nobody says who struck a tile. It was the nearest rider who looks there and has just swung.
void GamePlayerManager::OnFarmTileHit(const FarmTile& tile) {
    constexpr double FARM_SWING_MEMORY = 1.5;
    constexpr float FARM_HIT_RANGE = 3, Behind = 0.5f;
    const Vec2 place = tile.node.Position();
    RemotePlayer* nearest = nullptr;
    // The range is the first distance to beat, so a rider exactly 3 away is out. Of two at 2.5 and
    // 1.8 the second wins; at equal distance the one found first stays.
    float least = FARM_HIT_RANGE;
    for (const auto& [username, figure] : _remotePlayers) {
        if (!figure || !figure->HasVfxAnim() || Clock::Time() - figure->LastSwingAt() > FARM_SWING_MEMORY) continue;
        const float away = Distance(figure->node.Position(), place);
        // The tile's place is turned into the rider's own space, where negative x lies ahead of
        // him. A tile at 0.4 still counts, one at 0.8 is behind him.
        if (away >= least || (figure->node.World().Inverse() * place).x > Behind) continue;
        nearest = figure.Get();
        least = away;
    }
    if (nearest) nearest->VfxAnimHit(tile.node);
}

// Without a health only the heal was sent: taken for 0 it would kill.
void GamePlayerManager::HandleClanHeal(const ClanHealMessage& message) {
    // A player without a figure gets neither popup nor sound. For the others the health sent
    // replaces the old one, and only without it is the amount added on the figure's side.
    PlayerBase* healed = GetPlayer(message.username);
    if (!healed) return;
    if (message.health > 0)
        healed->UpdateHealth({message.health, message.maxHealth});
    else
        healed->HealSelf(message.heal);
    if (healed == LocalPlayer()) SoundManager::PlaySound("Heal", 1, SoundManager::LoudSfxScale);
    healed->ShowHealed();
    DamagePopupSpawner::ShowHeal(healed, message.heal);
}

// Without a health it was not sent, and would kill.
void GamePlayerManager::HandlePotionUseResult(const PotionUseResultMessage& result) {
    // The result carries no username here and is applied to the local player alone. A failed use
    // changes and shows nothing.
    if (!result.success || !_localPlayer || result.health <= 0) return;
    _localPlayer->UpdateHealth({result.health});
    _localPlayer->ShowHealed();
    DamagePopupSpawner::ShowHeal(_localPlayer.Get(), float(result.heal));
    SoundManager::PlaySound("Heal", 1, SoundManager::LoudSfxScale);
}

// Only the number is shown; this message doesn't change the target's health.
void GamePlayerManager::HandleClanTurretHit(const ClanTurretHitMessage& message) {
    DamagePopupSpawner::ShowDamage(GetPlayer(message.targetUsername), message.damage, message.isCrit);
}

// The local player isn't among the remote figures, so his own tag needs a call of its own.
void GamePlayerManager::HandleLocalClanChanged() {
    RefreshAllClanVisuals();
    if (_localPlayer) _localPlayer->RefreshClanNameTag();
}

// Who is a friend follows from the local player's clan.
void GamePlayerManager::RefreshAllClanVisuals() {
    for (const auto& [username, figure] : _remotePlayers) {
        // An entry can outlive its figure, so each one is checked before use.
        if (!figure) continue;
        figure->RefreshHealthBarColor();
        figure->RefreshClanNameTag();
    }
}
