// The HUD round open panels: what gives way and comes back, the menu and its button, and logging out.

#include <gtest/gtest.h>

#include "actors/ActorScene.h"
#include "actors/Player.h"
#include "engine/App.h"
#include "engine/Device.h"
#include "engine/Preferences.h"
#include "engine/Scene.h"
#include "engine/Widgets.h"
#include "hud/HudPlaces.h"
#include "hud/HudScene.h"
#include "hud/LogoutController.h"
#include "hud/MenuButtonDragger.h"
#include "hud/MenuManager.h"
#include "hud/UIManager.h"
#include "items/SellConfirmDialog.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Players.h"
#include "protocol/Rankings.h"
#include "session/GameManager.h"
#include "ui/NotifyQueueController.h"
#include "ui/PanelDirectory.h"
#include "ui/UIFrontOverlay.h"

namespace {

// Opens panels over a HUD built for one player and checks what yields, what returns and whom a
// touch reaches. The three small panels differ in what they lay over it: one declares that it
// covers the bag page, one is a plain window and one fills the screen. They are registered by name
// beside the menu and logout panels, and only then built. Tests press buttons, play touches or
// raise network events, then let time pass before they read the elements, since changes on the HUD
// are not finished at once.
class Bag : public UIPanelBase {
public:
    Bag() { covers = Covers::BagPage; }
    void OnBuild() override { Window(*this, Literal("bag"), {.width = 400}); }
};

// Sets no covers of its own, so it keeps what the base class gives, unlike the bag.
class Letter : public UIPanelBase {
public:
    void OnBuild() override { Window(*this, Literal("letter"), {.width = 400}); }
};

// Builds a box with the screen flow instead of a window, for the case where a panel takes the
// HUD's whole place.
class View : public UIPanelBase {
public:
    void OnBuild() override { node.Add<Box>(Box::Flow::Screen); }
};

struct Hud : testing::Test {
    App app;
    Player* player = nullptr;

    // The order matters: panels are registered before PanelDirectory::Build, and the player's data
    // is set before the scene that shows it is built.
    Hud() {
        // An empty scene is enough, as the logout test only asks whether it has become the current
        // one.
        Scenes::Define({"Login", {}, [](Node&) {}});
        PanelDirectory::Add<Bag>("inventory");
        PanelDirectory::Add<Letter>("letter");
        PanelDirectory::Add<View>("view");
        PanelDirectory::Add<LogoutController>("logout");
        PanelDirectory::Add<MenuManager>("menu");
        PlayerObject data;
        // Hit("ann") strikes this player because of this name; any other name is somebody else.
        data.username = "ann";
        data.health = data.maxHealth = 100;
        GameManager::SetPlayerData(data);
        Node& scene = Loop::Root().AddChild("Scene");
        player = &BuildPlayers(scene, BuildHud(scene));
        PanelDirectory::Build(scene.AddChild("Panels").Add<Canvas>(100).node);
        app.TurnFor(0.5);
    }

