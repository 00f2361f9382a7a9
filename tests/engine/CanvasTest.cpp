// Where elements lie, and which of them lies in front.

#include "engine/Canvas.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/Input.h"
#include "engine/ScrollList.h"
#include "engine/Tween.h"
#include "engine/Window.h"

namespace {

// A leaf whose natural size is the same whatever width it is offered, so that the expected areas
// can be worked out by hand; arranged counts its layouts.
struct Block : Element {
    Vec2 size{100, 40};
    int arranged = 0;
    explicit Block(Vec2 size = {100, 40}) : size(size) { solid = true; }
    float NaturalWidth() override { return size.x; }
    float NaturalHeight(float) override { return size.y; }
    void Arrange(Vec2) override { ++arranged; }
};

struct Layout : testing::Test {
    App app;
    Canvas& canvas = Loop::Root().AddChild("Canvas").Add<Canvas>();

    std::string FrontToBack(Vec2 at) {
        std::string names;
        for (Element* hit : Canvas::HitsAt(at)) names += hit->node.name + " ";
        return names;
    }
};

TEST_F(Layout, IsTrueAtTheFirstReadingAndFollowsEveryChange) {
    Box& column = canvas.Column({.padding = All(20), .gap = 12, .at = At::TopLeft, .width = 640});
    Box& row = column.Row({.gap = 20});
    Element& fixed = row.Add<Block>({.width = 100, .name = "fixed"});
    Element& left = row.Add<Block>({.width = Fill});
    Element& right = row.Add<Block>({.width = Fill});
    // 640 less the padding leaves 600; less the fixed 100 and two gaps of 20 it is 460, or 230 for
    // each. Sizes land on multiples of 4, so the share comes down to 228. No turn is made in this
    // test: reading an area brings the layout up to date.
    EXPECT_EQ(left.Area(), (Rect{120, 0, 228, 40}));
    EXPECT_EQ(right.Size().x, left.Size().x);
    EXPECT_EQ(column.Size(), (Vec2{640, 80}));

    fixed.Hide();
    // What is hidden gives up its gap as well: 600 - 20 = 580, 290 each, 288 on the grid of 4.
    EXPECT_EQ(left.Area(), (Rect{0, 0, 288, 40}));
    fixed.node.SetParent(column.node);
    fixed.Show();
    EXPECT_EQ(fixed.Area(), (Rect{20, 72, 100, 40}));
    fixed.node.SetSiblingIndex(0);
    EXPECT_EQ(fixed.Area().y, 20);
    Destroy(row.node);
    EXPECT_EQ(column.Size().y, 80);

    Box& grid = column.Grid({.columns = 3, .gap = 10});
    for (int i = 0; i < 7; ++i) grid.Add<Block>({});
    EXPECT_EQ(grid.Size().y, 3 * 40 + 2 * 10 + 0.0f);
    grid.SetColumns(4);
    // 2 * 40 + 10 = 90 goes up to the next multiple of 4, where a share of a row goes down.
    EXPECT_EQ(grid.Size().y, 92);  // two rows and the gap, in whole pixels
}

TEST_F(Layout, HangingElementsKeepTheirDistanceAndKeepClearOfNotches) {
    Canvas::SetScreen({1000, 2000}, {.top = 80});
    struct Case {
        At at;
        Insets margin;
        Rect expected;
    };
    // The notch moves the top edge to 80: TopLeft comes to 80 + 20 = 100, Centre to 80 + (1920 -
    // 40) / 2 = 1020. Across, (1000 - 100) / 2 = 450 lands on 452. Everywhere reaches under the
    // notch.
    for (const Case& c :
         {Case{At::TopLeft, All(20), {20, 100, 100, 40}}, Case{At::BottomRight, All(20), {880, 1940, 100, 40}},
          Case{At::Centre, {}, {452, 1020, 100, 40}}, Case{At::BottomEdge, All(20), {20, 1940, 960, 40}},
          Case{At::Everywhere, {}, {0, 0, 1000, 2000}}})
        EXPECT_EQ(canvas.Add<Block>({.at = c.at, .margin = c.margin}).Area(), c.expected);
}

TEST_F(Layout, AWindowGrowsWithItsContentAndNeverBeyondTheScreen) {
    struct Panel : Component {};
    Canvas::SetScreen({1080, 1600});
    const WindowOptions standing{.width = 800}, hanging{.at = At::Top, .width = 800, .margin = {.top = 300}};
    for (const WindowOptions& options : {standing, hanging}) {
        Panel& panel = canvas.node.AddChild("Panel").Add<Panel>();
        Box& box = Window(panel, "title", options);
        // Found by name, so the first round's window must be gone before the second round looks;
        // the Destroy at the end of the loop sees to that.
        const Element& window = *Canvas::Find("window");
        box.Add<Block>({.height = 200});
        const float small = window.Size().y;
        ScrollList& list = box.List();
        for (int i = 0; i < 5; ++i) list.Content().Add<Block>({});
        EXPECT_GT(window.Size().y, small);
        EXPECT_EQ(list.Size().y, 5 * 40 + 4 * 12);
        // Now 105 rows of 40 need 4200 before any gap, far beyond 1600, so the list has to give
        // way and scroll while the button below it stays within the window.
        for (int i = 0; i < 100; ++i) list.Content().Add<Block>({});
        Element& button = box.Add<Block>({});
        EXPECT_LE(window.ScreenArea().Bottom(), 1600);
        EXPECT_LE(button.ScreenArea().Bottom(), window.ScreenArea().Bottom());
        list.ScrollToEnd();
        EXPECT_TRUE(list.Contains(list.Content().node.Children().back()->element->ScreenArea().Centre()));
        Destroy(panel.node);
    }
}

TEST_F(Layout, NothingIsLaidOutInAQuietFrame) {
    Block& block = canvas.Add<Block>({});
    app.Turn();
    const int before = block.arranged;
    app.TurnFor(0.2);
    EXPECT_EQ(block.arranged, before);
}

TEST_F(Layout, ABoxMayBeFilledAnewByWhatIsLeavingIt) {
    Box& box = canvas.Column();
    auto& field = box.Input({.name = "field"});
    // Runs from inside the outer RemoveAll, when the focused field goes. The nested call must not
    // trip over the field that is leaving, and the outer one must spare the child added here.
    field.onEnd = [&](const std::string&) {
        box.RemoveAll();
        box.Add<Block>({.name = "new"});
    };
    field.Focus();
    box.RemoveAll();
    ASSERT_EQ(box.node.Children().size(), 1u);
    EXPECT_EQ(box.node.Children().front()->name, "new");
}

TEST_F(Layout, WhatIsGoingTakesNoRoomEvenWhenThatIsMeasuredMeanwhile) {
    struct Measuring : Component {
        // Measures the parent while this child is still being destroyed. If the leaving child were
        // counted then, 80 would remain as the parent's height.
        void OnDestroy() override { node.Parent()->element->Size(); }
    };
    Box& box = canvas.Column({.gap = 0, .at = At::TopLeft, .width = 200});
    box.Add<Block>({});
    Block& going = box.Add<Block>({});
    going.node.Add<Measuring>();
    EXPECT_EQ(box.Size().y, 80);
    Destroy(going.node);
    EXPECT_EQ(box.Size().y, 40);
}

TEST_F(Layout, FrontmostIsTheHighestOrderThenTheLatest) {
    Canvas& above = Loop::Root().AddChild("Above").Add<Canvas>(10);
    for (const char* name : {"a", "b", "c"}) canvas.Add<Block>({.at = At::TopLeft, .name = name});
    above.Add<Block>({.at = At::TopLeft, .name = "d"});
    EXPECT_EQ(FrontToBack({5, 5}), "d c b a ");
    Canvas::Find("a")->SetOrder(20);
    EXPECT_EQ(FrontToBack({5, 5}), "a d c b ");
    Canvas::Find("b")->SetOrder(20);
    EXPECT_EQ(FrontToBack({5, 5}), "b a d c ");
    above.Hide();
    EXPECT_EQ(FrontToBack({5, 5}), "b a c ");
}

TEST_F(Layout, GroupsCarryOpacityReactingAndCatchingApart) {
    Box& group = canvas.Layers({.at = At::TopLeft});
    Block& block = group.Add<Block>({.name = "block"});
    group.opacity = 0.5f;
    block.opacity = 0.5f;
    EXPECT_EQ(block.SeenOpacity(), 0.25f);
    group.reacts = false;
    EXPECT_FALSE(block.Reacts());
    EXPECT_EQ(FrontToBack({5, 5}), "block ");
    group.catches = false;
    EXPECT_EQ(FrontToBack({5, 5}), "");
    // Steps out of all three at once: it is hit again, reacts again, and its opacity is its own
    // 0.5.
    block.ignoresParents = true;
    EXPECT_EQ(FrontToBack({5, 5}), "block ");
    EXPECT_TRUE(block.Reacts());
    EXPECT_EQ(block.SeenOpacity(), 0.5f);
}

TEST_F(Layout, TurnedAndStretchedElementsAreFoundWhereTheyAreSeen) {
    Block& block = canvas.Add<Block>({.at = At::TopLeft, .margin = {.left = 200, .top = 200}});
    block.scale = {2, 2};
    block.rotation = 90;
    // Turned round its centre at 250, 220 and doubled to 200 by 80, it covers x 210 to 290 and y
    // 120 to 320. The second point would lie inside without the turn.
    EXPECT_TRUE(block.Contains({250, 310}));  // now it stands upright
    EXPECT_FALSE(block.Contains({205, 220}));
    const Vec2 there = block.FromScreen(block.ToScreen({10, 20}));
    EXPECT_NEAR(there.x, 10, 0.01);
    EXPECT_NEAR(there.y, 20, 0.01);
}

struct Actor : Component {
    std::string story;
    Task<> Play(Ref<Element> what) {
        // Awaiting a tween gives true if it ran to its end and false if it was stopped before.
        story += co_await MoveTo(*what, {0, 100}, 0.5f, {.ease = Ease::Linear}) ? "moved " : "stopped ";
        co_await FadeTo(*what, 0, 0.5f);
        story += "gone";
    }
};

TEST_F(Layout, TweensFollowEachOtherAndANewOneReplacesTheOld) {
    Block& block = canvas.Add<Block>({});
    Actor& actor = canvas.node.Add<Actor>();
    actor.Run(actor.Play(block));
    app.TurnFor(0.25);
    // Half of 0.5 s, linear, is half of 100; the 4 allows for whole frames.
    EXPECT_NEAR(block.offset.y, 50, 4);
    app.TurnFor(1);
    EXPECT_EQ(actor.story, "moved gone");
    EXPECT_EQ(block.opacity, 0);

    // The second fade takes the opacity over, which ends the first at once, without a turn.
    const Tween first = FadeTo(block, 1, 1), second = FadeTo(block, 0.5f, 1);
    EXPECT_FALSE(first.IsRunning());
    second.Complete();
    EXPECT_EQ(block.opacity, 0.5f);
    const Tween third = MoveTo(block, {}, 1);
    block.Hide();
    app.Turn();
    EXPECT_FALSE(third.IsRunning());
}

}  // namespace
