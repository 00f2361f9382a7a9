// The local player against a scripted server: walking, striking, dying and coming back.

#include "actors/Player.h"

#include <gtest/gtest.h>

#include "PlacedTile.h"
#include "ScriptedRoom.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Joystick.h"
#include "engine/Widgets.h"
#include "hud/DeathDialog.h"
#include "hud/UIManager.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Players.h"
#include "protocol/Protection.h"
#include "session/ClanCache.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"
#include "session/Protection.h"
#include "session/ServerClock.h"
#include "ui/PanelDirectory.h"

namespace {

// A real Player stands in a small world with a joystick, and a scripted room takes the place of
// the server. The tests push the stick, raise the events the server's messages would raise, let
// time pass, and then count the messages sent and the blows landed. Nobody presses an attack
// button: the player starts striking as soon as something strikeable is in reach, so placing a
// target is enough. A blow lands at 0.85 of a cycle, which is why many waits are given in parts of
// Cycle.
constexpr double Cycle = 0.6600660;  // of a player without any attack speed

// Something to strike that writes down what becomes of it.
class Dummy : public PlayerBase {
public:
    Dummy() : PlayerBase(Shape()) {}
    // Only counts. The dummy loses no health, so it goes on being a target until a test removes or
    // fells it.
    void RequestTakeDamage(bool isPartialContact) override { (isPartialContact ? partialHits : hits)++; }
    bool CannotAttackPvP() override { return isProtected; }

    int hits = 0, partialHits = 0;
    bool isProtected = false;

private:
    // Static, because it makes the argument for the base constructor before there is a Dummy.
    static UnitTemplate Shape() {
        UnitTemplate shape = UnitTemplate::Person();
        shape.tag = Constant::TAG_MONSTER;
        return shape;
    }
};

struct PlayerTest : testing::Test {
    PlayerTest() {
        NetworkSender::SetRoom(server.Join());
        player.SetJoystick(joystick);
        Info(100, {0, 0});
        app.Turn();
        // Joining and the first info may have sent messages of their own; the tests count from
        // zero.
        server.sent.clear();
    }
    // The sender is static and outlasts the fixture, so it lets go of the room before the scripted
    // server is destroyed.
    ~PlayerTest() override { NetworkSender::SetRoom(nullptr); }

    // Plays the server's account of the player. The data is stored first and announced afterwards,
    // as the event itself carries none. The location matters: for a living player a new position
    // normally counts only together with a new location.
    void Info(float health, Vec2 position, std::string location = "town") {
        PlayerObject data;
        data.username = "ann";
        data.locationId = std::move(location);
        data.health = health;
        data.maxHealth = 100;
        data.x = position.x;
        data.y = position.y;
        GameManager::SetPlayerData(data);
        NetworkEvents::OnPlayerDataLoaded();
    }
    void Push(Vec2 direction) {
        constexpr float FullReach = 72;
        Touch touch;
        // The stick's y runs against that of the world, hence the minus sign. A direction of
        // length 1 is a full push, and {0.5f, 0} walks at half speed.
        touch.position = joystick.ToScreen(joystick.Size() / 2 + Vec2{direction.x, -direction.y} * FullReach);
        joystick.OnPress(touch);
    }
    void Release() { joystick.OnRelease({}); }
    Dummy& AddDummy(Vec2 position) {
        Node& node = Loop::Root().AddChild("dummy");
        node.SetPosition(position);
        return node.Add<Dummy>();
    }
    // The message holds the health that is left, not the damage, so Hurt(0) kills.
    void Hurt(float health) {
        PlayerTakenDamageMessage message;
        message.username = "ann";
        message.health = health;
        NetworkEvents::OnPlayerTakenDamage(message);
    }
    Vec2 Position() const { return player.node.Position(); }

