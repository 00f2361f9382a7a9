// Whose name shows where several stand close together.

#include "actors/NameTags.h"

#include <gtest/gtest.h>

#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "engine/App.h"
#include "engine/Assets.h"
#include "engine/Fonts.h"

namespace {

// Villagers are placed around the local player, and after a short while the tests ask whose name
// or health bar shows. NameTags sits on the node of the player manager, which has been told who
// the local player is, and decides between names that would overlap. Villager exists only to give
// PlayerBase a constructor without arguments, as adding it to a node needs. Positions carry over
// from one check to the next, so the checks within a test build on each other.
struct Villager : PlayerBase {
    Villager() : PlayerBase(UnitTemplate::Person()) {}
};

struct NameTagsTest : testing::Test {
    NameTagsTest() {
        Sprites::Load("assets/sprites");
        Fonts::Load(Assets::Fonts());
        players.SetLocalPlayer(player);
        players.node.Add<NameTags>();
        player.SetNameTagText("me");
    }
    ~NameTagsTest() override {
        Fonts::Unload();
        Sprites::Unload();
    }

    Villager& Add(Vec2 position) {
        Villager& villager = Loop::Root().AddChild("villager").Add<Villager>();
        villager.SetNameTagText("Villager");
        villager.node.SetPosition(position);
        return villager;
    }
    // Moves the villager for good, then waits 0.3 seconds so that the names can be chosen anew
    // before it asks.
    bool ShowsNameAt(Villager& villager, Vec2 position) {
        villager.node.SetPosition(position);
        app.TurnFor(0.3);
        return villager.GetOverhead()->ShowsName();
    }

    App app;
    GamePlayerManager& players = Loop::Root().AddChild("Players").Add<GamePlayerManager>();
    Player& player = Loop::Root().AddChild("Player").Add<Player>();
};

TEST_F(NameTagsTest, OfTwoThatWouldCoverEachOtherTheNearerOneShows) {
    Villager& one = Add({3, 0});
    Villager& other = Add({4, 0});
    // At 3.3 the other is farther off than the one at 3, and their names would overlap.
    EXPECT_FALSE(ShowsNameAt(other, {3.3f, 0}));
    EXPECT_TRUE(one.GetOverhead()->ShowsName());
    EXPECT_FALSE(ShowsNameAt(other, {2.8f, 0}));  // hardly nearer: no reason to change
    // Being nearer by 0.2 was not enough to take over, but 0.7 is. The margin keeps names from
    // flickering between two who stand about equally far away.
    EXPECT_TRUE(ShowsNameAt(other, {2.3f, 0}));
    EXPECT_FALSE(one.GetOverhead()->ShowsName());
    // As far from the player as the first, but on his other side: nothing overlaps, so both names
    // show.
    EXPECT_TRUE(ShowsNameAt(other, {-3, 0}));
    EXPECT_TRUE(one.GetOverhead()->ShowsName());
}

TEST_F(NameTagsTest, ThePlayerSeesHisOwnNameAndFace) {
    Villager& villager = Add({0, 0});
    // Nobody is nearer than a villager on the same spot, yet the player's own name wins.
    EXPECT_FALSE(ShowsNameAt(villager, {0.2f, 0}));
    EXPECT_FALSE(ShowsNameAt(villager, {0.2f, -0.7f}));  // it would lie on his face
    EXPECT_TRUE(ShowsNameAt(villager, {0.2f, -2}));
    EXPECT_TRUE(player.GetOverhead()->ShowsName());
}

TEST_F(NameTagsTest, OfTheOneWhomHeStrikesThePlayerSeesTheHealth) {
    Villager &foe = Add({0.5f, -0.4f}), &bystander = Add({0.5f, -0.3f});
    // The bystander is the nearer of the two, about 0.58 against 0.64 units, so he is kept out
    // until the foe has become the target.
    bystander.node.SetActive(false);
    app.TurnFor(0.3);
    ASSERT_EQ(player.Target(), &foe);
    bystander.node.SetActive(true);
    app.TurnFor(0.3);
    EXPECT_TRUE(foe.GetOverhead()->ShowsBar());
    EXPECT_FALSE(bystander.GetOverhead()->ShowsBar());
}

TEST_F(NameTagsTest, WhomEverybodyWatchesNeverGivesWay) {
    Villager &one = Add({3, 0}), &other = Add({3, 0});
    // Two ordinary villagers 0.3 apart show only one name, as the first test expects; these two
    // stand 0.2 apart and both keep theirs.
    for (Villager* fighter : {&one, &other}) fighter->GetOverhead()->StandOut(272);
    EXPECT_TRUE(ShowsNameAt(other, {3.2f, 0}));
    EXPECT_TRUE(one.GetOverhead()->ShowsName());
}

}  // namespace
