// Pets as the server tells of them, message by message, with turned clocks.

#include <gtest/gtest.h>

#include "MessageScript.h"
#include "ScriptedRoom.h"
#include "ShownNumbers.h"
#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "engine/App.h"
#include "engine/Widgets.h"
#include "monsters/ClanPetController.h"
#include "monsters/ClanPetManager.h"
#include "monsters/StatusEffectManager.h"
#include "session/NetworkSender.h"
#include "session/ServerClock.h"
#include "ui/PlayerLocaleSelector.h"
#include "ui/YSorter.h"

namespace {

// Plays the server's messages about pets to a ClanPetManager and looks at what becomes of them:
// their data, bar, figure, place and the numbers above them. The manager keeps the living pets by
// id, and a message finds its pet through that id. The local player is "me" of the clan Oak with
// the id 7, while a pet belongs to Elm unless a test says otherwise, so it starts as somebody
// else's. What the game sends back is collected in room.sent. Messages work at once, whereas
// figures, numbers and removals need turns of app.
struct ClanPetTest : testing::Test {
    ClanPetTest() {
        NetworkSender::SetRoom(room.Join());
        players.SetLocalPlayer(player);
        server.Play("info", R"({"playerDbId":"7","profile":{"username":"me","displayName":"Me","clanName":"Oak",
                                "health":100,"maxHealth":100}})");
        app.Turn();
    }
    // The sender is static, and room is destroyed right after this body. It must let go of the
    // room first.
    ~ClanPetTest() override { NetworkSender::SetRoom(nullptr); }

    // Takes the inside of a JSON object without its braces and lays it over a fox with 50 of 80
    // health. Entries of the same name win: "health":0 gives 0 of 80. A test that wants to leave
    // out a field such as clanName has to write its message by hand, since this always fills it
    // in.
    static Value Pet(const std::string& more, const std::string& id = "p") {
        Value pet = Json::Read(R"({"type":"fox","health":50,"maxHealth":80,"clanName":"Elm"})");
        pet.Set("id", id);
        const Value other = Json::Read("{" + more + "}");
        for (const auto& [key, value] : other.Entries()) pet.Set(key.Text(), value);
        return pet;
    }
    void Spawn(const std::string& more) { server.Play("clan_pet_spawned", Pet(more)); }
    void Update(const std::string& more) { server.Play("clan_pet_updated", Pet(more)); }
    // Throws when the pet does not live.
    ClanPetController& Fox(const std::string& id = "p") {
        // The reference holds only while the pet lives. Tests that look beyond its death keep a
        // Ref, which turns false once the pet is gone.
        Ref<ClanPetController> pet = pets.GetPet(id);
        if (!pet) throw std::runtime_error(id + " does not live");
        return *pet;
    }
    std::string Numbers(PlayerBase& over) {
        // A number just dealt is shown after a turn.
        app.Turn();
        return ShownNumbers(over.node);
    }

    // The members are built in this order, so app comes before those that hang nodes on the root
    // and is destroyed after them.
    App app;
    ScriptedRoom room;
    MessageScript server;
    Player& player = Loop::Root().AddChild("Player").Add<Player>();
    GamePlayerManager& players = Loop::Root().AddChild("Players").Add<GamePlayerManager>();
    ClanPetManager& pets = Loop::Root().AddChild("Pets").Add<ClanPetManager>();
};

TEST_F(ClanPetTest, WhoHearsOfAPetFindsItAndAllOthers) {
    // The listener asks the manager from inside the event, so each line records what a listener
    // can already see at that moment.
    server.Hear(ClanPetManager::OnPetChanged, [this](const std::string& id) {
        const ClanPetController* pet = pets.GetPet(id);
        return id + (pet ? " " + std::to_string(int(pet->Data().growth)) : " gone") + " of " +
               std::to_string(pets.AllPets().size());
    });
    const auto list = [&](std::vector<Value> all) {
        server.Play("clan_pet_list", Value::Map({{"pets", Value::List(std::move(all))}}));
        return server.Heard();
    };
    // The very first event counts 2 pets already: the whole list is taken in before anybody is
    // told.
    EXPECT_EQ(list({Pet(R"("growth":1)", "a"), Pet(R"("growth":2)", "b")}), "a 1 of 2, b 2 of 2");
    const Ref<ClanPetController> before = Fox("b");
    // The new list lacks "a", which is gone, and no pet is made of a type that is not known. "b"
    // is built anew, which is why the Ref taken before turns false after the next turn.
    EXPECT_EQ(list({Pet(R"("growth":3)", "b"), Pet(R"("type":"unicorn")", "x"), Pet(R"("growth":4)", "c")}),
              "a gone of 2, b 3 of 2, c 4 of 2");
    app.Turn();
    EXPECT_FALSE(before);

    server.Play("clan_pet_updated", Pet(R"("growth":5)", "b"));
    // An update for an id nobody knows makes no pet and no event.
    server.Play("clan_pet_updated", Pet(R"("growth":5)", "nobody"));
    server.Play("clan_pet_died", R"({"id":"b"})");
    server.Play("clan_pet_despawned", R"({"id":"c"})");
    EXPECT_EQ(server.Heard(), "b 5 of 2, b gone of 1, c gone of 0");
}

