/*
 * Turns a call from the game into one message to the current room, by static functions over two
 * pieces of shared state: the room, and the last setting that has no answer yet. SetRoom has to
 * come first; before it, and after it is given null, requests end quietly. The public functions
 * choose the type and the keys and hand them to a private sender, and these differ in the payload
 * and in what they refuse. Send and SendAbout lead on to SendMap, where a map reaches the room.
 * Ids come in as Text, which keeps a missing text apart from an empty one.
 */
#pragma once
// Everything that the game asks of the server: one function for each kind of request.
//
//     NetworkSender::SendChat(_input.Text());
//
// A request is sent at once or not at all: without a room nothing happens, and no answer comes back here. What the
// server makes of it arrives as a message, see protocol/NetworkEvents.h.
//
// The game itself never sends SendPing, SendAttackNpc, SendCraftingItem, SendCraftingItemWithOutfits,
// SendCraftingItemWithOutfit, SendMountArena, SendToggleOutfitActive, SendOpenSkinBox, SendMarketMyListings,
// SendMarketCancel, SendClanZoneExpand, SendClanZoneDelete and SendWildPetUnrope.

#include <concepts>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Geometry.h"
#include "engine/PerLogin.h"
#include "engine/Value.h"

// Declared and not included: a shared_ptr can be held and moved while Room is incomplete, so
// whoever includes this header does not depend on Room. Code that calls a method of Room belongs
// in the .cpp.
class Room;
struct AutoFarmConfigData;

// No instance is needed, since the functions and the data are static. Text is private, so callers
// cannot name it, but they can pass a literal, a std::string or {} and let it convert.
class NetworkSender {
    // {} is no text at all, and nil to the server; an empty one stays empty.
    struct Text : std::string_view {
        // Leaves data() null, which is how OrEmpty and the conversion to Value recognise a missing
        // text.
        Text() = default;
        // Holds a view and copies nothing, so the caller's characters must last until the call
        // returns. A null char pointer must not be passed; {} is the way to say that there is no
        // text.
        template <std::convertible_to<std::string_view> Characters>
        Text(const Characters& text) : std::string_view(text) {}
        // Looks at the pointer, not at the length: "" has a pointer and length 0 and becomes an
        // empty text, {} has no pointer and becomes nil. A default std::string_view counts as
        // missing too, an empty std::string does not.
        operator Value() const { return data() ? Value(std::string_view(*this)) : Value(); }
    };
    // Where the server wants a text in any case.
    static Text OrEmpty(Text text) { return text.data() ? text : ""; }
    using Texts = std::vector<std::string>;

public:
    // Ownership is shared, so the room lives at least until another one or null is set here.
    // NetworkManager sets null when it abandons a session, and requests made after that are
    // dropped.
    static void SetRoom(std::shared_ptr<Room> room) { _room = std::move(room); }
    // Tells that a room is set, not that its connection is open. NetworkManager asks Room::IsOpen
    // beside its null check where that matters.
    static bool IsConnected() { return _room != nullptr; }
    static std::string SessionId();  // of our seat, as messages name it; empty without a room

    // ---- movement and presence

    // `clientTimeMs` 0: the time does not matter.
    static void SendPlayerMoveData(Vec2 position, Vec2 playerDirection, float velocityVariable, float deltaTime,
                                   int64_t clientTimeMs);
    static void SendPlayerStop(Vec2 position, Vec2 lastDirection) {
        Send("stop", {{"positionX", position.x},
                      {"positionY", position.y},
                      {"directionX", lastDirection.x},
                      {"directionY", lastDirection.y}});
    }
    static void RequestPlayerRemoteData(Text username) {
        Send("loadPlayerRemoteData", {{"remotePlayerName", username}});
    }
    // Takes no part in measuring the round trip: NetworkManager's ping loop calls Room::Ping
    // itself.
    static void SendPing() { SendNil("ping"); }
    // The whole session's data, as after a return: nothing smaller tells the balances.
    static void SendRequestReplay() { SendAlone("request_replay"); }

