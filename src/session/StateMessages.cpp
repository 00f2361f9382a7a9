/*
 * Connects the server's message types to the code that keeps the game's state. Many rows of the
 * table lead straight to the class that owns the state, while the static functions here serve
 * results that need little more than a notice or one changed field. Those functions read the
 * message into a typed record, apply their effect and raise the NetworkEvents event last, so
 * listeners run when the effect has been made.
 */
#include "session/StateMessages.h"

#include "protocol/ClanTerritory.h"
#include "protocol/Monsters.h"
#include "protocol/Potions.h"
#include "protocol/Workshops.h"
#include "session/Bootstrap.h"
#include "session/ClanCache.h"
#include "session/ClanSupplies.h"
#include "session/ClanZones.h"
#include "session/Cosmetics.h"
#include "session/GameManager.h"
#include "session/MountArenaState.h"
#include "session/PlayersCache.h"
#include "session/Protection.h"
#include "session/SessionCaches.h"
#include "ui/L10n.h"
#include "ui/Notify.h"

// ---- results with a small effect of their own

static void NotifyOfServerText(const std::string& text) { Notify(L10n::GetServerMsg("msg", text)); }

// Several message types share this handler and op tells them apart. It is set after reading, so it
// comes from the table below whatever the message holds. On success the outfit id goes to
// Cosmetics before listeners hear of the result.
static void HandleStoneResultRaw(const char* op, const Fields& in) {
    auto result = in.As<StoneOpResultMessage>();
    result.op = op;
    if (result.success) Cosmetics::RemoveOutfit(result.removedOutfitId);
    NetworkEvents::OnStoneResult(result);
}

static void HandleWarMeritUpdatedRaw(const Fields& in) {
    const auto message = in.As<WarMeritUpdatedMessage>();
    // The message may name another player. Only the local player's data is changed, but the event
    // is raised either way, so listeners have to check the username themselves.
    if (GameManager::IsLocalPlayer(message.username)) GameManager::PlayerData()->warMerit = message.newWarMerit;
    NetworkEvents::OnWarMeritUpdated(message);
}

static void HandlePotionUseCancel(const Fields& in) {
    const auto message = in.As<PotionUseCancelMessage>();
    NotifyOfServerText(message.reason);
    NetworkEvents::OnPotionUseCancel(message);
}

static void HandlePotionUseResult(const Fields& in) {
    const auto result = in.As<PotionUseResultMessage>();
    // Only a failure is shown here, whereas a cancelled use above shows its reason
    // unconditionally. Listeners get the result in both cases.
    if (!result.success) NotifyOfServerText(result.message);
    NetworkEvents::OnPotionUseResult(result);
}

static void HandleClanLevelResultRaw(const Fields& in) {
    const auto result = in.As<ClanLevelResultMessage>();
    // Changes no cache: the clan's level state comes as clan_level_state, which goes to
    // ClanLevelCache.
    if (!result.success) NotifyOfServerText(result.message);
    NetworkEvents::OnClanLevelResult(result);
}

// ---- the table

