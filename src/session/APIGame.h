/*
 * Events are constexpr references to the objects in NetworkEvents, so a listener that subscribes
 * here hears the same raise as one that subscribes there. Requests go the other way, through
 * references to the functions of NetworkSender; the move is the exception and has a small wrapper.
 * The struct keeps no state and needs no instance.
 */
#pragma once
// The network behind one name, for a component that needs no more of it than this: what happens to players, items and
// the field, and the requests that go with them. The events are those of NetworkEvents, not copies.

#include "protocol/Items.h"
#include "protocol/Mounts.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Players.h"
#include "protocol/Workshops.h"
#include "protocol/World.h"
#include "session/NetworkSender.h"

struct APIGame {
    // ---- used nowhere else

    static constexpr auto& OnPlayerDataLoaded = NetworkEvents::OnPlayerDataLoaded;
    static constexpr auto& OnPlayerJoin = NetworkEvents::OnPlayerJoin;
    static constexpr auto& OnPlayerLeave = NetworkEvents::OnPlayerLeave;
    static constexpr auto& OnPlayerRemoteMove = NetworkEvents::OnPlayerRemoteMove;
    static constexpr auto& OnPlayerRemoteAttack = NetworkEvents::OnPlayerRemoteAttack;
    static constexpr auto& OnPlayerRemoteEquip = NetworkEvents::OnPlayerRemoteEquip;
    static constexpr auto& OnPlayerTakenDamage = NetworkEvents::OnPlayerTakenDamage;
    static constexpr auto& OnLoadRemotePlayerItem = NetworkEvents::OnLoadRemotePlayerItem;
    static constexpr auto& OnLoadRemotePlayerMount = NetworkEvents::OnLoadRemotePlayerMount;
    // An event like those above, though its name lacks the "On": subscribe to it, it sends
    // nothing. The same goes for the other names without the prefix down to RespawnFarmTile.
    static constexpr auto& UpdatePosition = NetworkEvents::OnUpdatePosition;
    static constexpr auto& ShowServerPlayerPosition = NetworkEvents::OnShowServerPlayerPosition;

    static constexpr auto& LoadPlayerItem = NetworkEvents::OnLoadPlayerItem;
    static constexpr auto& LoadPlayerMount = NetworkEvents::OnLoadPlayerMount;
    static constexpr auto& OnPlayerItemLoot = NetworkEvents::OnPlayerItemLoot;
    static constexpr auto& OnPlayerItemLootAnimation = NetworkEvents::OnPlayerItemLootAnimation;
    static constexpr auto& OnReturnCraftItem = NetworkEvents::OnReturnCraftItem;

    static constexpr auto& UpdateFarmTile = NetworkEvents::OnUpdateFarmTile;
    static constexpr auto& DestroyFarmTile = NetworkEvents::OnDestroyFarmTile;
    static constexpr auto& RespawnFarmTile = NetworkEvents::OnRespawnFarmTile;

    // A function and not a reference, because it fixes the last argument of the sender at 0 and
    // callers here cannot choose another.
    static void SendPlayerMoveData(Vec2 position, Vec2 playerDirection, float velocityVariable, float deltaTime) {
        NetworkSender::SendPlayerMoveData(position, playerDirection, velocityVariable, deltaTime, 0);
    }
    // References to functions carry no default arguments, so a call through one must pass each
    // parameter. A function that gets an overload can no longer be bound with auto&.
    static constexpr auto& SendEquipItem = NetworkSender::SendEquipItem;
    static constexpr auto& SendUnEquipItem = NetworkSender::SendUnEquipItem;
    static constexpr auto& SendSelectItem = NetworkSender::SendSelectItem;
    static constexpr auto& SendUnSelectItem = NetworkSender::SendUnSelectItem;
    static constexpr auto& SendEquipMount = NetworkSender::SendEquipMount;
    static constexpr auto& SendUnEquipMount = NetworkSender::SendUnEquipMount;
    static constexpr auto& SendSelectMount = NetworkSender::SendSelectMount;
    static constexpr auto& SendUnSelectMount = NetworkSender::SendUnSelectMount;
    static constexpr auto& RequestPlayerRemoteData = NetworkSender::RequestPlayerRemoteData;
    static constexpr auto& SendCraftingItem = NetworkSender::SendCraftingItem;
};