    App app;
    ScriptedRoom server;
    Canvas& canvas = Loop::Root().AddChild("Canvas").Add<Canvas>();
    Joystick& joystick = canvas.Joystick({.at = At::BottomLeft});
    Player& player = Loop::Root().AddChild("Player").Add<Player>();
};

// ---- walking

TEST_F(PlayerTest, TellsTheServerTwentyTimesASecondAndOnceWhenItStops) {
    for (const double frame : {1 / 120.0, 1 / 60.0, 1 / 20.0}) {
        const Vec2 before = Position();
        server.sent.clear();
        Push({0.6f, 0.8f});
        // The limit is slightly below one second because the added frame times may end just short
        // of 1, which would cost an extra turn.
        for (double time = 0; time < 0.9999; time += frame) app.Turn(frame);
        EXPECT_NEAR(Distance(Position(), before), 3, 0.01) << frame;
        EXPECT_NEAR(server.CountSent("move"), 20, 1) << frame;
        // {0.6, 0.8} has length 1, so this is full speed: 3 units in the second, whatever the
        // frame rate.
        EXPECT_NEAR(server.Sent("move")["speedFactor"].Number(), 1, 1e-5);
        EXPECT_EQ(server.Sent("move")["deltaTime"], Value(0.05f));

        Release();
        for (int i = 0; i < 5; ++i) app.Turn();
        EXPECT_EQ(server.CountSent("stop"), 1);
        // The stop repeats the last direction, not zero, which tells the others where the figure
        // goes on facing.
        EXPECT_NEAR(server.Sent("stop")["directionY"].Number(), 0.8, 1e-5);
        EXPECT_EQ(server.Sent("stop")["positionX"], Value(Position().x));
    }
}

// Else the others see it walk on.
TEST_F(PlayerTest, TellsOfItsStopEvenWhenItStrikesOrIsStunned) {
    AddDummy({0.4f, 0});
    app.TurnFor(0.1);
    EXPECT_EQ(server.Sent("stop")["directionX"].Number(), 1) << "it came straight down: others don't know its side";
    server.sent.clear();
    // A slow step: 0.2 * 3 units a second * 0.2 seconds = 0.12 units. The dummy stays in reach, so
    // the stop is told but the attack does not end.
    Push({0.2f, 0});
    app.TurnFor(0.2);
    Release();
    app.TurnFor(0.1);
    EXPECT_EQ(server.CountSent("stop"), 1);
    EXPECT_EQ(server.CountSent("stopAttack"), 0);

    Push({0.2f, 0});
    app.TurnFor(0.2);
    // The stop goes out within this call, without a turn, and is not repeated although the stick
    // is still held.
    player.SetStunned(true, 0);
    EXPECT_EQ(server.CountSent("stop"), 2);
    app.TurnFor(0.2);
    EXPECT_EQ(server.CountSent("stop"), 2);
}

TEST_F(PlayerTest, OnlyAnotherPlaceMovesTheFigure) {
    Push({0.5f, 0});
    app.TurnFor(0.5);
    EXPECT_NEAR(Position().x, 0.75f, 0.03f);
    const Vec2 here = Position();
    // The location is the same, so the position is passed over and the figure stays where the
    // stick has brought it: 0.5 * 3 * 0.5 = 0.75 units.
    Info(100, {40, 40});
    EXPECT_EQ(Position(), here);
    Info(100, {40, 40}, "forest");
    EXPECT_EQ(Position(), (Vec2{40, 40}));
}

TEST_F(PlayerTest, TellsWhereItWalkedWhileNobodyHeard) {
    for (const bool isThere : {false, true}) {
        // After a reconnect the first info is compared with where the figure stands. If they
        // differ, a stop tells the server the true place; the second info, with the old position,
        // gets no answer.
        NetworkEvents::OnRoomReconnected();
        player.node.SetPosition({3, 4});
        Info(100, isThere ? Vec2{3, 4} : Vec2{1, 4});
        Info(100, {1, 4});  // on its way before the server heard
        EXPECT_EQ(server.CountSent("stop"), isThere ? 0 : 1);
        server.sent.clear();
    }
}

TEST_F(PlayerTest, WaitsForAnInfoThatTellsOfThePlayer) {
    loginState.ClearAll();
    // An announcement without player data must not use up the wait for the first info, which still
    // has to place the figure.
    NetworkEvents::OnPlayerDataLoaded();
    Info(100, {40, 40}, "forest");
    EXPECT_EQ(Position(), (Vec2{40, 40}));
}

// ---- striking

TEST_F(PlayerTest, BlowsKeepTheirBeatAtAnyFrameRate) {
    AddTile("oak", {0.1f, 0});
    for (const double frame : {1 / 120.0, 1 / 30.0, 1 / 12.0}) {
        // A stun breaks off the running swing, so each frame rate starts with a fresh one.
        player.SetStunned(true, 0);
        app.Turn();
        player.SetStunned(false, 0);
        server.sent.clear();
        std::vector<double> blows;
        double start = -1;
        while (blows.size() < 10) {
            app.Turn(frame);
            if (start < 0 && server.CountSent("attackBroadcast")) start = Clock::Time();
            // One blow at most is noted per turn, which suffices because even the longest frame,
            // 1/12 second, is far shorter than a cycle.
            if (server.CountSent("attackTileRequest") > int(blows.size())) blows.push_back(Clock::Time() - start);
            // Ends the test if the blows stop coming, where the loop would otherwise run on.
            ASSERT_LT(Clock::Time(), 60);
        }
        // Blows are due at 0.85, 1.85, 2.85 cycles and so on, the first after about 0.56 seconds.
        // The tolerance is one frame for the tenth blow as for the first, so lateness must not add
        // up.
        for (size_t i = 0; i < blows.size(); ++i)
            EXPECT_NEAR(blows[i], Cycle * (double(i) + 0.85), frame + 0.001) << "blow " << i << " at " << frame;
    }
}

TEST_F(PlayerTest, AUnitComesBeforeATileAndATileLeftBehindEndsNothing) {
    FarmTile& tile = AddTile("oak", {0.1f, 0});
    app.TurnFor(0.1);
    ASSERT_EQ(server.CountSent("attackBroadcast"), 1);
    // The dummy is farther away than the tile, yet the player turns to it at once and announces a
    // new swing. The one at the tile had not reached its blow, so the tile is never struck.
    Dummy& dummy = AddDummy({0.4f, 0});
    app.TurnFor(0.05);
    EXPECT_EQ(server.CountSent("attackBroadcast"), 2);
    // The tile goes away while the dummy is the target, so this must not end the attack.
    tile.ResetForPool();
    app.TurnFor(2 * Cycle);
    EXPECT_EQ(dummy.hits, 2);
    EXPECT_EQ(server.CountSent("stopAttack"), 0);
    EXPECT_EQ(server.CountSent("attackTileRequest"), 0);
}

TEST_F(PlayerTest, WhoSlipsAwayIsStruckAfterEnoughContact) {
    // A blow is due at 0.85. Contact of 0.9 has already landed one, and the cycle that follows
    // reaches 1.85, where a second lands if the target is still near enough. Contact of 0.5 ends
    // before the blow but counts as a partial hit, unless the target is suddenly very far away.
    const struct {
        double contact;  // in parts of a swing
        float movesTo;
        int hits, partialHits;
    } cases[] = {
        {0.3, 1.5f, 0, 0},   // too short
        {0.5, 1.5f, 0, 1},   // long enough
        {0.5, 30.0f, 0, 0},  // carried off by the server
        {0.9, 1.5f, 2, 0},   // still near enough for the next swing
        {0.9, 2.2f, 1, 0},
    };
    for (const auto& [contact, movesTo, hits, partialHits] : cases) {
        Dummy& dummy = AddDummy({0.4f, 0});
        server.sent.clear();
        while (!server.CountSent("attackBroadcast")) app.Turn(1 / 120.0);
        app.TurnFor(contact * Cycle);
        dummy.node.SetPosition({movesTo, 0});
        app.TurnFor(Cycle);
        EXPECT_EQ(dummy.hits, hits) << contact << " " << movesTo;
        EXPECT_EQ(dummy.partialHits, partialHits) << contact << " " << movesTo;
        // Removing the dummy ends any attack still going on and clears the ground for the next
        // case. Either way, exactly one stopAttack is sent per case.
        Destroy(dummy.node);
        app.TurnFor(0.1);
        EXPECT_EQ(server.CountSent("stopAttack"), 1);
    }
}

// A wide building, whose middle is out of reach.
class House : public Strikeable {
public:
    void OnCreate() override {
        node.tag = Constant::TAG_BUILDING;
        node.Add<Collider>().size = {6, 2};
    }
    bool IsDead() const override { return false; }
    bool IsRooted() const override { return true; }
    void RequestTakeDamage(bool) override { ++hits; }
    int hits = 0;
};

TEST_F(PlayerTest, AHouseIsStruckByWhoStandsAtIt) {
    Node& place = Loop::Root().AddChild("house");
    // The middle is 3.2 units away, but the box is 6 wide, so its edge is only 0.2 from the
    // player. Reach has to be measured to the edge.
    place.SetPosition({3.2f, 0});
    House& house = place.Add<House>();
    app.TurnFor(3 * Cycle);
    EXPECT_EQ(house.hits, 3);
    // Three blows have landed at 0.85, 1.85 and 2.85 cycles, and the fourth swing has just begun.
    // It must end without a blow.
    Info(100, {80, 0}, "elsewhere");  // carried off by the server in the middle of a swing
    app.TurnFor(3 * Cycle);
    EXPECT_EQ(house.hits, 3);
    EXPECT_EQ(server.CountSent("stopAttack"), 1);

    Info(100, {0, 0}, "here");
    app.TurnFor(0.5 * Cycle);
    // The edge is now 1.2 units away. The attack ends on the next turn, and half a swing of
    // contact earns no late hit here.
    player.node.SetPosition({-1, 0});  // no longer touches it
    app.Turn();
    EXPECT_EQ(server.CountSent("stopAttack"), 2);
    app.TurnFor(3 * Cycle);
    EXPECT_EQ(house.hits, 3);
}

TEST_F(PlayerTest, LeavesTheProtectedAlone) {
    Dummy& dummy = AddDummy({0.4f, 0});
    dummy.isProtected = true;
    app.TurnFor(1);
    EXPECT_EQ(server.CountSent("attackBroadcast"), 0);
    dummy.isProtected = false;
    app.TurnFor(0.1);
    // Protection is looked at again during the swing: it began 0.1 seconds ago at most, and the
    // blow is due only after 0.56.
    dummy.isProtected = true;  // in the middle of the swing
    app.TurnFor(1);
    EXPECT_EQ(dummy.hits, 0);
    EXPECT_EQ(server.CountSent("stopAttack"), 1);
}

TEST_F(PlayerTest, WhoWalksAwayFromATileGivesItUp) {
    AddTile("oak", {0.1f, 0});
    app.TurnFor(0.1);
    Push({1, 0});
    // After 0.07 seconds of walking the swing is still kept; after 0.12 it is given up, well
    // before the blow would have landed.
    app.TurnFor(0.07);
    EXPECT_EQ(server.CountSent("stopAttack"), 0);  // perhaps only a step to the side
    app.TurnFor(0.05);
    EXPECT_EQ(server.CountSent("stopAttack"), 1);
    EXPECT_EQ(player.CurrentAnimation(), PlayerAnimation::Move);
    app.TurnFor(2);
    EXPECT_EQ(server.CountSent("attackTileRequest"), 0);
}

TEST_F(PlayerTest, AfterALongPauseNobodyIsStruck) {
    Dummy& dummy = AddDummy({0.4f, 0});
    app.TurnFor(0.8 * Cycle);
    // One turn of five seconds leaps over the blow due at 0.85. The swing is dropped, not made up
    // for, and a new one begins, which lands within the following cycle.
    app.Turn(5);
    app.TurnFor(0.5 * Cycle);
    EXPECT_EQ(dummy.hits, 0);
    EXPECT_EQ(server.CountSent("stopAttack"), 1);
    app.TurnFor(0.5 * Cycle);
    EXPECT_EQ(dummy.hits, 1);  // it is still there
}

TEST_F(PlayerTest, TurnsAwayFromWhoFallsBeforeTheBlow) {
    Dummy& dummy = AddDummy({0.4f, 0});
    app.TurnFor(0.5 * Cycle);
    dummy.OnHealthDepleted();
    // One turn is enough to notice the fall: the attack ends at half a swing and the figure stands
    // idle.
    app.Turn();
    EXPECT_EQ(server.CountSent("stopAttack"), 1);
    EXPECT_EQ(player.CurrentAnimation(), PlayerAnimation::Idle);
}

// ---- death and life

struct DyingTest : PlayerTest {
    // The dialog has to be registered before the panels are built. The canvas already exists,
    // since the base fixture is complete by then.
    DyingTest() {
        PanelDirectory::Add<DeathDialog>("death");
        PanelDirectory::Build(canvas.node);
        canvas.node.Add<UIManager>();
    }
    // Looks the button up anew each time. The dialog must be open, as the result of Find is used
    // without a check.
    static Button& Town() { return *Canvas::Find("respawnTown")->node.GetAbove<Button>(); }
};

TEST_F(DyingTest, DiesOnceAndLivesAgainAsTheServerSays) {
    Push({1, 0});
    Hurt(0);
    Hurt(0);
    // Neither a second death, nor a heal, nor a late message with 30 health may change anything:
    // death is reported once, and only the server's answer ends it. The stick is still pushed, yet
    // no move is sent.
    player.HealSelf(50);
    Hurt(30);  // sent before the end
    app.TurnFor(0.5);
    EXPECT_TRUE(player.IsDead());
    EXPECT_EQ(player.PlayerData()->health, 0);
    EXPECT_EQ(server.CountSent("playerDeathRequest"), 1);
    EXPECT_EQ(server.CountSent("move"), 0);

    NetworkEvents::OnPlayerDeath({"ann", "Slime", ""});
    app.TurnFor(1.1);  // the fall is seen first
    EXPECT_FALSE(Canvas::Find("respawnClan"));
    Town().Click();
    EXPECT_EQ(server.Sent("respawnRequest")["respawnPoint"], Value("mainTown"));
    // After the click the button is dead until the server answers, so one choice cannot send two
    // requests. A denial makes it usable again.
    EXPECT_FALSE(Town().Reacts());
    NetworkEvents::OnRespawnDenied();
    EXPECT_TRUE(Town().Reacts());

    NetworkEvents::OnRespawnResult({"ann", 100, 100, 7, 8});
    EXPECT_FALSE(player.IsDead());
    EXPECT_EQ(Position(), (Vec2{7, 8}));
    EXPECT_FALSE(Canvas::Find("respawnTown"));

    NetworkEvents::OnRespawnResult({.username = "ann", .health = 50, .x = 7, .y = 8});
    EXPECT_EQ(player.PlayerData()->maxHealth, 100) << "it need not be told again";
    // With neither health nor maximum given, the player comes back with the full 100 known from
    // before.
    NetworkEvents::OnRespawnResult({.username = "ann", .x = 7, .y = 8});
    EXPECT_EQ(player.PlayerData()->health, 100) << "nor this";
    // Here the player is the attacker, so a result that leaves the other fields at their defaults
    // must not count as a death.
    NetworkEvents::OnCombatResult({.attackerUsername = "ann", .defenderUsername = "bob", .damage = 5});
    EXPECT_FALSE(player.IsDead());
}

TEST_F(DyingTest, IsOfferedHisClansLandAsSoonAsItIsKnown) {
    Info(0, {7, 8});  // he logs in where he has fallen
    EXPECT_FALSE(Canvas::Find("respawnClan"));
    // The dialog is already open; the news that the clan has land must add the second button to
    // it.
    ClanCache::HandleClanInfoRaw(Fields(Json::Read(R"({"hasClan": true, "clan": {"id": "oak", "hasZone": true}})")));
    EXPECT_TRUE(Canvas::Find("respawnClan"));

    NetworkEvents::OnPlayerDeath({"ann", "", "Bob"});
    app.TurnFor(1.1);
    EXPECT_NE(Canvas::Find("killer")->node.Get<Text>()->ShownText().find("Bob"), std::string::npos);
}

TEST_F(DyingTest, WhoTapsOnAsHeFallsChoosesNothing) {
    // Shown once without the clan's button and closed, so the later opening has to lay itself out
    // anew.
    PanelDirectory::Get<DeathDialog>()->Setup("", {}, {}, false);  // before his clan had land
    PanelDirectory::Get<DeathDialog>()->Close();
    ClanCache::HandleClanInfoRaw(Fields(Json::Read(R"({"hasClan": true, "clan": {"id": "oak", "hasZone": true}})")));
    Hurt(0);
    NetworkEvents::OnPlayerDeath({"ann", "Slime", ""});
    while (!Canvas::Find("respawnTown")) {
        // A tap in every turn until the dialog comes up. In that same turn the buttons must not
        // take a tap yet, or a player still tapping from the fight would choose by accident.
        Pointer::Handle({{1, PointerSample::Phase::Down, {5, 5}}, {1, PointerSample::Phase::Up, {5, 5}}});
        app.Turn();
    }
    for (const char* button : {"respawnTown", "respawnClan"})
        EXPECT_FALSE(Pointer::IsMeant(Canvas::Find(button)->ScreenArea().Centre())) << button;
}

TEST_F(DyingTest, AKillerWithoutAnotherNameIsCalledByHisUsername) {
    Hurt(0);
    NetworkEvents::OnPlayerDeath({"ann", "", "bob"});
    app.TurnFor(1.1);
    EXPECT_NE(Canvas::Find("killer")->node.GetBelow<Text>()->ShownText().find("bob"), std::string::npos);
}

TEST_F(DyingTest, ALostAnswerLeavesNobodyDead) {
    Hurt(0);
    NetworkEvents::OnPlayerDeath({"ann", "Slime", ""});
    app.TurnFor(1.1);
    Town().Click();
    // The request may have been lost with the connection, so the button must work again.
    NetworkEvents::OnRoomReconnected();
    EXPECT_TRUE(Town().Reacts());
    // The location is unchanged, but a dead player takes health and position from the server.
    Info(100, {7, 8});  // it had been revived meanwhile
    EXPECT_FALSE(player.IsDead());
    EXPECT_EQ(Position(), (Vec2{7, 8}));
    EXPECT_FALSE(Canvas::Find("respawnTown"));

    server.sent.clear();
    // The server itself says that the player is dead, so no death is reported back to it.
    Info(0, {7, 8});  // killed while it was away
    EXPECT_TRUE(player.IsDead());
    EXPECT_TRUE(Town().Reacts());
    EXPECT_EQ(server.CountSent("playerDeathRequest"), 0);

    NetworkEvents::OnRoomReconnected();
    // A living player would answer with his own position after a reconnect; a dead one accepts the
    // server's.
    Info(0, {3, 4});  // the server has crashed, and remembers another place
    EXPECT_EQ(Position(), (Vec2{3, 4}));

    Town().Click();
    // Without an answer the client asks once for a replay, and the info that follows frees the
    // button.
    app.TurnFor(7);  // the line holds, and nobody answers
    EXPECT_EQ(server.CountSent("request_replay"), 1);
    Info(0, {3, 4});
    EXPECT_TRUE(Town().Reacts());
}

TEST_F(PlayerTest, EachStunHasItsOwnEnd) {
    player.SetStunned(true, 2);
    // The second argument is not the length in seconds: a stun of 2 still holds after 2.9 seconds
    // and is over after 3.1.
    app.TurnFor(2.9);
    EXPECT_TRUE(player.IsStunned());
    app.TurnFor(0.2);
    EXPECT_FALSE(player.IsStunned());

    player.SetStunned(true, 1);
    // The end of the first stun must not lift the second, which still holds after five seconds. A
    // reconnect clears it.
    player.SetStunned(true, 0);
    app.TurnFor(5);
    EXPECT_TRUE(player.IsStunned());
    NetworkEvents::OnRoomReconnected();
    EXPECT_FALSE(player.IsStunned());
}

}  // namespace
