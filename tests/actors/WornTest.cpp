// What players wear besides their equipment.

#include <gtest/gtest.h>

#include "AwaitPainting.h"
#include "actors/PlayerBase.h"
#include "effects/VfxFrames.h"
#include "effects/VfxNametag.h"
#include "engine/Assets.h"
#include "engine/Fonts.h"
#include "engine/Text.h"
#include "world/OneShotEffect.h"

namespace {

// Dresses a bare player figure in auras, name plates and the fire of a mount, and measures what is
// then painted around it. The tests write a choice into the player's record and call the matching
// refresh, or mount up, because the record alone changes nothing on screen. The record is filled
// in the constructor, so PlayerData can be written to from the start. Pictures must be painted
// before a test begins, since widths and counts are read from them.
struct Wearer : PlayerBase {
    Wearer() : PlayerBase(UnitTemplate::Person()) { _record.emplace(); }
};

struct WornTest : testing::Test {
    WornTest() {
        Sprites::Load("assets/sprites");
        Fonts::Load(Assets::Fonts());
        VfxFixedFrames::PaintAll();
        AwaitPainting(app);
    }
    ~WornTest() override {
        Fonts::Unload();
        Sprites::Unload();
    }

    App app;
    // Built after app and held as a Ref to a node under Loop::Root, which owns the figure.
    Ref<Wearer> wearer = Loop::Root().AddChild("wearer").Add<Wearer>();
};

// ---- auras

struct AuraTest : WornTest {
    void Wear(const std::string& aura) {
        wearer->PlayerData()->aura = aura;
        wearer->RefreshAura();
        // Gives the new parts one turn to take their place before they are counted or measured.
        app.Turn();
    }
    // What is painted, from behind to before: how wide it is in the world, its rings apart.
    std::vector<VfxPicture*> Parts() const {
        std::vector<VfxPicture*> parts;
        wearer->node.Each<VfxPicture>([&](VfxPicture& part) { parts.push_back(&part); }, true);
        return parts;
    }
};

// The smaller number is the higher rank: aura_merit_4 has two parts, aura_merit_1 has four. The
// ring is the rearmost part, so it comes first in the list, and a name that is not known shows
// nothing.
TEST_F(AuraTest, HigherRanksHaveSparksAndRidersLargerRings) {
    Wear("aura_merit_4");
    EXPECT_EQ(Parts().size(), 2u);  // ring and light
    Wear("aura_merit_1");
    ASSERT_EQ(Parts().size(), 4u);
    const float onFoot = Parts().front()->Bounds().width;
    wearer->HandlePlayerEquipMount("horse", 0);
    app.Turn();
    EXPECT_GT(Parts().front()->Bounds().width, 1.3f * onFoot);
    wearer->HandlePlayerUnEquipMount();
    app.Turn();
    EXPECT_NEAR(Parts().front()->Bounds().width, onFoot, 0.1f);
    Wear("aura_of_tomorrow");
    EXPECT_TRUE(Parts().empty());
}

TEST_F(AuraTest, GoesWithItsWearerButNeverTurns) {
    Wear("aura_merit_2");
    wearer->node.SetPosition({3, 1});
    // Turning mirrors the wearer. The aura follows his position, but its world scale must stay
    // positive, or it would flip with him.
    wearer->Face(1);
    EXPECT_EQ(Parts().front()->node.Position(), (Vec2{3, 1}));
    EXPECT_GT(Parts().front()->node.World().a, 0);
    wearer->SetAnimation(PlayerAnimation::Death);
    EXPECT_TRUE(Parts().empty());
    // The aura is still in the record, so standing up brings it back without another call to Wear.
    wearer->TriggerIdleAnimation();
    EXPECT_FALSE(Parts().empty());
    Wear("");
    EXPECT_TRUE(Parts().empty());
}

// ---- plates

struct NametagTest : WornTest {
    NametagTest() {
        wearer->SetNameTagText("Someone");
        wearer->PlayerData()->clanName = "Clan";
        wearer->RefreshClanNameTag();
    }
    void Wear(int nametag, int clanNametag) {
        wearer->PlayerData()->nametag = nametag;
        wearer->PlayerData()->clanNametag = clanNametag;
        wearer->RefreshNametag();
    }
    // A plate may exist without showing anything, so only those count that work and have a width.
    int Plates() const {
        int plates = 0;
        wearer->node.Each<VfxNametag>(
            [&](VfxNametag& plate) { plates += plate.IsWorking() && plate.Bounds().width > 0; });
        return plates;
    }
    const Overhead& overhead = *wearer->GetOverhead();
};

// Plates push the top of the overhead upwards: the first by more than 0.3, two others by more than
// a further unit. Taking them off must restore top and bounds exactly, or the names would drift
// with every change.
TEST_F(NametagTest, EachPlateHasItsRoomAndTheNamesGoBackAfterwards) {
    const Vec2 top = overhead.Top();
    const Rect names = overhead.NameBounds();
    Wear(7, -1);
    EXPECT_EQ(Plates(), 1);
    const Vec2 withOne = overhead.Top();
    EXPECT_GT(withOne.y, top.y + 0.3f);
    Wear(1, 1);
    EXPECT_EQ(Plates(), 2);
    EXPECT_GT(overhead.Top().y, withOne.y + 1);
    EXPECT_LT(overhead.NameBounds().width, names.width);  // only the texts keep others away
    Wear(0, 0);
    EXPECT_EQ(Plates(), 0);
    EXPECT_EQ(overhead.Top(), top);
    EXPECT_EQ(overhead.NameBounds(), names);
}

TEST_F(NametagTest, TheDeadShowNoPlatesButTheirNamesStay) {
    Wear(2, 2);
    const Rect names = overhead.NameBounds();
    wearer->SetAnimation(PlayerAnimation::Death);
    EXPECT_EQ(Plates(), 0);
    EXPECT_EQ(overhead.NameBounds(), names);
    // Plates chosen while he is dead are remembered but not shown; both appear once he stands
    // again.
    Wear(3, 3);
    EXPECT_EQ(Plates(), 0);
    wearer->TriggerIdleAnimation();
    EXPECT_EQ(Plates(), 2);
}

// ---- the fire that goes with a mount

struct VfxAnimTest : WornTest {
    // The number is set before mounting, since mounting is what lights the fire.
    void Ride(int vfxAnim) {
        wearer->PlayerData()->vfxAnim = vfxAnim;
        wearer->HandlePlayerEquipMount("horse", 0);
    }
    std::vector<OneShotEffect*> Effects() const {
        std::vector<OneShotEffect*> effects;
        Loop::Root().Each<OneShotEffect>([&](OneShotEffect& effect) { effects.push_back(&effect); });
        return effects;
    }
    // Follows each lookup unchecked, so it may be called only while he rides with a fire that is
    // known.
    const Drawable& Wisps() const { return *wearer->node.Find("Mount")->Find("VfxAnim")->Get<Drawable>(); }
};

TEST_F(VfxAnimTest, OnlyRidersHaveIt) {
    wearer->PlayerData()->vfxAnim = 1;
    // The number alone is not enough: without a mount there is nothing to burn.
    wearer->RefreshVfxAnim();
    EXPECT_FALSE(wearer->HasVfxAnim());
    Ride(2);  // nobody knows that one
    EXPECT_FALSE(wearer->HasVfxAnim());
    Ride(1);
    EXPECT_TRUE(wearer->HasVfxAnim());
    wearer->HandlePlayerUnEquipMount();
    EXPECT_FALSE(wearer->HasVfxAnim());
}

TEST_F(VfxAnimTest, WispsCircleWhoStandsAndStepsStayBehindWhoRuns) {
    Ride(1);
    app.TurnFor(0.5);
    EXPECT_GT(Wisps().Bounds().width, wearer->UnitRoot().VisibleBounds().width);
    EXPECT_TRUE(Effects().empty());

    wearer->SetAnimation(PlayerAnimation::Move);
    app.TurnFor(0.5);
    EXPECT_EQ(Wisps().Bounds().width, 0);
    ASSERT_GE(Effects().size(), 4u);
    for (const OneShotEffect* step : Effects()) {
        // The steps hang beside the wearer and not below him, so they stay where he trod while he
        // runs on. Their lower order draws them behind him.
        EXPECT_EQ(step->node.Parent(), wearer->node.Parent());
        EXPECT_EQ(step->node.Position().y, 0);
        EXPECT_LT(step->order, wearer->node.Get<SortingGroup>()->order);
    }
}

TEST_F(VfxAnimTest, ItGoesUpInTheMiddleOfAMountThatFallsWhileItRuns) {
    wearer->SetAnimation(PlayerAnimation::Move);
    Ride(1);
    app.Turn();
    wearer->SetAnimation(PlayerAnimation::Death);
    app.Turn();
    // A single turn of running is too short for a step, so the one effect is the burst. It lies
    // above 0.2, whereas steps lie at 0.
    ASSERT_EQ(Effects().size(), 1u);
    EXPECT_GT(Effects().front()->node.Position().y, 0.2f);
}

// The burst belongs to the moment of falling. Someone already dead when he gets his mount does not
// fall again.
TEST_F(VfxAnimTest, WhoLayThereBeforeStaysDark) {
    wearer->SetAnimation(PlayerAnimation::Death);
    Ride(1);
    app.Turn();
    EXPECT_TRUE(Effects().empty());
}

TEST_F(VfxAnimTest, FlamesRiseBehindAndBeforeWhatIsStruckButNotTooMany) {
    Ride(1);
    Wearer& other = Loop::Root().AddChild("other").Add<Wearer>();
    other.node.SetPosition({1, 0});
    app.Turn();
    // Each hit lights a pair, one flame before the target and one behind. Three hits would make
    // six, but the number is limited and four remain.
    for (int i = 0; i < 3; ++i) wearer->VfxAnimHit(other.node);
    ASSERT_EQ(Effects().size(), 4u);
    const int order = other.node.Get<SortingGroup>()->order;
    EXPECT_EQ(Effects()[0]->order, order + 1);
    EXPECT_EQ(Effects()[1]->order, order - 1);
    app.TurnFor(1);
    EXPECT_TRUE(Effects().empty());
}

}  // namespace
