// The practice server has a sample of every message, written by another hand: each must arrive in its record, member by
// member.

#include <cstdio>

#include "MessageScript.h"
#include "RecordComparison.h"
#include "protocol/Backpacks.h"
#include "protocol/Breeding.h"
#include "protocol/Clan.h"
#include "protocol/ClanPets.h"
#include "protocol/ClanTerritory.h"
#include "protocol/Cosmetics.h"
#include "protocol/Effects.h"
#include "protocol/Garden.h"
#include "protocol/Items.h"
#include "protocol/Market.h"
#include "protocol/Monsters.h"
#include "protocol/Mounts.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Players.h"
#include "protocol/Potions.h"
#include "protocol/Protection.h"
#include "protocol/Quests.h"
#include "protocol/Rankings.h"
#include "protocol/Sales.h"
#include "protocol/Workshops.h"
#include "protocol/World.h"
#include "session/ClanCache.h"
#include "session/GameManager.h"
#include "session/MountArenaState.h"

namespace {

namespace Events = NetworkEvents;

// All samples by type, as they reach a player called "me".
Value ReadSamples() {
    // Samples that are functions are called with the player, the others are taken as they are. The
    // import path starts at the working directory, so the test has to run from the folder that
    // holds "practice". The shell sees the script inside double quotes, so the script itself must
    // do without them.
    const char* command = R"(node --input-type=module -e "
        import { samples } from './practice/tests/samples.mjs';
        const me = { username: 'me', x: 1.5, y: 2.5, health: 80, map: { id: 'meadow', size: 100 }, describe: () => ({}) };
        const sent = Object.entries(samples).map(([type, it]) => [type, typeof it === 'function' ? it(me) : it]);
        console.log(JSON.stringify(Object.fromEntries(sent)));")";
    std::string json;
    // Only a buffer: the output is read in parts of up to 65536 bytes until it ends, and can be of
    // any length.
    char part[65536];
    // This reads the standard output alone. What node says of an error goes to the test's own
    // error output.
    FILE* output = popen(command, "r");
    while (const size_t length = std::fread(part, 1, sizeof part, output)) json.append(part, length);
    // Gives the exit status of the command. Anything but 0 means that node failed, and then the
    // text is not worth reading.
    EXPECT_EQ(pclose(output), 0);
    return Json::Read(json);
}

// Keys that are read into members of another name, or that lead to what is read.
const std::set<std::string> otherNames = {
    "1:1",      "90:90",    "allow_breed", "amount",      "babyEffect", "base",        "countdownSeconds",
    "currency", "equipped", "evo",         "evoRarity",   "gender",     "is_selected", "m",
    "mount",    "new_gold", "new_total",   "price_added", "sched",      "stageIndex",  "stageTotal",
    "t",        "yield",
};

// Plays messages, listens to every event and writes down the values that come without a record, the members that do
// not hold what was sent, and the keys that nobody reads.
class Reader {
public:
    // Subscribes once, for all the messages of the test. An event missing from this list goes
    // unheard, and Play then complains of the message that raises it, so a new event has to be
    // added here.
    explicit Reader(MessageScript& script) : _script(script) {
        Watch(Events::OnPlayerDataLoaded, Events::OnEvolveRatesUpdated, Events::OnMountLineCapChanged,
              Events::OnPlayerSettingLoaded, Events::OnPlayerSettingSaved, Events::OnAppPaused, Events::OnAppResumed,
              Events::OnRoomReconnected, Events::OnLoadComplete, Events::OnRequestReloadItems, Events::OnPlayerJoin,
              Events::OnPlayerLeave, Events::OnPlayerRemoteMove, Events::OnPlayerRemoteStop,
              Events::OnPlayerRemoteTeleport, Events::OnPlayerRemoteAttack, Events::OnPlayerRemoteStopAttack,
              Events::OnPlayerTakenDamage, Events::OnPlayerRemoteStatsUpdate, Events::OnLoadRemotePlayerItem,
              Events::OnLoadRemotePlayerMount, Events::OnPlayerRemoteEquip, Events::OnPlayerRemoteChat,
              Events::OnRemotePlayerClanUpdate, Events::OnUpdatePosition, Events::OnShowServerPlayerPosition,
              Events::OnAutoMove, Events::OnMapConfigLoaded, Events::OnChunkDataReceived,
              Events::OnStaticChunkDataReceived, Events::OnRemoteMapChunk, Events::OnUpdateFarmTile,
              Events::OnDestroyFarmTile, Events::OnRespawnFarmTile, Events::OnServerMapInfo, Events::OnSwitchMapResult,
              Events::OnLoadPlayerItem, Events::OnLoadPlayerMount, Events::OnPlayerItemLoot,
              Events::OnPlayerItemLootAnimation, Events::OnSellItemResult, Events::OnBackpackList,
              Events::OnBackpackApplyResult, Events::OnGroundLootList, Events::OnGroundLootSpawned,
              Events::OnGroundLootRemoved, Events::OnGroundLootPickupResult, Events::OnPotionUseStart,
              Events::OnPotionUseCancel, Events::OnPotionUseResult, Events::OnEatSoupResult, Events::OnSoupExpired,
              Events::OnCombatResult, Events::OnPlayerDeath, Events::OnRespawnResult, Events::OnRespawnDenied,
              Events::OnPlayerRemoteDeath, Events::OnPlayerRemoteRespawn, Events::OnShieldState,
              Events::OnShieldExpired, Events::OnSafeZoneState, Events::OnSafeZoneList, Events::OnInvasionZoneState,
              Events::OnInvasionCorpseZone, Events::OnWarMeritUpdated, Events::OnStarterStats,
              Events::OnGoldenHourState, Events::OnStatusEffectHit, Events::OnStatusEffectState, Events::OnVfxCast,
              Events::OnVfxHit, Events::OnPlayerAuraUpdate, Events::OnPlayerNametagUpdate,
              Events::OnPlayerVfxAnimUpdate, Events::OnMonsterSpawned, Events::OnMonsterDamaged, Events::OnMonsterDied,
              Events::OnMonsterDespawned, Events::OnMonsterPositionUpdate, Events::OnMonsterAttackStart,
              Events::OnMonsterAttackStop, Events::OnMonsterAttackHit, Events::OnBossLeaderboard, Events::OnBossReward,
              Events::OnPendingRewardsClaimed, Events::OnReturnCraftItem, Events::OnCookingResult,
              Events::OnStoneResult, Events::OnPotionExtractResult, Events::OnRefineResult, Events::OnQuestState,
              Events::OnAutoFarmState, Events::OnAutoFarmCatalog, Events::OnLogsList, Events::OnLogNew,
              Events::OnBreedingResult, Events::OnBabyStageUpdate, Events::OnBabyFeedQuestResult,
              Events::OnSellSkinResult, Events::OnSellOutfitResult, Events::OnPlayerSkinsLoaded,
              Events::OnPlayerOutfitsLoaded, Events::OnAssembleOutfitResult, Events::OnToggleOutfitResult,
              Events::OnActiveOutfitResult, Events::OnSetAvatarResult, Events::OnPlayerAvatarLoaded,
              Events::OnOpenSkinBoxResult, Events::OnClanResult, Events::OnClanInfo, Events::OnClanInviteResult,
              Events::OnClanJoinLockState, Events::OnClanInviteReceived, Events::OnClanInviteRespondResult,
              Events::OnClanMemberActionResult, Events::OnClanKicked, Events::OnClanZoneList, Events::OnClanZoneUpsert,
              Events::OnClanZoneRemoved, Events::OnClanZoneHideObjects, Events::OnClanZoneResult,
              Events::OnClanObjectDamaged, Events::OnClanObjectDestroyed, Events::OnClanObjectCollapsed,
              Events::OnClanObjectRestored, Events::OnClanObjectAdded, Events::OnClanObjectUpgraded,
              Events::OnClanObjectSkin, Events::OnBuildingSkinList, Events::OnBuildingSkinResult, Events::OnClanHeal,
              Events::OnClanObjectHealed, Events::OnClanTurretFire, Events::OnClanTurretHit, Events::OnClanStorageList,
              Events::OnClanStoragePermission, Events::OnClanStorageResult, Events::OnClanLevelState,
              Events::OnClanLevelResult, Events::OnClanUpkeepState, Events::OnClanZoneUpkeep,
              Events::OnClanBuildCatalog, Events::OnClanCostQuote, Events::OnClanBuildMode, Events::OnClanZoneShield,
              Events::OnWildPetCapture, Events::OnPetInventory, Events::OnClanPetList, Events::OnClanPetSpawned,
              Events::OnClanPetDespawned, Events::OnClanPetDied, Events::OnClanPetPositions,
              Events::OnClanPetAttackStart, Events::OnClanPetAttackStop, Events::OnClanPetAttackHit,
              Events::OnClanPetDamaged, Events::OnClanPetResult, Events::OnClanPetUpdated, Events::OnClanPetHealed,
              Events::OnClanPetHpBatch, Events::OnGardenState, Events::OnGardenResult, Events::OnMarketBrowseResult,
              Events::OnMarketListResult, Events::OnMarketBuyResult, Events::OnMarketCancelResult,
              Events::OnNpcTradeResult, Events::OnNpcTradeDailyData, Events::OnNpcTradeResetResult,
              Events::OnLeaderboardResult, Events::OnGiftcodeResult, Events::OnEventSchedule,
              MountArenaState::OnActionResult);
    }