    // ---- combat and death

    static void SendAttackPlayerRequest(Text targetUsername, bool isPartialContact);
    static void SendAttackBroadcast(float cycleSeconds) { Send("attackBroadcast", {{"cycleSeconds", cycleSeconds}}); }
    // Without entries this still carries a map, an empty one, and not the nil that SendNil would
    // give.
    static void SendStopAttackBroadcast() { Send("stopAttack"); }
    static void SendAttackTileRequest(Text tileId) { Send("attackTileRequest", {{"farmTileId", tileId}}); }
    static void SendAttackNpc(Text npcId, Text attackerUsername) {
        Send("attackNpc", {{"npcId", npcId}, {"username", attackerUsername}});
    }
    static void SendPlayerDeathRequest(Text username) { Send("playerDeathRequest", {{"username", username}}); }
    static void SendRespawnRequest(Text username, Text respawnPoint) {
        Send("respawnRequest", {{"username", username}, {"respawnPoint", respawnPoint}});
    }
    static void SendShieldOff() { Send("shield_off"); }

    // ---- monsters, by instance

    static void SendMonsterDamageRequest(Text instanceId) { Send("monster_damage", {{"instanceId", instanceId}}); }
    // An empty instance id ends in SendAbout and nothing goes out. SendMonsterDamageRequest uses
    // Send, which does not look at the id.
    static void SendMonsterCombatTrigger(Text instanceId) {
        SendAbout("monster_combat_trigger", {{"instanceId", instanceId}});
    }
    static void SendMonsterHitboxContact(Text instanceId) {
        SendAbout("monster_hitbox_contact", {{"instanceId", instanceId}});
    }
    static void SendMonsterHitboxExit(Text instanceId) {
        SendAbout("monster_hitbox_exit", {{"instanceId", instanceId}});
    }

    // ---- auto-farm; null stands for the usual settings

    static void SendAutoFarmStart(const AutoFarmConfigData* config) {
        Send("auto_farm_start", {{"config", BuildAutoFarmConfig(config)}});
    }
    // Carries all four keys, not just what has changed; null sends the usual settings in full.
    static void SendAutoFarmConfig(const AutoFarmConfigData* config) {
        Send("auto_farm_config", {{"config", BuildAutoFarmConfig(config)}});
    }
    static void SendAutoFarmStop() { SendNil("auto_farm_stop"); }
    static Value BuildAutoFarmConfig(const AutoFarmConfigData* config);

    // ---- talk, records, settings

    static void SendChat(Text message) { Send("sendChat", {{"message", message}}); }
    // Whatever is not exactly "clan" becomes "player", so {}, an empty text and "Clan" all ask for
    // the player's records.
    static void SendLogsRequest(Text scope) { Send("logs_request", {{"scope", scope == "clan" ? "clan" : "player"}}); }
    static void SendGetLeaderboard(Text type) { Send("get_leaderboard", {{"type", type}}); }
    static void SendEventScheduleRequest() { Send("event_schedule_request"); }
    static void SendRedeemGiftcode(Text code);
    // The one request that outlives a cut: it goes out again after each return, until the server answers.
    static void SendSavePlayerSetting(Text language, float soundVolume, float musicVolume);
    static void SendUnansweredSetting();
    // Nil is the mark for nothing waiting: SendSavePlayerSetting puts a map there, and the answer
    // puts nil back.
    static bool IsSettingUnanswered() { return !_unansweredSetting->IsNil(); }
    // Has to be called when the server answers; until then SendUnansweredSetting keeps finding the
    // map and sends it again.
    static void OnPlayerSettingAnswered() { *_unansweredSetting = Value(); }

    // ---- items

