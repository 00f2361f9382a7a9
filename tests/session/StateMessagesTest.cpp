// Messages that change what the session knows.

#include "session/StateMessages.h"

#include "MessageScript.h"
#include "protocol/Clan.h"
#include "protocol/ClanPets.h"
#include "protocol/ClanTerritory.h"
#include "protocol/Cosmetics.h"
#include "protocol/Items.h"
#include "protocol/Mounts.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Players.h"
#include "protocol/Potions.h"
#include "protocol/Protection.h"
#include "protocol/Workshops.h"
#include "protocol/World.h"
#include "session/ClanCache.h"
#include "session/ClanSupplies.h"
#include "session/Cosmetics.h"
#include "session/GameManager.h"
#include "session/MountArenaState.h"
#include "session/PlayersCache.h"
#include "session/Protection.h"
#include "session/SessionCaches.h"
#include "ui/LocalSettingsCache.h"
#include "ui/PlayerLocaleSelector.h"
#include "ui/SoundManager.h"

namespace {

namespace Events = NetworkEvents;

// Tests play a message by its type and payload, then compare what the listeners were told. Heard()
// joins the noted texts in the order they came and empties the notes, so a bare call to it
// discards what the preparation caused.
struct StateMessages : testing::Test {
    MessageScript script;

    // Sets the player's own record with nothing but a name, for handlers that must tell the player
    // from others.
    void EnterAs(const char* username) {
        PlayerObject player;
        player.username = username;
        GameManager::SetPlayerData(player);
    }
};

// ---- other players

struct OtherPlayers : StateMessages {
    // The player is "me", so the player's own entry in a snapshot can be told from the others. The
    // move text carries both position and time, which lets one comparison check the two.
    OtherPlayers() {
        EnterAs("me");
        script.Hear(Events::OnPlayerJoin, [](auto& name, auto&) { return name + " joins"; });
        script.Hear(Events::OnPlayerLeave, [](auto& name) { return name + " leaves"; });
        script.Hear(Events::OnPlayerRemoteTeleport, [](auto& name, Vec2) { return name + " stands"; });
        script.Hear(Events::OnPlayerRemoteMove, [](auto& move) {
            return move.username + " moves to " + std::to_string(int(move.x)) + " at " +
                   std::to_string(move.serverTime);
        });
    }
};

TEST_F(OtherPlayers, ASnapshotTellsOnlyWhatChanged) {
    // Three entries announce nobody: the player's own, the 7 that is no map, and the one without a
    // username.
    script.Play("load_other_player", R"({"1": {"username": "me"}, "2": {"username": "ann", "displayName": "Ann",
        "level": 5}, "3": {"username": "bob"}, "4": 7, "5": {"displayName": "nobody"}})");
    EXPECT_EQ(script.Heard(), "ann joins, bob joins");

    // Ann is known already, so she gets a new position instead of joining again, and bob is
    // missing, so he leaves. For a known player the position and attack are taken over, but the
    // level stays 5 and an empty display name does not replace "Ann".
    script.Play("load_other_player", R"({"2": {"username": "ann", "displayName": "", "level": 9, "x": 3, "atk": 4}})");
    EXPECT_EQ(script.Heard(), "ann stands, bob leaves");
    const PlayerObject& ann = *PlayersCache::Find("ann");
    EXPECT_EQ(ann.displayName, "Ann");
    EXPECT_EQ(ann.level, 5);
    EXPECT_EQ(ann.x, 3);
    EXPECT_EQ(ann.atk, 4);

    // JSON has no NaN, so this payload is built by hand. An entry with an unreadable position
    // counts as missing, and ann leaves although she is listed.
    Value nowhere = Value::Map({{"username", "ann"}, {"x", NAN}});
    script.Play("load_other_player", Value::Map({{"2", nowhere}, {"3", Value::Map({{"username", "bob"}})}}));
    EXPECT_EQ(script.Heard(), "bob joins, ann leaves");
    // A message without a payload is an empty snapshot, so whoever is left leaves.
    script.Play("load_other_player", Value());
    EXPECT_EQ(script.Heard(), "bob leaves");
}

