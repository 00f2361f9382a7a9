// Monsters as the server tells of them, message by message, with turned clocks.

#include <gtest/gtest.h>

#include <numbers>

#include "MessageScript.h"
#include "ScriptedRoom.h"
#include "ShownNumbers.h"
#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "engine/App.h"
#include "engine/Numbers.h"
#include "monsters/MonsterController.h"
#include "monsters/MonsterLootData.h"
#include "monsters/MonsterSpawnManager.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Protection.h"
#include "session/NetworkSender.h"
#include "ui/CircleZone.h"
#include "world/MapManager.h"

namespace {

// Plays the server's messages about monsters to a MonsterSpawnManager and checks health, movement,
// swings, numbers, circles and what the client reports back. A spawn message makes a monster under
// its key, later messages find it by that key, and a death leaves a corpse that no longer occupies
// it. Nearly all tests use one slime "m" at the origin, made by Spawn and moved or made to strike
// by Sample and Strike. Messages take effect at once, while gliding, fading and clean-up happen as
// app is turned.
constexpr float Frame = 1.0f / 60;

struct MonsterTest : testing::Test {
    App app;
    ScriptedRoom room;
    MessageScript server;
    MonsterSpawnManager& monsters = Loop::Root().AddChild("Monsters").Add<MonsterSpawnManager>();

    // There is no local player by default; tests that need one add it themselves. The room is
    // joined so that outgoing messages can be counted.
    MonsterTest() { NetworkSender::SetRoom(room.Join()); }
    ~MonsterTest() override { NetworkSender::SetRoom(nullptr); }

    // The fields are appended after a comma, so an empty text would leave broken JSON behind.
    void Spawn(const std::string& more) {
        const std::string json = R"({"instanceId":"m","monsterId":"slime","x":0,"y":0,)" + more + "}";
        server.Play("monster_spawned", json.c_str());
    }
    // Throws when the monster does not live.
    MonsterController& Monster(const std::string& key = "m") {
        // The key stands for the living monster only. To watch a corpse, a test takes a Ref before
        // the death, and that turns false when the corpse is removed.
        Ref<MonsterController> monster = monsters.GetActiveMonster(key);
        if (!monster) throw std::runtime_error(key + " does not live");
        return *monster;
    }
    void Sample(float x, const std::string& state) {
        server.Play("monster_position_update",
                    Value::Map({{"instanceId", "m"}, {"x", x}, {"y", 0}, {"state", state}, {"dirX", 1}, {"dirY", 0}}));
    }
    // The target is somebody else unless a test passes "seat", the session of the local player,
    // for whom other rules hold.
    void Strike(const char* type = "monster_attack_hit", const std::string& session = "somebody") {
        server.Play(type, Value::Map({{"instanceId", "m"},
                                      {"targetSessionId", session},
                                      {"dirX", 1},
                                      {"dirY", 0},
                                      {"attackInterval", 1.2f}}));
    }