    static void SendEquipItem(Text equipItemId, Text unEquipItemId) {
        // Both halves of a swap travel in one request. With {} for the second id its key still
        // goes out, holding nil.
        Send("equip_item",
             {{"equipItemId", equipItemId}, {"unEquipItemId", unEquipItemId}, {"userName", LocalUsername()}});
    }
    static void SendUnEquipItem(Text id) { Send("unequip_item", {{"id", id}, {"userName", LocalUsername()}}); }
    static void SendSelectItem(Text id) { Send("select_item", {{"id", id}, {"userName", LocalUsername()}}); }
    static void SendUnSelectItem(Text id) { Send("unselect_item", {{"id", id}, {"userName", LocalUsername()}}); }
    // Until the player's data has come, LocalUsername gives nil and the request goes out with
    // that; it is not held back. The same holds for the other requests that name the player this
    // way.
    static void SendRequestLoadItems() { Send("request_player_items", {{"username", LocalUsername()}}); }
    static void SendSellItem(Text itemId, bool isMount, int quantity) {
        // A quantity below 1 is raised to 1: 0 and -4 both ask to sell one, 7 asks to sell seven.
        Send("sell_item", {{"userName", LocalUsername()},
                           {"itemId", itemId},
                           {"isMount", isMount},
                           {"quantity", quantity > 1 ? quantity : 1}});
    }
    static void SendPotionUse(Text itemId) { SendAbout("potion_use", {{"itemId", itemId}}); }
    // False when it was not sent; while a soup works, no other can be eaten.
    static bool SendEatSoup(Text soupId);
    static void SendGroundLootPickupStart(Text lootId) { SendAbout("ground_loot_pickup_start", {{"id", lootId}}); }
    static void SendGroundLootPickupCancel(Text lootId) { SendAbout("ground_loot_pickup_cancel", {{"id", lootId}}); }
    static void SendBackpackSave(Text backpackId, const Value& items) {
        // Nil items are replaced by an empty map, so the key `items` does not go out with nil. The
        // backpack's id stands first because that is the entry SendAbout checks.
        SendAbout("backpack_save", {{"backpackId", backpackId}, {"items", items.IsNil() ? Value::Map() : items}});
    }
    static void SendBackpackApply(Text backpackId) { SendAbout("backpack_apply", {{"backpackId", backpackId}}); }

    // ---- workshops