    // Plays one message and returns all there is to say of it. The events raised meanwhile come to
    // Hear, which hands each argument to Check. An empty result means that some event was heard,
    // that every compared member held what was sent, and that no key was left over.
    std::string Play(const std::string& type, const Value& payload) {
        // Check has no other way to the payload than this pointer. It stays set after the call,
        // and events heard between two calls still use it, so the payload must live on; in the
        // test it is part of the samples.
        _payload = &payload;
        // These three belong to one message and start anew with each.
        _isHeard = false;
        // Something may have been said since the last call, as when the test plays "clan_info"
        // through the script and not through here.
        _said.clear();
        _unread.clear();
        // The events are raised inside this call, so everything heard is known when it returns.
        _script.Play(type, payload);
        // The arena's messages are not raised but kept.
        if (type == "mb_state") Hear(*MountBattleState::Current());
        // Calling Hear by hand marks the message as heard and compares the stored board like any
        // argument of an event. It is read through a pointer, so the message must have filled it
        // before.
        if (type == "mb_list") Hear(*MountArenaState::Board());
        if (type == "mb_npc") Hear(*MountArenaState::Npc());
        // This one is raised with the whole clan, of which it changed one member.
        if (type == "clan_member_status_changed") {
            // The keys noted so far come from comparing the whole clan with a payload about one
            // member. They are dropped, and the first member of the list is compared in the clan's
            // place.
            _unread.clear();
            Check(ClanCache::LastInfo()->members[0]);
        }
        // Without this, a message that raised nothing would end with an empty text, which stands
        // for success.
        if (!_isHeard) Say("no event that Reader watches tells of it");
        // The keys of all compared records are gathered here, so a key that one record leaves
        // unread is reported even if another record reads it. Names in otherNames are let through,
        // whichever message they come in.
        for (const std::string& key : _unread)
            if (!otherNames.contains(key)) Say("nobody reads " + key);
        return _said;
    }

private:
    // Takes events with different arguments in one call and subscribes to them one by one, in the
    // order given.
    template <class... Event>
    void Watch(Event&... events) {
        (WatchOne(events), ...);
    }
    // The argument types are deduced from the event, so one handler serves events of any shape,
    // those without arguments included.
    template <class... Arguments>
    void WatchOne(Event<Arguments...>& event) {
        // The handler gives the script an empty text, since what is heard is written down in _said
        // instead.
        _script.Hear(event, [this](const auto&... arguments) {
            this->Hear(arguments...);
            return "";
        });
    }

