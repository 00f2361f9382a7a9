// The numbers over whoever is hit or healed: what they say, when they come and go, and where they stand.

#include <gtest/gtest.h>

#include <cmath>

#include "ShownNumbers.h"
#include "actors/DamagePopupSpawner.h"
#include "engine/App.h"
#include "engine/Clock.h"

namespace {

// Each test deals blows or heals to one unit through the static spawner, lets the app run for some
// turns, and then reads the texts on show or the places of the popups under the shared root. Blows
// pass through a queue before they show, so most checks come after a turn, while a heal can be
// read at once. Tests that run several cases in a row let two seconds pass between them, so that
// no number of one case is left for the next.
struct DamagePopupTest : testing::Test {
    DamagePopupTest() {
        Clock::HoldForTest();
        app.Turn();
    }

    void Hit(float damage, bool isCrit = false) { DamagePopupSpawner::ShowDamage(&unit, damage, isCrit); }
    void Heal(float heal) { DamagePopupSpawner::ShowHeal(&unit, heal); }

    // The pointers are raw ones into the node tree, so the tests read them before they let more
    // time pass.
    std::vector<DamagePopup*> Shown() {
        std::vector<DamagePopup*> shown;
        Loop::Root().Each<DamagePopup>([&](DamagePopup& popup) { shown.push_back(&popup); }, true);
        return shown;
    }
    // Declared before the unit, so that the app exists when the unit is hung under the root and is
    // destroyed only after it.
    App app;
    PlayerBase& unit = Loop::Root().AddChild("Unit").Add<PlayerBase>(UnitTemplate::Person());
};

TEST_F(DamagePopupTest, ReadsAsAWholeNumber) {
    // Halves go to the even neighbour: 1.5 and 2.5 both read "-2", while 3.5 reads "-4". What
    // rounds to zero, is negative or is not a number brings up no text.
    const std::pair<float, const char*> cases[] = {{0.4f, ""},   {0.5f, ""},        {1.5f, "-2"}, {2.5f, "-2"},
                                                   {3.5f, "-4"}, {12345, "-12345"}, {NAN, ""},    {-5, ""}};
    for (const auto& [damage, text] : cases) {
        Hit(damage);
        app.Turn();
        EXPECT_EQ(ShownNumbers(), text) << damage;
        app.TurnFor(2);
    }
    // Nothing is expected here but that a blow without a unit returns.
    DamagePopupSpawner::ShowDamage(nullptr, 5, false);
}

TEST_F(DamagePopupTest, BlowsOfOneMomentStandOneAboveTheOther) {
    // All twelve come before a single turn. Ten may wait, so the two oldest, 1 and 2, are dropped
    // and -3 is the first to show.
    for (int damage = 1; damage <= 12; ++damage) Hit(float(damage));
    app.Turn();
    EXPECT_EQ(ShownNumbers(), "-3");  // more than ten never wait
    // Six stand after 0.55 seconds, so the waiting ones come up about a tenth of a second apart.
    app.TurnFor(0.55);
    EXPECT_EQ(ShownNumbers(), "-3 -4 -5 -6 -7 -8");
    const auto shown = Shown();
    const Vec2 way = shown[1]->node.Position() - shown[0]->node.Position();
    EXPECT_NEAR(way.x, 0, 0.01);
    EXPECT_GT(way.y, 0.4);
    app.TurnFor(2);
    EXPECT_EQ(ShownNumbers(), "");
}

TEST_F(DamagePopupTest, ALaterBlowSweepsAwayEarlierOnesButNoHeal) {
    Heal(5);
    // Only -1 shows after the first turn; 2 and 3 still wait behind it.
    for (const float damage : {1, 2, 3}) Hit(damage);
    app.Turn();
    EXPECT_EQ(ShownNumbers(), "+5 -1");
    // This blow comes a turn later than the others, so it removes the -1 on show and also the 2
    // and 3 that have not shown yet. The heal stays.
    Hit(4);
    app.TurnFor(0.2);
    EXPECT_EQ(ShownNumbers(), "+5 -4");
}

TEST_F(DamagePopupTest, UnderAHailOfBlowsFewNumbersShow) {
    for (int frame = 0; frame < 120; ++frame) {
        Hit(1);
        app.Turn(1.0 / 60);
        EXPECT_LE(Shown().size(), 3u);
    }
}

TEST_F(DamagePopupTest, AHealGrowsWhileItShows) {
    Heal(10.4f);
    EXPECT_EQ(ShownNumbers(), "+10");
    app.TurnFor(0.5);
    // The sum is kept unrounded: 10.4 + 15.4 = 25.8 reads "+26", where adding the rounded parts
    // would give 25.
    Heal(15.4f);
    EXPECT_EQ(ShownNumbers(), "+26");
    app.TurnFor(0.7);
    // This is 1.2 seconds after the first heal. The number still stands because the second heal
    // prolonged it; one second without a heal ends it, and the next begins from nothing.
    Heal(20);
    EXPECT_EQ(ShownNumbers(), "+46");
    app.TurnFor(1);
    Heal(7);
    EXPECT_EQ(ShownNumbers(), "+7");
}

TEST_F(DamagePopupTest, HealsAndBlowsDoNotCoverEachOther) {
    for (const bool isHealedFirst : {true, false}) {
        // Without a pause both are asked for before the same turn; with 0.2 seconds the second
        // finds the first already on its way.
        for (const double between : {0.0, 0.2}) {
            isHealedFirst ? Heal(5) : Hit(4);
            if (between > 0) app.TurnFor(between);
            isHealedFirst ? Hit(4) : Heal(5);
            app.TurnFor(0.5);
            const auto shown = Shown();
            ASSERT_EQ(shown.size(), 2u);
            EXPECT_GT(std::abs(shown[1]->node.Position().y - shown[0]->node.Position().y), 0.4);
            app.TurnFor(2);
        }
    }
}

TEST_F(DamagePopupTest, FollowsItsUnitAndGoesWithIt) {
    Hit(1);
    Hit(2, true);
    app.TurnFor(0.75);
    const float before = Shown()[0]->node.Position().x;
    unit.node.SetPosition({30, 0});
    unit.Face(1);
    // A very short turn, so that the number's own movement hardly adds to the 30 units it is
    // carried.
    app.Turn(0.01);
    EXPECT_NEAR(Shown()[0]->node.Position().x - before, 30, 0.01);
    app.TurnFor(0.5);
    EXPECT_EQ(ShownNumbers(), "-2");  // a critical one stays longer

    Hit(3);
    // Off and on again without a turn between: the blow of 3 is still waiting, and it must be
    // forgotten, not shown when the unit returns. The blow of 4 afterwards shows as usual.
    unit.node.SetActive(false);
    unit.node.SetActive(true);
    app.TurnFor(0.5);
    EXPECT_EQ(ShownNumbers(), "");
    Hit(4);
    app.Turn();
    EXPECT_EQ(ShownNumbers(), "-4");
}

TEST_F(DamagePopupTest, RisesOverTheNameOfWhoDiesOfTheFirstBlow) {
    unit.GetOverhead()->SetHeight(4);
    Hit(9);
    // The overhead is switched off before the turn that brings up the number, yet its height of 4
    // must still count.
    unit.GetOverhead()->node.SetActive(false);
    app.Turn();
    EXPECT_GT(Shown()[0]->node.Position().y, 4);
}

TEST_F(DamagePopupTest, RisesOverThingsThatAreNoUnits) {
    Node& tower = Loop::Root().AddChild("Tower");
    // The tower is a plain node, so the sign is handed over to tell how high the number has to
    // start.
    WorldCanvas& sign = tower.AddChild("Sign").Add<WorldCanvas>();
    sign.node.SetPosition({0, 5});
    DamagePopupSpawner::ShowDamageAt(tower, &sign, 8, false);
    app.Turn();
    EXPECT_EQ(ShownNumbers(), "-8");
    EXPECT_GT(Shown()[0]->node.Position().y, 5);
}

}  // namespace
