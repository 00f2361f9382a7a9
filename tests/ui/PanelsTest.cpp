// How panels, questions, notices and loading screens come and go.

#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Scene.h"
#include "engine/Widgets.h"
#include "protocol/NetworkEvents.h"
#include "ui/CloseOnOutsideClick.h"
#include "ui/DoubleClickHandler.h"
#include "ui/GlobalUIClickSound.h"
#include "ui/LoadingProgressUI.h"
#include "ui/PanelDirectory.h"
#include "ui/PromptManager.h"
#include "ui/ServiceErrorDisplay.h"
#include "ui/Services.h"

namespace {

using Phase = PointerSample::Phase;

// Counts how often it is built and closed, so that tests can see that building happens once,
// however often the panel opens, and that every way of closing goes through Close.
class TestPanel : public UIPanelBase {
public:
    int built = 0, closed = 0;
    Ref<Button> inside;

    // Read in OnBuild, so it has to be set before the panel is opened for the first time. A later
    // change would have no effect.
    float height = Auto;

    void OnBuild() override {
        ++built;
        inside = Window(*this, "test", {.width = 800, .height = height}).Button("inside", [] {}, {.name = "inside"});
    }
    void Close() override {
        ++closed;
        UIPanelBase::Close();
    }
};

// Tests act on this as a player would: Tap sends a press and a release through the pointer, each
// in a frame of its own, and elements are found by name on the canvas. The app is declared first,
// since the canvas is hung into its loop.
struct Panels : testing::Test {
    App app;
    Canvas& canvas = Loop::Root().AddChild("Panels").Add<Canvas>(100);
    // In canvas units, and outside the test window, so a tap here is one beside the panel.
    const Vec2 beside{20, 2300};