TEST_F(OtherPlayers, MovesArriveInBatches) {
    script.Play("onAddPlayer", R"({"username": "ann"})");
    script.Heard();
    const int64_t now = Clock::WallMs();
    // Builds one move as a list of cells: the name, then x, and in seventh place an optional age
    // in milliseconds.
    auto row = [](auto... cells) { return Value::List({Value(cells)...}); };
    // Ann's first row is 250.9 ms old. The fraction is cut, so its time is now - 1000 - 250 = now
    // - 1250, while bob's row has no age and takes the time of the batch. The four rows between
    // are skipped one by one: a name that is no text, too few cells, an unusable x and an infinite
    // cell. Bob's move is told although this test never added him.
    script.Play("mvb", Value::Map({{"t", double(now - 1000)},
                                   {"m", Value::List({
                                             row("ann", 4, 0, 1, 0, 1, 250.9, 77),
                                             row(5, 4, 0, 1, 0, 1),
                                             row("ann", 4),
                                             row("ann", "1e30", 0, 1, 0, 1),
                                             row("ann", 9, 0, 1, -INFINITY, 1),
                                             row("bob", 2, 0, 1, 0, 1),
                                         })}}));
    EXPECT_EQ(script.Heard(),
              "ann moves to 4 at " + std::to_string(now - 1250) + ", bob moves to 2 at " + std::to_string(now - 1000));
    EXPECT_EQ(PlayersCache::Find("ann")->x, 4);
    EXPECT_EQ(ServerNowMs(), now - 500);  // halfway between what "info" and this message told

    // Without a batch time the move is still told, with 0 as its time.
    script.Play("mvb", R"({"m": [["ann", 5, 0, 1, 0, 1]]})");
    EXPECT_EQ(script.Heard(), "ann moves to 5 at 0");
    // A batch time that is no number refuses the whole message before any of its rows is told.
    EXPECT_THROW(script.Play("mvb", R"({"t": "late", "m": [["ann", 5, 0, 1, 0, 1]]})"), UnreadableMessage);
    EXPECT_EQ(script.Heard(), "");
}

// ---- payloads

TEST_F(StateMessages, ListsCountAsEmptyWhenNothingIsSent) {
    script.Hear(Events::OnLoadPlayerMount, [](auto& mounts) { return std::to_string(mounts.size()); });
    script.Hear(Events::OnSafeZoneList, [](auto& list) { return std::to_string(list.zones.size()); });
    script.Hear(Events::OnClanZoneList, [](auto& list) { return std::to_string(list.zones.size()); });
    script.Hear(Events::OnClanBuildCatalog, [](auto& list) { return std::to_string(list.buildings.size()); });
    script.Hear(Events::OnClanPetList, [](auto& list) { return std::to_string(list.pets.size()); });
    script.Hear(Events::OnPetInventory, [](auto& list) { return std::to_string(list.pets.size()); });
    script.Hear(Events::OnGroundLootList, [](auto& piles) { return std::to_string(piles.size()); });
    // Each type is played without a payload and must still be told exactly once, since panels that
    // wait for a list would otherwise hear nothing.
    for (const char* type : {"load_player_mount", "safezone_list", "clanzone_list", "clan_build_catalog",
                             "clan_pet_list", "pet_inventory", "ground_loot_list"}) {
        script.Play(type, Value());
        EXPECT_EQ(script.Heard(), "0") << type;
    }
    // No list of items is not an empty one, and everything else needs a map.
    script.Hear(Events::OnLoadPlayerItem, [](auto&) { return "items"; });
    script.Hear(Events::OnClanZoneResult, [](auto&) { return "result"; });
    script.Play("load_player_items", "{}");
    script.Play("clanzone_result", "[]");
    EXPECT_EQ(script.Heard(), "");
}

// ---- protection

