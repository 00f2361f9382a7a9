// Other players: how they come and go, what they wear, how they strike, and who is meant by a tap.

#include "actors/RemotePlayer.h"

#include <gtest/gtest.h>

#include "MessageScript.h"
#include "PlacedTile.h"
#include "ScriptedRoom.h"
#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "actors/RemotePlayerClickDetector.h"
#include "engine/App.h"
#include "engine/Camera.h"
#include "engine/Widgets.h"
#include "protocol/NetworkEvents.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"
#include "world/OneShotEffect.h"

namespace {

// Plays server messages by name into a GamePlayerManager and checks the figures that come of them,
// while a scripted room records what the client asks in return. Messages act on figures found by
// name, and time passes only when a test turns the app, so waits and animations are exact. The tap
// tests add a local player, a camera and a canvas to the same world and send pointer samples
// through it. What is global, the sprites, the own player's data and the room, is set up anew for
// each test.
struct RemotePlayerTest : testing::Test {
    RemotePlayerTest() {
        Sprites::Load("assets/sprites");
        PlayerObject self;
        self.username = "me";
        GameManager::SetPlayerData(self);
        NetworkSender::SetRoom(server.Join());
    }
    ~RemotePlayerTest() override {
        // The sender must let go of the room here, since server is a member and is destroyed right
        // after this body.
        NetworkSender::SetRoom(nullptr);
        Sprites::Unload();
    }

    // The maximum stays 100 whatever the health, so a health of 0 announces somebody who is
    // already dead.
    void Join(const std::string& username, Vec2 position, float health = 100) {
        script.Play("onAddPlayer", Value::Map({{"username", username},
                                               {"x", position.x},
                                               {"y", position.y},
                                               {"health", health},
                                               {"maxHealth", 100}}));
    }
    void Leave(const std::string& username) { script.Play("onRemovePlayer", Value(username)); }
    // The name goes out as playerId, which lets a test pass an id that belongs to no known player.
    // The figure shows evolved 2 as the part helmet_2.
    void Dress(const std::string& username) {
        const Value item =
            Value::Map({{"playerId", username}, {"itemType", "helmet"}, {"evolved", 2}, {"isEquipped", true}});
        script.Play("playerRemoteItems", Value::Map({{"items", Value::List({item})}}));
    }
    RemotePlayer* Find(const std::string& username) const { return players.GetRemotePlayer(username); }
    // Follows the pointer from Find unchecked, so it may be asked only about somebody who has
    // joined.
    bool IsSeen(const std::string& username) const { return !Find(username)->UnitRoot().forcedOff; }