    // Marks the message as heard even when the event has no arguments. The arguments are checked
    // from left to right, which settles the order of the words: a name and a number become
    // "sample_other 0.625".
    void Hear(const auto&... arguments) {
        _isHeard = true;
        (Check(arguments), ...);
    }

    // Chooses by type at compile time. Records are compared with the payload, lists of records one
    // by one, and a Vec2, a text or a number is written down. An argument of any other type is
    // passed over without a word.
    template <class T>
    void Check(const T& argument) {
        if constexpr (IsRecord<T>) {
            // A record knows the names of its members, so it can be held against the payload. What
            // differs comes back as text such as "rune.countRefine is not 5".
            const Comparison comparison = CompareWithBest(argument, *_payload);
            for (const std::string& difference : comparison.differences) Say(difference);
            // Added to the keys of earlier records and not put in their place, since one message
            // can bring several.
            _unread.insert(comparison.unread.begin(), comparison.unread.end());
        } else if constexpr (requires { requires IsRecord<typename T::value_type>; }) {
            // The inner "requires" in the condition makes the answer of IsRecord count. Without
            // it, any type with a value_type would come here, std::string among them. An empty
            // list compares nothing, yet its message counts as heard.
            for (const auto& record : argument) Check(record);
        } else if constexpr (std::is_same_v<T, Vec2>) {
            // Both parts pass through the branch for numbers, so a position shows as two words,
            // such as "1.5 2.5".
            Check(argument.x);
            Check(argument.y);
        } else if constexpr (std::is_same_v<T, std::string> || std::is_arithmetic_v<T>) {
            // A bare value has no name to look up in the payload, so it is written down and the
            // test compares it with a fixed text. Booleans count as arithmetic and show as True or
            // False.
            Say(Value(argument).ToText());
        }
    }
    // The space goes before every part but the first. An empty text after another one therefore
    // still leaves its space, as in "sample_other ", which the expected texts must keep.
    void Say(const std::string& words) { _said += (_said.empty() ? "" : " ") + words; }