TEST_F(StateMessages, ProtectionEndsByTheServersClock) {
    ServerClock::ServerTimeOffsetMs = 500000;  // this device runs far ahead
    // The offset puts the server 500 seconds behind this device, so this end lies 440 seconds in
    // the device's past. Comparing it with the device's own clock would end the shield at once.
    const int64_t until = ServerNowMs() + 60000;
    // Plays one shield message and gives the end that Protection then keeps, with 0 for no shield.
    auto shield = [&](int64_t expireAt, bool starter) {
        script.Play(
            "shield_state",
            Value::Map({{"username", "ann"}, {"active", true}, {"expireAt", double(expireAt)}, {"starter", starter}}));
        return Protection::GetShieldExpireAt("ann");
    };
    EXPECT_EQ(shield(until, false), until);
    // An end that has already passed leaves no shield, not even the one from the message before.
    EXPECT_EQ(shield(ServerNowMs() - 1, false), 0);
    // A starter shield sent with 0 has no end of its own and gets one later than the 60 seconds
    // used here.
    EXPECT_GT(shield(0, true), until);
    script.Play("shield_expired", R"({"username": "ann"})");
    EXPECT_EQ(Protection::GetShieldExpireAt("ann"), 0);
    // The shield is set again so that the clock alone, without a message, has to end it below.
    shield(until, false);

    const Value soup = Value::Map({{"success", true}, {"soupId", "s"}, {"expireAt", double(until)}});
    script.Play("eat_soup_result", soup);
    EXPECT_TRUE(Protection::GetActiveSoup());
    script.Play("eat_soup_result", R"({"success": 1, "expireAt": 4102444800456})");  // refused, the first one stays
    EXPECT_EQ(Protection::GetActiveSoup()->soupId, "s");

    // This brings the server's clock to the very end of both, and a shield or soup whose end is
    // reached counts as over.
    Clock::Turn(60);
    EXPECT_EQ(Protection::GetShieldExpireAt("ann"), 0);
    EXPECT_FALSE(Protection::GetActiveSoup());
}

TEST_F(StateMessages, InvasionSnapshotsTellOnlyWhatChanged) {
    script.Hear(Events::OnInvasionZoneState, [](auto& name, bool inside) { return name + (inside ? " in" : " out"); });
    script.Play("invasion_zone_snapshot", R"({"usernames": ["ann", "bob"]})");
    script.Heard();
    // Ann is no longer listed and goes out, bob is in both lists and is not mentioned, and cid is
    // told once although listed twice. The null and the empty name are passed over. Those who
    // leave are told before those who enter.
    script.Play("invasion_zone_snapshot", R"({"usernames": ["cid", "bob", null, "", "cid"]})");
    EXPECT_EQ(script.Heard(), "ann out, cid in");
    EXPECT_TRUE(Protection::IsUserInInvasionZone("cid"));
    // A missing list means that nobody is inside, so both remaining names go out.
    script.Play("invasion_zone_snapshot", "{}");
    EXPECT_EQ(script.Heard(), "bob out, cid out");
}

// ---- clan