    static void SendCraftingItem(Text playerItemId, Text itemType) {
        // Four functions send this type and differ by their keys: this one has the three basic
        // keys, the others add selectedOutfitIds, outfitId, or outfitId together with
        // baseEquipmentId.
        Send("craftingItem", {{"username", LocalUsername()}, {"playerItemId", playerItemId}, {"itemType", itemType}});
    }
    static void SendCraftingItemWithOutfits(Text playerItemId, Text itemType, const Texts& selectedOutfitIds);
    static void SendCraftingItemWithOutfit(Text playerItemId, Text itemType, Text outfitId) {
        // The log line starts at {1} because entry 0 is the username. A new key belongs at the
        // end, or the numbers in the line have to move with it.
        Send("craftingItem",
             {{"username", LocalUsername()},
              {"playerItemId", playerItemId},
              {"itemType", itemType},
              {"outfitId", outfitId}},
             "SendCraftingItemWithOutfit → rune={1} type={2} outfit={3}");
    }
    // A missing outfit goes as an empty text and a missing base as nil, since OrEmpty is applied
    // to the outfit alone.
    static void SendCraftingItemWithBase(Text runeId, Text itemType, Text outfitId, Text baseEquipmentId) {
        Send("craftingItem",
             {{"username", LocalUsername()},
              {"playerItemId", runeId},
              {"itemType", itemType},
              {"outfitId", OrEmpty(outfitId)},
              {"baseEquipmentId", baseEquipmentId}},
             "SendCraftingItemWithBase → rune={1} type={2} outfit={3} base={4}");
    }
    static void SendCooking(Text food1Id, int food1Evolved, Text food2Id, int food2Evolved, Text food3Id,
                            int food3Evolved) {
        // No id is checked. A place given as {} goes out as nil with its evolved number still
        // beside it, so the map has the same seven keys however many foods there are.
        Send("cooking", {{"food1Id", food1Id},
                         {"food1Evolved", food1Evolved},
                         {"food2Id", food2Id},
                         {"food2Evolved", food2Evolved},
                         {"food3Id", food3Id},
                         {"food3Evolved", food3Evolved},
                         {"userName", LocalUsername()}});
    }
    static void SendPotionExtract(int tier, int count) { Send("potion_extract", {{"tier", tier}, {"count", count}}); }
    static void SendRefineRune(Text itemId, Text statKey);
    static void SendStoneCombine(int tier) { Send("stone_combine", {{"tier", tier}}); }
    static void SendStoneSplit(int tier) { Send("stone_split", {{"tier", tier}}); }
    static void SendStoneDecomposeMount(Text mountId) { SendAbout("stone_decompose_mount", {{"mountId", mountId}}); }
    static void SendStoneDecomposeOutfit(Text outfitId) {
        SendAbout("stone_decompose_outfit", {{"outfitId", outfitId}});
    }
    static void SendStoneEnhance(Text itemId, Text statKey, int index, float value, int tier) {
        // SendAbout checks the first entry, itemId, and nothing else, so the second text that must
        // not be empty is checked by hand.
        if (statKey.empty()) return;
        SendAbout("stone_enhance",
                  {{"itemId", itemId}, {"statKey", statKey}, {"index", index}, {"value", value}, {"tier", tier}});
    }
    static void SendSeedClone(int seed, int stoneTier) {
        Send("stone_seed_clone", {{"seed", seed}, {"stoneTier", stoneTier}});
    }

    // ---- quests

    static void SendQuestRequest() { SendNil("quest_request"); }
    // A quest may want an item, an amount, both or neither.
    static void SendQuestSubmit(Text questId, Text playerItemId, int amount);
    // Carries no map, yet LostAnswers is told of it, because SendNil reports what the room has
    // taken.
    static void SendQuestClaim() { SendNil("quest_claim"); }
    static void SendQuestStoneHarvest() { SendNil("quest_stone_harvest"); }
    static void SendQuestReroll(Text questId, Text date) {
        // Without a date an empty text is sent, not nil.
        Send("quest_reroll", {{"questId", questId}, {"date", OrEmpty(date)}});
    }

    // ---- mounts

    static void SendEquipMount(Text equipMountId, Text unEquipMountId) {
        Send("equip_mount",
             {{"equipMountId", equipMountId}, {"unEquipMountId", unEquipMountId}, {"userName", LocalUsername()}});
    }
    static void SendUnEquipMount(Text id) { Send("unequip_mount", {{"id", id}, {"userName", LocalUsername()}}); }
    static void SendSelectMount(Text id) { Send("select_mount", {{"id", id}, {"userName", LocalUsername()}}); }
    static void SendUnSelectMount(Text id) { Send("unselect_mount", {{"id", id}, {"userName", LocalUsername()}}); }
    static void SendBreeding(Text mountAId, Text mountBId) {
        Send("breeding", {{"mountAId", mountAId}, {"mountBId", mountBId}, {"userName", LocalUsername()}});
    }
    static void SendBabyStageCheckUpdate(Text mountId) {
        SendAbout("baby_stage_checkupdate", {{"mountId", mountId}, {"userName", LocalUsername()}});
    }
    static void SendBabyFeedQuest(Text mountId) {
        SendAbout("baby_feed_quest", {{"mountId", mountId}, {"userName", LocalUsername()}},
                  "SendBabyFeedQuest → mountId={0}");
    }
    static void SendBabyFeedBoost(Text mountId) { SendAbout("baby_feed_boost", {{"mountId", mountId}}); }

    // ---- mount arena

