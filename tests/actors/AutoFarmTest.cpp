// The auto-farm: what is known of it, how the server walks the player, and the panel that sets it up.

#include <gtest/gtest.h>

#include "MessageScript.h"
#include "PlacedTile.h"
#include "ScriptedRoom.h"
#include "actors/AutoFarmSession.h"
#include "actors/Player.h"
#include "engine/App.h"
#include "engine/Widgets.h"
#include "hud/AutoFarmPanelUI.h"
#include "hud/LogoutController.h"
#include "hud/MenuManager.h"
#include "protocol/NetworkEvents.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"

namespace {

// Each test plays server messages through script, lets frames pass on app, then looks at the
// figure, the session's static state or what the game sent to server. The members are initialised
// before the constructor's body runs, so the scripted server already answers when the body joins
// it.
struct AutoFarmTest : testing::Test {
    AutoFarmTest() {
        NetworkSender::SetRoom(server.Join());
        L10n::LoadLanguage("en");
        PlayerObject self;
        self.username = "me";
        self.health = self.maxHealth = 100;
        GameManager::SetPlayerData(self);
        NetworkEvents::OnPlayerDataLoaded();
        app.Turn();
    }
    // Runs before the members are destroyed, so the room is given up while the server at its other
    // end still stands.
    ~AutoFarmTest() override { NetworkSender::SetRoom(nullptr); }

    // Every state sent this way carries settings as well: one tile and a radius of 20. A test that
    // needs a state without them has to play its own JSON.
    void State(bool active, int secondsLeft, const char* tile = "farmtile_wood") {
        script.Play("auto_farm_state",
                    Value::Map({{"active", active},
                                {"secondsLeft", secondsLeft},
                                {"config", Value::Map({{"tiles", Value::List({tile})}, {"radius", 20}})}}));
    }
    void Move(Vec2 position, bool moving) {
        script.Play("auto_move", Value::Map({{"x", position.x},
                                             {"y", position.y},
                                             {"dirX", 1},
                                             {"dirY", 0},
                                             {"moving", moving},
                                             {"speedFactor", 1}}));
    }
    // Half a frame of tolerance keeps rounding in the summed clock from adding a turn: 0.2 seconds
    // at 1/60 are 12 turns, even if the twelfth ends a hair early.
    void Pass(double seconds, double frame) {
        for (const double end = Clock::Time() + seconds; Clock::Time() < end - frame / 2;) app.Turn(frame);
    }
    // As a device does, within the frame.
    void Tap(Vec2 at) {
        // Callers give canvas units, as ScreenArea does, while pointer samples are in pixels. Down
        // and up go in together, so one turn completes the tap.
        at = at / UnitsPerPixel;
        Loop::Post([=] { Pointer::Handle({{1, PointerSample::Phase::Down, at}, {1, PointerSample::Phase::Up, at}}); });
        app.Turn();
    }
    // Presses 60 units right of the centre and never lets go, so the stick stays pushed over the
    // turns that follow.
    void Push() {
        Touch touch;
        touch.position = joystick.ToScreen(joystick.Size() / 2 + Vec2{60, 0});
        joystick.OnPress(touch);
    }