TEST_F(ClanPetTest, OneThatIsSpawnedWithoutHealthIsWhole) {
    const auto health = [&] { return Fox().PlayerData()->health; };
    Spawn(R"("health":0,"maxHealth":500)");
    EXPECT_EQ(health(), 500);
    // The same zero that means full health at the spawn is a real zero in an update.
    Update(R"("health":0,"maxHealth":500)");
    EXPECT_EQ(health(), 0);
    Update(R"("health":60)");
    const auto sync = [&](float hp) {
        server.Play("clan_pet_hp_batch",
                    Value::Map({{"items", Value::List({Value::Map({{"id", "p"}, {"hp", hp}, {"max", 90}})})}}));
    };
    // A difference of less than half a point is passed over: 60 stays at 59.6 and changes at 59.5.
    // The new maximum is taken in either case.
    sync(59.6f);
    EXPECT_EQ(health(), 60);
    EXPECT_FLOAT_EQ(Fox().GetOverhead()->node.GetBelow<Bar>()->value, 60.0f / 90) << "of the new maximum";
    sync(59.5f);
    EXPECT_EQ(health(), 59.5f);
    EXPECT_EQ(Fox().PlayerData()->maxHealth, 90);
    // A heal of 0 is ignored together with the new health it carries.
    server.Play("clan_pet_healed", R"({"id":"p","newHealth":70,"heal":0})");
    EXPECT_EQ(health(), 59.5f);
    server.Play("clan_pet_healed", R"({"id":"p","newHealth":70,"heal":10.5})");
    EXPECT_EQ(health(), 70);
    server.Play("clan_pet_healed", R"({"id":"p","heal":5})");
    EXPECT_EQ(health(), 75) << "only the heal was sent";
    server.Play("clan_pet_damaged", R"({"id":"p","damage":15})");
    EXPECT_EQ(health(), 60) << "only the damage was sent";
}

TEST_F(ClanPetTest, ItIsCalledAsThePlayerSpeaksUnlessTheServerNamedIt) {
    PlayerLocaleSelector::ApplyLanguage("en", false);
    Spawn("");
    server.Play("clan_pet_spawned", Pet(R"("name":"Rusty")", "named"));
    EXPECT_EQ(Fox().Name(), "Fox");
    // The pets stand there already, so the name has to follow the language while they live. Only
    // the one without a name of its own changes.
    PlayerLocaleSelector::ApplyLanguage("vi", false);
    EXPECT_EQ(Fox().Name(), "Cáo");
    EXPECT_EQ(Fox("named").Name(), "Rusty");
}