    static void RequestMountBattleState() { SendAlone("mb_state_request"); }
    // Sends an empty map, while mb_state_request goes without a payload. LostAnswers hears of this
    // one and not of that, since SendAlone does not report to it.
    static void RequestMountArenaList() { Send("mb_list_request"); }
    static void RequestMountArenaNpc() { Send("mb_npc_request"); }
    static void SendMountArenaRegister(Text playerMountId) { Send("mb_register", {{"playerMountId", playerMountId}}); }
    static void SendMountArenaClaimLine(Text playerMountId, Text statKey) {
        // The stat goes out under `key`, not under the parameter's name: the names on the left are
        // the message's own and must not be changed along with the C++ ones.
        Send("mb_claim_line", {{"playerMountId", playerMountId}, {"key", statKey}});
    }
    static void SendMountArenaWithdraw() { Send("mb_withdraw"); }
    static void SendMountArenaConvert(Text playerMountId, int count) {
        Send("mb_convert", {{"playerMountId", playerMountId}, {"count", count}});
    }
    // A way in for a type that has no function of its own. The default argument is nil and is
    // replaced, so a call without data sends an empty map. No log line is written.
    static void SendMountArena(Text type, const Value& data = {}) { SendMap(type, data.IsNil() ? Value::Map() : data); }

    // ---- cosmetics; the first two are answered at once when the lists are known

    static void SendLoadPlayerSkins();
    static void SendLoadPlayerOutfits();
    // Asks the server even when the list is cached. SendLoadPlayerSkins ends here when it finds
    // nothing in the cache.
    static void SendLoadPlayerSkinsForce() { SendAlone("load_player_skins"); }
    static void SendLoadPlayerOutfitsForce() { SendAlone("load_player_outfits"); }
    static void SendAssembleOutfit(const Texts& skinIds);  // exactly five
    static void SendToggleOutfitActive(Text outfitId) {
        SendAbout("toggle_outfit_active", {{"outfitId", outfitId}}, "SendToggleOutfitActive → outfitId={0}");
    }
    static void SendActiveOutfit(Text outfitId) {
        SendAbout("active_outfit", {{"outfitId", outfitId}}, "SendActiveOutfit → outfitId={0}");
    }
    static void SendSetAvatar(Text outfitId) {
        SendAbout("set_avatar", {{"outfitId", outfitId}}, "SendSetAvatar → outfitId={0}");
    }
    static void SendLoadPlayerAvatar() { Send("load_player_avatar"); }
    static void SendSellSkin(Text skinId) { SendAbout("sell_skin", {{"skinId", skinId}}, "SendSellSkin → skinId={0}"); }
    static void SendSellOutfit(Text outfitId) {
        SendAbout("sell_outfit", {{"outfitId", outfitId}}, "SendSellOutfit → outfitId={0}");
    }
    static void SendOpenSkinBox(Text boxKey) {
        SendAbout("open_skin_box", {{"boxKey", boxKey}}, "SendOpenSkinBox → boxKey={0}");
    }

    // ---- market: one of the three ids is set

    static void SendMarketList(Text type, int price, Text playerItemId, Text playerMountId, Text playerOutfitId) {
        // The three id keys go out whatever is set: for an item, playerItemId holds its id and the
        // other two hold empty texts. SendMarketDelist works the other way and leaves unset keys
        // out.
        Send("market_list",
             {{"type", type},
              {"price", price},
              {"playerItemId", OrEmpty(playerItemId)},
              {"playerMountId", OrEmpty(playerMountId)},
              {"playerOutfitId", OrEmpty(playerOutfitId)}},
             "SendMarketList → type={0} price={1}");
    }
    static void SendMarketBrowse(Text type, int limit, int offset) {
        // Without a type an empty text is sent. The limit and the offset go out as given; no range
        // is checked here.
        Send("market_browse", {{"type", OrEmpty(type)}, {"limit", limit}, {"offset", offset}});
    }
    static void SendMarketMyListings() { SendAlone("market_my_listings"); }
    static void SendMarketBuy(Text listingId) {
        SendAbout("market_buy", {{"listingId", listingId}}, "SendMarketBuy → listingId={0}");
    }
    static void SendMarketCancel(Text listingId) {
        SendAbout("market_cancel", {{"listingId", listingId}}, "SendMarketCancel → listingId={0}");
    }
    static void SendMarketDelist(Text playerItemId, Text playerMountId, Text playerOutfitId);