TEST_F(StateMessages, TheClansNameStandsInThreePlaces) {
    EnterAs("me");
    script.Play("onAddPlayer", R"({"username": "ann", "clanName": "Elm"})");
    // Joins the name in the clan cache, in the player's own record and in ann's, so "/Oak/Oak"
    // means that just the cache is empty. Both records must exist, as they are read without a
    // check.
    auto names = [] {
        return ClanCache::ClanName() + "/" + GameManager::PlayerData()->clanName + "/" +
               PlayersCache::Find("ann")->clanName;
    };
    // Founding a clan fills the cache and the player's own record at once, and the founder may
    // invite without waiting for "clan_info".
    script.Play("clan_result", R"({"success": true, "action": "create", "clan": {"id": "c", "name": "Oak"}})");
    EXPECT_EQ(names(), "Oak/Oak/Elm");
    EXPECT_TRUE(ClanCache::CanInvite());

    // Ann accepts: the cache waits for the server's answer, her record does not.
    script.Play("clan_invite_respond_result", R"({"success": true, "targetUsername": "ann"})");
    EXPECT_EQ(names(), "/Oak/Oak");
    // The server's answer fills the cache again. One slot of ten is free and the rank comes in
    // capitals, and inviting is still allowed.
    script.Play("clan_info", R"({"hasClan": true, "clan": {"name": "Oak", "memberCount": 9, "maxSlots": 10},
        "myRank": "DEPUTY", "members": [{"username": "ann", "isOnline": true}]})");
    EXPECT_EQ(names(), "Oak/Oak/Oak");
    EXPECT_TRUE(ClanCache::CanInvite());
    // This changes the one member inside the cached info, so no new "clan_info" is needed.
    script.Play("clan_member_status_changed", R"({"username": "ann", "isOnline": false})");
    EXPECT_FALSE(ClanCache::LastInfo()->members[0].isOnline);

    // Removing someone else clears the name in that player's record and leaves the player's own
    // clan alone.
    script.Play("clan_member_action_result", R"({"success": true, "action": "kick", "targetUsername": "ann"})");
    EXPECT_EQ(names(), "Oak/Oak/");
    // Being removed oneself empties the cache and the own record. Ann's name is already gone, so
    // only the slashes remain.
    script.Play("clan_kicked", R"({"clanName": "Oak"})");
    EXPECT_EQ(names(), "//");
    EXPECT_FALSE(ClanCache::LastInfo());

    script.Play("clan_info", R"({"hasClan": true, "myRank": "leader"})");  // the clan itself was left out
    // Without the clan itself the answer counts as no clan: the slots fall back to 20 and the rank
    // that was sent is not kept.
    EXPECT_EQ(ClanCache::MaxSlots(), 20);
    EXPECT_EQ(ClanCache::MyRank(), "");
}

TEST_F(StateMessages, JoinLocksAndClanStatesAreKept) {
    const int64_t until = ServerNowMs() + 5000;
    script.Play("clan_join_lock_state", Value::Map({{"username", "ann"}, {"lockedUntil", double(until)}}));
    EXPECT_EQ(ClanCache::GetClanJoinLockedUntil("ann"), until);
    // Five seconds reach the end of the lock exactly, and a lock whose end is reached counts as
    // none.
    Clock::Turn(5);
    EXPECT_EQ(ClanCache::GetClanJoinLockedUntil("ann"), 0);

    script.Play("clan_level_state", R"({"clanId": "c", "level": 3})");
    // A state without a clan id belongs to no clan and is not stored, not even under the empty id.
    script.Play("clan_upkeep_state", R"({"clanId": "", "wood": 3})");
    EXPECT_EQ(ClanLevelCache::Get("c")->level, 3);
    EXPECT_FALSE(ClanUpkeepCache::Get(""));
}

// ---- cosmetics

TEST_F(StateMessages, CosmeticsStayInStep) {
    script.Hear(Events::OnPlayerOutfitsLoaded,
                [](auto& outfits) { return std::to_string(outfits.size()) + " outfits"; });
    script.Hear(Events::OnStoneResult, [](auto& result) { return result.op; });
    // The same skin is won three times: before any list was loaded, then into an empty list, then
    // as a duplicate. It ends up in the list once.
    const char* box = R"({"success": true, "skin": {"id": "s"}})";
    script.Play("open_skin_box_result", box);
    EXPECT_FALSE(Cosmetics::CachedPlayerSkins());  // never loaded, so nothing to add to
    script.Play("player_skins", "{}");
    script.Play("open_skin_box_result", box);
    script.Play("open_skin_box_result", box);
    EXPECT_EQ(Cosmetics::CachedPlayerSkins()->size(), 1u);

    script.Play("player_outfits", R"({"outfits": [{"id": "a"}, {"id": "b"}]})");
    script.Play("toggle_outfit_result", R"({"success": true, "outfitId": "b", "isActive": true})");
    EXPECT_TRUE(Cosmetics::CachedPlayerOutfits()->back().isActive);
    script.Heard();
    script.Play("stone_decompose_outfit_result", R"({"success": true, "removedOutfitId": "a"})");
    // The shortened list is told before the result, so whoever hears the result finds the cache up
    // to date. The op is the message type without "stone_" and "_result".
    EXPECT_EQ(script.Heard(), "1 outfits, decompose_outfit");
    // A failed attempt still tells its result, but it removes nothing and tells no list.
    script.Play("stone_decompose_outfit_result", R"({"success": false, "removedOutfitId": "b"})");
    EXPECT_EQ(script.Heard(), "decompose_outfit");
    script.Play("sell_skin_result", R"({"success": true, "skinId": "s"})");
    EXPECT_EQ(Cosmetics::CachedPlayerSkins()->size(), 0u);

    script.Play("player_outfits", R"({"outfits": [{"id": "a"}, {"id": "b"}]})");
    // Choosing an outfit marks it in the cached list right away, whereas an assembled one is not
    // added by its result.
    script.Play("active_outfit_result", R"({"success": true, "outfitId": "b"})");
    script.Play("assemble_outfit_result", R"({"success": true, "outfit": {"id": "c"}})");
    EXPECT_EQ(Cosmetics::CachedPlayerOutfits()->size(), 2u) << "until the new list comes";
    EXPECT_TRUE(Cosmetics::CachedPlayerOutfits()->back().isActive);
    script.Play("player_avatar", R"({"avatar": {"name": "mine"}})");
    script.Play("set_avatar_result", R"({"success": true})");
    EXPECT_EQ(Cosmetics::CachedPlayerAvatar()->name, "mine") << "until the new one is told";
    // An answer without an avatar clears the one that was kept.
    script.Play("player_avatar", "{}");
    EXPECT_FALSE(Cosmetics::CachedPlayerAvatar());
}