TEST_F(ClanPetTest, ItsBarTellsWhoseItIsAndHowItIsMinded) {
    // The player's own clan comes before any stance, and wildness does too. An empty
    // effectiveStance falls back to stance. Being carried spares a pet that follows but not an
    // aggressive one, so colour and sparing have to be decided separately.
    const struct {
        const char* pet;
        BarColour colour;
        bool isSpared;
    } cases[] = {
        {R"("clanName":"Oak","effectiveStance":"aggressive")", BarColour::Green, true},
        {R"("effectiveStance":"aggressive")", BarColour::Red, false},
        {R"("effectiveStance":"follow")", BarColour::Gold, false},
        {R"("stance":"aggressive","effectiveStance":"")", BarColour::Red, false},
        {R"("effectiveStance":"neutral")", BarColour::Orange, false},
        {R"("isWild":true,"clanName":"","effectiveStance":"aggressive")", BarColour::Orange, false},
        {R"("effectiveStance":"follow","carriedBy":"8")", BarColour::Gold, true},
        {R"("effectiveStance":"aggressive","carriedBy":"8")", BarColour::Red, false},
        {R"("state":"dead_waiting")", BarColour::Gold, true},
        {R"("buildWaiting":true)", BarColour::Gold, true},
        {R"("overflow":true)", BarColour::Gold, false},
    };
    Spawn("");
    for (const auto& [pet, colour, isSpared] : cases) {
        // Each case begins with a new pet, or fields of the case before would stay. The spawn in
        // front of the loop gives the first round something to remove.
        server.Play("clan_pet_despawned", R"({"id":"p"})");
        Spawn(pet);
        EXPECT_EQ(Fox().GetOverhead()->GetBarColour(), colour) << pet;
        EXPECT_EQ(Fox().CannotAttackPvP(), isSpared) << pet;
    }

    Update(R"("clanName":"Oak")");
    EXPECT_EQ(Fox().GetOverhead()->GetBarColour(), BarColour::Green);
    // Written out, because Pet would send the clan Elm along.
    server.Play("clan_pet_updated", R"({"id":"p","health":40})");
    EXPECT_EQ(Fox().GetOverhead()->GetBarColour(), BarColour::Green) << "whose it is, is known";
    server.Play("clan_kicked", R"({"clanName":"Oak"})");
    EXPECT_EQ(Fox().GetOverhead()->GetBarColour(), BarColour::Gold);

    server.Play("clan_pet_spawned", Pet(R"("isWild":true,"clanName":"")", "wild"));
    server.Play("clan_pet_updated", R"({"id":"wild","health":40})");
    EXPECT_TRUE(Fox("wild").Data().isWild);
    // A clan in the update is enough to end the wildness, without a word about isWild. The update
    // before it names no clan and leaves the pet wild.
    server.Play("clan_pet_updated", R"({"id":"wild","health":40,"clanName":"Elm"})");
    EXPECT_FALSE(Fox("wild").Data().isWild) << "it was caught";
}

TEST_F(ClanPetTest, WhoIsSafeHimselfSparesClansPetsAndInAVillageWildOnesToo) {
    server.Play("clan_pet_spawned", Pet(R"("isWild":true)", "wild"));
    Spawn("");
    const auto spared = [&] { return std::pair(Fox("wild").CannotAttackPvP(), Fox().CannotAttackPvP()); };
    EXPECT_EQ(spared(), std::pair(false, false));
    // No time is turned in this test, so the shield is still up in the village as well. That the
    // wild pet is spared there comes from the zone.
    server.Play("shield_state",
                Value::Map({{"username", "me"}, {"active", true}, {"expireAt", double(ServerNowMs() + 9000)}}));
    EXPECT_EQ(spared(), std::pair(false, true));
    server.Play("safezone_state", R"({"username":"me","inside":true,"zoneName":"village"})");
    EXPECT_EQ(spared(), std::pair(true, true));
}

TEST_F(ClanPetTest, ThePlayerLetsGoOfOneThatGoesDown) {
    // Both stand half a unit apart, near enough for the player to strike by himself. Without the
    // blows counted here, the silence after the fall would prove nothing.
    player.node.SetPosition({});
    Spawn(R"("x":0.5,"y":0)");
    app.TurnFor(3);
    EXPECT_GT(room.CountSent("clan_pet_damage"), 1);
    Update(R"("x":0.5,"y":0,"state":"dead_waiting")");
    room.sent.clear();
    app.TurnFor(3);
    EXPECT_EQ(room.CountSent("clan_pet_damage"), 0);
    EXPECT_EQ(room.CountSent("attackBroadcast"), 0);
    EXPECT_EQ(Fox().UnitRoot().Playing(), "death");
    EXPECT_FALSE(Fox().IsDead());
    // First the place it lies at, then one farther off. Neither the state "idle" in the message
    // nor the movement may raise it; the update without dead_waiting does.
    for (const char* place : {"0.5", "3"}) {
        server.Play("clan_pet_positions_batch",
                    (std::string(R"({"updates":[{"id":"p","state":"idle","y":0,"x":)") + place + "}]}").c_str());
        app.TurnFor(0.15);
    }
    EXPECT_EQ(Fox().UnitRoot().Playing(), "death") << "it is carried home";
    EXPECT_EQ(Fox().node.Position(), (Vec2{3, 0}));
    Update(R"("x":0.5,"y":0)");
    app.TurnFor(0.1);
    EXPECT_EQ(Fox().UnitRoot().Playing(), "idle");
}