    // ---- trades with the people of the world

    static void SendNpcTrade(Text tradeId);
    static void SendNpcTradeReset(Text tradeId) { SendAbout("npc_trade_reset", {{"tradeId", tradeId}}); }
    // The braces are the empty map, written out so that the log line can follow as the third
    // argument.
    static void SendNpcTradeDailyQuery() { Send("npc_trade_daily_query", {}, "SendNpcTradeDailyQuery"); }

    // ---- clan

    static void SendCreateClan(Text clanName, Text description) {
        // The name is required because it stands first. The description is not: a missing one
        // becomes an empty text.
        SendAbout("createClan", {{"name", clanName}, {"description", OrEmpty(description)}},
                  "SendCreateClan → name={0}");
    }
    static void SendGetPlayerClan();  // answered at once when the clan is known
    static void SendGetPlayerClanForce();
    static void SendClanJoinLockQuery(Text username) { SendAbout("clanJoinLockQuery", {{"username", username}}); }
    static void SendClanInviteRequest(Text targetUsername) {
        SendAbout("clanInviteRequest", {{"targetUsername", targetUsername}}, "SendClanInviteRequest → target={0}");
    }
    static void SendClanInviteRespond(Text clanId, bool accepted) {
        // A refusal is sent as well: the check is on clanId, and accepted=false goes out as a
        // value like the other.
        SendAbout("clanInviteRespond", {{"clanId", clanId}, {"accepted", accepted}},
                  "SendClanInviteRespond → clanId={0} accepted={1}");
    }
    static void SendClanSetRank(Text targetPlayerId, Text newRank) {
        SendAbout("clanSetRank", {{"targetPlayerId", targetPlayerId}, {"newRank", newRank}},
                  "SendClanSetRank → target={0} rank={1}");
    }
    static void SendClanKickMember(Text targetPlayerId) {
        SendAbout("clanKickMember", {{"targetPlayerId", targetPlayerId}}, "SendClanKickMember → target={0}");
    }
    static void SendClanTransferLeader(Text targetPlayerId) {
        SendAbout("clanTransferLeaderRequest", {{"targetPlayerId", targetPlayerId}},
                  "SendClanTransferLeader → target={0}");
    }
    static void SendClanLeave() { Send("clanLeaveRequest", {}, "SendClanLeave"); }
    static void SendClanDisband() { Send("clanDisbandRequest", {}, "SendClanDisband"); }

    // ---- clan territory