    App app;
    ScriptedRoom server;
    MessageScript script;
    // The joystick and the panel are made from the canvas, so it has to be declared before them.
    Canvas& canvas = Loop::Root().AddChild("Canvas").Add<Canvas>();
    Joystick& joystick = canvas.Joystick({.at = At::BottomLeft});
    Player& player = Loop::Root().AddChild("Player").Add<Player>();
    AutoFarmSession& session = Loop::Root().AddChild("AutoFarm").Add<AutoFarmSession>();
    AutoFarmPanelUI& panel = canvas.node.AddChild("panel", false).Add<AutoFarmPanelUI>();
};

TEST_F(AutoFarmTest, TheServerWalksThePlayerUntilHeTakesOver) {
    player.SetJoystick(joystick);
    // Joining and the first turn may have sent something; the counts below are to cover the walk
    // alone.
    server.sent.clear();
    Move({1, 0}, true);  // late, from before
    EXPECT_FALSE(player.IsAutoMoving());

    State(true, 100);
    // The same walk at 120, 60, 30 and 10 frames a second, as the result must not depend on the
    // frame rate.
    for (const double frame : {1 / 120.0, 1 / 60.0, 1 / 30.0, 1 / 10.0}) {
        for (int i = 0; i < 20; ++i) {
            // From the second round on the figure still stands at 12 when it is told 0. At 3 units
            // a second the way back would take 4 seconds, yet it has to be near 0.6 after 0.2, so
            // it must catch up with a large gap at once.
            Move({0.6f * float(i), 0}, true);
            Pass(0.2, frame);
            // The figure must walk on ahead of the last message. With i = 4 it was told 2.4 and
            // has to be between 2.6 and 3.4; merely standing where it was told would fail.
            EXPECT_NEAR(player.node.Position().x, 0.6f * float(i + 1), 0.4f) << frame;  // at 3 units a second
        }
        // One step beyond the last told 11.4, and standing: now it must arrive exactly, not just
        // nearly.
        Move({12, 0}, false);
        Pass(0.5, frame);
        EXPECT_EQ(player.node.Position(), (Vec2{12, 0})) << frame;
    }
    EXPECT_EQ(player.CurrentAnimation(), PlayerAnimation::Idle);
    // While the server walks the figure, the game must not report the movement back as its own.
    EXPECT_EQ(server.CountSent("move") + server.CountSent("stop"), 0);

    Push();
    app.Turn();
    EXPECT_FALSE(AutoFarmSession::Active());
    EXPECT_FALSE(player.IsAutoMoving());
    EXPECT_EQ(server.CountSent("auto_farm_stop"), 1);
    app.TurnFor(0.2);
    EXPECT_GT(server.CountSent("move"), 0);
}

TEST_F(AutoFarmTest, APressOnTheMapTakesOverButNotOneOnAButtonThatGoesWithIt) {
    State(true, 100);
    Move({1, 0}, true);
    Pass(1, 1 / 60.0);
    const Ref<Button> yes = canvas.Button("yes", nullptr, {.at = At::Top});
    yes->clicked.Subscribe([=] { Destroy(yes->node); });
    // Kept now, because the first tap destroys the button and the second one needs the same place.
    const Vec2 onYes = yes->ScreenArea().Centre();
    Pass(1, 1 / 60.0);
    Tap(onYes);
    EXPECT_FALSE(yes);
    EXPECT_TRUE(AutoFarmSession::Active());
    Pass(1, 1 / 60.0);
    // With the button gone the same point is bare map, and there a press does take over.
    Tap(onYes);
    EXPECT_FALSE(AutoFarmSession::Active());
}

TEST_F(AutoFarmTest, APressBesideTheMenuOnlyClosesIt) {
    const Vec2 onTheMap{100, 1000};
    auto& menu = canvas.node.AddChild("menu", false).Add<MenuManager>();
    auto& logout = canvas.node.AddChild("logout", false).Add<LogoutController>();
    State(true, 100);
    Move({}, false);
    menu.Open();
    Pass(1, 1 / 60.0);
    Tap(onTheMap);
    Pass(1, 1 / 60.0);
    EXPECT_FALSE(menu.IsOpen());
    EXPECT_TRUE(AutoFarmSession::Active());

    // Unlike the menu, an open logout does not shield the farm: the same tap beside it ends the
    // farm.
    logout.Open();
    Pass(1, 1 / 60.0);
    Tap(onTheMap);
    EXPECT_FALSE(AutoFarmSession::Active()) << "or it would walk on and end the countdown";
}

TEST_F(AutoFarmTest, AStateWithoutSettingsLeavesThem) {
    State(true, 100);
    script.Play("auto_farm_state", R"({"active": true, "secondsLeft": 90})");
    EXPECT_EQ(AutoFarmSession::Config().tiles, std::vector<std::string>{"farmtile_wood"});
}

// The request may be lost with the line, and the server farms on.
TEST_F(AutoFarmTest, WhoHasStoppedItStaysFree) {
    State(true, 100);
    Move({0, 0}, true);
    // Sends the first stop. As no inactive state has answered it, the reconnection sends it again,
    // which makes two.
    AutoFarmSession::RequestStop();
    NetworkEvents::OnRoomReconnected();
    EXPECT_EQ(server.CountSent("auto_farm_stop"), 2);
    State(true, 90);  // as it was before the server heard
    Move({1, 0}, true);
    EXPECT_FALSE(AutoFarmSession::Active());
    EXPECT_FALSE(player.IsAutoMoving());

    // This confirms the stop. The next reconnection therefore repeats nothing, and a later active
    // state is believed again.
    State(false, 90);
    NetworkEvents::OnRoomReconnected();
    EXPECT_EQ(server.CountSent("auto_farm_stop"), 2);
    State(true, 90);
    EXPECT_TRUE(AutoFarmSession::Active());

    // A start withdraws the stop that is still unanswered; otherwise the active state below would
    // be ignored as a late one.
    AutoFarmSession::RequestStop();
    AutoFarmSession::RequestStart({});
    State(true, 80);
    EXPECT_TRUE(AutoFarmSession::Active());
}

TEST_F(AutoFarmTest, AHandThatIsStillThereDoesNotEndIt) {
    player.SetJoystick(joystick);
    State(true, 100);
    Move({0, 0}, true);
    Push();
    app.TurnFor(0.3);
    // By the end 0.6 seconds have passed since the start, but only 0.3 since this state. As 0.3
    // were not enough to end the farm above, a grace that began anew here would keep it active and
    // fail the last check.
    State(true, 100);  // no new grace
    Push();
    EXPECT_TRUE(AutoFarmSession::Active());
    app.TurnFor(0.3);
    EXPECT_FALSE(AutoFarmSession::Active());
}

TEST_F(AutoFarmTest, HarvestsWhatItStandsBesideAndLeavesItWhenItWalksOn) {
    const FarmTile& tile = AddTile("oak", {0, 0});
    // Half of both widths is the distance between the centres at which the boxes just touch:
    // widths of 1 and 0.4 would give 0.7. The 0.03 added below leaves a small gap that must still
    // count as beside.
    const float reach = (tile.node.Get<Collider>()->size.x + player.TryGetFootprint()->size.x) / 2;
    const Vec2 beside{reach + 0.03f, 0};  // does not quite touch it

    player.node.SetPosition(beside);
    State(true, 100);
    Move(beside, false);
    app.TurnFor(2);
    EXPECT_GE(server.CountSent("attackTileRequest"), 2);
    EXPECT_EQ(server.CountSent("stopAttack"), 0);
    // The place is the same and only the moving flag differs, so it is the flag that must end the
    // attack, without waiting for the figure to get away.
    Move(beside, true);
    app.Turn();
    EXPECT_EQ(server.CountSent("stopAttack"), 1);
    EXPECT_EQ(player.CurrentAnimation(), PlayerAnimation::Move);
}

TEST_F(AutoFarmTest, LateMessagesDoNotMakeItStumble) {
    constexpr double Frame = 1 / 60.0;
    State(true, 100);
    Move({0, 0}, true);
    const double start = Clock::Time();
    float slowest = 3;
    for (int told = 1; told < 20; ++told) {
        // Every odd message is 0.1 seconds late, so they arrive after 0.3, 0.4, 0.7 and 0.8
        // seconds: gaps of 0.3 and 0.1 in turn. A figure that waited at the last told place would
        // stand still in the long gaps.
        const double arrival = start + 0.2 * told + (told % 2 ? 0.1 : 0);
        while (Clock::Time() < arrival) {
            const float before = player.node.Position().x;
            app.Turn(Frame);
            // The first two messages are left out, as the walk is still getting under way. After
            // them the slowest single frame counts, not the average.
            if (told > 2) slowest = std::min(slowest, (player.node.Position().x - before) / float(Frame));
        }
        Move({0.6f * float(told), 0}, true);
    }
    EXPECT_GT(slowest, 2);
}

// The server has stopped already while the figure still walks up to the place.
TEST_F(AutoFarmTest, StrikesNothingOnTheWay) {
    State(true, 100);
    Move({0, 0}, true);
    app.TurnFor(0.5);
    AddTile("oak", {1.8f, 0});
    // The way leads past the oak at 1.8 and ends beside it. The loop below stops at the first
    // strike, so the position checked afterwards is the one it was struck from.
    Move({2.2f, 0}, false);
    while (!server.CountSent("attackBroadcast") && Clock::Time() < 5) app.Turn();
    EXPECT_EQ(server.CountSent("attackBroadcast"), 1);
    EXPECT_EQ(player.node.Position(), (Vec2{2.2f, 0}));
}

TEST_F(AutoFarmTest, TimeRunsOnBetweenMessagesAndBelongsToTheLogin) {
    State(true, 10);
    app.TurnFor(4);
    EXPECT_NEAR(AutoFarmSession::SecondsLeft(), 6, 0.05);
    // The countdown must stand from here on: 10 less 4 leaves 6, and 20 more seconds change
    // nothing.
    AutoFarmSession::RequestStop();
    app.TurnFor(20);
    EXPECT_NEAR(AutoFarmSession::SecondsLeft(), 6, 0.05);
    NetworkEvents::OnRoomReconnected();
    EXPECT_EQ(AutoFarmSession::Config().radius, 20);
    // A reconnection keeps the settings, but clearing the login brings back the default radius of
    // 10 and marks them as unknown.
    loginState.ClearAll();  // another account
    EXPECT_EQ(AutoFarmSession::Config().radius, 10);
    EXPECT_FALSE(AutoFarmSession::IsConfigKnown());

    // 3725.9 seconds are one hour, two minutes and 5.9 seconds; the fraction is cut, not rounded.
    // Negative time shows as zero, and hours may grow beyond two digits.
    EXPECT_EQ(AutoFarmSession::FormatTime(3725.9f), "01:02:05");
    EXPECT_EQ(AutoFarmSession::FormatTime(-5), "00:00:00");
    EXPECT_EQ(AutoFarmSession::FormatTime(360000), "100:00:00");
}

// ---- the panel

struct AutoFarmPanelTest : AutoFarmTest {
    // Goes from the element of that name up to the toggle around it. The result is dereferenced
    // unchecked, so the panel must already show the tile.
    static Toggle& Tile(const char* type) { return *Canvas::Find(type)->node.GetAbove<Toggle>(); }
    int CountSaved() const { return server.CountSent("auto_farm_config"); }
};

TEST_F(AutoFarmPanelTest, NothingOverwritesSettingsThatAreNotKnownYet) {
    panel.Open();
    Tile("farmtile").Set(true);
    panel.Close();
    EXPECT_EQ(CountSaved(), 0);

    panel.Open();
    // The untouched panel takes over these settings, and since they are then known and unchanged,
    // closing saves nothing.
    State(false, 100, "farmtile_iron");  // arrives while nobody has touched anything
    EXPECT_TRUE(Tile("farmtile_iron").IsOn());
    panel.Close();
    EXPECT_EQ(CountSaved(), 0);

    panel.Open();
    Tile("farmtile").Set(true);
    State(false, 99, "farmtile_wood");  // must not undo what he has just chosen
    EXPECT_TRUE(Tile("farmtile").IsOn());
    panel.Close();
    EXPECT_EQ(CountSaved(), 1);
    // Iron from the earlier state plus the tile just chosen, and no wood: the state that came
    // after the touch left no trace in what is saved.
    EXPECT_EQ(server.Sent("auto_farm_config")["config"]["tiles"], Value::List({"farmtile_iron", "farmtile"}));
}

TEST_F(AutoFarmPanelTest, TilesAreThoseThatTheServerNames) {
    State(false, 100, "farmtile_wood");
    panel.Open();
    // The catalogue names iron first, yet wood is saved first below: the choice survives the new
    // list and keeps its own order.
    script.Play("auto_farm_catalog", Value::Map({{"tiles", Value::List({"farmtile_iron", "farmtile_wood"})}}));
    EXPECT_TRUE(Tile("farmtile_wood").IsOn());
    Tile("farmtile_iron").Set(true);
    panel.Close();
    EXPECT_EQ(server.Sent("auto_farm_config")["config"]["tiles"], Value::List({"farmtile_wood", "farmtile_iron"}));
}

TEST_F(AutoFarmPanelTest, StartsWithWhatIsChosenAndSavesItOnlyOnce) {
    State(false, 100);
    panel.Open();
    app.Turn();
    Button& start = *Canvas::Find("startAutoFarm")->node.GetAbove<Button>();
    // With no tile chosen a click on start must neither send anything nor close the panel.
    Tile("farmtile_wood").Set(false);
    start.Click();
    EXPECT_EQ(server.CountSent("auto_farm_start"), 0);
    EXPECT_TRUE(panel.IsOpen());
    Tile("farmtile_wood").Set(true);
    start.Click();
    EXPECT_EQ(server.CountSent("auto_farm_start"), 1);
    EXPECT_FALSE(panel.IsOpen());
    // Start closes the panel too, and that closing must not send the settings a second time.
    EXPECT_EQ(CountSaved(), 0);

    State(false, 0);
    panel.Open();
    app.Turn();
    // The reference dates from the first opening, so the button has to outlive closing and
    // reopening. Without time left it must not react.
    EXPECT_FALSE(start.Reacts());
    EXPECT_EQ(Canvas::Find("timeLeft")->ShownText(), "00:00:00");
    State(false, std::numeric_limits<int>::max());  // no limit
    app.Turn();
    EXPECT_TRUE(start.Reacts());
    // 2147483647 seconds are 596523 hours, 14 minutes and 7 seconds. A float would round them to
    // 2147483648 and show 08 at the end.
    EXPECT_EQ(Canvas::Find("timeLeft")->ShownText(), "596523:14:07");
}

}  // namespace