TEST_F(ClanPetTest, NumbersRiseFromEveryBlowAndPlayersKeepTheirHealth) {
    server.Play("onAddPlayer", R"({"username":"ann","health":50,"maxHealth":100})");
    Spawn("");
    server.Play("clan_pet_spawned", Pet("", "q"));
    // The health of 53 is the attacker's own, 50 and the 3 it drained. It must not be taken for
    // that of the player, who stays at 100.
    server.Play("clan_pet_attack_hit", R"({"id":"p","targetUsername":"me","damage":9,"lifestealHeal":3,
                                           "health":53,"maxHealth":80})");
    EXPECT_EQ(Numbers(player) + " " + Numbers(Fox()), "-9 +3");
    EXPECT_EQ(Fox().PlayerData()->health, 53);
    EXPECT_EQ(player.PlayerData()->health, 100);
    server.Play("clan_pet_attack_hit", R"({"id":"p","targetPetId":"q","damage":8,"targetHealth":42})");
    EXPECT_EQ(Numbers(Fox("q")), "-8");
    EXPECT_EQ(Fox("q").PlayerData()->health, 42);
    // The earlier numbers have to fade first, or they would be read together with the new ones.
    app.TurnFor(2);
    server.Play("clan_pet_damaged",
                R"({"id":"p","newHealth":40,"damage":13,"attackerUsername":"ann","reflectDamage":2})");
    EXPECT_EQ(Numbers(Fox()) + " " + Numbers(*players.GetPlayer("ann")), "-13 -2");
    EXPECT_EQ(Fox().PlayerData()->health, 40);

    pets.node.Add<StatusEffectManager>();
    app.TurnFor(2);
    server.Play("status_effect_hit", R"({"effect":"poison","targetKind":"pet","targetId":"p","damage":6})");
    EXPECT_EQ(Numbers(Fox()), "-6");
}

TEST_F(ClanPetTest, OnAnotherMapItStandsFarAwayFromTheFirstFrame) {
    Spawn(R"("x":3,"y":4,"remoteMap":true,"carriedBy":"7","ownerName":"Me")");
    // A pet of another map is put 4000 units off on both axes, so 3, 4 becomes 4003, 4004, before
    // any turn could draw it here. MapPosition takes the distance away again.
    EXPECT_EQ(Fox().node.Position(), (Vec2{4003, 4004}));
    EXPECT_EQ(pets.FindMyCarriedPet(), &Fox());
    server.Play("clan_pet_positions_batch", R"({"updates":[{"id":"p","x":9,"y":4,"state":"idle"}]})");
    EXPECT_EQ(Fox().MapPosition(), (Vec2{9, 4}));
    app.Turn();
    EXPECT_EQ(Fox().node.Get<SortingGroup>()->order, YSorter::OrderAt(4, 9)) << "as on its own map";
    server.Play("clan_pet_updated", R"({"id":"p","carriedBy":"7"})");
    EXPECT_EQ(Fox().node.Position(), (Vec2{4009, 4004})) << "an update without a place leaves it there";
    // Now there is a place and no remoteMap, which brings it back to this map. The owner's name
    // still says "Me", but the id in carriedBy decides whose it is.
    Update(R"("x":1,"y":2,"carriedBy":"8","ownerName":"Me")");
    EXPECT_EQ(Fox().node.Position(), (Vec2{1, 2}));
    EXPECT_EQ(pets.FindMyCarriedPet(), nullptr);
}

TEST_F(ClanPetTest, TheDeadStayForThreeSecondsWhateverIsTold) {
    Spawn("");
    const Ref<ClanPetController> corpse = Fox();
    server.Play("clan_pet_died", R"({"id":"p"})");
    // A list without the pet would normally remove it, but the corpse stays: still there at 2.8
    // seconds, gone at 3.2.
    server.Play("clan_pet_list", R"({"pets":[]})");
    app.TurnFor(2.8);
    ASSERT_TRUE(corpse);
    EXPECT_EQ(corpse->UnitRoot().Playing(), "death");
    app.TurnFor(0.4);
    EXPECT_FALSE(corpse);
}

}  // namespace
