// Announced blows, message by message.

#include <gtest/gtest.h>

#include "AwaitPainting.h"
#include "MessageScript.h"
#include "ShownNumbers.h"
#include "actors/GamePlayerManager.h"
#include "effects/VfxVoidRift.h"
#include "effects/VfxZone.h"
#include "monsters/MonsterController.h"
#include "monsters/MonsterSpawnManager.h"
#include "monsters/VfxDirector.h"
#include "protocol/NetworkEvents.h"
#include "world/MapManager.h"

namespace {

// Announced blows and pools are sent as server messages, and the tests look at the effects that
// VfxDirector puts below its own node. The helpers Cast, Pool and Spawn build the messages; Count
// and PoolX read the result back from the node tree. Time passes through the app's turns, so a
// check just before and one just after the telegraph time show when a blow lands. Reconnects and
// the end of loading are raised as NetworkEvents, and their order relative to the monster's
// messages decides what becomes of a pool.
struct VfxDirectorTest : testing::Test {
    App app;
    MessageScript server;
    MonsterSpawnManager& monsters = Loop::Root().AddChild("Monsters").Add<MonsterSpawnManager>();
    VfxDirector& director = Loop::Root().AddChild("Effects").Add<VfxDirector>();

    // One message whatever the number of zones, with the zones side by side at x = 0, 1, 2 and so
    // on.
    void Cast(int zones, float telegraphMs) {
        Value places = Value::List();
        for (int i = 0; i < zones; ++i) places.Add(Value::Map({{"x", i}, {"y", 0}}));
        server.Play("vfx_cast", Value::Map({{"zones", places}, {"zoneRadius", 1}, {"telegraphMs", telegraphMs}}));
    }
    // With anchorId a pool stands where that monster stands; the x of 5 counts while no monster
    // has the id.
    void Pool(const std::string& anchorId, float durationMs = 60000) {
        server.Play(
            "vfx_cast",
            Value::Map(
                {{"shape", "pool"}, {"x", 5}, {"poolRadius", 2}, {"durationMs", durationMs}, {"anchorId", anchorId}}));
    }
    void Spawn(float x) {
        server.Play("monster_spawned",
                    Value::Map({{"instanceId", "boss"}, {"monsterId", "slime"}, {"health", 9}, {"x", x}, {"y", 0}}));
    }
    template <class Effect>
    int Count() const {
        int count = 0;
        director.node.Each<Effect>([&](Effect&) { ++count; });
        return count;
    }
    // -1 means that there is no pool, which works because no test here puts one at that x. With
    // several pools, one found by the search is read, so a test should keep to one.
    float PoolX() const {
        const auto* pool = director.node.GetBelow<VfxZone>();
        return pool ? pool->node.Position().x : -1;
    }
};

TEST_F(VfxDirectorTest, BlowsLandInTimeAndTheNinthMakesTheOldestLandEarly) {
    // Of the 100 zones asked for, 64 get a rift. At 0.45 s the blow of 500 ms is still to come; at
    // 0.7 s it has landed and its rifts are gone.
    Cast(100, 500);
    EXPECT_EQ(Count<VfxVoidRift>(), 64);
    app.TurnFor(0.45);
    EXPECT_EQ(Count<VfxVoidRift>(), 64);
    app.TurnFor(0.25);
    EXPECT_EQ(Count<VfxVoidRift>(), 0);

    Cast(1, 0);
    EXPECT_EQ(Count<VfxVoidRift>(), 1);  // it is seen, though it has landed
    app.TurnFor(0.2);
    EXPECT_EQ(Count<VfxVoidRift>(), 0);

    // Eight casts wait at the same time, 512 rifts in all. The ninth cast pushes out the first,
    // whose 64 are gone 0.2 s later, leaving 7 * 64 + 1 = 449. Only 0.7 s have passed by then, so
    // none of the others was due.
    for (int i = 0; i < 8; ++i) Cast(64, 1000);
    app.TurnFor(0.5);
    EXPECT_EQ(Count<VfxVoidRift>(), 8 * 64);
    Cast(1, 1000);
    app.TurnFor(0.2);
    EXPECT_EQ(Count<VfxVoidRift>(), 7 * 64 + 1);
}

TEST_F(VfxDirectorTest, APoolGoesWithItsMonsterAlsoAfterALostConnection) {
    Pool("nobody");
    app.TurnFor(1);
    EXPECT_EQ(PoolX(), 5);  // it stays where it is
    // Taken away by hand, as it would last a minute and PoolX could read it in place of the next
    // one.
    Destroy(director.node.GetBelow<VfxZone>()->node);

    Spawn(2);
    Pool("boss");
    // These have a minute to go, so time alone can't explain that they are gone after the
    // reconnect.
    Cast(3, 60000);
    app.Turn();
    EXPECT_EQ(PoolX(), 2);

    // The pool outlasts the reconnect, as its monster may be told of again. Here that happens, at
    // x = 3, before loading is complete, and the pool moves there.
    NetworkEvents::OnRoomReconnected();
    app.TurnFor(1);
    EXPECT_EQ(Count<VfxVoidRift>(), 0);  // whether they still land, nobody knows
    EXPECT_EQ(PoolX(), 2);
    Spawn(3);
    app.Turn();
    NetworkEvents::OnLoadComplete();
    app.Turn();
    EXPECT_EQ(PoolX(), 3);

    // This time no spawn comes between the two events, so the end of loading takes the monster
    // away, and its pool with it.
    NetworkEvents::OnRoomReconnected();
    NetworkEvents::OnLoadComplete();
    app.Turn();
    EXPECT_EQ(PoolX(), -1);  // the monster is gone

    NetworkEvents::OnRoomReconnected();
    // When this pool comes, its monster is unknown. It must wait for the spawn and not be thrown
    // out, and it stands at 4 once loading is complete.
    Pool("boss");  // cast before the server has told of its monster again
    Spawn(4);
    NetworkEvents::OnLoadComplete();
    app.Turn();
    EXPECT_EQ(PoolX(), 4);
}

TEST_F(VfxDirectorTest, AnotherMapIsCleanAndAnotherSeasonIsNot) {
    Loop::Root().AddChild("Map").Add<MapManager>();
    const auto enter = [&](const char* map, const char* season) {
        server.Play("info", Value::Map({{"map", Value::Map({{"id", map}, {"season", season}, {"width", 100}})}}));
    };
    enter("map_meadow", "spring");
    // The pool and the blow both last a minute and no turn is run in this test, so only the map
    // message can remove them.
    Pool("");
    Cast(1, 60000);
    enter("map_meadow", "winter");
    EXPECT_EQ(director.node.Children().size(), 2u);
    enter("map_forest", "winter");
    EXPECT_EQ(director.node.Children().size(), 0u);
}

TEST_F(VfxDirectorTest, EachCastHasItsLook) {
    // "marks" are the node names 0.45 s after the cast, before the blow at 500 ms, and "impact"
    // those at 0.75 s. Two zones give two spikes, gems or rifts, but a strike or a ring is a
    // single effect. The storm lasts 900 ms, so it is still there at the second look and gone by
    // the third.
    const struct {
        const char *cast, *marks, *impact;
    } cases[] = {
        {R"("visual":"spike","zoneRadius":1)", "VfxSpike VfxSpike ", "VfxSpike VfxSpike "},
        {R"("visual":"gem","zoneRadius":1)", "VfxGem VfxGem ", "VfxGem VfxGem "},
        {R"("visual":"mantis_skill","zoneRadius":1)", "VfxVoidRift VfxVoidRift ", "VfxClawSlash VfxClawSlash "},
        {R"("visual":"mantis_skill","shape":"strike")", "VfxLightningStrike ", "VfxLightningStrike "},
        {R"("visual":"spike","shape":"ring","ringRadius":2)", "VfxWaterRing ", ""},
        {R"("shape":"storm","poolRadius":2,"durationMs":900)", "VfxStormZone ", "VfxStormZone "},
    };
    const auto seen = [&] {
        std::string names;
        // A space follows each name, the last one too, which is why the texts in the table end in
        // one.
        for (const auto& effect : director.node.Children()) names += effect->name + " ";
        return names;
    };
    for (const auto& [cast, marks, impact] : cases) {
        const std::string message =
            R"({"zones":[{"x":1,"y":2},{"x":3,"y":2}],"telegraphMs":500,)" + std::string(cast) + "}";
        server.Play("vfx_cast", message.c_str());
        app.TurnFor(0.45);
        EXPECT_EQ(seen(), marks) << cast;
        app.TurnFor(0.3);
        EXPECT_EQ(seen(), impact) << cast;
        app.TurnFor(1);
        EXPECT_EQ(seen(), "") << cast;
    }
}

TEST_F(VfxDirectorTest, TheServerCannotFillTheScreen) {
    for (int i = 0; i < 3000; ++i) Pool("");
    EXPECT_EQ(director.node.Children().size(), VfxDirector::MAX_EFFECTS);
    // With the director full, odd values must neither add to the count nor lower it: no duration,
    // huge radii and places, a negative telegraph.
    Pool("", 0);
    server.Play("vfx_cast", R"({"shape":"pool","poolRadius":1e30,"durationMs":1})");
    server.Play("vfx_cast", R"({"zones":[{"x":1e30,"y":1}],"zoneRadius":1e30,"telegraphMs":-5})");
    app.Turn();
    EXPECT_EQ(director.node.Children().size(), VfxDirector::MAX_EFFECTS);
}

TEST_F(VfxDirectorTest, HitsShowTheirNumbers) {
    Loop::Root().AddChild("Players").Add<GamePlayerManager>();
    server.Play("onAddPlayer", R"({"username":"ann","health":50,"maxHealth":100})");
    Spawn(0);
    // "nobody" is no known player, so the 7 is not shown, but the 3 reflected by that victim still
    // appears over the boss.
    server.Play("vfx_hit", R"({"sourceKind":"monster","sourceId":"boss","victims":[
        {"username":"ann","damage":12},{"username":"nobody","damage":7,"reflect":3}]})");
    app.TurnFor(0.2);
    EXPECT_EQ(ShownNumbers(), "-3 -12");  // over the monster, over ann
}

}  // namespace