TEST_F(StateMessages, AListenerMayEmptyTheCacheThatTheNextOneHearsOf) {
    script.Play("clan_info", R"({"hasClan": true, "clan": {}, "members": [{"username": "ann"}]})");
    // These subscribe before the listeners below and so run first. Each plays an empty message
    // while its event is still being told, which replaces the cached data under the listeners yet
    // to come. The check for an empty list ends the nesting, as the inner message would otherwise
    // set off the next without end.
    const std::shared_ptr<Listener> emptying[] = {
        Events::OnPlayerSkinsLoaded.Subscribe([&](auto& skins) {
            if (!skins.empty()) script.Play("player_skins", "{}");
        }),
        Events::OnPlayerOutfitsLoaded.Subscribe([&](auto& outfits) {
            if (!outfits.empty()) script.Play("player_outfits", "{}");
        }),
        Events::OnClanInfo.Subscribe([&](auto& info) {
            if (!info.members.empty()) script.Play("clan_info", "{}");
        }),
    };
    script.Hear(Events::OnPlayerSkinsLoaded, [](auto& skins) { return std::to_string(skins.size()); });
    script.Hear(Events::OnPlayerOutfitsLoaded, [](auto& outfits) { return std::to_string(outfits.size()); });
    script.Hear(Events::OnClanInfo, [](auto& info) { return std::to_string(info.members.size()); });
    // The inner, empty telling is finished first and gives 0. The outer one then goes on with its
    // own single entry and gives 1, so what a listener is handed must outlast the cache it came
    // from. The third message carries no list itself but tells the cached clan info again.
    for (const auto& [type, payload] : {std::pair("player_skins", R"({"skins": [{"id": "s"}]})"),
                                        std::pair("player_outfits", R"({"outfits": [{"id": "o"}]})"),
                                        std::pair("clan_member_status_changed", R"({"username": "ann"})")}) {
        script.Play(type, payload);
        EXPECT_EQ(script.Heard(), "0, 1") << type;
    }
    // The listeners hold a reference to script, so they are ended before it goes.
    for (const auto& listener : emptying) listener->End();
}

TEST_F(StateMessages, AScheduleWithoutAnEndIsNone) {
    script.Play("mb_list", R"({"sched": {"endAt": 5}, "upcoming": [{"a": "e"}]})");
    // The end of 0 makes this schedule none, so the one from "mb_list" stays. A cap of 0 is raised
    // to 1, and a meritToWar of 0 becomes 5.
    script.Play("mb_npc", R"({"sched": {"endAt": 0}, "cap": 0, "meritToWar": 0})");
    EXPECT_EQ(MountArenaState::Sched().endAt, 5);
    EXPECT_EQ(MountArenaState::Board()->upcoming[0].b, "");
    EXPECT_EQ(MountArenaState::Npc()->cap, 1);
    EXPECT_EQ(MountArenaState::Npc()->meritToWar, 5);
}

