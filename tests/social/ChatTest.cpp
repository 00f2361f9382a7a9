// Chat: what is typed and who sees it, what is starred, how long it stays, and whose words are not shown.

#include "PanelTest.h"
#include "actors/ActorScene.h"
#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "actors/RemotePlayer.h"
#include "engine/Camera.h"
#include "engine/Device.h"
#include "engine/Preferences.h"
#include "engine/Widgets.h"
#include "hud/HudScene.h"
#include "hud/RemoteInfoPanel.h"
#include "protocol/Players.h"
#include "session/MutedPlayers.h"
#include "session/PlayersCache.h"
#include "social/ChatInputController.h"
#include "social/ProfanityFilter.h"
#include "social/RemotePlayerModerationView.h"

namespace {

// Follows chat from the word filter to the bubble over a player's head. The filter is tried alone
// on plain strings. The other tests build a game scene with ann as the player and bob as somebody
// else, type through Input and bring in other people's words through NetworkEvents. They read what
// is shown from the bubbles and what is sent from the scripted server.
TEST(Profanity, StarsWordsThatStandAlone) {
    const struct {
        const char *typed, *seen;
    } cases[] = {
        {"Fuck you", "*** you"},
        {"ĐM, Đm và đụ MÁ", "***, *** và ***"},
        {"class assistant cocktail dm123 xdm", "class assistant cocktail dm123 xdm"},
        {"fuck日 fuck😀", "fuck日 ***😀"},
        {"địt con mẹ", "***"},
        {"con mẹ mày", "***"},
        {"địt mẹx", "*** mẹx"},
        {"địt  mẹ", "***  mẹ"},
        {"_fuck_ fuck!!", "_***_ ***!!"},
        {"KHỐN NẠN LỒN ƯỚT", "*** *** ƯỚT"},
        {"", ""},
    };
    // A find becomes three stars whatever its length or case. A letter or digit beside it, 日
    // included, makes it part of a longer word that is left alone; an underscore, punctuation or
    // an emoji doesn't. A phrase counts as one find, but with two spaces inside just its first
    // word is starred.
    for (const auto& [typed, seen] : cases) EXPECT_EQ(ProfanityFilter::Censor(typed), seen);
}

struct Chat : PanelTest {
    Chat() {
        LogIn("ann");
        Node& scene = Loop::Root().AddChild("Game");
        BuildPlayers(scene, BuildHud(scene));
        scene.AddChild("ChatInputController").Add<ChatInputController>();
        Join("bob");
        app.TurnFor(0.5);
    }
    // The lists of muted players are kept in Preferences under the account's name and outlast the
    // fixture. Without this, bob could be muted in the next test.
    ~Chat() override {
        for (const char* owner : {"ann", "eve"}) Preferences::Delete(std::string("chat.muted.v1.") + owner);
    }