    static void SendClanZoneBuild() { Send("clanBuildZoneRequest", {}, "SendClanZoneBuild"); }
    static void SendClanZoneExpand(float newSize) {
        Send("clanExpandZoneRequest", {{"size", newSize}}, "SendClanZoneExpand → size={0}");
    }
    static void SendClanExpandZoneStep() { Send("clanExpandZoneStepRequest", {}, "SendClanExpandZoneStep"); }
    static void SendClanZoneDelete() { Send("clanDeleteZoneRequest", {}, "SendClanZoneDelete"); }
    static void SendClanBuildMode(bool enabled) {
        Send("clanBuildModeRequest", {{"enabled", enabled}}, "SendClanBuildMode → {0}");
    }
    static void SendClanBuildCatalog() { Send("clanBuildCatalogRequest", {}, "SendClanBuildCatalog"); }
    static void SendClanCostQuote(Text action, Text objectId) {
        // SendAbout looks at the action alone, so a quote can be asked for without an object: {}
        // for objectId goes out as nil.
        SendAbout("clanCostQuoteRequest", {{"action", action}, {"objectId", objectId}},
                  "SendClanCostQuote → {0} id={1}");
    }
    static void SendClanBuildObject(Text type) {
        SendAbout("clanBuildObjectRequest", {{"type", type}}, "SendClanBuildObject → {0}");
    }
    static void SendClanUpgradeObject(Text type, Text objectId) {
        // The order of the entries matters twice: the first is the one that SendAbout checks, and
        // {0} and {1} in the log line follow it.
        SendAbout("clanUpgradeObjectRequest", {{"type", type}, {"objectId", objectId}},
                  "SendClanUpgradeObject → {0} id={1}");
    }
    static void SendClanDeleteObject(Text type, Text objectId) {
        SendAbout("clanDeleteObjectRequest", {{"type", type}, {"objectId", objectId}},
                  "SendClanDeleteObject → {0} id={1}");
    }
    static void SendClanRepairObject(Text objectId) {
        SendAbout("clanRepairObjectRequest", {{"objectId", objectId}}, "SendClanRepairObject → {0}");
    }
    static void SendClanObjectDamage(Text objectId) { SendAbout("clan_object_damage", {{"id", objectId}}); }
    static void SendBuildingSkinList(Text objectId) { SendAbout("building_skin_list", {{"objectId", objectId}}); }
    static void SendBuildingSkinApply(Text objectId, Text skinId) {
        // The object is required, the skin is not: {} for skinId sends an empty text.
        SendAbout("building_skin_apply", {{"objectId", objectId}, {"skinId", OrEmpty(skinId)}});
    }

    // ---- clan storage, level and upkeep

    static void SendClanStorageList(Text objectId) {
        SendAbout("clanStorageListRequest", {{"objectId", objectId}}, "SendClanStorageList → kho {0}");
    }
    static void SendClanStorageDeposit(Text playerItemId, int quantity, Text objectId) {
        // In the map playerItemId stands first and is checked by SendAbout; the object has to be
        // checked here.
        if (objectId.empty()) return;
        SendAbout("clanStorageDepositRequest",
                  {{"playerItemId", playerItemId}, {"quantity", quantity}, {"objectId", objectId}},
                  "SendClanStorageDeposit → item {0} qty={1} kho={2}");
    }
    static void SendClanStorageWithdraw(Text storageItemId, int quantity);  // 0: all of it
    static void SendClanStoragePermGet(Text objectId) {
        SendAbout("clanStoragePermGetRequest", {{"objectId", objectId}});
    }
    static void SendClanStoragePermSet(Text objectId, Text rank, bool allowed) {
        // An empty objectId is stopped by SendAbout; the rank is the second entry, which it does
        // not look at.
        if (rank.empty()) return;
        SendAbout("clanStoragePermSetRequest", {{"objectId", objectId}, {"rank", rank}, {"allowed", allowed}});
    }
    // Goes out without a clan too: {} becomes an empty clanId, and Send does not check it.
    static void SendClanLevelInfo(Text clanId) { Send("clanLevelInfoRequest", {{"clanId", OrEmpty(clanId)}}); }
    static void SendClanLevelDeposit(Text playerItemId) {
        SendAbout("clanLevelDepositRequest", {{"itemId", playerItemId}}, "SendClanLevelDeposit → item {0}");
    }
    static void SendClanLevelWithdraw(int tier) {
        Send("clanLevelWithdrawRequest", {{"tier", tier}}, "SendClanLevelWithdraw → hàng {0}");
    }
    static void SendClanUpkeepDeposit(Text playerItemId, int quantity) {
        // Here 0 is refused, unlike in SendClanStorageWithdraw, where it stands for the whole
        // slot.
        if (quantity <= 0) return;
        SendAbout("clanUpkeepDepositRequest", {{"itemId", playerItemId}, {"quantity", quantity}},
                  "SendClanUpkeepDeposit → item {0} qty={1}");
    }
    static void SendClanUpkeepWithdraw(Text type, int quantity) {
        if (quantity <= 0) return;
        SendAbout("clanUpkeepWithdrawRequest", {{"type", type}, {"quantity", quantity}},
                  "SendClanUpkeepWithdraw → {0} x{1}");
    }