// ---- "info"

struct Info : StateMessages {
    // Listens to each event that the tests below expect from "info", so one comparison shows both
    // what was told and in which order.
    Info() {
        script.Hear(Events::OnServerMapInfo, [](auto& id, auto&, auto& mode, float, float) { return id + " " + mode; });
        script.Hear(Events::OnPlayerDataLoaded, [] { return "player"; });
        script.Hear(Events::OnShieldState, [](auto& shield) { return shield.username + "'s shield"; });
        script.Hear(Events::OnSafeZoneState, [](auto& zone) { return "zone " + zone.zoneName; });
        script.Hear(Events::OnEatSoupResult, [](auto&) { return "soup"; });
        script.Hear(Events::OnSoupExpired, [] { return "no soup"; });
        script.Hear(Events::OnPlayerSettingLoaded, [](auto&) { return "settings"; });
        script.Hear(Events::OnMountLineCapChanged, [](int cap) { return "cap " + std::to_string(cap); });
        script.Hear(Events::OnEvolveRatesUpdated, [](float, float) { return "rates"; });
        // The cap is static and outlives a test. From 0, the 3 in Full counts as a change.
        PlayerMount::MountLineCap = 0;
    }
    // The gold and the red diamonds are numbers that a 32-bit float would round: 16777217 is 2^24
    // + 1. The map has no mode, the shield no end and the id is a number, which checks that each
    // is filled in or converted.
    static constexpr const char* Full = R"({"serverTime": 1766620800000, "profile": {"username": "me",
        "gold": 20000001.5, "red_diamond": 16777217, "x": 4}, "playerDbId": 77, "map": {"id": "meadow"},
        "activeShield": {"starter": true}, "safeZone": {"inside": true, "zoneName": "Village"},
        "activeSoup": {"expireAt": 4102444800456}, "playerSetting": {"language": "en"}, "statConfigs": {"Armor": {}},
        "evolveRates": {"craft": 5, "mountLineCap": 3}})";
};

TEST_F(Info, TellsEverythingInOrderEachTime) {
    script.Play("info", Full);
    EXPECT_EQ(script.Heard(), "meadow normal, player, me's shield, zone Village, soup, settings, cap 3, rates");
    EXPECT_EQ(GameManager::PlayerData()->gold, 20000001.5);
    EXPECT_EQ(GameManager::PlayerData()->red_diamond, 16777217);
    EXPECT_EQ(GameManager::PlayerDbId(), "77");
    EXPECT_TRUE(SessionCaches::CachedStatConfigs().IsMap());

    // Everything is told again except the cap, which is still 3 and is told only when it changes.
    script.Play("info", Full);  // after a reconnection
    EXPECT_EQ(script.Heard(), "meadow normal, player, me's shield, zone Village, soup, settings, rates");

    // A part that is left out stays as it was, so the soup goes on. The null in the next message
    // says that there is none, and rates without a cap set it back to 0.
    script.Play("info", "{}");
    EXPECT_EQ(script.Heard(), "player");
    EXPECT_TRUE(Protection::GetActiveSoup());
    script.Play("info", R"({"activeSoup": null, "evolveRates": {}})");
    EXPECT_EQ(script.Heard(), "player, no soup, cap 0, rates");
}

TEST_F(Info, TheClanStaysWhenItSaysNothingOfIt) {
    script.Play("clan_info", R"({"hasClan": true, "clan": {"id": 7, "name": "Oaks"}, "myRank": "deputy"})");
    // The profile leaves out the clan's name and rank, so both are filled in from the cached clan.
    // A null name, as sent below, does clear it.
    script.Play("info", R"({"profile": {"username": "me"}})");
    EXPECT_EQ(GameManager::PlayerData()->clanName, "Oaks");
    EXPECT_EQ(GameManager::PlayerData()->clanRank, "deputy");
    script.Play("info", R"({"profile": {"username": "me", "clanName": null}})");
    EXPECT_EQ(GameManager::PlayerData()->clanName, "");
}