    Panels() {
        StartServices();
        PanelDirectory::Add<TestPanel>("test");
        // This makes the panel known but does not yet build its contents: the first test still
        // finds a count of 0 here.
        PanelDirectory::Build(canvas.node);
    }
    // Takes canvas units and divides them into pixels, which the pointer expects. The pointer id
    // is 1 throughout, so a Down and the next Up belong to one finger.
    void Do(Phase phase, Vec2 at) {
        Loop::Post([=] { Pointer::Handle({{1, phase, at / UnitsPerPixel}}); });  // within the frame, as a device does
        app.Turn();
    }
    void Tap(Vec2 at) { Do(Phase::Down, at), Do(Phase::Up, at); }
    // The element has to be on the screen, because what Find returns is used unchecked, and it is
    // null for something no longer shown.
    void Tap(const char* name) { Tap(Canvas::Find(name)->ScreenArea().Centre()); }
};

TEST_F(Panels, OpenByNameAndCloseInOneWay) {
    TestPanel& panel = *PanelDirectory::Get<TestPanel>();
    EXPECT_FALSE(PanelDirectory::Open("nothing"));
    EXPECT_EQ(panel.built, 0);
    PanelDirectory::Open("test");
    EXPECT_TRUE(UIPanelBase::AnyOpen(UIPanelBase::Covers::WholeHud));
    app.TurnFor(0.5);

    Tap("inside"), Tap("title"), Tap("window");
    const Vec2 onWindow = panel.childPanel->ScreenArea().Centre();
    // A press has to begin and end outside to close the panel. Neither half alone is enough,
    // whichever comes first.
    Do(Phase::Down, onWindow), Do(Phase::Up, beside);
    Do(Phase::Down, beside), Do(Phase::Up, onWindow);
    EXPECT_TRUE(panel.IsOpen());
    Tap(beside);
    EXPECT_FALSE(panel.IsOpen());

    panel.Open();
    app.TurnFor(0.5);
    Tap("close");
    panel.Open();
    App::OnKey({.key = Key::Back});
    EXPECT_FALSE(panel.IsOpen());
    // Three openings were ended by a tap beside, by the close button and by the Back key, and each
    // went through Close once. The contents were built at the first opening and used again.
    EXPECT_EQ(panel.closed, 3);
    EXPECT_EQ(panel.built, 1);
}

TEST_F(Panels, TapsBesideThemCloseOneAfterTheOtherAndGoNoFurther) {
    TestPanel& lower = *PanelDirectory::Get<TestPanel>();
    lower.Open();
    // Made by hand, because the directory already holds its one panel of this type. It opens last
    // and so is the first to close.
    canvas.node.AddChild("upper", false).Add<TestPanel>().Open();
    app.TurnFor(0.6);
    Tap(beside);
    EXPECT_TRUE(lower.IsOpen());
    app.TurnFor(0.3);
    Tap(beside);
    EXPECT_FALSE(lower.IsOpen());
    // No time passes after the lower panel closes, and no panel is open any more. Even so, this
    // tap must not reach the world behind.
    Tap(beside);
    EXPECT_FALSE(Pointer::LastHitWorld());
}

TEST_F(Panels, AHeldPressClosesNothingAndOnePressClosesOneThing) {
    // Both menus lie in the same place, so the centre of the upper one is also inside the lower
    // one.
    const auto menu = [&](const char* name) -> Element& {
        Element& element = canvas.Layers({.frame = "ui/hud", .at = At::Top, .width = 200, .height = 200, .name = name});
        element.node.Add<CloseOnOutsideClick>();
        return element;
    };
    TestPanel& panel = *PanelDirectory::Get<TestPanel>();
    panel.Open();
    app.TurnFor(0.5);

    Do(Phase::Down, beside);
    // The menus appear while the finger is already down. That press began before them, so its
    // release must close neither, and for the panel it ends inside.
    Element &lower = menu("lower"), &upper = menu("upper");
    app.TurnFor(0.5);
    Do(Phase::Up, panel.childPanel->ScreenArea().Centre());
    app.TurnFor(0.5);
    EXPECT_TRUE(upper.IsShown() && panel.IsOpen());

    Tap(upper.ScreenArea().Centre());
    // Three things are open and each tap beside closes one, the newest first: upper, lower, then
    // the panel.
    Tap(beside);
    app.TurnFor(0.5);
    EXPECT_FALSE(upper.IsShown());
    EXPECT_TRUE(lower.IsShown() && panel.IsOpen());
    Tap(beside);
    app.TurnFor(0.5);
    EXPECT_FALSE(lower.IsShown());
    EXPECT_TRUE(panel.IsOpen());
    Tap(beside);
    EXPECT_FALSE(panel.IsOpen());
}

TEST_F(Panels, QuestionsWaitForTheirAnswerAndMayLeadToTheNext) {
    // A question belongs to the component that asked it, and this one exists to be destroyed while
    // its question is still open.
    class Asking : public Component {};
    Asking& owner = Loop::Root().AddChild("Asking").Add<Asking>();
    std::string story;
    const auto ask = [&](const std::string& name, std::function<void()> then = {}) {
        // The name is copied because the answer comes long after ask has returned. The story
        // outlives all the questions and can be referred to.
        const auto answer = [&story, name](const char* word) { story += word + name + " "; };
        PromptManager::ShowConfirm(
            owner, "title", Literal(name),
            [answer, then] {
                answer("yes ");
                if (then) then();
            },
            [answer] { answer("no "); });
        app.TurnFor(0.5);
    };
    ask("a");
    // When b is confirmed, c is asked from within that answer, so the new question opens while the
    // old one is still being dealt with.
    ask("b", [&] { ask("c"); });  // takes the place of the first
    Tap(beside);
    // Question a was displaced without being answered, and a tap beside is no answer to b either.
    EXPECT_EQ(story, "");
    Tap("confirm");
    app.TurnFor(0.5);
    // Question c must still be there: closing b after its answer may not take the next question
    // along.
    ASSERT_TRUE(Canvas::Find("content"));
    // Escape counts as no, which completes the story: yes to b, no to c, nothing for a.
    App::OnKey({.key = Key::Escape});
    EXPECT_EQ(story, "yes b no c ");

    ask("d");
    // Without its owner nobody is left to take the answer, so the question goes as well.
    Destroy(owner.node);
    app.Turn();
    EXPECT_FALSE(Canvas::Find("content"));
}

TEST_F(Panels, ASecondPressCountsAsDoubleOnlySoonAfterTheFirst) {
    Element& cell = canvas.Layers({.frame = "ui/hud", .at = At::Top, .width = 200, .height = 200, .name = "cell"});
    cell.solid = true;
    std::string story;
    cell.node.Add<DoubleClickHandler>().SetCallbacks([&] { story += "single "; }, [&] { story += "double "; });
    app.Turn();
    // The second tap follows after 0.25 s and makes a double. The third comes just as soon but
    // begins anew, since a double uses up both presses. The fourth comes after 0.4 s, which is too
    // late, so it is single again.
    for (const double pause : {0.25, 0.25, 0.4, 0.0}) {
        Tap("cell");
        app.TurnFor(pause);
    }
    EXPECT_EQ(story, "single double single single ");
}

TEST_F(Panels, AnErrorStaysForTheTimeOfTheLatest) {
    ServiceErrorDisplay& error = ServiceErrorDisplay::In(canvas);
    error.ShowError("no fire", 4);
    app.TurnFor(3);
    error.ShowError("no water", 4);
    // Now at 6.5 s. The first error would have ended at 4 s, but the second, shown at 3 s, runs
    // until 7 s. One second later it is gone.
    app.TurnFor(3.5);
    EXPECT_EQ(Canvas::Find("error")->ShownText(), "no water");
    app.TurnFor(1);
    EXPECT_EQ(Canvas::Find("error"), nullptr);
    // Without a time the error stays until something else ends it.
    error.ShowError("no flour");
    app.TurnFor(60);
    EXPECT_NE(Canvas::Find("error"), nullptr);
}

struct TallPanels : Panels, testing::WithParamInterface<float> {};
// From a low window to ones that leave little or no room above their title, where the notice has
// to go elsewhere.
INSTANTIATE_TEST_SUITE_P(Heights, TallPanels, testing::Values(600.0f, 2100.0f, 2340.0f));

TEST_P(TallPanels, KeepTheirTitlesFreeOfNotices) {
    TestPanel& panel = *PanelDirectory::Get<TestPanel>();
    // Set before Open, because the window takes its height when it is built.
    panel.height = GetParam();
    panel.Open();
    NetworkEvents::OnNotifyReceived("user", "one");
    app.TurnFor(1);
    const Rect notice = Canvas::Find("toast")->ScreenArea();
    EXPECT_FALSE(notice.Overlaps(Canvas::Find("title")->ScreenArea())) << notice.y;
    EXPECT_GE(notice.y, 0);
}

TEST_F(Panels, NoticesEndInTheirSlotsHoweverFastTheyCome) {
    Scenes::Define({"Next", {}, [](Node&) {}});
    const auto say = [](const char* text) { NetworkEvents::OnNotifyReceived("user", text); };
    const auto places = [] {
        std::vector<std::pair<std::string, Rect>> found;
        // Notices are looked for under the kept root, which survives a change of scene. Each is
        // paired with the area of its parent, the box around the text.
        Loop::Kept().Each<Text>([&](Text& text) {
            if (text.node.name == "notice" && text.IsShown())
                found.emplace_back(text.ShownText(), text.Parent()->ScreenArea());
        });
        return found;
    };
    say("one"), app.TurnFor(0.1);
    // The same text twice in a row gives one notice, while "Two" with a capital is a different
    // one. Four calls therefore leave three notices.
    say("two"), say("two"), app.TurnFor(0.1);
    say("Two"), app.TurnFor(0.1);
    Scenes::Enter("Next");
    app.TurnFor(1);
    auto shown = places();
    ASSERT_EQ(shown.size(), 3u);
    EXPECT_EQ(shown[2].first, "Two");
    // The newest notice has the top slot and the older ones lie below it, without overlapping,
    // although the scene changed while they were still moving.
    EXPECT_EQ(shown[2].second.y, 96);
    for (int i : {0, 1}) EXPECT_GT(shown[size_t(i)].second.y, shown[size_t(i) + 1].second.Bottom());

    say("four"), app.TurnFor(0.5);
    EXPECT_EQ(places().size(), 3u);
    // There is room for three, so the fourth pushes out the oldest, "one".
    EXPECT_EQ(places()[0].first, "two");
    app.TurnFor(5);
    EXPECT_EQ(places().size(), 0u);
    // A text is held back as a repetition only while it is still shown. Once gone, it may come
    // again, and at once.
    say("two");
    EXPECT_EQ(places().size(), 1u);
}

TEST_F(Panels, TheLoadingScreenCanReturnWhileItFadesAndNeverCoversTheLoginForm) {
    Scenes::Define({"Login", {}, [](Node&) {}});
    LoadingProgressUI::Show();
    LoadingProgressUI::OnStep("", 1);
    app.TurnFor(0.2);
    // The reference stays good through hiding and showing, because the same screen is used again.
    const Bar& bar = *Loop::Kept().Find("LoadingProgressUI")->GetBelow<Bar>();
    // The bar glides towards the reported step instead of jumping: after 0.2 s it has come about
    // 0.6 of the way to 1.
    EXPECT_NEAR(bar.value, 0.6f, 0.06f);
    LoadingProgressUI::Hide();
    app.TurnFor(0.5);
    // Shown again in the middle of fading out. The old fade must not go on and hide it, and the
    // bar starts from 0 again.
    LoadingProgressUI::Show();
    app.TurnFor(2);
    EXPECT_EQ(Loop::Kept().Find("LoadingProgressUI")->element->SeenOpacity(), 1);
    EXPECT_EQ(bar.value, 0);
    LoadingProgressUI::Hide();
    app.TurnFor(1);
    EXPECT_FALSE(LoadingProgressUI::IsShown());
    LoadingProgressUI::Show();
    // Entering the login scene takes the screen away without a call to Hide, and within 0.1 s, so
    // sooner than it would fade.
    Scenes::Enter("Login");
    app.TurnFor(0.1);
    EXPECT_FALSE(LoadingProgressUI::IsShown());
}

TEST_F(Panels, OnlyWhatAnswersAPressClicks) {
    PanelDirectory::Open("test");
    Button& button = *PanelDirectory::Get<TestPanel>()->inside;
    // The text itself answers nothing. The question is passed up to the button it lies in.
    EXPECT_TRUE(GlobalUIClickSound::IsClickable(button.node.GetBelow<Text>()));
    EXPECT_TRUE(GlobalUIClickSound::IsClickable(&canvas.Toggle("x")));
    EXPECT_FALSE(GlobalUIClickSound::IsClickable(&canvas.Slider()));
    EXPECT_FALSE(GlobalUIClickSound::IsClickable(PanelDirectory::Get<TestPanel>()->childPanel.Get()));
    EXPECT_FALSE(GlobalUIClickSound::IsClickable(nullptr));
    struct Dragger : Component, DragHandler {
        void OnDrag(const Touch&) override {}
    };
    button.node.Add<Dragger>();
    EXPECT_TRUE(GlobalUIClickSound::IsClickable(&button)) << "though it can be dragged, too";
    // A button that does not react makes no sound, even though it is still there.
    button.reacts = false;
    EXPECT_FALSE(GlobalUIClickSound::IsClickable(&button));
}

}  // namespace
