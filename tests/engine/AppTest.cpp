// What a frame is made of, its clocks, and scenes that follow each other.

#include "engine/App.h"

#include <gtest/gtest.h>

#include "engine/Contacts.h"
#include "engine/Element.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "engine/Tween.h"

namespace {

// Each test gets a fresh App. The destructor's body runs before app is destroyed, so the listener
// is off before the teardown can log anything: a test's listener captures locals by reference, and
// those are already gone by then.
struct Frames : testing::Test {
    App app;
    std::string story;
    ~Frames() override { Log::SetListener({}); }
};

// Writes one word per callback into the fixture's story, so the order of a whole frame can be
// compared as one string.
struct Diary : Element {
    explicit Diary(std::string& s) : story(s) {}
    std::string& story;

    void OnStart() override { story += "start "; }
    void OnStep() override { story += "step "; }
    void OnFrame() override { story += "frame "; }
    void OnLateFrame() override {
        story += "late ";
        // Asks for a new layout late in the frame. The word shows up where the diary was given
        // SetOrder; the error test below leaves that out and expects no layout.
        MarkPending();
    }
    void Arrange(Vec2) override { story += "layout "; }
    Task<> Sleep() {
        co_await NextFrame();
        story += "awake ";
        co_await EndOfFrame();
        story += "end ";
    }
};

TEST_F(Frames, HaveTheirOrder) {
    auto& diary = Loop::Root().AddChild("Diary").Add<Diary>(story);
    diary.SetOrder(0);
    diary.Run(diary.Sleep());
    Loop::Post([&] { story += "message "; });
    // Two whole steps fit into 2.5 and half a step is left over, so rounding cannot change the
    // count of two.
    app.Turn(2.5 * Clock::StepSeconds);
    // The message was posted last and still runs first, even before OnStart.
    EXPECT_EQ(story, "message start step step frame awake late layout end ");
}

TEST_F(Frames, GameTimeIsScaledAndTakesLittleOfALongPause) {
    auto& diary = Loop::Root().AddChild("Diary").Add<Diary>(story);
    const int64_t before = Clock::WallMs();
    app.Turn(60);
    EXPECT_NEAR(Clock::Time(), 0.1, 1e-6);
    EXPECT_NEAR(Clock::RealTime(), 60, 1e-6);
    EXPECT_EQ(Clock::WallMs() - before, 60000);
    size_t steps = 0;
    for (size_t at = story.find("step"); at != story.npos; at = story.find("step", at + 1)) ++steps;
    EXPECT_LE(steps, 12u);

    Clock::SetScale(0);
    std::string woken;
    diary.Later("game", 0.01, [&] { woken += "game "; });
    // A whole second passes at scale 0 and the 0.01 s are not used up: Later waits in game time.
    app.TurnFor(1);
    EXPECT_EQ(woken, "");
    Clock::SetScale(1);
    app.TurnFor(0.1);
    EXPECT_EQ(woken, "game ");
}

TEST_F(Frames, AnErrorInOneThingStandsInTheLogAndTheOthersGoOn) {
    struct Broken : Component {
        void OnEnable() override { throw std::runtime_error("no beginning"); }
        void OnStart() override { throw std::runtime_error("no start"); }
        void OnFrame() override { throw std::runtime_error("no frame"); }
        void OnDisable() override { throw std::runtime_error("no end"); }
        Task<> Wait() {
            // False when first asked, an error the second time, so the throw comes from a poll
            // after the wait has begun.
            co_await Until(
                [asked = 0]() mutable { return asked++ ? throw std::runtime_error("no condition") : false; });
        }
    };
    std::string said;
    Log::SetListener([&](Log::Level, std::string_view line) { said += std::string(line) + "\n"; });
    Node& both = Loop::Root().AddChild("Both");
    auto& broken = both.Add<Broken>();
    broken.Run(broken.Wait());
    // Shares the node with Broken, to show that one component's errors do not cost its neighbour
    // the callbacks.
    both.Add<Diary>(story);
    float way = 0;
    Animate(broken, 1, [](float) { throw std::runtime_error("no tween"); });
    Animate(broken, 1, [&](float now) { way = now; });
    Event<> event;
    event.Subscribe([] { throw std::runtime_error("no ear"); });
    event.Subscribe([&] { story += "heard "; });

    app.Turn(0.001);
    event();
    Destroy(both);
    // OnStart and OnFrame still run after OnEnable has thrown: an error is logged and does not
    // switch the component off.
    EXPECT_EQ(said,
              "[Loop] Both failed: no beginning\n[Loop] Both failed: no start\n[Loop] Both failed: no frame\n"
              "[Loop] Both failed: no tween\n[Task] ended by an error: no condition\n"
              "[Event] a listener failed: no ear\n[Loop] Both failed: no end\n");
    EXPECT_EQ(story, "start frame late heard ");
    EXPECT_GT(way, 0);
}

// ---- scenes

TEST_F(Frames, ASceneIsPreparedBesideTheOldOneAndHeldUntilItIsReleased) {
    Scenes::Define({"Login", {}, [&](Node&) { story += "login "; }});
    Scenes::Define({"Game", {[&] { story += "load "; }, [&] { story += "more "; }}, [&](Node& scene) {
                        story += scene.IsActive() ? "on " : "off ";
                        scene.AddChild("Map");
                    }});
    Scenes::Enter("Login");
    app.Turn();
    EXPECT_EQ(Scenes::Current(), "Login");
    Node& kept = Loop::Kept().AddChild("Kept");
    const Ref<Node> login(Scenes::Root()), survivor(kept);

    Scenes::Prepare("Game");
    app.Turn();
    // After one turn one of Game's two loading steps is done, hence a half.
    EXPECT_FLOAT_EQ(Scenes::Progress(), 0.5f);
    app.TurnFor(1);
    EXPECT_TRUE(Scenes::IsPrepared("Game"));
    EXPECT_TRUE(login) << "the old one goes on until then";
    Scenes::Prepare("Game");  // the first attempt to join failed
    Scenes::Define({"Other", {}, [](Node&) {}});
    Scenes::Release();
    app.Turn();
    EXPECT_EQ(story, "login load more off ") << "loaded once, built under a root that is off";
    EXPECT_FALSE(login);
    EXPECT_TRUE(survivor);
    // Off while the builder runs, on once the turn is over.
    EXPECT_TRUE(Scenes::Root().Find("Map")->IsActive());
}

}  // namespace
