// Painted effects: the rules of their canvas, who keeps their frames, and how they play.

#include <gtest/gtest.h>

#include "AwaitPainting.h"
#include "effects/VfxClawSlash.h"
#include "effects/VfxLightningStrike.h"
#include "effects/VfxSpike.h"
#include "effects/VfxStormZone.h"
#include "effects/VfxVoidRift.h"
#include "effects/VfxWaterRing.h"
#include "engine/Camera.h"
#include "ui/YSorter.h"

namespace {

// Checks painted effects from single pixels up to whole plays: the canvas and its ranks, the
// shared store of frames, then the effects by what can be seen of them. Frames aren't ready as
// soon as they are asked for, so a test that looks at them calls AwaitPainting first and then
// moves time on by turns. The later fixtures read sprites, tints and sorting orders from the node
// tree, where an effect removes itself once it is over.
constexpr Colour Red{255, 0, 0}, Green{0, 255, 0};

TEST(VfxPixels, TimesAndPlacesFallOnTheGrain) {
    // In milliseconds, so the frames end at 0.05, 0.1 and 0.16 seconds. An age of 0.2 lies past
    // them all and gives 3, one beyond the last index.
    const int durations[] = {50, 50, 60};
    const struct {
        float age;
        int frame;
    } cases[] = {{0, 0}, {0.049f, 0}, {0.051f, 1}, {0.1001f, 2}, {0.2f, 3}};
    for (const auto& [age, frame] : cases) EXPECT_EQ(VfxPixels::FrameAt(age, durations), frame) << age;
    EXPECT_EQ(VfxPixels::Snap({0.03125f, 0.09375f}), (Vec2{0, 0.125f}));
    EXPECT_EQ(VfxPixels::Appear(0, 0), 1);
}

TEST(VfxCanvas, TheHigherRankStaysOnTop) {
    VfxCanvas canvas(4, 4);
    canvas.Plot({1, 1}, Red, 2);
    // At equal rank the first comer stays, so green loses here and wins only with rank 3 further
    // down.
    canvas.Plot({1, 1}, Green, 2);
    canvas.Shadow({1, 0}, 0, {.peak = 0.5f}, 1);
    EXPECT_EQ(canvas.ColourAt(1, 1), Red);
    // Places are rounded to the nearest pixel: 1.4 and 0.6 both become 1.
    canvas.Plot({1.4f, 0.6f}, Green, 3);
    EXPECT_EQ(canvas.ColourAt(1, 1), Green);
    canvas.Plot({-1, 9}, Red, 9);  // beside it

    canvas.Outline(Red);
    std::string filled;
    for (int y = 0; y < 4; ++y)
        for (int x = 0; x < 4; ++x) filled += canvas.Filled(x, y) ? '#' : '.';
    // The rows read .#.. then ###. then .#.. and an empty one: the outline takes the four straight
    // neighbours and leaves out the diagonals.
    EXPECT_EQ(filled, ".#..###..#......");
}

TEST(VfxCanvas, HalfADensityIsEverySecondPixel) {
    VfxCanvas canvas(4, 4);
    for (int y = 0; y < 4; ++y)
        for (int x = 0; x < 4; ++x) canvas.Plot({float(x), float(y)}, Red, 0, 0.5f);
    std::string filled;
    for (int y = 0; y < 4; ++y)
        for (int x = 0; x < 4; ++x) filled += canvas.Filled(x, y) ? '#' : '.';
    // A chessboard: a pixel is filled where x + y is even, so the pattern depends on the place and
    // not on chance.
    EXPECT_EQ(filled, "#.#..#.##.#..#.#");
}

// ---- frames

void PaintAll(VfxCanvas& canvas, int) {
    // Filling every pixel leaves nothing to cut off, so each frame takes its full 512 by 512 in
    // the store.
    for (int y = 0; y < canvas.H; ++y)
        for (int x = 0; x < canvas.W; ++x) canvas.Plot({float(x), float(y)}, Red, 0);
}
VfxFrames FramesOf(const std::string& key, int count = 1) {
    return VfxFrames::Get(key, {count, 512, 512, {}, PaintAll});
}

TEST(VfxFrames, WhatIsPaintedIsCutOutAndKeepsItsPivot) {
    App app;
    const VfxFrames frames = VfxFrames::Get("dots", {3, 20, 10, {10, 5}, [](VfxCanvas& canvas, int frame) {
                                                         for (int i = 0; i < frame; ++i)
                                                             canvas.Plot({float(4 + i), 7}, Red, 0);
                                                     }});
    EXPECT_FALSE(frames.At(0));  // not yet
    AwaitPainting(app);
    EXPECT_EQ(frames.At(0)->width, 0);
    EXPECT_EQ(frames.At(2)->Size(), (Vec2{2, 1}));
    // The pivot moves with the cut: (10, 5) less the corner (4, 7) gives (6, -2), which may lie
    // outside the picture.
    EXPECT_EQ(frames.At(2)->pivot, (Vec2{6, -2}));
    EXPECT_FALSE(frames.At(3));
}

TEST(VfxFrames, OnlyWhatNobodyShowsMakesRoom) {
    App app;
    const VfxFrames shown = FramesOf("shown", 4);
    // Nobody keeps this handle, so its four frames may go when the six large ones need room. Later
    // both remaining sets are held, and four more are refused.
    FramesOf("spare", 4);
    AwaitPainting(app);
    const Sprite* first = shown.At(0);
    const VfxFrames large = FramesOf("large", 6);
    EXPECT_TRUE(large);
    EXPECT_FALSE(FramesOf("too much", 4));
    AwaitPainting(app);
    EXPECT_EQ(shown.At(0), first);
    EXPECT_EQ(FramesOf("shown", 4).At(0), first);
}

TEST(VfxFrames, AZoneIsSeenEvenWhereNothingElseFits) {
    App app;
    const VfxFrames shown = FramesOf("shown", 6), more = FramesOf("more", 6);
    Node& world = Loop::Root().AddChild("World");
    ASSERT_TRUE(more);
    ASSERT_TRUE(VfxStormZone::Play(world, {}, 2, 5));
    EXPECT_TRUE(VfxWaterRing::Play(world, {}, 2, 0.5f));
    AwaitPainting(app);
    app.TurnFor(1);
    EXPECT_TRUE(world.GetBelow<VfxPicture>()->sprite);
}

// ---- the rift

struct RiftTest : testing::Test {
    App app;
    Node& world = Loop::Root().AddChild("World");
    Ref<VfxVoidRift> rift = VfxVoidRift::Play(world, {1.02f, 2}, 2);