    std::string Numbers() {
        app.Turn();
        return ShownNumbers();
    }
    // Gives name and rounded width of each circle, so a radius of 10 reads as 20.
    std::string Circles() const {
        std::string circles;
        monsters.node.Each<CircleZone>([&](CircleZone& zone) {
            circles += zone.node.name + " " + std::to_string(int(std::lround(zone.Bounds().width))) + " ";
        });
        return circles;
    }
};

TEST_F(MonsterTest, WhatHappensInTheMomentOfItsSpawnCounts) {
    Spawn(R"("health":36)");
    // No turn lies between the spawn and the blow, so the monster must be able to take it at once.
    // Without a newHealth the damage is subtracted: 36 less 6 is 30.
    server.Play("monster_damaged", R"({"instanceId":"m","damage":6})");
    EXPECT_EQ(Monster().PlayerData()->health, 30);
    server.Play("monster_damaged", R"({"instanceId":"m","newHealth":-5,"damage":41})");
    EXPECT_EQ(Monster().PlayerData()->health, 0);
    EXPECT_FALSE(Monster().IsDead());  // that is for the server to say

    const Ref<MonsterController> corpse = Monster();
    server.Play("monster_died", R"({"instanceId":"m"})");
    // The key is free again while the corpse still lies there, and the new monster must neither
    // wake it nor die with it.
    Spawn(R"("health":36)");
    app.TurnFor(0.5);
    EXPECT_EQ(corpse->UnitRoot().Playing(), "death");
    EXPECT_FALSE(Monster().IsDead());

    // The corpse has lain for 4.5 seconds now and is fading; at 5.1 it is gone.
    app.TurnFor(4);
    EXPECT_LT(corpse->UnitRoot().tint.a, 255);
    app.TurnFor(0.6);
    EXPECT_FALSE(corpse);
    EXPECT_EQ(room.CountSent("monster_hitbox_exit"), 1);
}

TEST_F(MonsterTest, TheDeadStayOnTheirMap) {
    Spawn(R"("health":36)");
    const Ref<MonsterController> corpse = Monster();
    server.Play("monster_died", R"({"instanceId":"m"})");
    // Changing the map clears the corpse with the next turn, without waiting for it to fade.
    MapManager::OnMapChanged();
    app.Turn();
    EXPECT_FALSE(corpse);
}

TEST_F(MonsterTest, TheFirstSpawnOfAKeyWins) {
    // The second "a" is ignored though kind and place differ, and no monster is made of an unknown
    // kind. Without an instanceId the key is made from the kind and the rounded place: 12.4, -3.6
    // and 12.3, -4.1 both give bat_12_-4, so the last is a repetition. Two monsters remain.
    server.Play("monsters_batch", R"({"monsters":[
        {"instanceId":"a","monsterId":"slime","x":1,"y":1,"name":"Old Tom"},
        {"instanceId":"a","monsterId":"bat","x":2,"y":2},
        {"instanceId":"b","monsterId":"unicorn","x":1,"y":1},
        {"monsterId":"bat","x":12.4,"y":-3.6},
        {"monsterId":"bat","x":12.3,"y":-4.1}]})");
    EXPECT_EQ(monsters.node.Children().size(), 2u);
    EXPECT_EQ(monsters.TryGetActiveMonsterByName("old tom"), &Monster("a"));
    EXPECT_EQ(Monster("bat_12_-4").PlayerData()->username, "Dusk Bat");

    NetworkEvents::OnRoomReconnected();
    EXPECT_EQ(monsters.node.Children().size(), 0u);
}

TEST_F(MonsterTest, OfAGreatManyThoseNearThePlayerAreSeen) {
    GamePlayerManager& players = Loop::Root().AddChild("Players").Add<GamePlayerManager>();
    Player& player = Loop::Root().AddChild("player").Add<Player>();
    players.SetLocalPlayer(player);
    constexpr int Many = 1000;
    Value all = Value::List();
    for (int i = 0; i < Many; ++i)
        all.Add(Value::Map({{"instanceId", std::to_string(i)}, {"monsterId", "slime"}, {"x", i}, {"health", 36}}));
    server.Play("monsters_batch", Value::Map({{"monsters", all}}));
    // Both are too far away to be seen, yet what is told of them has to be remembered. It shows
    // when the player comes near.
    server.Play("monster_damaged", R"({"instanceId":"999","newHealth":7})");
    server.Play("monster_position_update", R"({"instanceId":"998","x":997,"y":3,"state":"idle"})");
    app.TurnFor(0.6);
    EXPECT_TRUE(monsters.GetActiveMonster("0"));
    EXPECT_FALSE(monsters.GetActiveMonster("999"));

    player.node.SetPosition({float(Many), 0});
    app.TurnFor(0.6);
    EXPECT_FALSE(monsters.GetActiveMonster("0"));
    EXPECT_EQ(Monster("999").PlayerData()->health, 7);
    EXPECT_EQ(Monster("998").node.Position(), (Vec2{997, 3}));

    // With 500 left, distance no longer matters: the player still stands at 1000 and sees the one
    // at 0 again.
    for (int i = 500; i < Many; ++i) server.Play("monster_despawned", Value::Map({{"instanceId", std::to_string(i)}}));
    app.TurnFor(0.6);
    EXPECT_TRUE(monsters.GetActiveMonster("0"));
}

TEST_F(MonsterTest, ItsHealthIsTheServersUnlessOnlyAStatLineNamesIt) {
    // Begins with a comma, as it is appended to the fields of a case. The second key must not be
    // mistaken for health.
    const std::string line = R"(,"effect":[{"key":"Health","value":500},{"key":"detectionRange","value":9}])";
    // No maximum becomes 1, so that nothing divides by zero later, and too much health is cut to
    // the maximum. A health of 0 with a real maximum means full. The stat line's 500 counts only
    // where the message has no maximum of its own; against 200 it loses.
    const struct {
        std::string sent;
        float maxHealth, health;
    } cases[] = {{R"("maxHealth":0,"health":0)", 1, 0},
                 {R"("maxHealth":100,"health":150)", 100, 100},
                 {R"("maxHealth":100,"health":0)", 100, 100},
                 {R"("maxHealth":200,"health":150)" + line, 200, 150},
                 {R"("maxHealth":0,"health":0)" + line, 500, 500}};
    for (const auto& [sent, maxHealth, health] : cases) {
        Spawn(sent);
        EXPECT_EQ(Monster().PlayerData()->maxHealth, maxHealth) << sent;
        EXPECT_EQ(Monster().PlayerData()->health, health) << sent;
        server.Play("monster_despawned", R"({"instanceId":"m"})");
    }
}

