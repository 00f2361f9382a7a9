/*
 * Binds the message types of the protocol to the events of NetworkEvents. RegisterMessages fills
 * the table it is given: many entries name just an event, and the handlers above it serve messages
 * that need a fallback, a check or more than one event. Data runs one way, from the fields of a
 * payload into a record or a few loose values and from there to the listeners. The handlers keep
 * nothing between messages, so order matters only inside a handler that raises several events for
 * one message.
 */
#include "protocol/Messages.h"

#include "engine/Numbers.h"
#include "protocol/Backpacks.h"
#include "protocol/Breeding.h"
#include "protocol/Clan.h"
#include "protocol/ClanPets.h"
#include "protocol/ClanTerritory.h"
#include "protocol/Currency.h"
#include "protocol/Effects.h"
#include "protocol/Garden.h"
#include "protocol/Items.h"
#include "protocol/Market.h"
#include "protocol/Monsters.h"
#include "protocol/Mounts.h"
#include "protocol/Players.h"
#include "protocol/Potions.h"
#include "protocol/Protection.h"
#include "protocol/Quests.h"
#include "protocol/Rankings.h"
#include "protocol/Sales.h"
#include "protocol/Workshops.h"
#include "protocol/World.h"

// ---- messages that do more than raise their record

namespace {

namespace Events = NetworkEvents;

// The list under this key, whole.
template <class Record>
auto RaiseList(const char* key, Event<const std::vector<Record>&>& event) {
    // The key is held as a bare pointer and the event by reference, so both must outlive the entry
    // in the table: callers pass string literals and the global events. A missing list falls back
    // to an empty one and is still raised, which lets listeners clear what they show.
    return [key, &event](const Fields& in) { event(in.Or(key, std::vector<Record>())); };
}

// The same for messages that say nothing with an empty list.
template <class Record>
auto RaiseFilledList(const char* key, Event<const std::vector<Record>&>& event) {
    return [key, &event](const Fields& in) {
        const auto records = in.Or(key, std::vector<Record>());
        // A missing key and an empty list end alike here, for the fallback is an empty vector and
        // this check drops both. Use it where a listener has nothing to do with an empty list.
        if (!records.empty()) event(records);
    };
}

// Both coordinates go through one Place call, as a pair. If it writes nothing, the caller gets a
// default Vec2.
Vec2 PointIn(const Fields& in, const char* keyX, const char* keyY) {
    Vec2 point;
    in.Place(keyX, point.x, keyY, point.y);
    return point;
}

// No list is not an empty one: the bag stays as it is.
void HandlePlayerItems(const Fields& in) {
    // The optional keeps the two cases apart: without "items" it stays unset and nothing is
    // raised, while a list of no items sets it and reaches the listeners as an empty vector.
    const auto items = in.Or("items", std::optional<std::vector<PlayerItem>>());
    if (items) Events::OnLoadPlayerItem(*items);
}

// Takes the payload itself because the message has two shapes: bare text, which is the username,
// or a map with "username" and "cycleSeconds". A bare name brings no cycle, so the duration falls
// back to 0, which stands for unknown.
void HandlePlayerAttackRaw(const Value& payload) {
    const Fields in(payload);
    const std::string username = payload.IsText() ? payload.ToText() : in.Or("username", "");
    if (!username.empty()) Events::OnPlayerRemoteAttack(username, in.Or("cycleSeconds", 0.0f));
}

void HandleRemotePlayerChatRaw(const Fields& in) {
    Events::OnPlayerRemoteChat(in.Required("username"), in.Required("message"));
}

// Announces the map before handing out the chunk, so that listeners can set up the map the chunk
// belongs to. In the other order they would get tiles for a map they have not heard of. A message
// without a map id raises the chunk alone.
void HandleChunkDataRaw(const Fields& in) {
    const auto message = in.As<ChunkDataMessage>();
    if (!message.mapId.empty()) Events::OnMapConfigLoaded(message.mapId);
    Events::OnChunkDataReceived(message);
}

// The update goes out first, so listeners still know the tile when its last health arrives; its
// end is raised after that. Health 12 raises one event, health 0 or below raises both.
void HandleUpdateFarmTile(const Fields& in) {
    const auto message = in.As<FarmTileMessage>();
    Events::OnUpdateFarmTile(message);
    if (message.health <= 0) Events::OnDestroyFarmTile(message.farmTileId);
}

void HandleRespawnObject(const Fields& in) {
    // Without a "farmObject" there is nothing to put back, and no event is raised.
    if (const auto object = in.Or("farmObject", std::optional<FarmObject>())) Events::OnRespawnFarmTile(*object);
}

// Currencies fly first, then the things that go into the bag. Balances come with other messages.
void HandleLootDropItem(const Fields& in) {
    // Gathers what goes into the bag while currencies are raised at once. A currency, a sword and
    // a second currency give the animations of both currencies, then the sword's, then one
    // OnPlayerItemLoot that holds the sword alone.
    std::vector<PlayerItem> items;
    for (PlayerItem& drop : in.Or("items", std::vector<PlayerItem>())) {
        if (CurrencyNameOf(drop.itemType))
            Events::OnPlayerItemLootAnimation(drop.itemType, drop.quantity, 0);
        else
            items.push_back(std::move(drop));
    }
    // A drop of nothing but currencies ends here, so OnPlayerItemLoot is not raised with an empty
    // list.
    if (items.empty()) return;
    for (const PlayerItem& item : items) Events::OnPlayerItemLootAnimation(item.itemType, item.quantity, item.evolved);
    Events::OnPlayerItemLoot(items);
}

void HandleSellItemResult(const Fields& in) {
    const auto result = in.As<SellItemResultMessage>();
    // The animation plays only for a sale that went through and brought something in. It takes an
    // int, so Saturated fits the price into that range first. The result itself is raised in
    // either case, because listeners must hear of a refused sale too.
    if (result.success && result.priceAdded > 0)
        Events::OnPlayerItemLootAnimation(result.currencyType, Saturated<int>(result.priceAdded), 0);
    Events::OnSellItemResult(result);
}

void HandleMarketListResult(const Fields& in) {
    const bool success = in.Or("success", false);
    std::optional<PlayerItem> stones;
    // The stack is looked at only after a success; on a failure the stones stay unset and
    // listeners keep the count they have.
    if (success) in("stoneStack", stones);
    if (stones) {
        // The type is set here whatever the message says, so listeners can rely on it. The stack
        // is raised before the result, and whoever reacts to the result finds the stones already
        // up to date.
        stones->itemType = "stone";
        Events::OnMarketStoneStack(*stones);
    }
    Events::OnMarketListResult(success, in.Or("message", ""));
}

// Many a second: no record, only the event.
void HandleMonsterPositionUpdateRaw(const Fields& in) {
    // Serves both a single update and each element of "monster_positions_batch", so a change to
    // these keys touches both messages.
    const std::string instanceId = in.Required("instanceId");
    const Vec2 position = PointIn(in, "x", "y");
    const auto state = in.Or("state", std::optional<std::string>());
    // "idle" stands in only for a state that is unset; text that was sent goes through unchanged.
    Events::OnMonsterPositionUpdate(instanceId, position, state.value_or("idle"), PointIn(in, "dirX", "dirY"));
}

// Names the target by session id, while the hit below names it by username. Listeners of the two
// events cannot compare the targets directly.
void HandleMonsterAttackStartRaw(const Fields& in) {
    const std::string instanceId = in.Required("instanceId");
    const Vec2 direction = PointIn(in, "dirX", "dirY");
    Events::OnMonsterAttackStart(instanceId, in.Or("targetSessionId", ""), direction.x, direction.y,
                                 in.Or("attackInterval", 0.0f));
}

void HandleMonsterAttackHitRaw(const Fields& in) {
    const std::string instanceId = in.Required("instanceId");
    const Vec2 direction = PointIn(in, "dirX", "dirY");
    // Whatever the message leaves out falls back to 0 or false, so a plain hit need not mention a
    // critical, reflected damage or a heal.
    Events::OnMonsterAttackHit(instanceId, in.Or("targetUsername", ""), direction.x, direction.y, in.Or("damage", 0.0f),
                               in.Or("isCrit", false), in.Or("reflectDamage", 0.0f), in.Or("lifestealHeal", 0.0f));
}

// Folds the scope into two values, so listeners need no third case. Anything but exactly "clan"
// counts as "player", a missing scope and "Clan" included.
std::string LogScope(const Fields& in) { return in.Or("scope", "") == "clan" ? "clan" : "player"; }

void HandleLogsListRaw(const Fields& in) {
    // An empty list is raised as well, so that a log without entries can be shown as such.
    Events::OnLogsList(LogScope(in), in.Or("entries", std::vector<GameLogEntry>()));
}

void HandleLogNewRaw(const Fields& in) {
    if (const auto entry = in.Or("entry", std::optional<GameLogEntry>())) Events::OnLogNew(LogScope(in), *entry);
}

void HandleClanZoneHideObjectsRaw(const Fields& in) {
    std::vector<std::string> ids = in.Texts("ids");
    // Blank ids name no object and are taken out before the check: "a", "" and "b" leave two ids,
    // while a list of blanks alone raises nothing.
    std::erase(ids, "");
    if (!ids.empty()) Events::OnClanZoneHideObjects(ids);
}

}  // namespace

