// The land of clans as the server tells of it: what stands there, and what can be asked about it.

#include <gtest/gtest.h>

#include "MessageScript.h"
#include "ScriptedRoom.h"
#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "engine/App.h"
#include "engine/Element.h"
#include "engine/Picture.h"
#include "land/ClanDecayCountdown.h"
#include "land/ClanTurretBase.h"
#include "land/ClanZoneManager.h"
#include "protocol/NetworkEvents.h"
#include "session/ClanZones.h"
#include "session/GameManager.h"
#include "session/MapSession.h"
#include "session/NetworkSender.h"
#include "ui/CanvasOrder.h"

namespace {

// Plays the server's messages about clan land and looks at what stands there afterwards. The
// fixture joins a scripted room, makes the player one of the Oaks and adds the ClanZoneManager,
// which turns messages into zones and buildings; its change events are written down as
// "clan:object". Tests start with TellList, play further messages, and run a frame before looking
// wherever buildings were replaced or removed. ClanZones answers questions about the zones,
// ClanObjectBase those about single buildings, and what the player himself sends ends up in the
// room's list.
struct ClanLand : testing::Test {
    ClanLand() {
        Sprites::Load("assets/sprites");
        NetworkSender::SetRoom(server.Join());
        PlayerObject player;
        // The clan name decides whose land is whose: it makes the zone named Oaks the player's
        // own.
        player.username = "me", player.clanName = "Oaks";
        GameManager::SetPlayerData(player);
        Loop::Root().AddChild("ClanZones").Add<ClanZoneManager>();
        script.Hear(ClanZoneManager::OnChanged, [](auto& clan, auto& object) { return clan + ":" + object; });
    }
    // The room goes away with the members right after this, so the sender must let go of it first.
    ~ClanLand() override { NetworkSender::SetRoom(nullptr); }

    // Ours, with a hall and a ballista, and another clan's.
    void TellList() {
        // The edge cases are built in: the ballista has a maxHealth of 0, and the third zone lies
        // extremely far away and lists no objects.
        script.Play("clanzone_list", R"({"zones": [
            {"clanId": "1", "clanName": "Oaks", "centerX": 10, "centerY": 20, "size": 16, "objects": [
                {"id": "hall", "type": "main", "x": 10, "y": 20, "health": 90, "maxHealth": 100},
                {"id": "bow", "type": "ballista", "x": 14, "y": 20, "health": 5, "maxHealth": 0, "range": 14}]},
            {"clanId": "2", "clanName": "Wolves", "centerX": -30, "centerY": 0, "size": 12, "objects": [
                {"id": "den", "type": "main", "x": -30, "y": 0, "health": 50, "maxHealth": 50}]},
            {"clanId": "3", "clanName": "Far", "centerX": 1e9, "centerY": 0, "size": 12}]})");
        app.Turn();
        // Reading also empties the record, so tests see only the changes they cause themselves.
        script.Heard();
    }
    // Only for ids that must exist, as the result is dereferenced unchecked. Use Find itself to
    // ask whether something is gone.
    static ClanObjectBase& At(const char* id) { return *ClanObjectBase::Find(id); }

    App app;
    ScriptedRoom server;
    MessageScript script;
};

TEST_F(ClanLand, ARedrawReplacesBuildingsButNotTheirIds) {
    TellList();
    EXPECT_EQ(At("bow").Health(), 1);  // a building without health is one of 1
    // Refers to this very building and not to its id, so it turns empty once the building is
    // replaced.
    const Ref<ClanObjectBase> before = At("hall");
    script.Play("clanzone_upsert", R"({"clanId": "1", "clanName": "Oaks", "centerX": 10, "centerY": 20, "size": 20,
        "objects": [{"id": "hall", "type": "main", "x": 10, "y": 20, "health": 100, "maxHealth": 100}]})");
    // The object part is empty because the whole zone changed, not one building.
    EXPECT_EQ(script.Heard(), "1:");
    // Replaced buildings are gone only after a frame.
    app.Turn();
    EXPECT_FALSE(before);
    EXPECT_EQ(At("hall").Health(), 100);
    // The new message doesn't list the ballista, so it has been removed.
    EXPECT_FALSE(ClanObjectBase::Find("bow"));
    // A size of 20 reaches 10 to each side of the centre (10, 20), which makes (20, 30) a corner.
    // The edge belongs to the zone.
    EXPECT_TRUE(ClanZones::IsInOwnZone({20, 30}));  // its very edge
    EXPECT_FALSE(ClanZones::IsInOwnZone({20.1f, 30}));

    script.Play("clanzone_list", R"({"zones": []})");
    app.Turn();
    EXPECT_TRUE(ClanObjectBase::AllObjects().empty());
}