TEST_F(MonsterTest, EachHitIsASwingOfItsOwnAndIsSeenToItsEnd) {
    Spawn(R"("health":36)");
    const Figure& figure = Monster().UnitRoot();
    EXPECT_EQ(figure.Playing(), "idle");
    // No turn follows before the look at the pose: a hit starts the swing at the blow itself and
    // not at its beginning.
    Strike();
    EXPECT_EQ(figure.Pose(), "attack_1") << "it lands together with its number";
    app.TurnFor(0.15);
    EXPECT_EQ(figure.Playing(), "attack");
    const float played = figure.PlayedSeconds();
    Strike();
    // A second hit in the middle of a swing starts it again, so the time played drops.
    EXPECT_LT(figure.PlayedSeconds(), played);
    app.TurnFor(0.1);
    // The stop arrives in mid-swing and must not cut it off. The figure goes idle once the swing
    // has run out.
    server.Play("monster_attack_stop", R"({"instanceId":"m"})");
    app.Turn();
    EXPECT_EQ(figure.Playing(), "attack");
    app.TurnFor(1);
    EXPECT_EQ(figure.Playing(), "idle");

    // Against the local player only hits swing.
    Strike("monster_attack_start", "seat");
    EXPECT_EQ(figure.Playing(), "idle");
    Strike("monster_attack_start");
    EXPECT_EQ(figure.Playing(), "attack");
}

TEST_F(MonsterTest, ItGlidesAndStandsStillWhileItStrikes) {
    Spawn(R"("health":36)");
    const Node& node = Monster().node;
    float place = 0;
    // Turns frame by frame and checks the length of every step: at a limit of 4.5 units a second,
    // 0.075 in one frame. A limit of 0 demands that it stands perfectly still.
    const auto watch = [&](float seconds, float fastest) {
        for (float passed = 0; passed < seconds; passed += Frame) {
            const float before = node.Position().x;
            app.Turn(Frame);
            EXPECT_LE(std::abs(node.Position().x - before), fastest * Frame) << "at " << before;
        }
    };
    // Samples lie 0.2 apart but come after 0.15 and 0.05 seconds in turn, like messages on an
    // uneven line. The glide must even that out instead of stopping and leaping.
    const auto walk = [&](int samples, const std::string& state, float fastest) {
        for (int i = 0; i < samples; ++i) {
            Sample(place += 0.2f, state);
            watch(i % 2 ? 0.05f : 0.15f, fastest);  // on average 2 units a second
        }
    };
    Sample(place, "move");
    walk(20, "move", 4.5f);
    EXPECT_NEAR(node.Position().x, place, 0.6f);
    EXPECT_TRUE(node.IsMirrored());
    EXPECT_EQ(Monster().UnitRoot().Playing(), "move");

    // The first sample of the attack is where it takes its stand. Later ones lead on, but it stays
    // there, and without a hit the figure is idle, whatever the state says.
    const float foothold = place + 0.2f;
    walk(4, "attack", 5.1f);
    EXPECT_NEAR(node.Position().x, foothold, 0.001f);
    walk(6, "attack", 0);
    EXPECT_EQ(Monster().UnitRoot().Playing(), "idle");
    // The samples ran almost 2 units ahead while it stood, so it may hurry now, up to 12.1 units a
    // second, rather than jump.
    walk(10, "move", 12.1f);
    EXPECT_NEAR(node.Position().x, place, 0.6f);

    const float far = node.Position().x + 5.01f;  // no walk any more
    // More than 5 units is no distance to glide: the new place holds at once, before any turn.
    Sample(far, "move");
    EXPECT_EQ(node.Position().x, far);
    watch(0.3f, 0);
}

