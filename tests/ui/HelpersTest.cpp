// The rules behind what moves and how it is ordered, as plain functions.

#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/Assets.h"
#include "ui/AdaptiveFrameRate.h"
#include "ui/BabyStageHelper.h"
#include "ui/CircleZone.h"
#include "ui/Durations.h"
#include "ui/IconLoader.h"
#include "ui/SnapshotInterpolator.h"
#include "ui/StatIconRegistry.h"
#include "ui/YSorter.h"

namespace {

// These tests check small rules by their numbers: drawing order, smooth movement, frame rate,
// written times, fading zones and the choice of icons. The plain functions are called with a table
// of cases, while what lives in the scene gets an App whose turns move the time. Some of the state
// is static and shared by the whole process, so a test that changes it puts it back at its end.
TEST(YSorter, PutsWhatIsLowerInFrontWithinOneBand) {
    const struct {
        float halfExtent, y, x, multiplier;
        int bias, expected;
    } cases[] = {
        {100, 10, 0, 10, 0, 4400},      {100, -3.25f, 50, 10, 0, 4533},
        {100, 3.25f, 0, 10, 0, 4468},   {500, -500, 0, 10, 0, 8500},
        {500, -500, 0, 10, 2000, 9500}, {500, 500, 0, 10, -2000, 1},
        {0, 1, 0, 10, 0, 4490},         {100, std::numeric_limits<float>::infinity(), 0, 10, 0, 1},
    };
    for (const auto& c : cases) {
        YSorter::WorldHalfExtent = c.halfExtent;
        EXPECT_EQ(YSorter::OrderAt(c.y, c.x, c.multiplier, c.bias), c.expected);
    }
    // The next test counts on this size: there a step of 10 down is worth 80.
    YSorter::WorldHalfExtent = 500;
}

TEST(YSorter, FollowsWhatMovesAndPinsWhatLiesFlat) {
    App app;
    Node& walker = Loop::Root().AddChild("walker");
    YSorter& sorter = walker.Add<YSorter>();
    Node& stone = Loop::Root().AddChild("stone");
    stone.Add<YSorter>(YSorter::Settings{.isStatic = true});
    for (const float y : {0.0f, -10.0f}) {
        walker.SetPosition({0, y});
        stone.SetPosition({0, y});
        app.Turn();
    }
    EXPECT_EQ(walker.Get<SortingGroup>()->order, 4580);
    // The static one keeps the order of its first place, although it was moved just like the
    // walker.
    EXPECT_EQ(stone.Get<SortingGroup>()->order, 4500);
    // A pinned order is taken as it is, even below the lowest that a position can give.
    sorter.PinOrder(-1);
    app.Turn();
    EXPECT_EQ(walker.Get<SortingGroup>()->order, -1);
}

TEST(SnapshotInterpolator, ShowsAnActorSmoothlyAShortTimeInThePast) {
    App app;
    SnapshotInterpolator motion;
    // Without a sample there is nothing to show.
    EXPECT_FALSE(motion.Tick());
    for (int i = 0; i < 5; ++i) {
        motion.Push({float(i), 0}, "idle", {0, 1});
        if (i < 4) app.TurnFor(0.2);
    }
    // Samples come every 0.2 seconds and the delay is one and a half times that. The last came at
    // 0.8, so the moment shown is 0.5, halfway between x 2 and x 3.
    EXPECT_NEAR(motion.Delay(), 0.3, 0.02);
    EXPECT_TRUE(motion.Tick());
    EXPECT_NEAR(motion.Position.x, 2.5f, 0.15f);
    // State and direction come from the movement itself while it lasts: the samples said "idle"
    // and looked up.
    EXPECT_EQ(motion.State, "move");
    EXPECT_EQ(motion.Dir, (Vec2{1, 0}));
    app.TurnFor(1);
    motion.Tick();
    // Past the last sample the actor stops there and isn't carried on, and the state that was sent
    // holds again.
    EXPECT_EQ(motion.Position.x, 4);
    EXPECT_EQ(motion.State, "idle");

    // A pause says nothing about the rhythm, and two samples of one frame are no movement.
    motion.Push({4, 0}, "attack", {});
    motion.Push({9, 0}, "move", {});
    EXPECT_NEAR(motion.Delay(), 0.3, 0.02);
    app.TurnFor(1);
    motion.Tick();
    // Of two samples in one frame the later place wins.
    EXPECT_EQ(motion.Position.x, 9);

    motion.Reset({50, 0});
    EXPECT_EQ(motion.Position.x, 50);
    motion.Push({51, 0}, "attack", {});
    // The first sample after a reset is taken at once, not slid to from 50.
    EXPECT_EQ(motion.Position.x, 51);
    motion.Tick();
    EXPECT_EQ(motion.State, "idle");  // that moment has not come yet
}

TEST(FrameRateGovernor, DropsOnASlowDeviceAndClimbsBackLaterEachTime) {
    // A display over 120 is held to 120, and a rate that can't be right, such as 0 or 300, gives
    // 60.
    for (const auto& [display, ceiling] : {std::pair(90, 90), {144, 120}, {0, 60}, {300, 60}})
        EXPECT_EQ(FrameRateGovernor(display).CurrentTarget(), ceiling);

    FrameRateGovernor governor(120);
    // Feeds frames of one length until the target changes and tells the seconds before that frame.
    // It gives up at 300, so a target that never changes fails the test and doesn't hang it.
    const auto secondsUntilChange = [&](int fps) {
        float passed = 0;
        while (passed < 300 && !governor.Observe(1 / float(fps))) passed += 1 / float(fps);
        return passed;
    };
    EXPECT_NEAR(secondsUntilChange(60), 9.5f, 0.6f);  // warming up, noticing, five slow seconds
    EXPECT_EQ(governor.CurrentTarget(), 60);
    // 60 frames are all that is asked for now, so the device seems to keep up and the governor
    // tries 120 again.
    EXPECT_NEAR(secondsUntilChange(60), 34, 1);
    EXPECT_EQ(governor.CurrentTarget(), 120);
    secondsUntilChange(60);
    // After the second drop the way back takes 30 seconds longer than the first time.
    EXPECT_NEAR(secondsUntilChange(60), 64, 1);
    governor.ResetWindow();
    // That is 30 seconds in all, far more than a drop needs, but frames this long are taken for
    // hitches and not for a slow device.
    for (int i = 0; i < 100; ++i) governor.Observe(0.3f);  // hitches
    EXPECT_EQ(governor.CurrentTarget(), 120);
}

TEST(BabyStageHelper, WritesTimes) {
    // Halves go to the even second: 59.5 becomes 60, but 2.5 becomes 2. Less than nothing is zero,
    // and hours go on past 99.
    for (const auto& [seconds, expected] : {std::pair(3661.5, "01:01:02"),
                                            {59.5, "00:01:00"},
                                            {2.5, "00:00:02"},
                                            {-5.0, "00:00:00"},
                                            {360000.0, "100:00:00"}})
        EXPECT_EQ(BabyStageHelper::FormatSeconds(seconds), expected);
}

TEST(Durations, AreToldInTheirTwoLargestUnits) {
    // The rest is dropped, not rounded: 3725 seconds are 1h 2m and 5s, and the 5 is lost. A second
    // unit of 0 is still told.
    for (const auto& [seconds, told] : {std::pair(3725, "1h 2m"), {3600, "1h 0m"}, {125, "2m 5s"}, {59, "59s"}})
        EXPECT_EQ(TwoLargestUnits(seconds), told);
}

TEST(CircleZone, KeepsItsSizeAndIsGoneWhenItHasFaded) {
    App app;
    Node& boss = Loop::Root().AddChild("boss");
    const Ref<CircleZone> zone = CircleZone::Create(Loop::Root(), "", {1, 1}, 0, CircleZone::Danger, &boss);
    EXPECT_EQ(zone->node.name, "CircleZone");
    // A diameter of 0 is raised to a least width.
    EXPECT_EQ(zone->Bounds().width, 0.01f);
    zone->SetDiameter(8);
    boss.SetPosition({5, 5});
    app.Turn();
    // The boss has moved, but the zone stays where it was made.
    EXPECT_EQ(zone->Bounds(), (Rect{1, 1, 8, 8}));
    // The zone must outlive its boss long enough to fade.
    Destroy(boss);
    zone->PlayFadeOut(0.5f, 2);
    app.TurnFor(0.4);
    ASSERT_TRUE(zone);
    // It grows from 8 towards twice that while it fades, and is past 12 at 0.4 of the 0.5 seconds.
    EXPECT_GT(zone->Bounds().width, 12);
    app.TurnFor(0.2);
    // The zone destroys itself when the fade is over, and the reference turns empty.
    EXPECT_FALSE(zone);
}

TEST(Icons, AreFoundByWhatServersCallThem) {
    App app;
    Sprites::Load(Assets::Path("sprites"));
    const auto name = [](const Sprite* sprite) { return sprite ? sprite->name : "none"; };
    // A level beyond the pictures takes the last one, so 7 gives seed_2, and one below zero takes
    // the first.
    EXPECT_EQ(name(IconLoader::LoadItemIconByType("seed", 7)), "ItemIcons/seed/seed_2");
    EXPECT_EQ(name(IconLoader::LoadItemIconByType("seed", -3)), "ItemIcons/seed/seed_0");
    EXPECT_EQ(name(IconLoader::LoadItemIconByType("weapon", 3)), "ItemIcons/Weapon/weapon_3");
    // Item types must match in case, unlike the names of currencies and stats below.
    EXPECT_EQ(name(IconLoader::LoadItemIconByType("Weapon", 3)), "none");
    EXPECT_EQ(name(IconLoader::LoadItemIconByType("weapon", 99)), "ItemIcons/Weapon/weapon_5");
    EXPECT_EQ(name(IconLoader::LoadItemIconByType("wood", 1)), "ItemIcons/wood/wood_0");
    EXPECT_EQ(name(IconLoader::LoadMountIconByType("wolf", 4)), "MountIcons/wolf/wolf_2");
    EXPECT_EQ(name(IconLoader::LoadSkinBoxIcon("box of a new server")), "ShopIcons/box-common");
    EXPECT_EQ(name(IconLoader::LoadCurrencyIcon("GOLD")), "ItemIcons/Currency/gold");
    // A name that is a path finds nothing, even though it would lead to a picture that exists.
    EXPECT_EQ(name(IconLoader::LoadCurrencyIcon("../Currency/gold")), "none");
    EXPECT_EQ(name(StatIconRegistry::Get("maxHealth")), "Icons/Stat/Health");
    EXPECT_EQ(name(StatIconRegistry::Get("ATTACKSPEED")), "Icons/Stat/AttackSpeed");
    EXPECT_FALSE(StatIconRegistry::Has(""));
    Sprites::Unload();
}

}  // namespace