    // Declared first, so it is built before the others and destroyed after them; the initialiser
    // of players already hangs a node on Loop::Root.
    App app;
    ScriptedRoom server;
    MessageScript script;
    GamePlayerManager& players = Loop::Root().AddChild("Players").Add<GamePlayerManager>();
};

// ---- coming and going

TEST_F(RemotePlayerTest, WhoComesBackSoonFindsHisFigureAgain) {
    Join("me", {0, 0});
    // The server announces the own player too, and he must not get a second figure.
    EXPECT_FALSE(Find("me"));

    // A figure that left is kept for a while: after 3 seconds the same one returns, after 12 a new
    // one is made.
    const struct {
        double away;
        bool isSame;
    } cases[] = {{3, true}, {12, false}};
    for (const auto& [away, isSame] : cases) {
        // In the second round ann is still here, and dead, from the end of the first, so this join
        // meets a figure that exists.
        Join("ann", {2, 1});
        // A Ref goes empty when its figure is destroyed. A plain pointer could by chance equal a
        // new figure made at the same address.
        const Ref<RemotePlayer> figure = Find("ann");
        Leave("ann");
        // A second farewell for somebody who is already gone must do no harm.
        Leave("ann");
        EXPECT_FALSE(Find("ann"));
        app.TurnFor(away);
        // Forgets the request of the first join, so that the one checked below can only come from
        // the return.
        server.sent.clear();
        // Place and health differ from before, so a figure that is used again must take over the
        // new values and not keep the old ones.
        Join("ann", {7, 1}, 0);
        EXPECT_EQ(figure == Find("ann"), isSame);
        EXPECT_EQ(Find("ann")->node.Position(), (Vec2{7, 1}));
        EXPECT_TRUE(Find("ann")->IsDead());
        EXPECT_EQ(server.Sent("loadPlayerRemoteData")["remotePlayerName"], Value("ann"));
    }

    // After a reconnection everybody is announced afresh, those who have left are forgotten.
    Join("bob", {0, 0});
    Leave("bob");
    const Ref<RemotePlayer> ann = Find("ann");
    NetworkEvents::OnRoomReconnected();
    EXPECT_FALSE(ann);
    // Counts bob's node as well, which his leaving alone would have kept for his return.
    EXPECT_TRUE(players.node.Children().empty());
}

// A new figure stays hidden until its clothes arrive or a wait runs out. At 0.3 seconds both are
// hidden, the helmet shows ann at once, and bob, who gets nothing, shows by 0.9 seconds.
TEST_F(RemotePlayerTest, NobodyIsSeenToDress) {
    Join("ann", {0, 0});
    Join("bob", {0, 0});
    app.TurnFor(0.3);
    EXPECT_FALSE(IsSeen("ann"));
    Dress("ann");
    EXPECT_TRUE(IsSeen("ann"));
    EXPECT_EQ(Find("ann")->UnitRoot().PartSet("helmet"), "ItemTexture/helmet/helmet_2");
    EXPECT_FALSE(IsSeen("bob"));
    app.TurnFor(0.6);
    EXPECT_TRUE(IsSeen("bob"));  // though his clothes never came
}

TEST_F(RemotePlayerTest, WhoseAnIdIsShowsWhenHeAloneIsAskedFor) {
    // Plays a server that answers each request with an id of its own instead of the name asked
    // for. Taking the whole list first leaves an empty one behind, so no request is answered twice
    // and new ones do not disturb the loop.
    const auto answer = [&] {
        const auto questions = std::exchange(server.sent, {});
        for (const auto& [type, payload] : questions)
            if (type == "loadPlayerRemoteData") Dress("id of " + (*payload)["remotePlayerName"].ToText());
    };
    const auto isDressed = [&](const char* name) {
        return Find(name)->UnitRoot().PartSet("helmet") == "ItemTexture/helmet/helmet_2";
    };
    Join("ann", {0, 0});
    Join("bob", {0, 0});
    answer();
    // Both were asked for together, so an id that comes back could belong to either, and a guess
    // might dress the wrong one.
    EXPECT_FALSE(isDressed("ann") || isDressed("bob")) << "either may be meant";
    // Three seconds in steps of a tenth, each with its answers, give time to ask for one player at
    // a time. An answer to a lone question can mean only that player.
    for (int i = 0; i < 30; ++i) {
        app.TurnFor(0.1);
        answer();
    }
    EXPECT_TRUE(isDressed("ann") && isDressed("bob"));
}

// Some servers tell that the old piece came off when the new one is already on.
TEST_F(RemotePlayerTest, WhatWasPutOnLastStaysOn) {
    Join("ann", {0, 0});
    const RemotePlayer& ann = *Find("ann");
    script.Play("remotePlayerEquip", R"({"username": "ann", "type": "helmet", "evolved": 0, "isEquip": true})");
    const std::string plain = ann.UnitRoot().PartSet("helmet");
    script.Play("remotePlayerEquip", R"({"username": "ann", "type": "helmet", "evolved": 2, "isEquip": true})");
    // Takes off evolved 0 while evolved 2 is worn, so it speaks of the earlier helmet and must
    // leave the new one alone.
    script.Play("remotePlayerEquip", R"({"username": "ann", "type": "helmet", "evolved": 0, "isEquip": false})");
    EXPECT_EQ(ann.UnitRoot().PartSet("helmet"), "ItemTexture/helmet/helmet_2");
    // Without an evolved there is nothing to compare, and whatever helmet is worn comes off.
    script.Play("remotePlayerEquip", R"({"username": "ann", "type": "helmet", "isEquip": false})");
    EXPECT_NE(ann.UnitRoot().PartSet("helmet"), "ItemTexture/helmet/helmet_2");
    EXPECT_NE(ann.UnitRoot().PartSet("helmet"), plain);
    EXPECT_TRUE(ann.EquippedItems().empty());

    const char* rides = R"({"username": "ann", "type": "wolf", "isMount": true, "isEquip": true})";
    script.Play("remotePlayerEquip", rides);
    // Mounts follow the same rule by their type: getting off a horse does not end the ride on a
    // wolf.
    script.Play("remotePlayerEquip", R"({"username": "ann", "type": "horse", "isMount": true, "isEquip": false})");
    EXPECT_TRUE(ann.IsMounted());
    script.Play("remotePlayerEquip", R"({"username": "ann", "type": "wolf", "isMount": true, "isEquip": false})");
    EXPECT_FALSE(ann.IsMounted());
}

TEST_F(RemotePlayerTest, WhoIsAnnouncedBeforeHeIsKnownHasNoTwin) {
    // The own name is still "me" at this point, so ann passes for a stranger and gets a figure.
    // Only the data loaded below shows that she is the own player.
    Join("ann", {0, 0});
    PlayerObject self;
    self.username = "ann";
    GameManager::SetPlayerData(self);
    NetworkEvents::OnPlayerDataLoaded();
    app.Turn();
    EXPECT_FALSE(Find("ann"));
    EXPECT_TRUE(players.node.Children().empty());
}

TEST_F(RemotePlayerTest, ReportsOfNowhereMoveNobody) {
    const double nowhere = std::numeric_limits<double>::quiet_NaN(), far = std::numeric_limits<double>::infinity();
    Join("ann", {2, 1});
    for (const double x : {nowhere, far}) {
        const Value move = Value::Map({{"username", "ann"}, {"x", x}, {"y", 1}, {"directionX", 1}, {"directionY", 0}});
        for (const char* type : {"remotePlayerMove", "remotePlayerStop"}) {
            // The reader may refuse such a number by throwing, or the message may go through and
            // be ignored. Both will do, as long as ann stays where she is.
            try {
                script.Play(type, move);
            } catch (const SkippedRecord&) {
            }
        }
        // The batched form gives its values by place and not by key. It stands outside the try, so
        // here a bad entry must be dropped without an exception.
        script.Play("mvb", Value::Map({{"m", Value::List({Value::List({"ann", x, 1, 1, 0, 1})})}}));
        app.TurnFor(0.5);
        EXPECT_EQ(Find("ann")->node.Position(), (Vec2{2, 1}));
    }
}

// The server need not say when: it has told the hour.
TEST_F(RemotePlayerTest, AShieldShowsUntilItRunsOut) {
    Join("ann", {2, 1});
    // The shield runs for 3 seconds from now, so it shows after 2 and is gone after 4, with no
    // message to end it.
    script.Play("shield_state",
                Value::Map({{"username", "ann"}, {"active", true}, {"expireAt", Clock::WallMs() + 3000}}));
    const Ref<Image> shield = Find("ann")->GetOverhead()->Names().node.GetBelow<Image>();
    EXPECT_TRUE(shield->IsShown());
    app.TurnFor(2);
    EXPECT_TRUE(shield->IsShown());
    app.TurnFor(2);
    EXPECT_FALSE(shield->IsShown());
}

// ---- striking

TEST_F(RemotePlayerTest, SwingsComeWithTheMotionAndKeepTheirBeat) {
    // One message starts a replay that swings by itself: first at about 0.17 seconds, again at
    // 0.67, and over at about 0.97. The frame rates from 120 down to 12 must not change this. A
    // change is seen only at the end of a frame, hence a tolerance of one frame.
    for (const double frame : {1 / 120.0, 1 / 30.0, 1 / 12.0}) {
        Join("ann", {0, 0});
        RemotePlayer& ann = *Find("ann");
        app.TurnFor(0.1);
        script.Play("remotePlayerAttack", Value::Map({{"username", "ann"}, {"cycleSeconds", 0.5}}));
        const double start = Clock::Time();
        std::vector<double> swings;
        double ended = 0;
        float played = 0;
        // Two seconds are long enough to catch a third swing, which would be due at about 1.17.
        while (Clock::Time() < start + 2) {
            app.Turn(frame);
            const bool swingsNow = ann.CurrentAnimation() == PlayerAnimation::Attack;
            // One swing may follow another without a pause between them, so a new one is also
            // recognised by its played time jumping back.
            if (swingsNow && (swings.empty() || ann.UnitRoot().PlayedSeconds() < played))
                swings.push_back(Clock::Time() - start);
            // Keeps only the first end after a swing; ended stays 0 until then.
            if (!swingsNow && !swings.empty() && ended == 0) ended = Clock::Time() - start;
            played = ann.UnitRoot().PlayedSeconds();
        }
        ASSERT_EQ(swings.size(), 2u) << frame;
        EXPECT_NEAR(swings[0], 0.17, frame + 0.01);  // as late as its motion
        EXPECT_NEAR(swings[1] - swings[0], 0.5, frame + 0.01);
        EXPECT_NEAR(ended - swings[0], 0.8, frame + 0.01);  // it heard no more
    }
}

// Who struck a tile is not told: the nearest rider who looks there and has just swung.
TEST_F(RemotePlayerTest, ARidersFireFlaresUpAtTheTileThatHeStrikes) {
    const FarmTile& tile = AddTile("tree", {0, 0});
    // The first rider makes the fire flare up. Each of the others differs from him in one thing:
    // he has not swung, has no fire, stands left of the tile and so looks away from it, or is 3
    // units off instead of 2.
    const struct {
        Vec2 position;
        int vfxAnim;
        bool swings, flares;
    } cases[] = {{{2, 0}, 1, true, true},  // everybody looks to the left
                 {{2, 0}, 1, false, false},
                 {{2, 0}, 0, true, false},
                 {{-2, 0}, 1, true, false},
                 {{3, 0}, 1, true, false}};
    for (const auto& [position, vfxAnim, swings, flares] : cases) {
        Join("ann", position);
        Find("ann")->HandlePlayerEquipMount("horse", 0);
        script.Play("vfx_anim", Value::Map({{"username", "ann"}, {"vfxAnim", vfxAnim}}));
        if (swings) script.Play("remotePlayerAttack", Value::Map({{"username", "ann"}, {"cycleSeconds", 0.5}}));
        // A swing starts about 0.17 seconds after its message, so by now it has begun.
        app.TurnFor(0.5);
        FarmTile::OnStruck(tile);
        EXPECT_EQ(bool(Loop::Root().GetBelow<OneShotEffect>()), flares)
            << position.x << " " << vfxAnim << " " << swings;
        // Lets the flames burn out, so that the next case does not find those of this one.
        app.TurnFor(1);
        // Removes ann altogether. Otherwise her mount, her fire and her last swing would carry
        // over into the next case.
        NetworkEvents::OnRoomReconnected();
    }
}

TEST(AttackReplayTest, LeansTowardsWhatItHears) {
    const struct {
        double heard, next;
    } cases[] = {{0.1, 0.53}, {0.45, 0.485}, {0.2, 0.56}};
    for (const auto& [heard, next] : cases) {
        AttackReplay replay;
        replay.Start(0, 0.5f);
        replay.Start(heard, 0.5f);
        double swing = 0;
        // Steps of a millisecond keep the error below the tolerance. The swing at time 0 is passed
        // over, since the shifted one after it is wanted; if none comes, swing stays 0 and the
        // check fails.
        for (double now = 0; now < 0.7 && swing == 0; now += 0.001)
            if (replay.Tick(now, 1) == AttackReplay::Cue::Swing && now > 0) swing = now;
        EXPECT_NEAR(swing, next, 0.002) << heard;
    }
}

TEST_F(RemotePlayerTest, LeavesAlsoUnderAnIdOfTheServersOwn) {
    Join("ann", {0, 0});
    for (int answer = 0; answer < 2; ++answer) {
        Dress("player-1");  // at first nobody knows whose that is, and she is asked for alone
        app.TurnFor(2.1);
    }
    // The second answer tied the id to ann, so a farewell that names only the id takes her away.
    Leave("player-1");
    EXPECT_FALSE(Find("ann"));
}

TEST_F(RemotePlayerTest, DiesAndLivesAsTheServerSays) {
    Join("ann", {0, 0});
    RemotePlayer& ann = *Find("ann");
    // Here the message is the bare name and not a map. It sets her swinging, so that death has an
    // attack to cut short.
    script.Play("remotePlayerAttack", Value("ann"));
    script.Play("playerTakenDamage", Value::Map({{"username", "ann"}, {"health", 0}, {"maxHealth", 100}}));
    // A move that arrives after the death must not drag the body along: she stays at the origin.
    script.Play("remotePlayerMove",
                Value::Map({{"username", "ann"}, {"x", 2}, {"y", 0}, {"directionX", 1}, {"directionY", 0}}));
    app.TurnFor(1);
    EXPECT_TRUE(ann.IsDead());
    EXPECT_EQ(ann.UnitRoot().Playing(), "death");
    EXPECT_EQ(ann.node.Position(), (Vec2{0, 0}));
    EXPECT_FALSE(ann.node.Get<Collider>()->IsWorking());

    script.Play("playerRemoteRespawn", Value::Map({{"username", "ann"}, {"health", 80}, {"x", 5}, {"y", 5}}));
    app.TurnFor(0.1);
    EXPECT_FALSE(ann.IsDead());
    EXPECT_EQ(ann.UnitRoot().Playing(), "idle");
    // A respawn puts her there at once; she does not walk over from where she died.
    EXPECT_EQ(ann.node.Position(), (Vec2{5, 5}));

    // A blow without a health costs its damage, but no life; and nobody wakes up half dead.
    script.Play("remotePlayerStatsUpdate", R"({"username": "ann", "atk": 20, "maxHealth": 120})");
    script.Play("playerTakenDamage", R"({"username": "ann", "damage": 5})");
    // 80 from the respawn less 5. The stats update before raised only the maximum.
    EXPECT_EQ(ann.PlayerData()->health, 75);
    script.Play("playerTakenDamage", R"({"username": "ann", "damage": 500})");
    EXPECT_FALSE(ann.IsDead());
    // 75 less 500 would be far below zero, but without a health from the server the loss stops at
    // 1. Only a reported health of 0 kills.
    EXPECT_EQ(ann.PlayerData()->health, 1);
    // No health is given, so she wakes with the full 120 of the stats update.
    script.Play("playerRemoteRespawn", R"({"username": "ann", "x": 5, "y": 5})");
    EXPECT_EQ(ann.PlayerData()->health, 120);
    script.Play("playerTakenDamage", R"({"username": "ann", "health": 70})");
    script.Play("load_other_player", R"({"1": {"username": "ann"}, "2": {"username": "bob", "maxHealth": 90}})");
    // The list names ann without a health, so what is known of her stays. Bob is new and starts at
    // his maximum.
    EXPECT_EQ(ann.PlayerData()->health, 70);
    EXPECT_EQ(Find("bob")->PlayerData()->health, 90);
}

// ---- taps

struct TapTest : RemotePlayerTest {
    // Ann and bob stand so close that one tap can hit both, and the lower y is in front. The
    // second of waiting matters, because new figures are hidden at first and nobody here gets
    // clothes.
    TapTest() {
        player.SetJoystick(joystick);
        players.SetLocalPlayer(player);
        players.node.Add<RemotePlayerClickDetector>();
        Loop::Root().AddChild("Camera").Add<Camera>();
        button.SetOrder(1);
        Join("ann", {3, 0.3f});
        Join("bob", {3.1f, 0});  // in front of her
        app.TurnFor(1);
    }
    // The listener writes to a member through this, so it has to end before the fixture goes.
    ~TapTest() override { listener->End(); }