// Between two blows it takes a step, and no sample comes while it walks.
TEST_F(MonsterTest, ItKeepsUpWithWhomItStrikes) {
    Spawn(R"("health":36)");
    float place = 0;
    for (int i = 0; i < 10; ++i) {
        // Each new start lets it choose a new stand, so the one sample after it moves the monster
        // although the state is "attack". Without the fresh start it would stay put, as in the
        // test before.
        Strike("monster_attack_stop");
        Strike("monster_attack_start");
        Sample(place += 0.4f, "attack");
        app.TurnFor(0.2);
    }
    EXPECT_NEAR(Monster().node.Position().x, place, 0.01f);
}

TEST_F(MonsterTest, NumbersShowTheLocalPlayersBlowsAndAllThatMonstersDeal) {
    Loop::Root().AddChild("Players").Add<GamePlayerManager>();
    server.Play("info", R"({"profile":{"username":"me"}})");
    server.Play("onAddPlayer", R"({"username":"ann","health":50,"maxHealth":100})");
    Spawn(R"("health":36)");
    // A blow by another player changes the health but shows no number. The one by "me" after it
    // does.
    server.Play("monster_damaged", R"({"instanceId":"m","newHealth":30,"damage":6,"attackerUsername":"ann"})");
    EXPECT_EQ(Numbers(), "");
    server.Play("monster_damaged", R"({"instanceId":"m","newHealth":23,"damage":7,"attackerUsername":"me"})");
    EXPECT_EQ(Numbers(), "-7");
    app.TurnFor(2);
    // What a monster deals is shown whoever is hit. A reflectDamage of 0 gives no number.
    server.Play("monster_attack_hit",
                R"({"instanceId":"m","targetUsername":"ann","damage":4,"lifestealHeal":2,"reflectDamage":0})");
    EXPECT_EQ(Numbers(), "+2 -4");  // over the monster, over ann
}

TEST_F(MonsterTest, TheServerLearnsWhoTouchesIt) {
    Spawn(R"("health":36)");
    PlayerBase& player = Loop::Root().AddChild("player").Add<PlayerBase>(UnitTemplate::Person());
    Monster().NotifyPlayerInRange(player);
    // A second touch without an exit repeats the contact but not the trigger. After the exit the
    // trigger is sent again.
    Monster().NotifyPlayerInRange(player);
    Monster().RequestTakeDamage(false);
    Monster().NotifyPlayerExitRange();
    Monster().NotifyPlayerInRange(player);
    std::string sent;
    // Cuts off the 8 letters of "monster_", which these messages begin with.
    for (const auto& message : room.sent) sent += message.type.substr(8) + " ";
    EXPECT_EQ(sent, "combat_trigger hitbox_contact hitbox_contact damage hitbox_exit combat_trigger hitbox_contact ");
    // The message names the monster and no amount of damage, which leaves the sum to the server.
    EXPECT_EQ(room.Sent("monster_damage"), Value::Map({{"instanceId", "m"}}));
}

// Whoever stands still must not be beaten to death without lifting a hand.
TEST_F(MonsterTest, ThePlayerStrikesBackFromWhereverItStrikesHim) {
    server.Play("info", R"({"profile":{"username":"me","health":100,"maxHealth":100}})");
    Player& player = Loop::Root().AddChild("player").Add<Player>();
    // Puts one monster of the kind at the place and tells whether the player has swung within a
    // tenth of a second. The player goes back to the origin and the sent messages are dropped each
    // time, or one round would answer for the next.
    const auto isStruck = [&](const std::string& kind, Vec2 place) {
        player.node.SetPosition({});
        server.Play("monster_spawned",
                    Value::Map({{"instanceId", "m"}, {"monsterId", kind}, {"x", place.x}, {"y", place.y}}));
        app.TurnFor(0.1);
        const bool isSwinging = room.CountSent("attackBroadcast") > 0;
        server.Play("monster_despawned", R"({"instanceId":"m"})");
        app.TurnFor(0.1);
        room.sent.clear();
        return isSwinging;
    };
    for (const MonsterLootData& kind : Registry<MonsterLootData>::Rows())
        for (int eighth = 0; eighth < 8; ++eighth) {
            const float angle = float(eighth) * std::numbers::pi_v<float> / 4;
            // Eight directions 45 degrees apart; the third, with eighth at 2, is straight up.
            // Range that differs by direction would show in one of them.
            const Vec2 way{std::cos(angle), std::sin(angle)};
            // Just inside the monster's own range the player must answer, while 2.01 units is too
            // far for any kind in the table.
            EXPECT_TRUE(isStruck(kind.monsterID, way * 0.999f * kind.attackRange)) << kind.monsterID << " " << eighth;
            EXPECT_FALSE(isStruck(kind.monsterID, way * 2.01f)) << kind.monsterID << " " << eighth;
        }
}