// ---- the table

void RegisterMessages(const MessageTable& on) {
    // players
    on.Text("remotePlayerStopAttack", [](auto& username) { Events::OnPlayerRemoteStopAttack(username); });
    // Raw instead of Map, because the payload may be plain text and the handler has to see it as
    // it came.
    on.Raw("remotePlayerAttack", HandlePlayerAttackRaw);
    on.Map("remotePlayerChat", HandleRemotePlayerChatRaw);
    on.Map("playerRemoteItems", RaiseFilledList("items", Events::OnLoadRemotePlayerItem));
    on.Map("playerRemoteMounts", RaiseFilledList("playerMounts", Events::OnLoadRemotePlayerMount));
    on.Raise("remotePlayerEquip", Events::OnPlayerRemoteEquip);
    on.Raise("remotePlayerStatsUpdate", Events::OnPlayerRemoteStatsUpdate);
    on.Map("update_player_position", [](auto& in) { Events::OnUpdatePosition(PointIn(in, "x", "y")); });
    on.Raise("auto_move", Events::OnAutoMove);

    // combat
    on.Raise("playerTakenDamage", Events::OnPlayerTakenDamage);
    on.Raise("combatResult", Events::OnCombatResult);
    on.Raise("playerDeath", Events::OnPlayerDeath);
    on.Raise("respawnResult", Events::OnRespawnResult);
    on.Signal("respawn_denied", [] { Events::OnRespawnDenied(); });
    on.Raise("playerRemoteDeath", Events::OnPlayerRemoteDeath);
    on.Raise("playerRemoteRespawn", Events::OnPlayerRemoteRespawn);
    on.AlwaysRaise("safezone_list", Events::OnSafeZoneList);
    on.Raise("status_effect_hit", Events::OnStatusEffectHit);
    on.Raise("status_effect_state", Events::OnStatusEffectState);
    on.Raise("vfx_cast", Events::OnVfxCast);
    on.Raise("vfx_hit", Events::OnVfxHit);

    // map
    on.Map("chunkData", HandleChunkDataRaw);
    on.Raise("staticChunkData", Events::OnStaticChunkDataReceived);
    on.Raise("remote_map_chunk", Events::OnRemoteMapChunk);
    on.Map("update_farm_tile", HandleUpdateFarmTile);
    on.Map("respawnObject", HandleRespawnObject);

    // ground loot
    on.Always("ground_loot_list", RaiseList("items", Events::OnGroundLootList));
    on.Raise("ground_loot_spawned", Events::OnGroundLootSpawned);
    on.Map("ground_loot_removed",
           [](auto& in) { Events::OnGroundLootRemoved(in.Required("id"), in.Or("reason", "")); });
    // A reply without "ok" counts as a failed pickup.
    on.Map("ground_loot_pickup_result", [](auto& in) {
        Events::OnGroundLootPickupResult(in.Required("id"), in.Or("ok", false), in.Or("reason", ""));
    });

    // monsters
    on.Raise("monster_spawned", Events::OnMonsterSpawned);
    // The elements have the form of a "monster_spawned" message and are raised one by one through
    // the same event, so listeners need no code of their own for batches.
    on.Each("monsters_batch", "monsters",
            [](const Fields& in) { Events::OnMonsterSpawned(in.As<MonsterSpawnedBroadcastMessage>()); });
    on.Raise("monster_damaged", Events::OnMonsterDamaged);
    on.Raise("monster_died", Events::OnMonsterDied);
    on.Map("monster_despawned", [](auto& in) { Events::OnMonsterDespawned(in.Required("instanceId")); });
    on.Map("monster_position_update", HandleMonsterPositionUpdateRaw);
    on.Each("monster_positions_batch", "updates", HandleMonsterPositionUpdateRaw);
    on.Map("monster_attack_start", HandleMonsterAttackStartRaw);
    on.Map("monster_attack_stop", [](auto& in) { Events::OnMonsterAttackStop(in.Required("instanceId")); });
    on.Map("monster_attack_hit", HandleMonsterAttackHitRaw);
    on.Raise("boss_leaderboard", Events::OnBossLeaderboard);
    on.Raise("boss_reward", Events::OnBossReward);
    // A claim that brings nothing still reaches the listeners, with an empty list.
    on.Map("pending_rewards_claimed", RaiseList("rewards", Events::OnPendingRewardsClaimed));

    // items and mounts
    on.Map("load_player_items", HandlePlayerItems);
    // Mounts differ from items when the list is missing: RaiseList raises an empty one, where
    // HandlePlayerItems keeps silent.
    on.Always("load_player_mount", RaiseList("playerMounts", Events::OnLoadPlayerMount));
    on.Map("lootDropItem", HandleLootDropItem);
    on.Map("sell_item_result", HandleSellItemResult);
    on.Raise("backpack_apply_result", Events::OnBackpackApplyResult);
    on.Raise("potion_use_start", Events::OnPotionUseStart);
    on.Raise("potion_extract_result", Events::OnPotionExtractResult);
    on.Raise("breeding_result", Events::OnBreedingResult);
    on.Raise("baby_stage_update", Events::OnBabyStageUpdate);
    on.Raise("baby_feed_quest_result", Events::OnBabyFeedQuestResult);

    // workshops and trade
    on.Raise("crafting_result", Events::OnReturnCraftItem);
    on.Raise("cooking_result", Events::OnCookingResult);
    on.Raise("refine_result", Events::OnRefineResult);
    on.Raise("market_browse_result", Events::OnMarketBrowseResult);
    // Both types end in one event that does not carry the type, so a listener cannot tell them
    // apart. A missing "success" counts as a failure.
    for (const char* type : {"market_cancel_result", "market_delist_result"})
        on.Map(type, [](auto& in) { Events::OnMarketCancelResult(in.Or("success", false), in.Or("message", "")); });
    on.Map("market_list_result", HandleMarketListResult);
    on.Map("market_buy_result",
           [](auto& in) { Events::OnMarketBuyResult(in.Or("success", false), in.Or("message", "")); });
    on.Raise("npc_trade_result", Events::OnNpcTradeResult);
    on.Raise("npc_trade_reset_result", Events::OnNpcTradeResetResult);

    // quests, auto-farm, logs
    on.Raise("quest_state", Events::OnQuestState);
    on.Raise("auto_farm_state", Events::OnAutoFarmState);
    on.Raise("auto_farm_catalog", Events::OnAutoFarmCatalog);
    on.Map("logs_list", HandleLogsListRaw);
    on.Map("log_new", HandleLogNewRaw);

    // rankings and events
    on.Raise("leaderboard_result", Events::OnLeaderboardResult);
    on.Raise("event_schedule", Events::OnEventSchedule);
    on.Raise("giftcode_result", Events::OnGiftcodeResult);

    // clan
    on.Raise("clan_invite_result", Events::OnClanInviteResult);
    on.Raise("clan_invite_received", Events::OnClanInviteReceived);
    on.Raise("garden_state", Events::OnGardenState);
    on.Raise("garden_result", Events::OnGardenResult);
    on.Raise("clan_storage_list", Events::OnClanStorageList);
    on.Raise("clan_storage_perm", Events::OnClanStoragePermission);
    on.Raise("clan_storage_result", Events::OnClanStorageResult);

    // clan territory
    on.Map("clanzone_hide_objects", HandleClanZoneHideObjectsRaw);
    on.Raise("clanzone_result", Events::OnClanZoneResult);
    on.Raise("clan_object_damaged", Events::OnClanObjectDamaged);
    // Both numbers fall back to 0, so a 0 may also mean that the key was not sent.
    on.Map("clan_object_healed", [](auto& in) {
        Events::OnClanObjectHealed(in.Required("id"), in.Or("newHealth", 0.0f), in.Or("heal", 0.0f));
    });
    on.Raise("building_skin_list", Events::OnBuildingSkinList);
    on.Raise("building_skin_result", Events::OnBuildingSkinResult);
    on.Raise("clan_turret_fire", Events::OnClanTurretFire);
    on.Raise("clan_turret_hit", Events::OnClanTurretHit);
    on.Raise("clan_heal", Events::OnClanHeal);
    on.AlwaysRaise("clan_build_catalog", Events::OnClanBuildCatalog);
    on.Raise("clan_cost_quote", Events::OnClanCostQuote);

    // pets
    on.Raise("wild_pet_capture", Events::OnWildPetCapture);
    on.AlwaysRaise("pet_inventory", Events::OnPetInventory);
    on.AlwaysRaise("clan_pet_list", Events::OnClanPetList);
    on.Raise("clan_pet_spawned", Events::OnClanPetSpawned);
    on.Raise("clan_pet_updated", Events::OnClanPetUpdated);
    on.Map("clan_pet_despawned", [](auto& in) { Events::OnClanPetDespawned(in.Required("id")); });
    on.Raise("clan_pet_died", Events::OnClanPetDied);
    on.Raise("clan_pet_healed", Events::OnClanPetHealed);
    // An empty batch changes no pet and wakes no listener.
    on.Map("clan_pet_hp_batch", RaiseFilledList("items", Events::OnClanPetHpBatch));
    // Raised whole, as a record, unlike "monster_positions_batch", which reaches its listeners
    // position by position.
    on.Raise("clan_pet_positions_batch", Events::OnClanPetPositions);
    on.Raise("clan_pet_attack_start", Events::OnClanPetAttackStart);
    on.Map("clan_pet_attack_stop", [](auto& in) { Events::OnClanPetAttackStop(in.Required("id")); });
    on.Raise("clan_pet_attack_hit", Events::OnClanPetAttackHit);
    on.Raise("clan_pet_damaged", Events::OnClanPetDamaged);
    on.Raise("clan_pet_result", Events::OnClanPetResult);
}