TEST_F(Info, AShieldThatEndedDuringACutIsGone) {
    script.Play("info", Full);
    script.Play("info", R"({"profile": {"username": "me"}})");  // says nothing of it
    EXPECT_GT(Protection::GetShieldExpireAt("me"), 0);
    script.Heard();
    // The null ends the shield, and listeners hear of it through the same event that announces
    // one.
    script.Play("info", R"({"activeShield": null})");
    EXPECT_EQ(script.Heard(), "player, me's shield");
    EXPECT_EQ(Protection::GetShieldExpireAt("me"), 0);
}

TEST_F(Info, AVolumeThatIsNoNumberIsSkipped) {
    // Starts from 0.25 each time, so a value that is skipped can be told from one that is applied.
    // The setting and the sound itself must agree in either case.
    const auto volumeAfter = [&](const Value& sent) {
        SoundManager::SetSoundVolume(0.25f);
        script.Play("info", Value::Map({{"playerSetting", Value::Map({{"soundVolume", sent}})}}));
        EXPECT_EQ(LocalSettingsCache::SoundVolume(), SoundManager::GetSoundVolume());
        return SoundManager::GetSoundVolume();
    };
    // The decimal comma in "0,7" makes the whole text unreadable: it must not be read as 0, which
    // would silence the game.
    for (const Value& none : {Value(), Value(""), Value("0,7"), Value(NAN), Value::List({})})
        EXPECT_EQ(volumeAfter(none), 0.25f) << "\"" << none.ToText() << "\"";
    // A number sent as text is accepted, and 1.7 is limited to 1. The fractions used are exact in
    // binary, so they can be compared for equality.
    EXPECT_EQ(volumeAfter("0.75"), 0.75f);
    EXPECT_EQ(volumeAfter(1.7), 1);
}

// Each change of language sets every text on the screen anew, and open panels begin again.
TEST_F(Info, ALanguageThatIsSpokenAlreadyChangesNothing) {
    PlayerLocaleSelector::ApplyLanguage("en", true);
    script.Hear(PlayerLocaleSelector::OnLanguageChanged, [](auto& language) { return language; });
    // The same message is played twice. The first switches from "en" to "vi" and tells it ahead of
    // the settings, the second finds "vi" in use and tells the settings alone.
    for (const char* heard : {"player, vi, settings", "player, settings"}) {
        script.Play("info", R"({"playerSetting": {"language": "vi"}})");
        EXPECT_EQ(script.Heard(), heard);
    }
    // Neither null nor an empty text names a language, so "vi" stays in use.
    for (const char* none : {R"({"playerSetting": {"language": null}})", R"({"playerSetting": {"language": ""}})"}) {
        script.Play("info", none);
        EXPECT_EQ(script.Heard(), "player, settings") << none;
    }
    EXPECT_EQ(LocalSettingsCache::Language(), "vi");
    // The language outlives the test, so it is set back for the ones that follow.
    PlayerLocaleSelector::ApplyLanguage("en", false);
}

TEST_F(Info, SomeoneElsesDataChangeNothing) {
    script.Play("info", Full);
    script.Heard();
    // Another username refuses the whole message, including the map, which names no player. The
    // earlier message is needed because it tells whose session this is.
    script.Play("info", R"({"profile": {"username": "you"}, "map": {"id": "cave"}})");
    EXPECT_EQ(script.Heard(), "");
    EXPECT_EQ(GameManager::Username(), "me");
}

TEST_F(Info, OnePartThatCannotBeReadCostsOnlyItself) {
    // The time, the map and the shield each hold something unreadable and are left out, while the
    // parts after them are still told. The rates are told even though "craft" is no number.
    script.Play("info",
                R"({"serverTime": "noon", "profile": {"username": "me"}, "map": {"id": "meadow", "clanBuild": "x"},
        "activeShield": {"expireAt": []}, "safeZone": {"zoneName": "Village"}, "evolveRates": {"craft": "x"}})");
    EXPECT_EQ(script.Heard(), "player, zone Village, rates");
    EXPECT_EQ(GameManager::Username(), "me");
}

}  // namespace