TEST_F(ClanLand, ABuildingAddedAgainLeavesNoGhost) {
    TellList();
    // The same id is added twice with different health; the second has to replace the first, on
    // the land as well as in the zone's data.
    for (const int health : {30, 40}) {
        const std::string object =
            R"({"id": "new", "type": "storage", "maxHealth": 50, "health": )" + std::to_string(health);
        script.Play("clan_object_added", (R"({"clanId": "1", "object": )" + object + "}}").c_str());
        app.Turn();
    }
    script.Play("clan_object_added", R"({"clanId": "unknown", "object": {"id": "lost", "type": "storage"}})");
    // Both additions are announced, but not the one for a clan that has no zone here.
    EXPECT_EQ(script.Heard(), "1:new, 1:new");
    EXPECT_EQ(At("new").Health(), 40);
    // Hall, ballista and the new storage, which is counted once.
    EXPECT_EQ(ClanZones::TryGetZoneData("1")->objects.size(), 3u);
    EXPECT_FALSE(ClanZones::FindBuilding("lost"));
    // However much is built and pulled down.
    for (int i = 0; i < 250; ++i)
        script.Play("clan_object_added", R"({"clanId": "1", "object": {"id": "new", "type": "storage"}})");
    // No frame ran during the 250 additions, so the id has to lead to the newest building even
    // before the replaced ones are cleared away.
    EXPECT_TRUE(ClanObjectBase::Find("new"));
}

TEST_F(ClanLand, BuildingsFallAndRiseAgain) {
    TellList();
    script.Play("clan_object_damaged", R"({"id": "hall", "newHealth": 12.5, "damage": 40})");
    // The new health goes before the damage, which would have given 90 - 40 = 50, and its fraction
    // is dropped.
    EXPECT_EQ(At("hall").Health(), 12);
    EXPECT_EQ(script.Heard(), "");  // a bar alone
    script.Play("clan_object_collapsed", R"({"id": "hall", "decayAt": 99999999999999})");
    EXPECT_TRUE(At("hall").IsCollapsed());
    EXPECT_TRUE(At("hall").CurrentSprite()->name.ends_with("main_broken"));
    script.Play("clan_object_healed", R"({"id": "hall", "newHealth": 50, "heal": 10})");
    EXPECT_EQ(At("hall").Health(), 12);  // a ruin doesn't heal
    script.Play("clan_object_restored", R"({"id": "hall", "health": 50, "maxHealth": 0})");
    EXPECT_FALSE(At("hall").IsCollapsed());
    EXPECT_EQ(At("hall").Health(), 50);
    // A maxHealth of 0 means it wasn't told, so the known 100 stays.
    EXPECT_EQ(At("hall").MaxHealth(), 100);
    // Only the collapse and the return are announced; the heal that was refused leaves no entry.
    EXPECT_EQ(script.Heard(), "1:hall, 1:hall");
    script.Play("clan_object_healed", R"({"id": "hall", "heal": 20})");
    // Without a new health the change is applied to the last known one: 50 + 20 = 70, and then 70
    // - 15 = 55.
    EXPECT_EQ(At("hall").Health(), 70) << "only the heal was sent";
    script.Play("clan_object_damaged", R"({"id": "hall", "damage": 15})");
    EXPECT_EQ(At("hall").Health(), 55) << "only the damage was sent";
}