    // In art pixels, with its opacity: "" when nothing is to be seen.
    std::string Seen() const {
        const auto* hole = world.GetBelow<VfxPicture>();
        if (!hole || !hole->sprite || hole->tint.a == 0) return "";
        return std::to_string(std::lround(hole->Bounds().width * PixelsPerUnit)) + " " + std::to_string(hole->tint.a);
    }
};

TEST_F(RiftTest, OpensStaysAndCloses) {
    EXPECT_EQ(Seen(), "");
    app.Turn();  // perhaps before it is painted
    AwaitPainting(app);
    EXPECT_NE(Seen(), "");
    app.TurnFor(5);
    // substr(3) steps over a width of two digits and the space behind it.
    EXPECT_EQ(Seen().substr(3), "255");
    EXPECT_NEAR(std::stof(Seen()), 2 * PixelsPerUnit, 4);
    EXPECT_EQ(rift->node.Position(), (Vec2{1, 2}));

    rift->Impact();
    app.TurnFor(0.1);
    // If this second blow started the closing anew, the rift would still be there 0.08 seconds
    // later.
    rift->Impact();  // changes nothing
    app.TurnFor(0.08);
    EXPECT_FALSE(rift);
    EXPECT_EQ(Seen(), "");
}

TEST_F(RiftTest, ABlowWithoutWarningIsSeenAtTenFramesASecond) {
    AwaitPainting(app);
    rift->Impact();
    app.Turn(0.1);
    EXPECT_NE(Seen(), "");
    app.Turn(0.1);
    EXPECT_FALSE(rift);
}

// ---- the others

struct EffectTest : testing::Test {
    App app;
    Node& world = Loop::Root().AddChild("World");

