// The life of nodes, components, events and tasks.

#include "engine/Node.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/Loop.h"
#include "engine/Worker.h"

namespace {

// Checks in which order components are created, enabled, started, disabled and destroyed, and what
// becomes of their listeners, tasks and delayed calls when they end. Teller components write their
// hooks into this shared text, and tests compare it as a whole. World::Frame runs one frame by
// hand and moves the clock by a chosen step, so waits are counted in frames. Work on other threads
// is the exception and is waited for in real time.
std::string story;

// Each hook leaves the name and a mark, so a component "a" that is created, enabled and started
// reads "a+ aon astart ".
struct Teller : Component {
    explicit Teller(std::string n) : name(std::move(n)) {}
    void OnCreate() override { story += name + "+ "; }
    void OnEnable() override { story += name + "on "; }
    void OnStart() override { story += name + "start "; }
    void OnDisable() override { story += name + "off "; }
    void OnDestroy() override { story += name + "- "; }
    std::string name;
};

struct World : testing::Test {
    // The story is global and would otherwise carry over from the test before.
    World() { story.clear(), Clock::HoldForTest(); }
    void Frame(double seconds = 1.0 / 60) {
        // The clock moves first, so that everything run in this frame already sees the new time.
        Clock::Turn(seconds);
        loop.BeginFrame();
        loop.DeliverInbox();
        loop.RunSteps({});
        loop.RunFrame();
        loop.FreeMemory();
    }
    Loop loop;
};

TEST_F(World, ComponentsAreCreatedBeforeAnyIsEnabledAndEndChildrenFirst) {
    Node& scene = Loop::Root().AddChild("Scene", false);
    scene.Add<Teller>("a");
    Node& child = scene.AddChild("Child");
    child.Add<Teller>("b");
    // Creation does not wait for the scene to be switched on, but enabling does.
    EXPECT_EQ(story, "a+ b+ ");
    scene.SetActive(true);
    Frame();
    // Enabling goes from parent to child, and no component starts before both are enabled.
    EXPECT_EQ(story, "a+ b+ aon bon astart bstart ");
    story.clear();
    const Ref<Node> ref(child);
    Destroy(scene);
    // Ending runs the other way, child before parent, and both are off before the first is
    // destroyed.
    EXPECT_EQ(story, "boff aoff b- a- ");
    // The reference is empty right after Destroy, without a frame in between.
    EXPECT_FALSE(ref);
}

TEST_F(World, AComponentThatSwitchesItsNodeOnIsStillCreatedFirst) {
    struct Eager : Teller {
        using Teller::Teller;
        void OnCreate() override {
            // Comes before the base class writes "a+", yet the story has "a+" first: enabling is
            // held back until OnCreate has returned.
            node.SetActive(true);
            Teller::OnCreate();
        }
    };
    Loop::Root().AddChild("Panel", false).Add<Eager>("a");
    EXPECT_EQ(story, "a+ aon ");
}

struct Remover : Component {
    Ref<Node> victim;
    void OnDisable() override {
        // The victim may have ended through another handler, so the reference is tested first.
        if (victim) Destroy(*victim);
    }
};

TEST_F(World, HandlersMayDestroySiblingsParentsAndThemselves) {
    Node& scene = Loop::Root().AddChild("Scene");
    Node& first = scene.AddChild("first");
    Node& second = scene.AddChild("second");
    scene.AddChild("third").Add<Teller>("c");
    // The first node ends itself and the second ends their common parent, both while that parent
    // is still switching its children off.
    first.Add<Remover>().victim = first;
    second.Add<Remover>().victim = scene;
    story.clear();
    scene.SetActive(false);
    // The third node is told of its end once, although switching off and destroying reach it by
    // different ways.
    EXPECT_EQ(story, "coff c- ");
    Frame();
    EXPECT_EQ(Loop::Root().Children().size(), 1u);
}

// Whoever ends with a parent may ask for the end of that parent, or of itself, once more.
TEST_F(World, EveryEndIsToldOnceHoweverOftenItIsAskedFor) {
    // Ends itself while being switched off. It does not call the base method, so no "hastyoff"
    // appears in the story.
    struct Hasty : Teller {
        using Teller::Teller;
        void OnDisable() override { Destroy(*this); }
    };
    // Asks for the end of its node's parent from within its own end.
    struct Insisting : Teller {
        using Teller::Teller;
        void OnDestroy() override {
            Teller::OnDestroy();
            Destroy(*node.Parent());
        }
    };
    Node& scene = Loop::Root().AddChild("Scene");
    Node& panel = scene.AddChild("Panel");
    panel.Add<Teller>("panel");
    Node& field = panel.AddChild("Field");
    field.Add<Hasty>("hasty");
    field.Add<Insisting>("insisting");
    story.clear();
    Destroy(scene);
    // Hasty ends in the middle of the switching off, so its "-" comes before the others' "off".
    // Insisting then asks again for the panel, which is already ending, and "panel- " still
    // appears once.
    EXPECT_EQ(story, "hasty- insistingoff paneloff insisting- panel- ");

    Node& other = Loop::Root().AddChild("Other");
    Component& alone = other.AddChild("Field").Add<Insisting>("alone");
    other.AddChild("Beside").Add<Teller>("beside");
    story.clear();
    // Ends one component, not its node. Its OnDestroy then takes the parent "Other" along, and
    // with it the node beside.
    Destroy(alone);
    EXPECT_EQ(story, "aloneoff alone- besideoff beside- ");
    Frame();
}

// A panel that is opened again by what its closing set off.
TEST_F(World, WhatIsSwitchedOnInItsOwnEndGoesOnWorking) {
    // Static, because methods of a local class cannot use the automatic variables of the function
    // around it.
    static Event<> event;
    struct Panel : Component {
        int heard = 0, ticks = 0, closings = 0;
        void OnEnable() override {
            Listen(event, [this] { ++heard; });
            Run(Tick());
        }
        void OnDisable() override {
            // Only the first closing opens the panel again, from inside OnDisable. The listener
            // and the task begun there belong to the new opening and must survive the cleaning up
            // after the old one.
            if (++closings == 1) node.SetActive(true);
        }
        Task<> Tick() {
            // Counts after each wait, so ticks equals the number of frames that this task has
            // lived through.
            for (;; ++ticks) co_await NextFrame();
        }
    };
    Panel& panel = Loop::Root().AddChild("Panel").Add<Panel>();
    panel.node.SetActive(false);
    event();
    Frame(), Frame();
    // One and not two: the listener of the first opening is gone and the new one is there.
    EXPECT_EQ(panel.heard, 1);
    // Two frames with one living task; if the old task had gone on as well, it would be four.
    EXPECT_EQ(panel.ticks, 2);
    // The second closing is final, so both counters must stand still from here on.
    panel.node.SetActive(false);
    event();
    Frame();
    EXPECT_EQ(panel.heard, 1);
    EXPECT_EQ(panel.ticks, 2);
}

TEST_F(World, NothingBeginsToWorkInWhatIsOnItsWayOut) {
    static Event<> event;
    // Reports a failure if it is enabled, gets a frame or hears the event. Being created is
    // allowed.
    struct Latecomer : Component {
        void OnCreate() override { Listen(event, &Latecomer::Fail); }
        void OnEnable() override { Fail(); }
        void OnFrame() override { Fail(); }
        void Fail() { ADD_FAILURE() << "its parent is gone"; }
    };
    // Adds a latecomer in two ways: beside itself while it is being switched off, and beneath
    // itself after its parent has been destroyed.
    struct Box : Component {
        void OnDisable() override { node.Parent()->AddChild("as it closes").Add<Latecomer>(); }
        Task<> Leave() {
            co_await NextFrame();
            // Ends the component that this task belongs to, yet the task runs on to its next wait
            // or its end, so the line below is carried out.
            Destroy(*node.Parent());
            node.AddChild("after that").Add<Latecomer>();
        }
    };
    auto& box = Loop::Root().AddChild("Panel").AddChild("Box").Add<Box>();
    box.Run(box.Leave());
    Frame(), Frame();
    // Raised last, to catch a latecomer that has begun to listen in OnCreate.
    event();
}

struct Waiter : Component {
    int got = 0;
    Busy busy;
    Task<int> Half(int value) {
        co_await Wait(1);
        co_return value / 2;
    }
    Task<> Work() {
        // Lives in the coroutine's frame, so busy stays taken until the task ends or its frame is
        // destroyed.
        const auto hold = busy.Take();
        got = 1;
        // Half waits a second and returns 84 / 2, so 42 shows that a value comes back through a
        // nested task.
        got = co_await Half(84);
        co_await Wait(5);
        got = -1;
    }
    Task<> Suicide() {
        co_await NextFrame();
        node.SetActive(false);
        got = 7;  // goes on to the next wait
        co_await NextFrame();
        got = 8;
    }
    Task<> Fail() {
        co_await Wait(0.1);
        throw std::runtime_error("no");
    }
    Task<> Catch() {
        try {
            // What Fail throws after its wait comes out here, in the task that awaits it.
            co_await Fail();
        } catch (const std::exception&) {
            got = 3;
        }
    }
};

TEST_F(World, TasksRunAtOnceAndEndWithTheirComponent) {
    auto& waiter = Loop::Root().AddChild("W").Add<Waiter>();
    waiter.Run(waiter.Work());
    // No frame has run yet: Run carries the task to its first wait at once.
    EXPECT_EQ(waiter.got, 1);
    // 70 frames are about 1.17 seconds, past the wait of one second and well within the next one
    // of five.
    for (int i = 0; i < 70; ++i) Frame();
    EXPECT_EQ(waiter.got, 42);
    EXPECT_TRUE(waiter.busy);
    waiter.node.SetActive(false);
    // Switching off destroys the waiting task together with its hold.
    EXPECT_FALSE(waiter.busy);
    waiter.node.SetActive(true);
    waiter.Run(waiter.Catch());
    for (int i = 0; i < 10; ++i) Frame();
    EXPECT_EQ(waiter.got, 3);
    waiter.Run(waiter.Suicide());
    // The first frame sets 7 after the node has gone off; if the task still lived, the next would
    // make it 8.
    Frame(), Frame(), Frame();
    EXPECT_EQ(waiter.got, 7);
    waiter.node.SetActive(true);
    // Both calls have the same name, so the second replaces the first. After 9 frames, 0.15
    // seconds, the first would have set 10; after 18, 0.3 seconds, the second has set 11.
    waiter.Later("x", 0.1, [&] { waiter.got = 10; });
    waiter.Later("x", 0.2, [&] { waiter.got = 11; });
    for (int i = 0; i < 9; ++i) Frame();
    EXPECT_EQ(waiter.got, 7);
    for (int i = 0; i < 9; ++i) Frame();
    EXPECT_EQ(waiter.got, 11);

    // A call that plans itself anew can still be cancelled.
    waiter.Later("x", 0.01, [&] { waiter.Later("x", 0.1, [&] { waiter.got = 12; }); });
    // Three frames, 0.05 seconds, are enough for the outer call to run and plan the inner one,
    // which is not due yet.
    for (int i = 0; i < 3; ++i) Frame();
    waiter.CancelLater("x");
    for (int i = 0; i < 9; ++i) Frame();
    EXPECT_EQ(waiter.got, 11);
}

struct Painter : Component {
    std::thread::id painted, shown;
    Task<> Paint() {
        painted = co_await OnWorker([] { return std::this_thread::get_id(); });
        try {
            // Thrown on the worker's thread and thrown again at this co_await, where the task can
            // catch it.
            co_await OnWorker([]() -> int { throw std::runtime_error("no paint"); });
        } catch (const std::runtime_error&) {
            shown = std::this_thread::get_id();
        }
    }
};

TEST_F(World, HeavyWorkRunsBesideTheLoopAndItsTaskGoesOnInIt) {
    auto& painter = Loop::Root().AddChild("P").Add<Painter>();
    auto& gone = Loop::Root().AddChild("G").Add<Painter>();
    gone.Run(gone.Paint());
    // Switched off while its work is still under way: the result must not wake the task, so shown
    // keeps the id of no thread.
    gone.node.SetActive(false);
    painter.Run(painter.Paint());
    // Workers run in real time, which the held clock does not measure, so the test sleeps between
    // frames and gives up after 1000 of them.
    for (int i = 0; i < 1000 && painter.shown == std::thread::id(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        Frame();
    }
    // After the worker's failure the task goes on in the thread that turns the loop.
    EXPECT_EQ(painter.shown, std::this_thread::get_id());
    EXPECT_NE(painter.painted, std::thread::id());
    EXPECT_NE(painter.painted, painter.shown);
    EXPECT_EQ(gone.shown, std::thread::id());
}

TEST_F(World, ARaiseSkipsListenersThatEndedMeanwhile) {
    Event<int> event;
    struct Hearer : Component {
        Event<int>* event;
        int heard = 0;
        Ref<Node> victim;
        explicit Hearer(Event<int>* e) : event(e) {}
        void OnEnable() override { Listen(*event, &Hearer::Hear); }
        void Hear(int by) {
            heard += by;
            if (victim) Destroy(*victim);
        }
    };
    auto& a = Loop::Root().AddChild("a").Add<Hearer>(&event);
    auto& b = Loop::Root().AddChild("b").Add<Hearer>(&event);
    // The first listener to be called destroys the second in the middle of the raise.
    a.victim = b.node;
    event(2);
    EXPECT_EQ(a.heard, 2);
    // The raise began while b was still listening, but it must look again before each call.
    EXPECT_EQ(b.heard, 0);
    a.node.SetActive(false);
    event(2);
    EXPECT_EQ(a.heard, 2);
    // One hearer was destroyed and the other switched off; neither may leave a listener behind.
    EXPECT_EQ(Listener::Living(), 0);

    struct Shy : Component {
        Event<int>* event;
        explicit Shy(Event<int>* e) : event(e) {}
        void OnEnable() override {
            node.SetActive(false);
            // The node went off one line earlier, within the same OnEnable, so this listener must
            // not come to life.
            Listen(*event, [](int) { ADD_FAILURE() << "it is off"; });
        }
    };
    Loop::Root().AddChild("shy").Add<Shy>(&event);
    event(2);
}

TEST_F(World, AMirroredFigureTurnsAllButItsTexts) {
    Node& figure = Loop::Root().AddChild("f");
    figure.SetPosition({10, 5});
    Node& hand = figure.AddChild("hand");
    hand.SetLocalPosition({-1, 2});
    Node& text = figure.AddChild("text");
    text.SetUnturned(true);
    figure.SetMirrored(true);
    // Unmirrored, the hand would be at (9, 7). Mirroring turns its offset of -1 into +1, so x is
    // 10 + 1 = 11 and y stays 5 + 2 = 7.
    EXPECT_EQ(hand.Position(), (Vec2{11, 7}));
    EXPECT_GT(text.World().a, 0);
    // Setting a position has to undo the parent's mirroring: the local x must become 10, as 10 -
    // 10 gives 0.
    hand.SetPosition({0, 0});
    EXPECT_EQ(hand.Position(), (Vec2{0, 0}));
}

}  // namespace