    // Posts the sample so that it is handled inside the turn that follows. Positions come in
    // canvas units and are divided into pixels, as the pointer expects them.
    void Touch(PointerSample::Phase phase, Vec2 onScreen) {
        Loop::Post([=] { Pointer::Handle({{1, phase, onScreen / UnitsPerPixel}}); });
        app.Turn();
    }
    void Tap(Vec2 world) {
        Touch(PointerSample::Phase::Down, Canvas::FromWorld(world));
        Touch(PointerSample::Phase::Up, Canvas::FromWorld(world));
    }
    // Hands over the names and empties the list, so each check sees only the taps since the last
    // one.
    std::vector<std::string> Opened() { return std::exchange(opened, {}); }

    Canvas& canvas = Loop::Root().AddChild("Canvas").Add<Canvas>();
    Joystick& joystick = canvas.Joystick({.at = At::BottomLeft});
    Button& button = canvas.Button(Literal("here"), {}, {.at = At::TopLeft, .width = 200});
    Player& player = Loop::Root().AddChild("Player").Add<Player>();
    std::vector<std::string> opened;
    // Declared after opened, so the list it fills already exists when it subscribes.
    std::shared_ptr<Listener> listener = RemotePlayerClickDetector::OnOpenRemotePanel.Subscribe(
        [this](RemotePlayer& tapped) { opened.push_back(tapped.Username()); });
};

TEST_F(TapTest, FoundingAClanAndBeingThrownOutShowAtOnce) {
    // Reads the tag over the own player: the clan's name while he has a clan, otherwise his own.
    const auto tag = [&] { return player.GetOverhead()->Names().node.GetBelow<Text>(true)->ShownText(); };
    player.SetNameTagText("Me");
    script.Play("clan_result", R"({"success": true, "action": "create", "clan": {"name": "Oak"}})");
    EXPECT_EQ(tag(), "Oak");
    script.Play("clan_kicked", R"({"clanName": "Oak"})");
    EXPECT_EQ(tag(), "Me");
}

TEST_F(TapTest, AHealThatNamesNoHealthHealsAllTheSame) {
    PlayerObject& self = *GameManager::PlayerData();
    self.health = 40, self.maxHealth = 100;
    script.Play("clan_heal", R"({"username": "me", "heal": 25})");
    EXPECT_FALSE(player.IsDead());
    // 40 and 25 make 65. The missing health must not be read as 0, which would kill him.
    EXPECT_EQ(self.health, 65);
    script.Play("clan_heal", R"({"username": "ann", "heal": 25})");
    EXPECT_FALSE(Find("ann")->IsDead());
    script.Play("clan_heal", R"({"username": "me", "heal": 25, "health": 90})");
    // The health that comes along already includes the heal: it is 90, not 115.
    EXPECT_EQ(self.health, 90);
}

TEST_F(TapTest, TheFigureInFrontAnswersAndNobodyElse) {
    using Names = std::vector<std::string>;
    // This point lies on both figures, 0.6 above bob's feet and 0.3 above ann's. Bob stands lower
    // and so in front.
    Tap({3.05f, 0.6f});
    EXPECT_EQ(Opened(), Names{"bob"});
    // Now ann is lower than bob at y 0, and the same kind of tap must find her instead.
    Find("ann")->node.SetPosition({3, -0.3f});
    Find("ann")->ApplyTeleport({3, -0.3f});
    app.Turn();
    Tap({3.05f, 0.3f});
    EXPECT_EQ(Opened(), Names{"ann"});
    Tap({-3, 3});
    EXPECT_EQ(Opened(), Names{});

    // A button lies over him.
    button.offset = Canvas::FromWorld({3.05f, 0.3f}) - Vec2{100, 40};
    Tap({3.05f, 0.3f});
    EXPECT_EQ(Opened(), Names{});
    // Out of the way again, or the touches below would fail because of the button and prove
    // nothing.
    button.Hide();

    // She leaves while the finger is still down.
    Touch(PointerSample::Phase::Down, Canvas::FromWorld({3.05f, 0.3f}));
    // Whoever was under the finger at the press may be gone at the release, and then no panel may
    // open for her.
    Leave("ann");
    Touch(PointerSample::Phase::Up, Canvas::FromWorld({3.05f, 0.3f}));
    EXPECT_EQ(Opened(), Names{});

    // A press on the joystick may be meant for who stands below it, until it steers.
    const Vec2 stick = joystick.ToScreen(joystick.Size() / 2);
    // A figure's position is at its feet, so bob is put half a unit below the centre of the stick
    // for his body to lie under it.
    Find("bob")->ApplyTeleport(Canvas::ToWorld(stick) - Vec2{0, 0.5f});
    app.Turn();
    Touch(PointerSample::Phase::Down, stick);
    Touch(PointerSample::Phase::Up, stick);
    EXPECT_EQ(Opened(), Names{"bob"});
    Touch(PointerSample::Phase::Down, stick);
    // A drag of 60 units makes the press a steering one, so the release no longer counts as a tap
    // on bob.
    Touch(PointerSample::Phase::Move, stick + Vec2{60, 0});
    Touch(PointerSample::Phase::Up, stick);
    EXPECT_EQ(Opened(), Names{});
}

}  // namespace