    // The frames that are seen, beside light and motes.
    int Seen() const {
        int seen = 0;
        world.Each<VfxPicture>([&](const VfxPicture& picture) {
            // A picture may have no sprite yet, an empty frame has width 0 and a faded one alpha
            // 0; none of them can be seen.
            const bool isThere = picture.sprite && picture.sprite->width > 0 && picture.tint.a > 0;
            if (isThere && picture.blend == Blend::Normal) ++seen;
        });
        return seen;
    }
    // How long something is seen, in tenths of a second, at ten frames a second.
    int TenthsSeen() {
        int tenths = 0;
        while (!world.Children().empty()) {
            app.Turn(0.1);
            // A gap: the effect still lives but shows nothing, which -1 reports, as no case
            // expects it.
            if (Seen() == 0 && !world.Children().empty()) return -1;
            if (Seen() > 0) ++tenths;
        }
        return tenths;
    }
};

TEST_F(EffectTest, EachIsWholeAtTenFramesASecondAlsoWithoutWarning) {
    const struct {
        const char* name;
        std::function<void()> play;
        int tenths;  // the last of them is no longer seen
    } cases[] = {
        {"spike", [&] { VfxSpike::Play(world, {}).Impact(); }, 5},
        {"strike", [&] { VfxLightningStrike::Play(world, {}).Impact(); }, 4},
        {"storm", [&] { VfxStormZone::Play(world, {}, 1, 1); }, 9},
        {"ring", [&] { VfxWaterRing::Play(world, {}, 2, 0.5f); }, 4},
        {"claw", [&] { VfxClawSlash::Play(world, {}, 2); }, 6},
    };
    for (const auto& [name, play, tenths] : cases) {
        play();
        AwaitPainting(app);
        EXPECT_EQ(TenthsSeen(), tenths) << name;
    }
}

TEST_F(EffectTest, LightningFlashesOnTheGroundAndInTheSky) {
    const Ref<VfxLightningStrike> strike = VfxLightningStrike::Play(world, {});
    AwaitPainting(app);
    app.TurnFor(1);
    EXPECT_EQ(Seen(), 1);
    strike->Impact();
    app.Turn();
    EXPECT_EQ(Seen(), 2);
}

TEST_F(EffectTest, ARingGoesBehindAndBeforeWhoStandsInIt) {
    VfxWaterRing::Play(world, {0, 10}, 2.1f, 0.5f);
    AwaitPainting(app);
    app.Turn();
    std::vector<int> orders;
    world.Each<SortingGroup>([&](const SortingGroup& half) { orders.push_back(half.order); });
    // 2.1 is the full width, so the halves sort by 10 + 1.05 and 10 - 1.05; the upper one comes
    // first in the tree.
    EXPECT_EQ(orders, (std::vector{YSorter::OrderAt(11.05f, 0), YSorter::OrderAt(8.95f, 0)}));
}

TEST(VfxWaterRing, AThinOneHasNoGaps) {
    constexpr int Side = 128, Middle = Side / 2;
    const Device device({.headless = true});
    App app;
    Node& world = Loop::Root().AddChild("World");
    Camera& camera = world.AddChild("Camera").Add<Camera>();
    camera.RenderTo(Side, Side, true);
    VfxWaterRing::Play(world, {}, 1, 0.1f);
    AwaitPainting(app);
    app.Turn(0.1);
    camera.RenderNow();
    const std::vector<uint32_t> pixels = camera.ReadPixels();
    const int edge = Middle - int(1.1f * PixelsPerUnit);  // outside the splashes
    // Eight rows at the left edge of the ring must differ from the corner pixel, which is plain
    // background.
    for (int y = Middle - 4; y < Middle + 4; ++y)
        EXPECT_NE(pixels[size_t(y * Side + edge)], pixels.front()) << y - Middle;
}

TEST_F(EffectTest, WhatIsTooLargeIsNotShown) {
    EXPECT_TRUE(VfxStormZone::Play(world, {}, 15, 1));
    EXPECT_FALSE(VfxStormZone::Play(world, {}, 16, 1));
    EXPECT_TRUE(VfxWaterRing::Play(world, {}, 15, 1));
    EXPECT_FALSE(VfxWaterRing::Play(world, {}, 15.5f, 1));
    // The last argument counts as well: a ring of size 1 is refused when it is 1e30.
    EXPECT_FALSE(VfxWaterRing::Play(world, {}, 1, 1e30f));
}

}  // namespace
