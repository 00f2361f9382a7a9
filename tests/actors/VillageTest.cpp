// Who stands on the map without a player behind it: the people of the villages and the sparring partner.

#include <gtest/gtest.h>

#include "ScriptedRoom.h"
#include "actors/AutoFarmSession.h"
#include "actors/GamePlayerManager.h"
#include "actors/InteractionDetector.h"
#include "actors/Player.h"
#include "actors/StaticNpcController.h"
#include "actors/TestNpcController.h"
#include "engine/App.h"
#include "engine/Assets.h"
#include "engine/Camera.h"
#include "engine/Device.h"
#include "engine/Fonts.h"
#include "engine/Widgets.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Quests.h"
#include "protocol/Rankings.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"
#include "session/SessionCaches.h"
#include "ui/L10n.h"
#include "ui/LoadingPopup.h"
#include "ui/PanelDirectory.h"

namespace {

// Places the people of the villages and a sparring partner in an otherwise empty world and moves
// the player around them. Which buttons and words appear depends on his distance, on the panels
// entered in PanelDirectory and on cached session data, so the tests set these first and then turn
// the app to let the change be noticed. The results are read from the canvas by name and from the
// requests that the room recorded.
struct VillageTest : testing::Test {
    VillageTest() {
        Sprites::Load("assets/sprites");
        Fonts::Load(Assets::Fonts());
        NetworkSender::SetRoom(server.Join());
        players.SetLocalPlayer(player);
        PlayerObject self;
        self.username = "me";
        // Enough health to outlast several seconds of blows from the sparring partner.
        self.health = self.maxHealth = 100000;
        self.atk = 5000;
        GameManager::SetPlayerData(self);
        // Comes after the data is set and the local player is known, since listeners may read
        // both.
        NetworkEvents::OnPlayerDataLoaded();
    }
    ~VillageTest() override {
        NetworkSender::SetRoom(nullptr);
        Fonts::Unload();
        Sprites::Unload();
    }