void RegisterStateMessages(const MessageTable& on) {
    on.Map("info", Bootstrap::HandlePlayerInfoRaw);
    on.Map("save_player_setting_result", Bootstrap::HandleSavePlayerSettingResultRaw);
    on.Map("mount_line_cap", Bootstrap::HandleMountLineCapRaw);
    on.Map("starter_stats", SessionCaches::HandleStarterStatsRaw);
    on.Map("golden_hour_state", SessionCaches::HandleGoldenHourStateRaw);
    on.Map("backpack_list", SessionCaches::HandleBackpackListRaw);
    on.Map("war_merit_updated", HandleWarMeritUpdatedRaw);

    // other players
    on.Raw("load_other_player", PlayersCache::HandleOtherPlayersRaw);
    on.Map("onAddPlayer", PlayersCache::HandleNewPlayerJoinRaw);
    on.Text("onRemovePlayer", PlayersCache::HandlePlayerLeave);
    on.Map("remotePlayerMove", PlayersCache::HandleRemotePlayerMove);
    on.Map("mvb", PlayersCache::HandleMoveBatchRaw);
    on.Map("remotePlayerStop", PlayersCache::HandleRemotePlayerStop);
    on.Map("vfx_anim", PlayersCache::HandleVfxAnimRaw);
    on.Map("vfx_nametag", PlayersCache::HandleVfxNametagRaw);
    on.Map("vfx_aura", PlayersCache::HandleVfxAuraRaw);

    // protection and soup
    on.Map("shield_state", Protection::HandleShieldStateRaw);
    on.Map("shield_expired", Protection::HandleShieldExpiredRaw);
    on.Map("safezone_state", Protection::HandleSafeZoneStateRaw);
    on.Map("invasion_zone_state", Protection::HandleInvasionZoneStateRaw);
    on.Map("invasion_zone_snapshot", Protection::HandleInvasionZoneSnapshotRaw);
    on.Map("eat_soup_result", Protection::HandleEatSoupResultRaw);
    on.Signal("soup_expired", Protection::ClearStaleSoupState);

    // items and cosmetics
    on.Map("potion_use_cancel", HandlePotionUseCancel);
    on.Map("potion_use_result", HandlePotionUseResult);
    // Shares TradeLimits with backpack_list: both set backpacks and backpackMax, so the later
    // message wins. backpack_list overwrites both outright, while this one skips missing values
    // and a maximum of 0 or less.
    on.Map("npc_trade_daily_data", SessionCaches::HandleNpcTradeDailyDataRaw);
    // One row for each stone operation: "stone_split_result", for example, reaches
    // HandleStoneResultRaw with OP_SPLIT. op is captured by copy, because the loop's binding ends
    // with each pass. The pairs need one common type for the list to compile, so a new row has to
    // keep the types of its neighbours.
    for (const auto& [type, op] :
         {std::pair("stone_combine_result", StoneOpResultMessage::OP_COMBINE),
          std::pair("stone_split_result", StoneOpResultMessage::OP_SPLIT),
          std::pair("stone_decompose_mount_result", StoneOpResultMessage::OP_DECOMPOSE_MOUNT),
          std::pair("stone_decompose_outfit_result", StoneOpResultMessage::OP_DECOMPOSE_OUTFIT),
          std::pair("stone_enhance_result", StoneOpResultMessage::OP_ENHANCE),
          std::pair("stone_seed_clone_result", StoneOpResultMessage::OP_SEED_CLONE)})
        on.Map(type, [op](const Fields& in) { HandleStoneResultRaw(op, in); });
    on.Map("player_skins", Cosmetics::HandlePlayerSkinsRaw);
    on.Map("player_outfits", Cosmetics::HandlePlayerOutfitsRaw);
    on.Map("assemble_outfit_result", Cosmetics::HandleAssembleOutfitResultRaw);
    on.Map("toggle_outfit_result", Cosmetics::HandleToggleOutfitResultRaw);
    on.Map("active_outfit_result", Cosmetics::HandleActiveOutfitResultRaw);
    on.Map("set_avatar_result", Cosmetics::HandleSetAvatarResultRaw);
    on.Map("player_avatar", Cosmetics::HandlePlayerAvatarRaw);
    on.Map("sell_skin_result", Cosmetics::HandleSellSkinResultRaw);
    on.Map("sell_outfit_result", Cosmetics::HandleSellOutfitResultRaw);
    on.Map("open_skin_box_result", Cosmetics::HandleOpenSkinBoxResultRaw);

    // clan
    on.Map("clan_result", ClanCache::HandleClanResultRaw);
    on.Map("clan_info", ClanCache::HandleClanInfoRaw);
    on.Map("clan_member_status_changed", ClanCache::HandleClanMemberStatusChangedRaw);
    on.Map("clan_join_lock_state", ClanCache::HandleClanJoinLockStateRaw);
    on.Map("clan_invite_respond_result", ClanCache::HandleClanInviteRespondResultRaw);
    on.Map("clan_member_action_result", ClanCache::HandleClanMemberActionResultRaw);
    on.Map("clan_kicked", ClanCache::HandleClanKickedRaw);
    on.Map("remote_player_clan_update", ClanCache::HandleRemotePlayerClanUpdateRaw);
    // ClanZones adds its own types to the same table, so they are not listed here.
    ClanZones::RegisterMessages(on);
    on.Map("clan_level_state", ClanLevelCache::HandleClanLevelStateRaw);
    on.Map("clan_level_result", HandleClanLevelResultRaw);
    on.Map("clan_upkeep_state", ClanUpkeepCache::HandleClanUpkeepStateRaw);

    // mount arena
    on.Map("mb_state", MountBattleState::HandleMountBattleStateRaw);
    on.Map("mb_list", MountArenaState::HandleMountArenaListRaw);
    on.Map("mb_npc", MountArenaState::HandleMountArenaNpcRaw);
    // Same scheme as for the stones: "mb_claim_result" reaches HandleActionResult with "claim".
    // kind points to a string literal, which lives as long as the program, so copying the pointer
    // is enough.
    for (const auto& [type, kind] :
         {std::pair("mb_register_result", "register"), std::pair("mb_claim_result", "claim"),
          std::pair("mb_withdraw_result", "withdraw"), std::pair("mb_convert_result", "convert")})
        on.Map(type, [kind](const Fields& in) { MountArenaState::HandleActionResult(kind, in); });
}