    // Clicks the button directly instead of through the pointer, so where it lies on the screen
    // plays no part. The element must exist, as the result of Find is used unchecked.
    static void Press(std::string_view name) { Canvas::Find(name)->node.GetAbove<Button>()->Click(); }
    // Plays one finger going down, moving and lifting, with a turn after each step. Equal points
    // make a tap, different ones a drag. It first runs turns until the pointer takes a press at
    // the start as meant, and it divides by UnitsPerPixel because callers give canvas units.
    void TouchAt(Vec2 at, Vec2 to) {
        while (!Pointer::IsMeant(at)) app.Turn();
        using enum PointerSample::Phase;
        for (const auto& [phase, place] : {std::pair{Down, at}, {Move, to}, {Up, to}}) {
            Loop::Post([=] { Pointer::Handle({{1, phase, place / UnitsPerPixel}}); });  // within the frame
            app.Turn();
        }
    }
    // Reports damage while health stays at the full 100, so only the blow itself can have an
    // effect.
    void Hit(const char* username) {
        PlayerTakenDamageMessage message;
        message.username = username;
        message.health = 100;
        NetworkEvents::OnPlayerTakenDamage(message);
        app.Turn();
    }
};

TEST_F(Hud, ComesBackHoweverThePanelIsClosed) {
    Bag& bag = *PanelDirectory::Get<Bag>();
    const Element &joystick = *Canvas::Find("Joystick"), &state = *Canvas::Find("playerName");
    // Four ways to close: the window's button, a tap beside the window, the back key, and
    // switching the node off without asking the panel. The last one shows that the HUD doesn't
    // depend on a call to Close.
    const std::function<void()> closings[] = {[&] { Press("close"); }, [&] { TouchAt({20, 1200}, {20, 1200}); },
                                              [&] { bag.OnBackKey(); }, [&] { bag.node.SetActive(false); }};
    for (auto& close : closings) {
        Press("inventory");
        app.TurnFor(0.3);
        EXPECT_EQ(joystick.SeenOpacity(), 0);
        EXPECT_FALSE(joystick.Catches());
        EXPECT_EQ(state.SeenOpacity(), 1) << "the bag alone does not cover it";
        close();
        app.TurnFor(0.3);
        EXPECT_FALSE(bag.IsOpen());
        EXPECT_EQ(joystick.SeenOpacity(), 1);
        EXPECT_TRUE(joystick.Catches());
    }
}

TEST_F(Hud, ButtonsReturnHoweverTheBagWasClosed) {
    UIManager& manager = *UIManager::Instance;
    const Node& button = Canvas::Find("inventory")->node;
    // Pointers to member functions let the same steps run for both ways of hiding the buttons.
    for (const auto hide : {&UIManager::HideAllInventoryButtons, &UIManager::ShowOnlyMountButton}) {
        PanelDirectory::Open("inventory");
        (manager.*hide)();
        app.TurnFor(1);
        EXPECT_FALSE(button.IsActiveSelf());
        // The manager isn't told of this, yet it must bring the button back and leave its UI-only
        // mode.
        PanelDirectory::Get<Bag>()->node.SetActive(false);
        app.Turn();
        EXPECT_TRUE(button.IsActiveSelf());
        EXPECT_FALSE(manager.IsUIOnlyMode());
    }
    // This hiding ends by itself: the button is still away after 0.4 seconds and back by 0.6.
    manager.HideButtons();
    app.TurnFor(0.4);
    EXPECT_FALSE(button.IsActiveSelf());
    app.TurnFor(0.2);
    EXPECT_TRUE(button.IsActiveSelf());
}

TEST_F(Hud, TellsAboutOneItemAtATime) {
    UIManager& manager = *UIManager::Instance;
    Node& panels = *PanelDirectory::Get<Bag>()->node.Parent();
    int closed = 0;
    const auto listener = manager.onPanelClose.Subscribe([&] { ++closed; });
    // A Ref turns empty when its object is destroyed, which is how the test sees that an info item
    // is gone and not just closed.
    const Ref<Bag> first = panels.AddChild("first", false).Add<Bag>();
    const Ref<Bag> second = panels.AddChild("second", false).Add<Bag>();
    manager.OpenInfoItem(*first, true);
    PanelDirectory::Open("inventory");
    EXPECT_EQ(UIPanelBase::Front(), first.Get()) << "it lies in front of what opens later";
    // The question is asked on behalf of the first item, so it has to vanish when the second
    // replaces that item.
    SellConfirmDialog::SetupSplit(*first, Literal("rope"), {}, 1, [](int) {});
    manager.OpenInfoItem(*second, false);
    EXPECT_FALSE(first);
    app.Turn();
    EXPECT_FALSE(Canvas::Find("confirmSale")) << "what it asked has gone, too";
    // Being replaced doesn't count as closing; only the second item's own Close below raises the
    // event.
    EXPECT_EQ(closed, 0);
    second->Close();
    EXPECT_EQ(closed, 1);
    // This removes the info item but leaves the bag open, which was opened through the directory.
    manager.CloseAllPanelActive();
    EXPECT_FALSE(second);
    EXPECT_TRUE(PanelDirectory::Get<Bag>()->IsOpen());
}

TEST_F(Hud, NoticesLeaveItsCornersFree) {
    Loop::Kept().AddChild("Notices").Add<NotifyQueueController>();
    app.Turn();
    NetworkEvents::OnNotifyReceived("user", "hello");
    app.TurnFor(0.5);
    // A function rather than a value, because the toast moves with each panel and must be measured
    // anew.
    const auto top = [] { return Canvas::Find("toast")->ScreenArea().y; };
    EXPECT_GT(top(), Canvas::Find("position")->ScreenArea().Bottom());
    PanelDirectory::Open("letter");
    app.TurnFor(0.5);
    EXPECT_LT(top(), 100) << "where they cover no title";
    PanelDirectory::Get<Letter>()->Close();
    PanelDirectory::Open("view");
    app.TurnFor(0.5);
    EXPECT_GT(top(), 500) << "it has things of its own in the HUD's place";
}

TEST_F(Hud, ATapOnItIsNotMeantForWhoeverStandsBehind) {
    StarterStatsMessage goals;
    goals.isStarter = true;
    goals.msKillMonster = 10;
    NetworkEvents::OnStarterStats(goals);
    for (const char* name : {"sword", "playerName", "war_merit"}) {
        // The centre is certain to lie on the element, so a tap that reached the world would have
        // passed through it.
        const Vec2 at = Canvas::Find(name)->ScreenArea().Centre();
        TouchAt(at, at);
        EXPECT_FALSE(Pointer::LastHitWorld()) << name;
    }
}

// Phones, and a tablet.
TEST_F(Hud, HasAPlaceForEverythingAtOnce) {
    StarterStatsMessage goals;
    goals.isStarter = true;
    // All four goals are given a number, so that the places are compared while the goals have
    // something to show.
    goals.msKillMonster = goals.msBreakTileMaterial = goals.msBreakTileWood = goals.msBreakTileIron = 10;
    NetworkEvents::OnStarterStats(goals);
    const Vec2 before = Canvas::ScreenSize();
    for (const Vec2 size : {Vec2{1080, 2400}, Vec2{1207, 2147}, Vec2{1394, 1859}}) {
        Canvas::SetScreen(size);
        app.Turn();
        // With b below a, each pair of places is compared once and none with itself.
        for (int a = 0; a < int(HudPlace::Count); ++a)
            for (int b = 0; b < a; ++b) {
                const Rect one = HudPlaces::In(HudPlace(a)).ScreenArea(),
                           other = HudPlaces::In(HudPlace(b)).ScreenArea();
                EXPECT_FALSE(one.Overlaps(other)) << "places " << b << " and " << a << ", screen " << size.x;
            }
    }
    // The screen size is static, so it is put back for whatever runs next.
    Canvas::SetScreen(before);
}

TEST_F(Hud, MenuGivesItsButtonBack) {
    const Element& button = *Canvas::Find("menu");
    const Vec2 stick = Canvas::Find("Joystick")->ScreenArea().Centre();
    // This is finger 2 and it stays down throughout, while TouchAt uses finger 1.
    Pointer::Handle({{2, PointerSample::Phase::Down, stick / UnitsPerPixel}});  // the other thumb walks on
    for (const Vec2 beside : {Vec2{20, 1200}, Vec2{500, 100}, stick}) {
        Press("menu");
        app.TurnFor(0.5);
        EXPECT_EQ(button.SeenOpacity(), 0);
        EXPECT_NE(Canvas::Find("logout"), nullptr);
        // The menu offers logout because that panel was registered in the constructor; market was
        // not.
        EXPECT_EQ(Canvas::Find("market"), nullptr) << "there is no such panel here";
        TouchAt(beside, beside);
        app.TurnFor(0.5);
        EXPECT_FALSE(PanelDirectory::Get<MenuManager>()->IsOpen());
        EXPECT_EQ(button.SeenOpacity(), 1);
    }
    EXPECT_TRUE(Pointer::LastHit()->node.Get<Joystick>()) << "who walks on doesn't tap twice";

    Press("menu");
    app.TurnFor(0.5);
    PanelDirectory::Open("letter");
    // Now menu, letter and logout are open together. The first tap beside them closes the letter,
    // the second the menu, although the countdown still lies on top.
    PanelDirectory::Open("logout");
    TouchAt({20, 1200}, {20, 1200});
    EXPECT_FALSE(PanelDirectory::Get<Letter>()->IsOpen()) << "what lies over the menu closes first";
    app.TurnFor(0.5);
    EXPECT_TRUE(PanelDirectory::Get<MenuManager>()->IsOpen());
    TouchAt({20, 1200}, {20, 1200});
    app.TurnFor(0.5);
    EXPECT_FALSE(PanelDirectory::Get<MenuManager>()->IsOpen()) << "the countdown over it takes no presses";
}

TEST_F(Hud, MenuButtonStaysWhereItWasPut) {
    const Vec2 first = Canvas::Find("menu")->ScreenArea().Centre();
    EXPECT_GT(first.x, 1000);
    // The drag ends above the screen and in its left half, so the button must settle at the left
    // edge with y held at 0.
    TouchAt(first, {300, -500});
    EXPECT_FALSE(PanelDirectory::Get<MenuManager>()->IsOpen()) << "a drag is no press";
    app.TurnFor(0.3);
    const Rect area = Canvas::Find("menu")->ScreenArea();
    // Settled, it sticks out over the edge by peekOffset, hence the negative x.
    EXPECT_NEAR(area.x, -MenuButtonDragger::peekOffset, UnitsPerPixel);
    EXPECT_FLOAT_EQ(area.y, 0);
    EXPECT_EQ(Preferences::GetInt(MenuButtonDragger::PrefsSide), 0);

    // Starting again takes the place from the preferences, and it must come out the same.
    Canvas::Find("menu")->node.Get<MenuButtonDragger>()->OnStart();
    EXPECT_EQ(Canvas::Find("menu")->ScreenArea(), area);
    // The first tap opens the menu; the second must neither close it nor pass through to the map.
    for (int tap = 0; tap < 2; ++tap) TouchAt(area.Centre(), area.Centre());
    EXPECT_TRUE(PanelDirectory::Get<MenuManager>()->IsOpen());
    EXPECT_FALSE(Pointer::LastHitWorld()) << "a double tap is not for the map";

    app.TurnFor(1);
    TouchAt(area.Centre(), area.Centre());
    // A tap has just closed the menu. This second press is held for 0.4 seconds before it lifts,
    // and must not open the menu again.
    Loop::Post([=] { Pointer::Handle({{1, PointerSample::Phase::Down, area.Centre() / UnitsPerPixel}}); });
    app.TurnFor(0.4);
    Pointer::Handle({{1, PointerSample::Phase::Up, area.Centre() / UnitsPerPixel}});
    EXPECT_FALSE(PanelDirectory::Get<MenuManager>()->IsOpen()) << "nor does one that closes it open it again";
}

TEST_F(Hud, MenuButtonStaysInSightOfALowWindow) {
    Element& button = *Canvas::Find("menu");
    const Rect tall = button.ScreenArea();
    TouchAt(tall.Centre(), {0, 900});
    app.TurnFor(0.3);
    const Rect low = button.ScreenArea();
    const Vec2 before = Canvas::ScreenSize();
    // At a height of 900 the button's place would be out of sight, so it has to move up. The
    // second size is the first one again.
    for (const Vec2 size : {Vec2{1600, 900}, before}) {
        Canvas::SetScreen(size);
        Device::OnResize();
        app.TurnFor(0.1);
        EXPECT_LE(button.ScreenArea().Bottom(), size.y);
    }
    // The low window moves the button only for as long as it lasts; the place the player chose
    // isn't overwritten.
    EXPECT_EQ(button.ScreenArea(), low);
}

TEST_F(Hud, LogoutWaitsForTenQuietSeconds) {
    const std::function<void()> disturbances[] = {
        [&] { player->node.SetPosition(player->node.Position() + Vec2{0.25f, 0}); }, [&] { Hit("ann"); }};
    for (auto& disturb : disturbances) {
        PanelDirectory::Open("logout");
        app.TurnFor(5);
        // A blow to somebody else must leave the countdown alone.
        Hit("someone");
        EXPECT_NE(Canvas::Find("countdown"), nullptr);
        disturb();
        app.TurnFor(0.15);
        EXPECT_EQ(Canvas::Find("countdown"), nullptr);
    }
    PanelDirectory::Open("logout");
    app.TurnFor(5);
    PanelDirectory::Open("logout");  // does not begin anew
    // That makes 9.9 seconds since the first Open, and 0.5 more pass the ten. Had the second Open
    // started over, the login scene would still be five seconds away.
    app.TurnFor(4.9);
    EXPECT_NE(Scenes::Current(), "Login");
    app.TurnFor(0.5);
    EXPECT_EQ(Scenes::Current(), "Login");
}

}  // namespace