    App app;
    ScriptedRoom server;
    GamePlayerManager& players = Loop::Root().AddChild("Players").Add<GamePlayerManager>();
    Player& player = Loop::Root().AddChild("Player").Add<Player>();
};

TEST_F(VillageTest, PeopleOfferWhatTheyHaveToWhoeverComesNear) {
    int opened = 0;
    // Only this panel is entered, so of all the smith's services only this one may get a button.
    PanelDirectory::Add("refine", [&] { ++opened; });
    StaticNpcController::PlaceAll(Loop::Root());
    Node& village = *Loop::Root().Find("Village");
    village.SetActive(true);
    const Vec2 smith = village.Find("smith")->Position(), away{smith.x, smith.y - 30};
    Node& camera = Loop::Root().AddChild("Camera").Add<Camera>().node;
    camera.SetPosition(smith);
    // The tenth of a second gives the village time to notice where he now stands.
    const auto walkTo = [&](Vec2 position) {
        player.node.SetPosition(position);
        app.TurnFor(0.1);
    };

    walkTo(away);
    EXPECT_FALSE(Canvas::Find("talk-refine"));
    walkTo(smith - Vec2{0, 0.7f});
    ASSERT_TRUE(Canvas::Find("talk-refine"));
    EXPECT_FALSE(Canvas::Find("talk-enhance")) << "there is no such panel";
    const Vec2 finger = Canvas::Find("talk-refine")->ScreenArea().Centre() / UnitsPerPixel;
    Pointer::Handle({{1, PointerSample::Phase::Down, finger}});
    // The camera moves between press and release, so the button slides away from under the resting
    // finger. The press decides, and the panel opens all the same.
    camera.SetPosition(smith + Vec2{0, 2});
    app.TurnFor(0.1);
    Pointer::Handle({{1, PointerSample::Phase::Up, finger}});
    EXPECT_EQ(opened, 1) << "whoever walks on meanwhile";
    app.TurnFor(2);
    // The tap belonged to the button, so it must not turn into a blow as well.
    EXPECT_EQ(server.CountSent("attackBroadcast"), 0);

    // Once a service has opened, the offer goes at once. It is back after the player has walked
    // away and returned.
    StaticNpcController::NotifyServiceOpened();
    EXPECT_FALSE(Canvas::Find("talk-refine"));
    walkTo(away);
    walkTo(smith - Vec2{0, 0.7f});
    EXPECT_TRUE(Canvas::Find("talk-refine"));
    walkTo(village.Find("elder")->Position());  // whose panel does not exist
    EXPECT_FALSE(Canvas::Find("talk-quests"));
    // Without a panel the elder has no button, but he speaks nevertheless.
    EXPECT_TRUE(Canvas::Find("npc.says.elder"));
    walkTo(away);
    app.TurnFor(1);  // the words stay for a moment
    EXPECT_FALSE(Canvas::Find("npc.says.elder"));
}

// The button depends on the panel and is there both times; the greeting follows isStarter. Each
// round starts 30 units away and waits 1.2 seconds, so that words from the round before have faded
// and he arrives afresh.
TEST_F(VillageTest, TheElderWelcomesOnlyNewcomers) {
    PanelDirectory::Add("quests", [] {});
    StaticNpcController::PlaceAll(Loop::Root());
    Node& village = *Loop::Root().Find("Village");
    village.SetActive(true);
    const Vec2 elder = village.Find("elder")->Position();
    for (const bool isStarter : {true, false}) {
        SessionCaches::CachedStarterStats().emplace().isStarter = isStarter;
        player.node.SetPosition(elder - Vec2{0, 30});
        app.TurnFor(1.2);
        player.node.SetPosition(elder);
        app.TurnFor(0.1);
        EXPECT_TRUE(Canvas::Find("talk-quests"));
        EXPECT_EQ(Canvas::Find("npc.says.elder") != nullptr, isStarter);
    }
}

// Wherever a newcomer stands, and whomever he comes from.
TEST_F(VillageTest, OneSpeaksAtATimeAndLeavesHisNeighboursButtonsFree) {
    constexpr const char *speakers[] = {"elder", "cook", "smith"},
                         *panels[] = {"quests", "cooking", "potions", "refine"};
    for (const char* panel : panels) PanelDirectory::Add(panel, [] {});
    SessionCaches::CachedStarterStats().emplace().isStarter = true;
    StaticNpcController::PlaceAll(Loop::Root());
    Node& village = *Loop::Root().Find("Village");
    village.SetActive(true);
    Node& camera = Loop::Root().AddChild("Camera").Add<Camera>().node;
    // The camera goes along, so that buttons and words are laid out as the player would see them
    // at that place.
    const auto stand = [&](Vec2 position, double seconds) {
        player.node.SetPosition(position);
        camera.SetPosition(position);
        app.TurnFor(seconds);
    };
    // At any point at most one person speaks, his words cover no button, no button covers another,
    // and each button begins above the spot where the player stands. Missing words or buttons are
    // passed over, since not everybody is within reach.
    const auto check = [&](Vec2 position) {
        int speaking = 0;
        for (const char* speaker : speakers) {
            const Element* words = Canvas::Find(std::string("npc.says.") + speaker);
            if (!words) continue;
            ++speaking;
            for (const char* panel : panels) {
                const Element* button = Canvas::Find(std::string("talk-") + panel);
                EXPECT_FALSE(button && button->ScreenArea().Overlaps(words->ScreenArea()))
                    << speaker << " covers " << panel << " at " << position.x << ", " << position.y;
            }
        }
        EXPECT_LE(speaking, 1) << position.x << ", " << position.y;
        for (const char* panel : panels) {
            const Element* button = Canvas::Find(std::string("talk-") + panel);
            if (!button) continue;
            EXPECT_GT(button->ScreenArea().y, Canvas::FromWorld(position).y)
                << panel << " covers the player at " << position.x << ", " << position.y;
            for (const char* other : panels) {
                const Element* beside = Canvas::Find(std::string("talk-") + other);
                EXPECT_FALSE(beside && beside != button && beside->ScreenArea().Overlaps(button->ScreenArea()))
                    << other << " covers " << panel << " at " << position.x << ", " << position.y;
            }
        }
    };
    // Texts differ in length from one language to the other, and so does the room that words and
    // buttons take.
    for (const char* language : {"en", "vi"}) {
        L10n::LoadLanguage(language);
        for (const char* neighbour : speakers)
            for (float x = -6; x < 0; x += 0.4f)
                for (float y = -3; y < 4; y += 0.4f) {
                    // Far from everybody for longer than words last, so that each point starts in
                    // silence.
                    stand({0, 30}, 1.2);
                    // First right beside the neighbour, so that he is the one who begins to speak.
                    // The step to the point then follows while his words may still be up, which is
                    // when two could speak at once.
                    stand(village.Find(neighbour)->Position(), 0.1);
                    stand({x, y}, 0.1);
                    check({x, y});
                }
    }
}

TEST_F(VillageTest, WhoMakesThingsIsAskedByWalkingRightUpToHim) {
    int opened = 0;
    PanelDirectory::Add("crafting", [&] { ++opened; });
    StaticNpcController::PlaceAll(Loop::Root());
    player.node.Add<InteractionDetector>();
    Node& village = *Loop::Root().Find("Village");
    village.SetActive(true);
    Node& smith = *village.Find("smith");
    // One visit: two steps close to the smith, then one 1.2 units off, which counts as having
    // left. Both close steps together must open the panel only once.
    const auto comeAndGo = [&] {
        for (const float away : {0.3f, 0.4f, 1.2f}) {
            player.node.SetPosition(smith.Position() - Vec2{0, away});
            app.TurnFor(0.1);
        }
    };
    {
        // The cover lasts until the end of this block, so the player arrives at the smith while
        // the map is still hidden.
        const LoadingPopup::Cover cover;
        player.node.SetPosition(smith.Position());
        app.Turn();
    }
    // He has stood here since the loading, so coming closer is no new arrival. Only the last step,
    // away from the smith, makes the next visit count.
    comeAndGo();
    EXPECT_EQ(opened, 0) << "who arrives there sees the map first";
    comeAndGo();
    EXPECT_EQ(opened, 1);
    comeAndGo();
    EXPECT_EQ(opened, 2);
    Loop::Root().AddChild("AutoFarm").Add<AutoFarmSession>();
    NetworkEvents::OnAutoFarmState({.active = true});
    comeAndGo();
    EXPECT_EQ(opened, 2) << "the auto-farm only leads him past";
    NetworkEvents::OnAutoFarmState({});
    // The auto-farm has ended and the last visit finished at a distance, so what holds the panel
    // back this time is that the smith is busy.
    smith.GetBelow<NPC>()->isDoing = true;
    comeAndGo();
    EXPECT_EQ(opened, 2);
}

// The fight stays on the client: both strike by themselves when close enough, and the server gets
// no attack request. The dummy is back at full health after 5 seconds, while the player has lost
// more than 200.
TEST_F(VillageTest, TheSparringPartnerStrikesBackAndNeverDies) {
    TestNpcSpawner::ToggleNpc();
    TestNpcController& dummy = *Loop::Root().Find("Test NPC")->Get<TestNpcController>();
    const float health = dummy.PlayerData()->maxHealth;
    player.node.SetPosition(dummy.node.Position() - Vec2{0.5f, 0});  // he may be on foot
    app.TurnFor(5);
    EXPECT_EQ(dummy.PlayerData()->health, health);
    EXPECT_LT(player.PlayerData()->health, 100000 - 4 * 50);  // several blows
    EXPECT_EQ(server.CountSent("attackPlayerRequest"), 0);

    // One more blow is enough now, so his death is certain within the 2 seconds.
    player.PlayerData()->health = 1;
    app.TurnFor(2);
    EXPECT_TRUE(player.IsDead());
    TestNpcSpawner::ToggleNpc();  // not while the player is dead
    // The second toggle would normally take the dummy away, so finding it shows that the call was
    // ignored.
    EXPECT_TRUE(Loop::Root().Find("Test NPC"));
}

// The rolls are random, so 200 of them are checked against rules and not against fixed values.
TEST(TestNpcRandomizerTest, RollsWithinItsTables) {
    for (int i = 0; i < 200; ++i) {
        const TestNpcRoll roll = TestNpcRandomizer::Generate();
        for (const TestItemData& item : roll.items) {
            // An assertion that stops the test, because the lines below read three entries by
            // index.
            ASSERT_EQ(item.StatLines.size(), 3u);
            EXPECT_NE(item.StatLines[0].Key, item.StatLines[1].Key);
            EXPECT_NE(item.StatLines[1].Key, item.StatLines[2].Key);
            EXPECT_NE(item.StatLines[0].Key, item.StatLines[2].Key);
            for (const TestStatLine& line : item.StatLines) EXPECT_TRUE(line.Value >= 1 && line.Value <= 1200);
        }
        // A tiger exists only with evolved 0; any other mount may have any value.
        EXPECT_TRUE(roll.mountType != "tiger" || roll.mountEvolved == 0);
        EXPECT_GE(roll.stats.health, 500);
        EXPECT_EQ(roll.stats.health, roll.stats.maxHealth);
    }
}

}  // namespace