    // The script keeps handlers that point to this reader, and the reader plays through the
    // script, so both must exist for as long as messages are played.
    MessageScript& _script;
    // Null until the first message is played.
    const Value* _payload = nullptr;
    bool _isHeard = false;
    std::string _said;
    // A set, so a key that several records leave unread is reported once, and the keys come in the
    // order of the alphabet whatever the order of the events.
    std::set<std::string> _unread;
};

// All that there is to say of the samples: events without a record, and members that differ on purpose.
const std::map<std::string, std::string> expected = {
    {"info", "meadow Sample map war 100 100 3 21.5 16.5"},
    {"load_player_items", "countRefine is not 5"},
    {"update_player_position", "1.5 2.5"},
    {"load_other_player", "sample_other sample_third"},
    {"onAddPlayer", "sample_new"},
    {"onRemovePlayer", "sample_new"},
    {"remotePlayerAttack", "sample_other 0.625"},
    {"remotePlayerStopAttack", "sample_other"},
    {"remotePlayerEquip", R"(evo_rarity is not "common")"},
    {"remotePlayerChat", "sample_other Xin chào, <b>bạn</b>!"},
    {"chunkData", "map_meadow"},
    {"lootDropItem", "Gold 50 0 weapon 7 2"},
    {"monster_died", "lootItems.evolved is not 9"},
    {"monster_despawned", "sample_monster"},
    {"monster_position_update", "sample_monster 6.5 -3.5 move 1 0"},
    {"monster_positions_batch", "sample_monster 7.5 -3.25 attack 0.6 0.8 sample_boss 9.5 1.5 idle 0 -1"},
    {"monsters_batch", "maxHealth is not 0"},
    {"monster_attack_start", "sample_monster some-session 0.6 -0.8 1.25"},
    {"monster_attack_stop", "sample_monster"},
    {"monster_attack_hit", "sample_monster sample_other 0.6 -0.8 11.5 True 2.25 3.75"},
    {"invasion_zone_state", "sample_other True"},
    {"invasion_zone_snapshot", "sample_other False sample_third True"},
    {"vfx_aura", "sample_other storm"},
    {"vfx_nametag", "sample_other"},
    {"vfx_anim", "sample_other"},
    {"sell_item_result", "gold 75 0"},
    {"logs_list", "clan"},
    {"log_new", "player"},
    {"potion_extract_result", R"(stacks.itemType is not "stone")"},
    {"refine_result", "rune.countRefine is not 5"},
    {"assemble_outfit_result", "outfit.isMarketListed is not true"},
    {"sell_skin_result", "green_diamond 50 0"},
    {"sell_outfit_result", "green_diamond 80 0"},
    {"open_skin_box_result", "True won"},
    {"mount_line_cap", "4"},
    {"market_browse_result", R"(listings.mountType is not "horse")"},
    {"market_list_result", "True listed"},
    {"market_buy_result", "False not_enough_diamond"},
    {"market_cancel_result", "True cancelled"},
    {"market_delist_result", "True delisted"},
    {"ground_loot_removed", "pile-2 expired"},
    {"ground_loot_pickup_result", "pile-1 True full"},
    {"clan_join_lock_state", "sample_other 4102444800456"},
    {"remote_player_clan_update", "sample_other Elm"},
    {"clan_member_action_result", "sample_other "},
    {"clanzone_removed", "clan-9"},
    {"clan_object_destroyed", "object-9"},
    {"clan_object_added", "clan-1"},
    {"clan_object_skin", "object-1 ember"},
    {"clan_object_healed", "object-1 310.5 10.5"},
    {"clan_zone_upkeep", "clan-1 4102444800456"},
    {"clan_zone_shield", "clan-1 4102444800456"},
    {"clan_pet_despawned", "pet-4"},
    {"clan_pet_attack_stop", "pet-1"},
    {"mb_register_result", "register True"},
    {"mb_claim_result", "claim True"},
    {"mb_withdraw_result", "withdraw False"},
    {"mb_convert_result", "convert False"},
    {"mb_state", "pits.b.maxHp is not 0 pits.b.speed is not 0.05 pits.b.cycleMs is not 20"},
};

// Plays all the samples through one script and one reader, so what a message changes in the
// session is still there for those after it. A type without an entry in expected must leave
// nothing to say.
TEST(Samples, EveryMessageArrivesMemberByMember) {
    // These steer the session itself.
    const std::set<std::string> elsewhere = {"ping",
                                             "anotherDeviceLogin",
                                             "pause_kick",
                                             "switch_map_result",
                                             "load_complete",
                                             "loading_progress",
                                             "notify",
                                             "server_maintenance_warning",
                                             "server_maintenance_kick",
                                             "test_command_result"};
    // Declared before the reader, which keeps a reference to it, and so destroyed after it.
    MessageScript script;
    Reader reader(script);
    const Value samples = ReadSamples();
    // Guards the loop below, which would pass without testing anything if the samples came back
    // empty or cut short.
    EXPECT_GE(samples.Size(), 185u);
    for (const auto& [key, payload] : samples.Entries()) {
        const std::string type = key.ToText();
        // Types named in elsewhere are not played at all, so nothing here tells whether their
        // members arrive.
        if (elsewhere.contains(type)) continue;
        // Members come online in the player's own clan only.
        if (type == "clan_member_status_changed") script.Play("clan_info", samples["clan_info"]);
        // The search leaves expected as it is. A type that isn't found is held against the empty
        // text, so a difference that is meant has to be entered there, word for word.
        const auto known = expected.find(type);
        // A failure names its type and lets the loop go on, so one run shows every message that
        // differs.
        EXPECT_EQ(reader.Play(type, payload), known == expected.end() ? "" : known->second) << "in " << type;
    }
    // What the samples leave behind in the player's data. A 32-bit float has steps of 2 at twenty
    // million and would lose the last 1.5, so this also holds gold to a wider type.
    EXPECT_EQ(GameManager::PlayerData()->gold, 20000001.5);
}

}  // namespace