    // ---- pets

    static void SendClanPetDamage(Text petId) { SendAbout("clan_pet_damage", {{"id", petId}}); }
    static void SendClanPetFeed(Text petId) {
        SendAbout("clanPetFeedRequest", {{"petId", petId}}, "SendClanPetFeed → {0}");
    }
    static void SendClanPetTake(Text petId) {
        SendAbout("clanPetTakeRequest", {{"petId", petId}}, "SendClanPetTake → {0}");
    }
    static void SendClanPetPut() { Send("clanPetPutRequest", {}, "SendClanPetPut"); }
    static void SendClanPetStance(Text stance) {
        SendAbout("clanPetStanceRequest", {{"stance", stance}}, "SendClanPetStance → {0}");
    }
    static void SendClanPetRevive(Text petId) {
        SendAbout("clanPetReviveRequest", {{"petId", petId}}, "SendClanPetRevive → {0}");
    }
    static void SendWildPetRope() { Send("wildPetRopeRequest", {}, "SendWildPetRope"); }
    static void SendWildPetUnrope() { Send("wildPetUnropeRequest"); }
    static void SendWildPetFeed() { Send("wildPetFeedRequest", {}, "SendWildPetFeed"); }
    static void SendPetRelease(Text petId) {
        // Can be sent without a pet, as an empty petId. The other requests that name a pet go
        // through SendAbout and end there when the id is empty.
        Send("petReleaseRequest", {{"petId", OrEmpty(petId)}}, "SendPetRelease → {0}");
    }

    // ---- garden

    static void SendGardenOpen(Text objectId) { SendAbout("gardenOpenRequest", {{"objectId", objectId}}); }
    static void SendGardenAction(Text objectId, int plot, Text action, int seed) {
        // All four keys go out whatever the action is, so a caller that has no seed still passes a
        // number. Of the two texts, objectId is the one that has to be filled.
        SendAbout("gardenActionRequest", {{"objectId", objectId}, {"plot", plot}, {"action", action}, {"seed", seed}});
    }
    // Unlike the opening, the closing goes out even without an id, with an empty text in its
    // place.
    static void SendGardenClose(Text objectId) { Send("gardenCloseRequest", {{"objectId", OrEmpty(objectId)}}); }

private:
    using Entries = std::initializer_list<Value::Entry>;

    // With a map, in this order and possibly empty. The log line is filled with the map's values.
    static void Send(Text type, Entries entries = {}, Text logLine = {});
    // The same about one thing, named by the first entry: without its id nothing is sent.
    static void SendAbout(Text type, Entries entries, Text logLine = {});
    // To the server a type alone, a type with nil and a type with a map are three different messages.
    static void SendAlone(Text type);
    // Reports to LostAnswers as SendMap does, which SendAlone does not. Moving a type from one of
    // them to the other therefore changes what LostAnswers hears, and not just the payload.
    static void SendNil(Text type);

    // For maps put together step by step, where optional keys may be left out, as in
    // SendQuestSubmit. It checks the room but no ids, so a required id has to be checked by the
    // caller.
    static void SendMap(Text type, const Value& map, Text logLine = {});
    static Value LocalUsername();  // nil until the server has told it

    // Because of constinit this is null before dynamic initialisation begins, so a request made
    // from another file's static initialiser finds no room instead of an unbuilt pointer.
    static constinit inline std::shared_ptr<Room> _room;
    // One setting at most waits here, as a map of its three values. It is kept apart from the
    // room, so setting another room or null does not clear it.
    static inline PerLogin<Value> _unansweredSetting;
};