TEST_F(MonsterTest, WhoeverTouchesThePlayerIsDrawnBehindHim) {
    Spawn(R"("health":36)");
    PlayerBase& player = Loop::Root().AddChild("player").Add<PlayerBase>(UnitTemplate::Person());
    // By height alone the player would be drawn behind the monster. The touch turns that round,
    // and the exit has to restore it.
    player.node.SetPosition({0.2f, 0.4f});  // farther away
    const auto isBehind = [&] {
        app.TurnFor(0.1);
        return Monster().node.Get<SortingGroup>()->order < player.node.Get<SortingGroup>()->order;
    };
    EXPECT_FALSE(isBehind());
    Monster().NotifyPlayerInRange(player);
    EXPECT_TRUE(isBehind());
    Monster().NotifyPlayerExitRange();
    EXPECT_FALSE(isBehind());
}

TEST_F(MonsterTest, BossesStandInCirclesThatGoWithThem) {
    // The numbers are widths, twice the radius. Without a typeEffect a boss gets radii of 10 and
    // 5. A danger range of 0 becomes half of the outer one, 8 giving 4, and one of 30 is cut down
    // to the outer 10. The range may come as text. A zone_radius of 0 falls back to 15.
    const struct {
        const char* sent;
        const char* circles;
    } cases[] = {{R"("type":"monster")", ""},
                 {R"("type":"")", ""},
                 {R"("type":"boss")", "BossZone_Outer_slime 20 BossZone_Inner_slime 10 "},
                 {R"("type":"elite","typeEffect":{"boss_range":"10","boss_danger_range":30})",
                  "BossZone_Outer_slime 20 BossZone_Inner_slime 20 "},
                 {R"("type":"boss","typeEffect":{"boss_range":8,"boss_danger_range":0})",
                  "BossZone_Outer_slime 16 BossZone_Inner_slime 8 "},
                 {R"("type":"boss_invasion","typeEffect":{"invasion":{"zone_radius":20}})", "InvasionZone_slime 40 "},
                 {R"("type":"boss_invasion","typeEffect":{"invasion":{"zone_radius":0}})", "InvasionZone_slime 30 "}};
    for (const auto& [sent, circles] : cases) {
        Spawn(sent);
        EXPECT_EQ(Circles(), circles) << sent;
        EXPECT_EQ(monsters.LivingBosses().empty(), Circles().empty()) << sent;
        server.Play("monster_despawned", R"({"instanceId":"m"})");
        // The circles take a moment to go after the monster, and leftovers would be counted in the
        // next case.
        app.TurnFor(0.6);
        EXPECT_EQ(Circles(), "") << sent;
    }
}

TEST_F(MonsterTest, ABossHasOneNameEverywhere) {
    // With an empty name both the list of bosses and the monster must fall back to the same one.
    for (const char* name : {"Old Grumble", ""}) {
        Spawn(Filled(R"("type":"boss","name":"{0}")", name));
        EXPECT_EQ(monsters.LivingBosses().at(0).name.Resolved(), Monster().PlayerData()->username);
        server.Play("monster_despawned", R"({"instanceId":"m"})");
    }
}

TEST_F(MonsterTest, TheCircleOfAFallenInvaderStaysAsLongAsTheServerSays) {
    Spawn(R"("type":"boss_invasion")");
    server.Play("monster_died", R"({"instanceId":"m","corpseMs":4000})");
    const InvasionCorpseZone corpse{"m", 9, 0, 15, 9000};
    // The corpse has a circle of its own still, so this must not add a second. The first one stays
    // for the 4 seconds of corpseMs and is gone by 4.7.
    NetworkEvents::OnInvasionCorpseZone(corpse);
    EXPECT_EQ(Circles(), "InvasionZone_slime 30 ");
    app.TurnFor(3.9);
    EXPECT_EQ(Circles(), "InvasionZone_slime 30 ");
    app.TurnFor(0.8);
    EXPECT_EQ(Circles(), "");

    // Now no corpse is there to carry a circle, as for somebody who joins later. The message makes
    // one by itself, named after the key, and a reconnect removes it.
    NetworkEvents::OnInvasionCorpseZone(corpse);
    EXPECT_EQ(Circles(), "InvasionZone_dead_m 30 ");
    NetworkEvents::OnRoomReconnected();
    EXPECT_EQ(Circles(), "");
}

}  // namespace