TEST_F(ClanLand, WhoStandsAtHisOwnRuinReadsWhatToDo) {
    Player& player = Loop::Root().AddChild("Player").Add<Player>();
    Loop::Root().AddChild("Players").Add<GamePlayerManager>().SetLocalPlayer(player);
    TellList();
    // Moves the player to an offset from the building and runs a frame, since the hint follows his
    // position. Each call moves him again, so a result holds only until the next one.
    const auto hint = [&](const char* id, Vec2 from) -> const Element& {
        player.node.SetPosition(At(id).node.Position() + from);
        app.Turn();
        const Element* found = nullptr;
        At(id).node.Each<Element>([&](Element& element) {
            if (element.node.name == "hint") found = &element;
        });
        return *found;
    };
    const auto reads = [&](const char* id, Vec2 from) { return hint(id, from).IsShown(); };
    // Both fall with a minute left, so that only the owner makes the difference below.
    for (const char* id : {"hall", "den"})
        script.Play("clan_object_collapsed", Value::Map({{"id", id}, {"decayAt", ServerNowMs() + 60000}}));
    EXPECT_TRUE(reads("hall", {0, -0.6f}));
    EXPECT_FALSE(reads("hall", {0, -5}));
    EXPECT_GT(hint("hall", {0, -0.6f}).Order(), CanvasOrder::Hud) << "which would cover it";
    EXPECT_LE(hint("hall", {0, 2}).Order(), CanvasOrder::Hud) << "it would cover his name";
    // The zone's time has run out, but the hall carries its own, which is still a minute ahead and
    // counts.
    script.Play("clan_zone_upkeep", R"({"clanId": "1", "decayAt": 1})");
    EXPECT_TRUE(reads("hall", {0, -0.6f})) << "its own time isn't over";
    EXPECT_FALSE(reads("den", {0, -0.6f})) << "another clan's";

    script.Play("clan_object_collapsed", Value::Map({{"id", "bow"}, {"decayAt", ServerNowMs() + 60000}}));
    // This and the next check put the player on the same spot, (12.5, 19.4): 1.5 to the left of
    // the ballista at x 14 and 2.5 to the right of the hall at x 10. Of two ruins in reach only
    // the nearer one speaks.
    EXPECT_TRUE(reads("bow", {-1.5f, -0.6f}));
    EXPECT_FALSE(reads("hall", {2.5f, -0.6f})) << "its neighbour, which is nearer, says it";
}

TEST_F(ClanLand, OnlyOpenHousesOfOthersAreStruck) {
    TellList();
    // The one blow that is sent; the final count of 1 relies on it.
    At("den").RequestTakeDamage(false);
    EXPECT_TRUE(At("hall").CannotAttackPvP());
    EXPECT_FALSE(At("den").CannotAttackPvP());
    // The shield is a time on the server's clock, so "until": 1 further down is long past and
    // opens the house again.
    script.Play("clan_zone_shield", Value::Map({{"clanId", "2"}, {"until", ServerNowMs() + 60000}}));
    EXPECT_TRUE(At("den").CannotAttackPvP());
    // Struck under the shield: nothing may be sent to the server.
    At("den").RequestTakeDamage(false);
    script.Play("clan_zone_shield", R"({"clanId": "2", "until": 1})");
    EXPECT_FALSE(At("den").CannotAttackPvP());
    EXPECT_EQ(server.sent.size(), 1u);
}

TEST_F(ClanLand, ABoltFliesOnWhenTheLandIsDrawnAnew) {
    TellList();
    script.Play("clan_turret_fire", R"({"id": "bow", "targetX": 14, "targetY": 30, "flightMs": 700})");
    // Rebuilds every building, including the ballista that has just fired. The bolt hangs under
    // the manager's node and not under the turret's, so it survives.
    TellList();
    EXPECT_TRUE(ClanZoneManager::Instance->node.Find("ClanProjectile"));
    // A full second is longer than the bolt flies, so it must have removed itself.
    app.TurnFor(1);
    EXPECT_FALSE(ClanZoneManager::Instance->node.Find("ClanProjectile"));
}

TEST_F(ClanLand, TheLandOfAnotherMapIsForgotten) {
    MapSession::SetCurrentMap("meadow");
    TellList();
    // Reconnecting on the same map keeps the land; only another map's name makes it go.
    NetworkEvents::OnRoomReconnected();
    EXPECT_TRUE(ClanObjectBase::Find("hall"));
    MapSession::SetCurrentMap("highland");
    NetworkEvents::OnRoomReconnected();
    app.Turn();
    EXPECT_FALSE(ClanObjectBase::Find("hall"));
    // The zone's data has to go along with its buildings, or the player would still own land here.
    EXPECT_FALSE(ClanZones::OwnZone());
}

TEST(ClanTurret, ShotsFlyAtTheTurretsOwnSpeed) {
    struct Case {
        float flightMs, distance, speed, seconds;
    };
    // With a speed, the time is distance / speed, 7 / 14 = 0.5 s, and the server's 1000 ms are
    // ignored. Without one the server's time counts. Either way the result is kept between 0.12 s
    // and 4 s, so a shot at distance 0 still takes 0.12 s.
    for (const Case& c : {Case{1000, 7, 14, 0.5f}, {50, 7, 0, 0.12f}, {9000, 7, 0, 4}, {0, 0, 14, 0.12f}})
        EXPECT_FLOAT_EQ(ClanTurretBase::FlightSeconds(c.flightMs, c.distance, c.speed), c.seconds);
}

}  // namespace