    static void LogIn(const char* username) {
        PlayerObject player;
        player.username = username;
        player.health = player.maxHealth = 100;
        GameManager::SetPlayerData(player);
    }
    static void Join(const char* username) {
        PlayersCache::HandleNewPlayerJoinRaw(Fields(Value::Map({{"username", username}, {"maxHealth", 100}})));
    }
    void Hear(const char* message) {
        NetworkEvents::OnPlayerRemoteChat("bob", message);
        app.Turn();
    }
    // What stands in the bubble over somebody; empty without one.
    static std::string Said(const char* username) {
        std::string said;
        GamePlayerManager::GetPlayer(username)->node.Each<Box>(
            [&said](Box& box) {
                if (box.node.name == "chatBubble") said = box.node.GetBelow<Text>()->ShownText();
            },
            true);
        return said;
    }
    // The turn between press and text lets the line open and take the focus, without which the
    // text would have nowhere to go.
    void Type(const std::string& line) {
        Press("chat");
        app.Turn();
        Input::Handle({.text = line});
    }
};

TEST_F(Chat, ShowsAndSendsWhatIsTyped) {
    // The spaces at both ends are cut off and the starring is done before sending, so the server
    // and the bubble get the same words.
    Type("  ĐM, hello ");
    // Pressing the button of an open line must not clear what has been typed.
    Press("chat");  // it is open already
    Input::Handle({.key = Key::Enter});
    app.Turn();
    EXPECT_EQ(server.Sent("sendChat"), Value::Map({{"message", "***, hello"}}));
    EXPECT_EQ(Said("ann"), "***, hello");
    EXPECT_FALSE(Canvas::Find("chatLine"));

    // Longer than a message may be: of the 60 letters, 50 are sent.
    Type(std::string(60, 'a'));
    Input::Handle({.key = Key::Enter});
    EXPECT_EQ(server.Sent("sendChat"), Value::Map({{"message", std::string(50, 'a')}}));
}

TEST_F(Chat, SendsNothingUnlessTold) {
    // Four ways to end without sending: Escape, another panel opening, a tap elsewhere, and Enter
    // on a line of nothing but spaces.
    const std::function<void()> endings[] = {
        [] { Input::Handle({.key = Key::Escape}); }, [this] { page.Open(); },
        [this] {
            while (!Pointer::IsMeant({40, 1200})) app.Turn();
            for (const auto phase : {PointerSample::Phase::Down, PointerSample::Phase::Up}) {
                // The posted function runs later, so it takes its own copy of phase.
                Loop::Post([=] { Pointer::Handle({{1, phase, {10, 300}}}); });  // within the frame, as a device does
                app.Turn();
            }
        },
        [] {
            Input::Focused()->Set("   ");
            Input::Handle({.key = Key::Enter});
        }};
    for (const auto& end : endings) {
        Type("hello");
        ASSERT_TRUE(Canvas::Find("chatLine"));
        end();
        app.Turn();
        EXPECT_FALSE(Canvas::Find("chatLine"));
        EXPECT_FALSE(Input::Focused());
        // The second ending has opened this page; it is closed so that the next one starts without
        // it.
        page.Close();
    }
    // Counted over all four endings together.
    EXPECT_EQ(server.CountSent("sendChat"), 0);
    EXPECT_EQ(Said("ann"), "");
}

TEST_F(Chat, ClosesWithThePhonesKeyboard) {
    Device device({.headless = true});
    Type("hello");
    app.Turn();
    ASSERT_TRUE(Canvas::Find("chatLine"));
    // Typing ends from the device's side, with no key or tap in the game. The line closes and its
    // text is dropped.
    Device::StopTyping();
    app.Turn();
    EXPECT_FALSE(Canvas::Find("chatLine"));
    EXPECT_EQ(server.CountSent("sendChat"), 0);
}

TEST_F(Chat, TheLastWordsStayTenSeconds) {
    // Spoken at 0 s, with the second at 6 s and blanks at 9 s. At 15.5 s the second is 9.5 s old
    // and still there, so the first one's end at 10 s didn't take it away. A second later it is
    // gone, so the blanks neither replaced it nor prolonged it.
    Hear("first");
    app.TurnFor(6);
    Hear("second");
    app.TurnFor(3);
    Hear(" \u00a0\u3000");
    app.TurnFor(6.5);
    EXPECT_EQ(Said("bob"), "second");
    app.TurnFor(1);
    EXPECT_EQ(Said("bob"), "");

    Hear("gone before it fades");
    // He leaves while his words are still up. When he comes back under the same name, they must
    // not come back with him.
    NetworkEvents::OnPlayerLeave("bob");
    app.TurnFor(1);
    Join("bob");
    app.TurnFor(1);
    EXPECT_EQ(Said("bob"), "");
}

TEST_F(Chat, WordsKeepClearOfTheHudAndOfTheScreensEdges) {
    const Camera& camera = Loop::Root().AddChild("Camera").Add<Camera>();
    Hear("What a lovely day to cut some wood");
    RemotePlayer& bob = *GamePlayerManager::GetRemotePlayer("bob");
    WorldCanvas& words = *bob.GetOverhead()->node.Find("Words")->Get<WorldCanvas>();
    const Element& bubble = *words.Content().node.Find("chatBubble")->element;
    for (const Vec2 position : {Vec2{0, 0}, Vec2{0, 5}, Vec2{-3, 0}, Vec2{3, 8}}) {
        bob.node.SetPosition(position);
        // Placing is done by hand, so the position just set counts at once. The bubble's area is
        // read only after onPlaced, when it has been fitted to the screen.
        words.PlaceIn(camera.GetView());
        words.onPlaced();
        const Rect area = bubble.ScreenArea();
        EXPECT_GE(area.y, 528) << position.x << " " << position.y;
        EXPECT_GE(area.x, 0) << position.x << " " << position.y;
        EXPECT_LE(area.Right(), Canvas::ScreenSize().x) << position.x << " " << position.y;
    }
}

TEST_F(Chat, FriendsWhoTalkSideBySideReadEachOther) {
    const Camera& camera = Loop::Root().AddChild("Camera").Add<Camera>();
    Join("cem");
    Hear("You first, I come after you");
    NetworkEvents::OnPlayerRemoteChat("cem", "No, you!");
    app.Turn();
    RemotePlayer *bob = GamePlayerManager::GetRemotePlayer("bob"), *cem = GamePlayerManager::GetRemotePlayer("cem");
    // Cem stands to one side of bob and then to the other, so the bubbles have to part in both
    // directions.
    for (const float apart : {1.5f, -1.5f}) {
        bob->node.SetPosition({0, 0});
        cem->node.SetPosition({apart, 0});
        Rect areas[2];
        for (int i = 0; i < 2; ++i) {
            // Bob's words are placed and measured first, then cem's, which have to find room
            // beside them.
            WorldCanvas& words = *(i ? cem : bob)->GetOverhead()->node.Find("Words")->Get<WorldCanvas>();
            words.PlaceIn(camera.GetView());
            words.onPlaced();
            areas[i] = words.Content().node.Find("chatBubble")->element->ScreenArea();
            EXPECT_GT(words.order, (i ? bob : cem)->GetOverhead()->order) << "no name covers what another says";
        }
        EXPECT_FALSE(areas[0].Overlaps(areas[1])) << apart;
    }
}

TEST_F(Chat, AMutedPlayerIsSilentUntilHeIsHeardAgain) {
    RemoteInfoPanel::AddRow<RemotePlayerModerationView>();
    auto& panel = AddPanel<RemoteInfoPanel>();
    Hear("buy my stones");
    // The panel keeps bob as its target to the end of the test, so both presses of the button are
    // about him.
    panel.SetTarget(*GamePlayerManager::GetRemotePlayer("bob"));
    Press("mute");
    EXPECT_EQ(Said("bob"), "") << "what he has said goes at once";
    Hear("stones!");
    EXPECT_EQ(Said("bob"), "");

    LogIn("eve");
    EXPECT_FALSE(MutedPlayers::IsMuted("bob")) << "each account has its own list";
    LogIn("ann");
    EXPECT_TRUE(MutedPlayers::IsMuted("bob"));
    // Names are compared with their case, so Bob is somebody else.
    EXPECT_FALSE(MutedPlayers::IsMuted("Bob"));
    // The same button takes the mute back. What he said meanwhile is not made up for; only new
    // words appear.
    Press("mute");
    Hear("sorry");
    EXPECT_EQ(Said("bob"), "sorry");
}

TEST_F(Chat, TheListOfTheMutedHasAnEnd) {
    // The list is kept as text with one name to a line, and the empty line between the names is
    // passed over.
    Preferences::SetText("chat.muted.v1.ann", "alice\n\nbob\n");
    EXPECT_TRUE(MutedPlayers::IsMuted("alice") && MutedPlayers::IsMuted("bob"));
    EXPECT_FALSE(MutedPlayers::Toggle(""));
    int changes = 0;
    const auto listener = MutedPlayers::OnMuteChanged.Subscribe([&](const std::string&, bool) { ++changes; });
    // Bob is muted already, so nothing changes and no listener is told.
    MutedPlayers::SetMuted("bob", true);
    EXPECT_EQ(changes, 0);
    // Starts at 2 because alice and bob hold the first two places. The loop fills the list to its
    // limit, which makes MAX_ENTRIES - 2 changes.
    for (size_t i = 2; i < MutedPlayers::MAX_ENTRIES; ++i) EXPECT_TRUE(MutedPlayers::Toggle(std::to_string(i)));
    // A full list turns the new name away and drops no older one, so alice stays muted.
    EXPECT_FALSE(MutedPlayers::Toggle("one too many"));
    EXPECT_TRUE(MutedPlayers::IsMuted("alice"));
    EXPECT_EQ(changes, int(MutedPlayers::MAX_ENTRIES) - 2);
    // The listener refers to a local counter and has to end before that goes out of scope.
    listener->End();
}

}  // namespace
