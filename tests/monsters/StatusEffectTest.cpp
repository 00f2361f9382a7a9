// Effects that last, as the server tells of them: numbers, icons over units, and the local player's stun.

#include <gtest/gtest.h>

#include "MessageScript.h"
#include "ShownNumbers.h"
#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "engine/App.h"
#include "engine/Assets.h"
#include "engine/Widgets.h"
#include "monsters/MonsterController.h"
#include "monsters/MonsterSpawnManager.h"
#include "monsters/StatusEffectIconStrip.h"
#include "monsters/StatusEffectManager.h"
#include "protocol/NetworkEvents.h"

namespace {

// Server messages are played by name into a running App, and the tests then check the numbers,
// icons and stun they leave behind. The constructor sets the scene the tests rely on: "me" is the
// local player, "ann" another player and "m" a slime. Effects reach these units by target kind and
// id. Since the outcome is read from the node tree after a turn of the app, Tell plays its message
// and runs that turn in one go. The last test leaves the server out and drives an icon strip
// directly.
struct StatusEffectTest : testing::Test {
    StatusEffectTest() {
        Sprites::Load(Assets::Path("sprites"));
        players.SetLocalPlayer(player);
        server.Play("info", R"({"profile":{"username":"me","health":100,"maxHealth":100}})");
        server.Play("onAddPlayer", R"({"username":"ann","health":50,"maxHealth":100})");
        server.Play("monster_spawned", R"({"instanceId":"m","monsterId":"slime","x":0,"y":0,"health":36})");
        app.Turn();
    }
    ~StatusEffectTest() override { Sprites::Unload(); }

    // A durationMs of 0 stands for an effect without an end of its own: it stays until something
    // else ends it, while 3000 runs out after three seconds.
    void Tell(const char* kind, const char* id, bool active, float durationMs, const char* effect = "stun") {
        server.Play("status_effect_state", Value::Map({{"effect", effect},
                                                       {"targetKind", kind},
                                                       {"targetId", id},
                                                       {"active", active},
                                                       {"durationMs", durationMs}}));
        app.Turn();
    }
    // A unit without a strip counts as 0, so "never had an icon" and "icon taken away" look the
    // same here.
    static int Icons(const PlayerBase* unit) {
        int icons = 0;
        if (const auto strip = unit->node.GetBelow<StatusEffectIconStrip>())
            strip->node.Each<Image>([&](Image&) { ++icons; }, true);
        return icons;
    }

    // Members are built in this order and destroyed in reverse, so the App is there before the
    // nodes below are added to the root, and still there when the fixture goes.
    App app;
    MessageScript server;
    Player& player = Loop::Root().AddChild("Player").Add<Player>();
    GamePlayerManager& players = Loop::Root().AddChild("Players").Add<GamePlayerManager>();
    MonsterSpawnManager& monsters = Loop::Root().AddChild("Monsters").Add<MonsterSpawnManager>();
    StatusEffectManager& effects = monsters.node.Add<StatusEffectManager>();
};

// The four hits share one turn. 12.4 is shown as -12, a damage of 0 shows nothing, and the kind
// "tree" is dropped although its id "m" belongs to the slime; otherwise a second number would
// stand over it.
TEST_F(StatusEffectTest, EachTickIsANumberOverItsVictim) {
    server.Play("status_effect_hit", R"({"effect":"poison","targetKind":"monster","targetId":"m","damage":12.4})");
    server.Play("status_effect_hit", R"({"effect":"burn","targetKind":"player","targetId":"ann","damage":3})");
    server.Play("status_effect_hit", R"({"effect":"poison","targetKind":"player","targetId":"me","damage":0})");
    server.Play("status_effect_hit", R"({"effect":"poison","targetKind":"tree","targetId":"m","damage":9})");
    app.Turn();
    const Node& slime = monsters.GetActiveMonster("m")->node;
    EXPECT_EQ(ShownNumbers(slime), "-12");
    EXPECT_EQ(slime.GetBelow<DamagePopup>()->CurrentType(), DamagePopupType::Poison);
    EXPECT_EQ(ShownNumbers(players.GetPlayer("ann")->node), "-3");
    EXPECT_EQ(ShownNumbers(player.node), "");
}

TEST_F(StatusEffectTest, AStunHoldsThePlayerAndShowsOverEverybody) {
    Tell("player", "ann", true, 3000);
    Tell("monster", "m", true, 0);
    EXPECT_FALSE(player.IsStunned());
    EXPECT_EQ(Icons(players.GetPlayer("ann")) + Icons(monsters.GetActiveMonster("m")), 2);
    // Only a stun may hold the player, so another effect of the same length must not. The single
    // icon expected after the stun below also means that this poison added none.
    Tell("player", "me", true, 3000, "poison");
    EXPECT_FALSE(player.IsStunned());

    Tell("player", "me", true, 3000);
    EXPECT_TRUE(player.IsStunned());
    EXPECT_EQ(Icons(&player), 1);
    // The server's word ends the stun at once, long before its 3000 ms are over.
    Tell("player", "me", false, 0);
    EXPECT_FALSE(player.IsStunned());
    EXPECT_EQ(Icons(&player), 0);

    app.TurnFor(3);
    EXPECT_EQ(Icons(players.GetPlayer("ann")), 0);
    EXPECT_EQ(Icons(monsters.GetActiveMonster("m")), 1);  // has no end
}

TEST_F(StatusEffectTest, DeathEndsItAndSoDoesAConnectionThatMayHaveLostItsEnd) {
    // Without a duration only a message could end this stun, and that message may have been lost
    // with the connection, so reconnecting drops it.
    Tell("player", "me", true, 0);
    NetworkEvents::OnRoomReconnected();
    app.Turn();
    EXPECT_FALSE(player.IsStunned());
    EXPECT_EQ(Icons(&player), 0);

    // With a duration it would run out by itself, so it outlives the reconnect; death then ends it
    // well before the 30 seconds.
    Tell("player", "me", true, 30000);
    NetworkEvents::OnRoomReconnected();
    app.Turn();
    EXPECT_TRUE(player.IsStunned());
    EXPECT_EQ(Icons(&player), 1);
    server.Play("playerDeath", R"({"username":"me"})");
    app.Turn();
    EXPECT_FALSE(player.IsStunned());
    EXPECT_EQ(Icons(&player), 0);
}

TEST_F(StatusEffectTest, IconsStandOnOneAnotherInTheOrderInWhichTheyCame) {
    StatusEffectIconStrip& strip = StatusEffectIconStrip::GetOrCreate(player);
    // Reads the picture's name by the icon's place among the children of the strip's content, so
    // the place must exist.
    const auto icon = [&](size_t place) {
        return strip.Content().node.Children()[place]->GetBelow<Image>()->Get()->name;
    };
    strip.Show("stun", 0);
    strip.Show("poison", 0);
    // Showing an effect again adds no second icon but moves the one it has to the end: stun,
    // poison, stun leaves poison, stun.
    strip.Show("stun", 5);
    EXPECT_EQ(icon(0) + " " + icon(1), "Icons/Effect/poison Icons/Effect/stun");
    strip.Clear("stun");
    EXPECT_EQ(icon(0), "Icons/Effect/poison");
}

}  // namespace
