// Presses, clicks and drags, and who gets them.

#include "engine/Pointer.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/Button.h"
#include "engine/Canvas.h"
#include "engine/Commitment.h"
#include "engine/Input.h"
#include "engine/Joystick.h"
#include "engine/ScrollList.h"
#include "engine/Slider.h"
#include "engine/Toggle.h"
#include "engine/Widgets.h"

namespace {

using Phase = PointerSample::Phase;

// Plays fingers on a canvas and reads from a shared text which buttons were heard. Do hands one
// sample to Pointer and turns the app once, so a plain Tap takes two frames, and LookAtIt lets
// enough time pass for what is shown to count as seen. The longer tests settle when a tap counts:
// one at an unmoved finger's place is refused if a committing button has just come there, while a
// finger that moves there is heard. The rest covers windows, lists, sliders, joysticks, toggles
// and text fields.
struct Touching : testing::Test {
    App app;
    // Follows the app in the declaration, so the app exists before anything is added to the root.
    Canvas& canvas = Loop::Root().AddChild("Canvas").Add<Canvas>();
    std::string story;

    std::function<void()> Says(std::string word) {
        // The word is copied, so every button keeps its own; the story is reached through the
        // fixture, which must outlive the button.
        return [this, word] { story += word + " "; };
    }
    void Do(Phase phase, Vec2 at, int64_t finger = 1) {
        // Tests give places in canvas units, and the division turns them into the pixels that
        // Pointer takes.
        Pointer::Handle({{finger, phase, at / UnitsPerPixel}});
        app.Turn();
    }
    void LookAtIt() { app.TurnFor(Commitment::Moment + 0.1); }
    void Tap(Vec2 at) { Do(Phase::Down, at), Do(Phase::Up, at); }
    void Tap(const Element& element) { Tap(element.ScreenArea().Centre()); }
    // As a thumb does, so many seconds after the one before it began.
    void TapAfter(double seconds, Vec2 at, double held = 0.08) {
        // Seconds count from press to press, so the time the last press was held is taken off: 0.3
        // after a press of 0.08 waits 0.22. The exchange also stores this press's length for the
        // next call.
        app.TurnFor(seconds - std::exchange(_held, held));
        Do(Phase::Down, at);
        // The frames turned by the two calls of Do are part of the time held, so 2/60 of a second
        // are taken off.
        app.TurnFor(held - 2.0 / 60);
        Do(Phase::Up, at);
    }
    void Drag(Vec2 from, Vec2 by) {
        Do(Phase::Down, from);
        // Five equal steps, so that the drag is seen as a movement and not as one jump.
        for (int i = 1; i <= 5; ++i) Do(Phase::Move, from + by * (float(i) / 5));
        Do(Phase::Up, from + by);
    }

private:
    double _held = 0;
};

TEST_F(Touching, AClickNeedsPressAndReleaseOnTheSameButton) {
    auto& row = canvas.Row({.at = At::TopLeft, .width = 800});
    auto& a = row.Button("a", Says("a"));
    auto& b = row.Button("b", Says("b"));
    const Vec2 onA = a.ScreenArea().Centre(), onB = b.ScreenArea().Centre();
    LookAtIt();
    Tap(a);
    // Sliding off releases the button's pressed look, and lifting the finger over b clicks neither
    // of them.
    Do(Phase::Down, onA), Do(Phase::Move, onB);
    EXPECT_FALSE(a.IsPressed());
    Do(Phase::Up, onB);
    Do(Phase::Down, onA), Do(Phase::Cancel, onA);
    EXPECT_EQ(story, "a ");
    // Two fingers press at the same time and each clicks its own button when lifted; b is lifted
    // first.
    Do(Phase::Down, onA, 1), Do(Phase::Down, onB, 2), Do(Phase::Up, onB, 2), Do(Phase::Up, onA, 1);
    EXPECT_EQ(story, "a b a ");
    EXPECT_FALSE(Pointer::IsHeld());
}

TEST_F(Touching, WhatStandsInAWindowStaysUnderTheFingerWhenTheWindowGrows) {
    struct Panel : Component {};
    Canvas::SetScreen({1080, 2000});
    Panel& panel = canvas.node.AddChild("Panel").Add<Panel>();
    Box& box = Window(panel, "title");
    // Every click makes the window 400 higher below this button, whose top edge the test then
    // measures.
    auto& more = box.Button("more", [&] { box.Space(400); });
    const auto top = [&] { return more.ScreenArea().y; };

    const float centred = top();
    // Before the first press the window stays centred, so growing by 200 moves its contents up.
    box.Space(200);
    EXPECT_LT(top(), centred) << "nobody has pressed anything yet";
    const float pressed = top();
    LookAtIt();
    Tap(more);
    // Once pressed, the window grows downwards only, and the button keeps its place.
    EXPECT_EQ(top(), pressed);
    // Three more clicks add 1200, more than a screen of 2000 has left below, so now the window has
    // to move up.
    for (int i = 0; i < 3; ++i) Tap(more);
    EXPECT_LT(top(), pressed) << "there is no more room below";
    EXPECT_LE(Canvas::Find("window")->ScreenArea().Bottom(), 2000);

    Canvas::SetScreen({1080, 3000});
    EXPECT_NEAR(Canvas::Find("window")->ScreenArea().Centre().y, 1500, 20) << "on another screen";
    Canvas::SetScreen({1080, 2000});

    panel.node.SetActive(false);
    // The window shrinks while it is closed. When it opens again it must be centred for its new
    // height and not return to the place held for the finger.
    box.node.Children().back()->element->Hide();
    panel.node.SetActive(true);
    const Rect window = Canvas::Find("window")->ScreenArea();
    EXPECT_NEAR(window.Centre().y, 1000, 20) << "opened anew";
}

TEST_F(Touching, AButtonThatIsOffTakesTheClickAndDoesNothing) {
    canvas.Button(Says("behind"), {.at = At::TopLeft, .width = 400, .height = 400});
    auto& front = canvas.Button("front", Says("front"), {.at = At::TopLeft});
    // Still catches the press, so nothing behind it is heard. With catches off as well, the press
    // falls through.
    front.reacts = false;
    Tap(front);
    EXPECT_EQ(story, "");
    front.catches = false;
    LookAtIt();
    Tap(front);
    EXPECT_EQ(story, "behind ");
}

TEST_F(Touching, TheSecondPressOfADoubleOneIsNotForWhatLayBehind) {
    auto& behind = canvas.Button("behind", Says("behind"), {.at = At::TopLeft, .width = 400, .height = 400});
    const Vec2 middle = behind.ScreenArea().Centre();
    // The question may be destroyed or merely switched off; the place it leaves must be guarded in
    // both cases.
    for (const bool isDestroyed : {true, false}) {
        LookAtIt();
        // Held by Ref, since the first round destroys the button.
        Ref<Button> question = canvas.Button("yes", Says("yes"), {.at = At::TopLeft, .width = 400, .height = 400});
        question->clicked.Subscribe([=] { isDestroyed ? Destroy(question->node) : question->node.SetActive(false); });
        LookAtIt();
        story.clear();
        // The first tap closes the question, and the second meets the button behind it at the same
        // place and is dropped.
        Tap(middle), Tap(middle);
        app.TurnFor(0.3);
        // Another 0.3 seconds later it is still the same unmoved finger, and the tap is dropped,
        // too.
        Tap(middle);
        EXPECT_EQ(story, "yes ") << "it could cost him something";
        EXPECT_FALSE(Pointer::BeganThisFrame()) << "nor for the world";
        Tap(middle + Vec2{150, 0});
        EXPECT_EQ(story, "yes behind ") << "another place";
        Tap(middle + Vec2{150, 0});
        EXPECT_EQ(story, "yes behind behind ") << "it is there still";
    }
}

TEST_F(Touching, ADoubleTapOnACrossOpensNothingBehindIt) {
    // This one has no label and does not ask to commit, so a tap 0.3 seconds later reaches it. The
    // labelled button behind the question in the test above refuses one after the same time.
    canvas.Button(Says("shop"), {.at = At::TopLeft, .width = 400, .height = 400});
    auto& cross = canvas.Button("cross", Says("closed"), {.at = At::TopLeft, .width = 400, .height = 400});
    const Vec2 middle = cross.ScreenArea().Centre();
    const auto close = cross.clicked.Subscribe([&] { cross.Hide(); });
    LookAtIt();
    // 20 units aside still counts as the same place; the 100 units further below count as another.
    Tap(middle), Tap(middle + Vec2{20, 0});
    EXPECT_EQ(story, "closed ");
    app.TurnFor(0.3);
    Tap(middle);
    EXPECT_EQ(story, "closed shop ") << "who taps again means what lies there by now";
    cross.Show();
    LookAtIt();
    story.clear();
    Tap(middle), Tap(middle + Vec2{100, 0});
    EXPECT_EQ(story, "closed shop ") << "who moves his finger there means it, too";

    // Nor is it for the map, as what lies beside a window covers that.
    auto& veil = canvas.Column({.at = At::Everywhere});
    // A solid column over the whole canvas takes the press that would otherwise hit the world.
    // After it hides, the same place stays closed to the world until some time has passed.
    veil.solid = true;
    veil.node.Add<Commitment>();
    LookAtIt();
    Tap({900, 2000});
    veil.Hide();
    Tap({900, 2000});
    EXPECT_FALSE(Pointer::LastHitWorld());
    LookAtIt();
    Tap({900, 2000});
    EXPECT_TRUE(Pointer::LastHitWorld());
}

TEST_F(Touching, WhoMovesHisThumbIsHeardAtOnce) {
    // These buttons have no label, so they ask to commit explicitly.
    const ButtonOptions above{.commits = true, .at = At::TopLeft, .width = 300, .height = 300};
    auto& thing = canvas.Button(Says("thing"), {.at = At::TopLeft, .width = 300, .height = 300});
    auto& sell = canvas.Button("sell", Says("sell"), {.at = At::BottomLeft});
    auto& yes = canvas.Button(Says("yes"), above);
    auto& cross = canvas.Button(Says("closed"), above);
    cross.node.Get<Commitment>()->onlyCloses = true;
    const auto ask = sell.clicked.Subscribe([&] { yes.Show(); });
    const auto answer = yes.clicked.Subscribe([&] { yes.Hide(); });
    const auto close = cross.clicked.Subscribe([&] { cross.Hide(); });
    const Vec2 up = thing.ScreenArea().Centre(), down = sell.ScreenArea().Centre();
    yes.Hide(), cross.Hide();
    for (const double gap : {0.3, 0.4, 0.5}) {
        LookAtIt();
        story.clear();
        // Each round goes up, down, up. The question appears above while the thumb is below, so
        // the press on it comes from elsewhere and is heard even after 0.3 seconds.
        for (int i = 0; i < 2; ++i) TapAfter(gap, up), TapAfter(gap, down), TapAfter(gap, up);
        EXPECT_EQ(story, "thing sell yes thing sell yes ") << gap;
    }

    // Looks into the bag, and once more.
    const auto open = sell.clicked.Subscribe([&] { yes.Hide(), cross.Show(); });
    // The cross is marked as only closing, and here it is heard after as little as 0.15 seconds;
    // the question was tried from 0.3 on.
    for (const double gap : {0.15, 0.2, 0.3, 0.4, 0.5}) {
        LookAtIt();
        story.clear();
        for (int i = 0; i < 3; ++i) TapAfter(gap, down), TapAfter(gap, up);
        EXPECT_EQ(story, "sell closed sell closed sell closed ") << gap;
    }
    TapAfter(0.3, up);
    EXPECT_TRUE(story.ends_with("closed thing ")) << "what lay under the cross";
}

TEST_F(Touching, ImpatientTapsAskAndPayNothing) {
    const ButtonOptions place{.at = At::TopLeft, .width = 400, .height = 400};
    auto& buy = canvas.Button("buy", Says("buy"), place);
    auto& question = canvas.Button("yes", Says("yes"), place);
    const auto ask = buy.clicked.Subscribe([&] { question.Show(); });
    const Vec2 finger = buy.ScreenArea().Centre();
    for (const double gap : {0.15, 0.2, 0.25, 0.3, 0.35, 0.4}) {
        question.Hide();
        LookAtIt();
        story.clear();
        // The first tap opens the question under the finger, and the other three must not answer
        // it. With a gap of 0.4 the last comes 1.2 seconds after the first.
        for (int tap = 0; tap < 4; ++tap) TapAfter(gap, finger);
        EXPECT_EQ(story, "buy ") << gap;
    }

    auto& letter = canvas.Button("next", Says("next"), place);
    // Each "next " has five characters, so the fifth click brings the story to 25 and closes the
    // letter. Until then it is shown again and goes on hearing the finger.
    const auto turn = letter.clicked.Subscribe([&] { letter.Show(story.size() < 25); });
    question.Hide();
    LookAtIt();
    story.clear();
    // Five taps turn pages; the last two fall on the button beneath and must buy nothing.
    for (int tap = 0; tap < 7; ++tap) TapAfter(0.3, finger);
    EXPECT_EQ(story, "next next next next next ") << "and then it has closed";
}

TEST_F(Touching, AFingerThatTremblesAfterASlowPressPaysNothing) {
    canvas.Button("pay", Says("pay"), {.at = At::TopLeft, .width = 400, .height = 400});
    auto& no = canvas.Button("no", Says("no"), {.at = At::TopLeft, .width = 400, .height = 400});
    const auto close = no.clicked.Subscribe([&] { no.Hide(); });
    const Vec2 finger = no.ScreenArea().Centre();
    for (const double held : {0.1, 0.6, 1.2, 3.0}) {
        no.Show();
        LookAtIt();
        story.clear();
        // The second press comes 0.1 seconds after the first was lifted, however long that was
        // held. The guard must therefore reckon with the lifting and not just with the press.
        TapAfter(1, finger, held), TapAfter(held + 0.1, finger);
        EXPECT_EQ(story, "no ") << held;
    }
}

TEST_F(Touching, WhatCommitsThePlayerMustHaveBeenSeen) {
    constexpr double Gaps[] = {0.08, 0.2, 0.35, 0.45};  // between the presses of fast and slow thumbs
    auto& list = canvas.List({.at = At::TopLeft, .width = 500, .height = 500});
    auto& box = list.Content();
    auto& first = box.Button("first", Says("first"));
    auto& second = box.Button("second", Says("second"));
    auto& opening = canvas.Button("opening", Says("opening"), {.at = At::TopLeft, .width = 500, .height = 400});
    box.Space(1000);
    const Vec2 finger = first.ScreenArea().Centre();
    const auto tapThrice = [&](double gap) {
        LookAtIt();
        story.clear();
        for (int tap = 0; tap < 3; ++tap) {
            Tap(finger);
            // A tap takes two frames, so they are taken off to keep the gap from press to press.
            app.TurnFor(gap - 2.0 / 60);
        }
        return std::exchange(story, "");
    };
    const auto click = first.clicked.Subscribe([&] { opening.Show(); });
    for (const double gap : Gaps) {
        opening.Hide();
        EXPECT_EQ(tapThrice(gap), "first ") << "opened there";
    }
    opening.Hide();
    // Runs after the subscription above, so it hides the opening that was just shown. With the
    // first button gone, the second moves up under the finger.
    const auto move = first.clicked.Subscribe([&] { first.Hide(), opening.Hide(); });
    for (const double gap : Gaps) {
        first.Show();
        EXPECT_EQ(tapThrice(gap), "first ") << "moved there";
    }
    // Makes sure that the second button really lies there, so that its silence above was a refusal
    // and not a miss.
    EXPECT_TRUE(second.Contains(finger));
    LookAtIt();
    Tap(finger);
    EXPECT_EQ(story, "second ") << "it has been seen";

    second.ForgetPress();  // as it stands for something else now
    Drag(finger, {0, -200});
    EXPECT_GT(list.Position(), 150) << "a list can be moved at any time";
    LookAtIt();
    story.clear();
    // Posted, so that the wheel is handled within the frame. It brings the list back under the
    // finger, and the tap right after it counts without a wait.
    Loop::Post(
        [=] { Pointer::Handle({{.phase = Phase::Wheel, .position = finger / UnitsPerPixel, .wheel = {0, 9}}}); });
    app.Turn();
    Tap(finger);
    EXPECT_EQ(story, "second ") << "who turns the wheel sees what comes";
    for (const double gap : Gaps) {
        opening.Hide();
        LookAtIt();
        story.clear();
        Tap(finger);
        app.TurnFor(0.1);  // it comes a little later
        opening.Show();
        app.TurnFor(gap);
        // 200 units further down is still on the opening, which is 400 high, but it is another
        // place than the last press.
        Tap(finger + Vec2{0, 200});
        EXPECT_EQ(story, "second opening ") << "who moves his finger there means it";
    }

    opening.Hide();
    LookAtIt();
    story.clear();
    Tap(finger);
    opening.Show();
    // Drops what is known of the last press, so that moving the finger no longer proves that the
    // player meant this button.
    opening.ForgetPress();
    Tap(finger + Vec2{0, 200});
    EXPECT_EQ(story, "second ") << "he didn't know that it would come";

    opening.Hide();
    LookAtIt();
    story.clear();
    Tap(finger);
    opening.Show();
    // The latest press is now the second finger's, yet the first has not moved and must still be
    // refused.
    Do(Phase::Down, {900, 2000}, 2);
    Tap(finger);
    EXPECT_EQ(story, "second ") << "another finger has come to rest elsewhere";
    Do(Phase::Up, {900, 2000}, 2);

    opening.Hide();
    LookAtIt();
    story.clear();
    Do(Phase::Down, finger);
    app.TurnFor(1);
    // The tap elsewhere falls between press and release of the slow one, so the place to guard
    // must come from the finger that clicked and not from the latest press.
    Do(Phase::Down, {900, 2000}, 2), Do(Phase::Up, {900, 2000}, 2);
    Do(Phase::Up, finger);
    opening.Show();
    Tap(finger);
    EXPECT_EQ(story, "second ") << "another finger has tapped elsewhere during a slow press";
}

TEST_F(Touching, ADoubleTapIsOneOrderWhereTwoMakeNoSense) {
    auto& potion = canvas.Button("potion", Says("potion"), {.at = At::TopLeft});
    auto& code = canvas.Button("code", Says("code"), {.once = true, .at = At::BottomLeft});
    potion.StandFor("small");
    LookAtIt();
    // The potion takes both taps of a double one; the code, made with once, takes the first alone.
    Tap(potion), Tap(potion), Tap(code), Tap(code);
    EXPECT_EQ(story, "potion potion code ");
    LookAtIt();
    Tap(code);
    // A button that stands for something else has to be seen anew, although neither its place nor
    // its label has changed.
    potion.StandFor("large");
    Tap(potion);
    EXPECT_EQ(story, "potion potion code code ") << "he was about to buy a small one";
    LookAtIt();
    // Naming the same thing again changes nothing, so the tap right after it counts.
    potion.StandFor("large");
    Tap(potion);
    EXPECT_EQ(story, "potion potion code code potion ");

    auto& tab = canvas.Button("tab", [&] { potion.StandFor("small"); }, {.at = At::TopRight});
    LookAtIt();
    // The meaning changes here as well, but through a press elsewhere, and so the next tap on the
    // potion counts at once.
    Tap(tab), Tap(potion);
    EXPECT_EQ(story, "potion potion code code potion potion ") << "he has chosen the small ones himself";
}

TEST_F(Touching, WhoGoesOnTappingWhatHeSeesIsHeard) {
    auto& button = canvas.Button("play", Says("play"), {.at = At::TopLeft, .width = 500, .height = 400});
    const Vec2 finger = button.ScreenArea().Centre();
    const auto tapUntilHeard = [&] {
        const double begin = Clock::RealTime();
        // Taps about every 0.28 seconds until one is heard and gives up after five seconds.
        // Refused taps must not start the waiting time over each time, or steady tapping would
        // never be heard.
        for (story.clear(); story.empty() && Clock::RealTime() - begin < 5; app.TurnFor(0.25)) Tap(finger);
        return Clock::RealTime() - begin;
    };
    EXPECT_LT(tapUntilHeard(), 1) << "he began a little too early";
    button.Hide();
    LookAtIt();
    Tap(finger);
    button.Show();
    EXPECT_LT(tapUntilHeard(), 1.75) << "he began before it came";
}

TEST_F(Touching, WhatComesUnderAFingerMustBeSeenHoweverLongItHasTapped) {
    canvas.Button("shop", Says("shop"), {.at = At::TopLeft, .width = 500, .height = 400});
    auto& question = canvas.Button("pay", Says("pay"), {.at = At::TopLeft, .width = 500, .height = 400});
    const Vec2 finger = question.ScreenArea().Centre();
    // One pair is a single tap with a longer pause, the other taps for 1.8 seconds with a short
    // pause. Neither may lead to a payment 0.15 seconds after the question appears.
    for (const auto [tapping, wait] : {std::pair{0.0, 0.4}, {1.8, 0.1}}) {
        question.Hide();
        LookAtIt();
        const double begin = Clock::RealTime();
        for (Tap(finger); Clock::RealTime() - begin < tapping; Tap(finger)) app.TurnFor(0.1);
        app.TurnFor(wait);
        question.Show();
        app.TurnFor(0.15);
        Tap(finger);
        // The shop may have been heard many times, so the story is searched for the payment only.
        EXPECT_EQ(story.find("pay"), std::string::npos) << "after taps for " << tapping << " seconds";
    }
}

// Where the keyboard goes at once, the picture moves under the finger.
TEST_F(Touching, APressBesideAFieldEndsTheTypingWhenItIsLifted) {
    auto& field = canvas.Input({.at = At::TopLeft});
    auto& button = canvas.Button("send", Says("sent"), {.at = At::BottomLeft});
    const Vec2 onButton = button.ScreenArea().Centre();
    LookAtIt();
    Do(Phase::Down, {900, 1000}, 2);  // the other thumb rests on the joystick
    field.Focus();
    for (const Phase phase : {Phase::Down, Phase::Up}) {
        Loop::Post([=] { Pointer::Handle({{1, phase, onButton / UnitsPerPixel}}); });  // within the frame
        app.Turn();
        // The press leaves the field focused and the release ends it, so the button does not move
        // away between the two.
        EXPECT_EQ(field.IsFocused(), phase == Phase::Down);
    }
    // Ending the typing must not swallow the click.
    EXPECT_EQ(story, "sent ");
}

TEST_F(Touching, ADragBegunOnAButtonScrollsTheListAndDoesNotClick) {
    auto& list = canvas.List({.at = At::TopLeft, .width = 600, .height = 500});
    for (int i = 0; i < 20; ++i) list.Content().Button("row", Says("clicked"));
    auto& slider = list.Content().Slider();
    // Moved up to second place, where it is visible without scrolling.
    slider.node.SetSiblingIndex(1);
    LookAtIt();
    // Begins on a row and goes 200 upwards. The list takes over the press, so the row does not
    // click when the finger is lifted.
    Drag({300, 50}, {0, -200});
    EXPECT_GT(list.Position(), 150);
    EXPECT_EQ(story, "");
    Tap({300, 50});
    EXPECT_EQ(story, "clicked ") << "another row has come there, as he wanted";
    list.ScrollTo(0);

    const Vec2 onSlider = slider.ScreenArea().Centre();
    // Mostly sideways, so the slider takes it and the list stays. The drag below starts at the
    // same place but goes mostly upwards, and the list gets it.
    Drag(onSlider, {200, 20});
    EXPECT_EQ(list.Position(), 0);
    EXPECT_GT(slider.Value(), 0.7f);
    Drag(onSlider, {10, -120});
    EXPECT_GT(list.Position(), 60);

    Drag({300, 50}, {0, 2000});  // beyond its beginning: it comes back
    app.TurnFor(1);
    EXPECT_EQ(list.Position(), 0);
}

TEST_F(Touching, AListScrollsOnWhenItIsFilledAnewUnderTheFinger) {
    auto& list = canvas.List({.at = At::TopLeft, .width = 600, .height = 500});
    auto fill = [&] {
        list.Content().RemoveAll();
        for (int i = 0; i < 40; ++i) list.Content().Button("row", Says("clicked"));
    };
    fill();
    Do(Phase::Down, {300, 400}, 1);
    // Destroys the row that was pressed and makes new ones, so the list has to follow the finger
    // without it.
    fill();
    Do(Phase::Move, {300, 200}, 1);
    // From 400 to 200: the whole way counts, including the part before the scrolling was
    // recognised.
    EXPECT_EQ(list.Position(), 200);

    // Another finger neither pulls it along as well nor presses what it slid over.
    Do(Phase::Down, {100, 400}, 2), Do(Phase::Move, {100, 300}, 2), Do(Phase::Up, {100, 300}, 2);
    EXPECT_EQ(list.Position(), 200);
    EXPECT_EQ(story, "");

    Do(Phase::Up, {300, 200}, 1);
    // One single frame of an hour. The glide after the release must not be reckoned over all of
    // it.
    app.Turn(3600);
    EXPECT_LT(list.Position(), 1000) << "it glided on while the device slept";
}

TEST_F(Touching, HandlersMayDestroyWhatTheyBelongTo) {
    auto& box = canvas.Column({.at = At::TopLeft, .width = 500});
    // The handler ends the box that holds its own button and then goes on, so its captures must
    // outlast that call.
    auto& button = box.Button("bye", [&] { Destroy(box.node), story += "gone "; });
    LookAtIt();
    Tap(button);
    // The place is empty now, and the ended button must not be heard again.
    Tap({100, 50});
    EXPECT_EQ(story, "gone ");
}

TEST_F(Touching, HoldingIsNoClickAndSmallTargetsAreHitBeside) {
    auto& held = canvas.Button(Says("click"), {.onHold = Says("hold"), .at = At::TopLeft, .width = 100, .height = 100});
    Do(Phase::Down, held.ScreenArea().Centre());
    // Long enough for the hold to be told, after which lifting the finger must not click as well.
    app.TurnFor(0.6);
    Pointer::Handle({});
    Do(Phase::Up, held.ScreenArea().Centre());
    EXPECT_EQ(story, "hold ");

    canvas.Button(Says("small"), {.at = At::TopLeft, .width = 40, .height = 40, .margin = {.left = 400, .top = 400}});
    // The button ends at 440. A tap 15 units below its edge still hits it, while the next one, 40
    // below, does not.
    Tap({420, 455});
    EXPECT_EQ(story, "hold small ");
    Tap({420, 480});
    EXPECT_EQ(story, "hold small ");
}

TEST_F(Touching, TheJoysticksWayIsNeverLongerThanOne) {
    auto& stick = canvas.Joystick({.at = At::TopLeft});
    const Vec2 middle = stick.ScreenArea().Centre();
    Do(Phase::Down, middle);
    Do(Phase::Move, middle + Vec2{300, -300});
    // A way of 300 in both directions is cut to length 1, which leaves about 0.707 for each.
    // Moving up on the screen, where y falls, gives a positive y.
    EXPECT_NEAR(stick.Value().Length(), 1, 1e-4);
    EXPECT_GT(stick.Value().y, 0.7f);
    Do(Phase::Down, middle - Vec2{60, 0}, 2), Do(Phase::Move, middle, 2), Do(Phase::Up, middle, 2);
    EXPECT_GT(stick.Value().y, 0.7f) << "another finger only brushed it";
    // Hiding sets the value to zero but keeps the finger, so after Show a mere move steers again.
    stick.Hide();
    EXPECT_EQ(stick.Value(), Vec2{});
    stick.Show();
    Do(Phase::Move, middle + Vec2{0, -300});
    EXPECT_GT(stick.Value().y, 0.7f) << "the thumb is still there";
    // LetGo drops the finger for good: its moves are ignored until it has been lifted and pressed
    // again.
    stick.LetGo();
    Do(Phase::Move, middle + Vec2{300, 0});
    EXPECT_EQ(stick.Value(), Vec2{}) << "it has to come anew";
    Do(Phase::Up, middle), Do(Phase::Down, middle), Do(Phase::Move, middle + Vec2{300, 0});
    EXPECT_GT(stick.Value().x, 0.7f);
    Do(Phase::Up, middle);
    EXPECT_EQ(stick.Value(), Vec2{});

    auto& window = canvas.Button("close", [] {}, {.at = At::TopLeft, .width = 500, .height = 500});
    LookAtIt();
    Tap(middle);
    window.Hide();
    app.TurnFor(0.3);
    // Unlike a button, the stick takes a press at the very place where something closed 0.3
    // seconds before.
    Do(Phase::Down, middle), Do(Phase::Move, middle + Vec2{60, 0});
    EXPECT_GT(stick.Value().x, 0.7f) << "it walks at once, also where something has just closed";
    Do(Phase::Up, middle);
    EXPECT_EQ(stick.Value(), Vec2{});
}

TEST_F(Touching, OneOfAGroupIsOnAndAllMayBeOff) {
    ToggleGroup group;
    auto& row = canvas.Row({.at = At::TopLeft});
    auto tells = [this](std::string name) { return [this, name](bool on) { story += name + (on ? "+ " : "- "); }; };
    auto& a = row.Toggle("a", tells("a"), {.group = &group});
    auto& b = row.Toggle("b", tells("b"), {.group = &group});
    LookAtIt();
    // Tapping b first tells a that it is off and then b that it is on; tapping b once more leaves
    // none on.
    Tap(a), Tap(b), Tap(b);
    EXPECT_EQ(story, "a+ a- b+ b- ");
    EXPECT_EQ(group.Chosen(), nullptr);
    group.mayBeOff = false;
    // Now the second tap must leave a on, as the group always keeps one.
    Tap(a), Tap(a);
    EXPECT_EQ(group.Chosen(), &a);
}

}  // namespace
