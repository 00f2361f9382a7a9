// Who touches whom, and who is told.

#include "engine/Contacts.h"

#include <gtest/gtest.h>

#include "engine/App.h"

namespace {

// In the story + is an enter, = a stay and - an exit, written by the listener of the one who is
// told.
struct Touchings : testing::Test {
    App app;
    std::string story;

    Collider& Add(const std::string& name, Vec2 at, bool asks = false) {
        Node& node = Loop::Root().AddChild(name);
        node.SetPosition(at);
        Collider& box = node.Add<Collider>();
        box.asks = asks;
        struct Teller : Component {};
        auto& teller = node.Add<Teller>();
        teller.Listen(box.OnEnter, [this, name](Collider& other) { story += name + "+" + other.node.name + " "; });
        teller.Listen(box.OnStay, [this, name](Collider& other) { story += name + "=" + other.node.name + " "; });
        teller.Listen(box.OnExit, [this, name](Collider* other) {
            // The other one may be destroyed by the time the exit is told; the pointer is null
            // then.
            story += name + "-" + (other ? other->node.name : "gone") + " ";
        });
        return box;
    }
    std::string Step() {
        story.clear();
        // Just over one step, so that rounding cannot lose it. Over the seven calls of the longest
        // test the surplus adds up to 0.07 of a step, too little for a second one.
        app.Turn(Clock::StepSeconds * 1.01);
        return story;
    }
};

TEST_F(Touchings, ExitsComeFirstThenEntersThenStaysAndBothSidesAreTold) {
    Collider& me = Add("me", {}, true);
    Collider& a = Add("a", {0.5f, 0});
    Collider& b = Add("b", {-0.5f, 0});
    Collider& c = Add("c", {5, 0});
    EXPECT_EQ(Step(), "me+a a+me me+b b+me ") << "the oldest first";
    EXPECT_EQ(Step(), "me=a a=me me=b b=me ") << "though nobody moves";
    a.node.SetPosition({5, 0});
    c.node.SetPosition({0, 0.5f});
    EXPECT_EQ(Step(), "me-a a-me me+c c+me me=b b=me ") << "a and c do not ask, so they never touch each other";

    b.SetEnabled(false);
    Destroy(c.node);
    // A collider that is off can still be named; a destroyed one is null, and its own listener
    // went with it, so nothing is heard from c.
    EXPECT_EQ(Step(), "me-b b-me me-gone ");
    EXPECT_EQ(Step(), "");
    b.SetEnabled(true);
    Contacts::IgnorePair(me, b);
    EXPECT_EQ(Step(), "");
    Contacts::IgnorePair(b, me, false);
    EXPECT_EQ(Step(), "me+b b+me ");
}

TEST_F(Touchings, AHandlerMayDestroyWhatItTouched) {
    Collider& me = Add("me", {}, true);
    Add("coin", {});
    // The coin goes before its own side is told, so no coin+me is written.
    me.OnEnter.Subscribe([](Collider& other) { Destroy(other.node); });
    EXPECT_EQ(Step(), "me+coin ");
    EXPECT_EQ(Step(), "me-gone ");

    Add("bomb", {});
    Collider& near = Add("near", {});
    // Held by Ref, since near may be gone when a later enter comes. The bomb is met first, and
    // near dies in that same step before its turn.
    me.OnEnter.Subscribe([near = Ref(near)](Collider&) {
        if (near) Destroy(near->node);
    });
    EXPECT_EQ(Step(), "me+bomb ");
    EXPECT_EQ(Step(), "me-gone ") << "only the bomb: the other one was never met";
}

TEST_F(Touchings, BoxesFollowTheirNodes) {
    Collider& box = Add("box", {10, 0});
    box.size = {2, 1};
    box.offset = {3, 0};
    EXPECT_TRUE(box.Contains({13.9f, 0}));
    box.node.SetMirrored(true);
    // Mirroring turns the offset to -3: centre 7, x from 6 to 8. Scale 2 doubles offset and size:
    // centre 4, x from 2 to 6.
    EXPECT_EQ(box.Area(), (Rect{6, -0.5f, 2, 1}));
    box.node.SetScale({2, 2});
    EXPECT_EQ(box.Area(), (Rect{2, -1, 4, 2}));
    EXPECT_EQ(Contacts::Overlapping({0, 0, 3, 3}), std::vector<Collider*>{&box});
}

}  // namespace
