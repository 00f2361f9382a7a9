// Wild pets on players' ropes as the server tells of them, and the button that throws and feeds.

#include <gtest/gtest.h>

#include "MessageScript.h"
#include "ScriptedRoom.h"
#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "clan/WildPetCaptureManager.h"
#include "clan/WildRopeActionButton.h"
#include "clan/WildRopeView.h"
#include "engine/App.h"
#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "hud/HudProgress.h"
#include "items/InventoryController.h"
#include "items/ItemScene.h"
#include "monsters/ClanPetController.h"
#include "monsters/ClanPetManager.h"
#include "session/MapRules.h"
#include "session/NetworkSender.h"
#include "ui/CircleZone.h"

namespace {

// Plays the server's messages about wild pets and checks the progress bar, the circle, the ropes
// and the button that follow from them. Lists of pets and news of captures arrive separately and
// in either order, and WildPetCaptureManager has to bring them together by id. Presses end up in
// room.sent, where the tests read which request was made. The constructor joins the player to a
// clan at the origin, so a pet's x is its distance from him.
struct WildPetCapture : testing::Test {
    WildPetCapture() {
        Sprites::Load("assets/sprites");
        NetworkSender::SetRoom(room.Join());
        Node& scene = Loop::Root().AddChild("Scene");
        player = scene.AddChild("Player").Add<Player>();
        scene.AddChild("Players").Add<GamePlayerManager>().SetLocalPlayer(*player);
        scene.AddChild("Pets").Add<ClanPetManager>();
        BuildItems(scene);
        captures = scene.AddChild("Captures").Add<WildPetCaptureManager>();
        Box& place = scene.AddChild("Hud").Add<Canvas>().Column();
        place.node.Add<HudProgress>();
        place.node.Add<WildRopeActionButton>();
        button = place.node.Find("wildRope")->element;
        bar = place.node.Find("progress")->element;
        Join("Oak");
    }
    ~WildPetCapture() override {
        // The sender is shared by the whole program, so it lets go of the room while this
        // fixture's room still exists.
        NetworkSender::SetRoom(nullptr);
        Sprites::Unload();
    }

    // Can be called again to change clans; an empty name means none. The player is then put back
    // at the origin, on which the distances rely.
    void Join(const std::string& clan) {
        server.Play("info",
                    Value::Map({{"playerDbId", "7"},
                                {"profile", Value::Map({{"username", "me"}, {"clanName", clan}, {"health", 9}})}}));
        app.Turn();
        player->node.SetPosition({});
    }
    // With a maximum of 100, health reads as a percentage.
    static Value Fox(const std::string& id, double x, double health) {
        return Value::Map({{"id", id},
                           {"type", "fox"},
                           {"isWild", true},
                           {"isAdult", true},
                           {"x", x},
                           {"y", 0},
                           {"health", health},
                           {"maxHealth", 100}});
    }
    void List(std::vector<Value> pets) {
        server.Play("clan_pet_list", Value::Map({{"pets", Value::List(std::move(pets))}}));
    }
    // ropes is a raw JSON list of quoted names, and an empty one ends the capture. more is put
    // right behind the progress, so it has to begin with a comma.
    void Capture(const std::string& id, const std::string& ropes, int progress = 0, const std::string& more = "") {
        server.Play("wild_pet_capture", (R"({"id":")" + id + R"(","diameter":8,"ropes":[)" + ropes +
                                         R"(],"progress":)" + std::to_string(progress) + more + "}")
                                            .c_str());
    }
    void GiveRopes(int quantity) {
        server.Play(
            "load_player_items",
            (R"({"items":[{"id":"r","itemType":"rope","quantity":)" + std::to_string(quantity) + "}]}").c_str());
    }

    std::string Mine() const { return captures->MyCapture() ? captures->MyCapture()->id : ""; }
    // What it says, and how far it has come.
    std::string ShownBar() {
        app.Turn();
        if (!bar->IsShown()) return "";
        return bar->node.Find("progressText")->element->ShownText() + " " +
               std::to_string(Rounded(bar->node.GetBelow<Bar>()->value * 100));
    }
    // "off" when it can't be pressed, and what a press asks for.
    std::string PressButton() {
        // Gives the button time to follow the last message before it is judged.
        app.TurnFor(0.3);
        if (!button->IsShown()) return "hidden";
        // Emptied so that whatever is found afterwards came from this press.
        room.sent.clear();
        if (!button->reacts) return "off";
        button->node.Get<Button>()->Click();
        return room.sent.empty() ? "nothing" : room.sent.back().type;
    }

    App app;
    ScriptedRoom room;
    MessageScript server;
    Ref<Player> player;
    Ref<WildPetCaptureManager> captures;
    Ref<Element> button, bar;
};

TEST_F(WildPetCapture, TheBarTellsOfThePlayersOwnThatHasComeFurthest) {
    // The furthest of all, but only ann holds it, so the player's bar stays away.
    Capture("a", R"("ann")", 90);
    EXPECT_EQ(ShownBar(), "");
    Capture("b", R"("me")", 30);
    EXPECT_EQ(ShownBar(), "Catching… 30");
    // With both at 30, the player's capture remains b.
    Capture("c", R"("me","ann")", 30);
    EXPECT_EQ(Mine(), "b");
    // c overtakes b, and 120 is cut to 100 on the bar. The text now counts the ropes, as there are
    // two.
    Capture("c", R"("me","ann")", 120);
    EXPECT_EQ(ShownBar(), "2 are catching it 100");
    // Picking something up goes before a capture on the shared bar; the capture returns when it is
    // hidden.
    HudProgress::Show(HudProgress::PickingUp, "Wood", 0);
    // Progress below zero is shown as 0, and hunger replaces the number of catchers in the text.
    Capture("c", R"("me","ann")", -5, R"(,"wantsFood":true)");
    Capture("b", "");
    EXPECT_EQ(ShownBar(), "Wood 0");
    HudProgress::Hide(HudProgress::PickingUp);
    EXPECT_EQ(ShownBar(), "It wants to eat! 0");
    // A death ends the capture without any further word about its ropes.
    server.Play("clan_pet_died", R"({"id":"c"})");
    EXPECT_EQ(ShownBar(), "");
}

TEST_F(WildPetCapture, TheCircleFollowsThePetWhicheverFigureItHas) {
    const auto circle = [&] {
        app.Turn();
        const CircleZone* zone = captures->node.GetBelow<CircleZone>();
        // -1 stands for no circle.
        return zone ? zone->node.Position().x : -1;
    };
    const auto isSpared = [] { return ClanPetManager::GetPet("a")->CannotAttackPvP(); };
    Capture("a", R"("me")");
    // The capture came before the pet was listed, so there is no place to draw a circle yet.
    EXPECT_EQ(circle(), -1);
    List({Fox("a", 3, 100)});
    EXPECT_EQ(circle(), 3);
    EXPECT_TRUE(isSpared());
    List({Fox("a", 7, 100)});
    EXPECT_EQ(circle(), 7);
    // Without ropes the circle goes, and the pet loses its protection along with it.
    Capture("a", "");
    EXPECT_EQ(circle(), -1);
    EXPECT_FALSE(isSpared());

    Capture("a", R"("me")");
    // A pet that is no longer listed takes its capture with it, though nobody let go of the rope.
    List({});  // of another map
    EXPECT_EQ(circle(), -1);
    EXPECT_EQ(Mine(), "");
}

TEST_F(WildPetCapture, ARopeIsSeenWhileBothOfItsEndsAreHere) {
    const auto seen = [&] {
        app.Turn();
        std::string ropes;
        // A rope that is forced off is still a child of the node but can't be seen, so it is
        // skipped.
        for (const auto& rope : captures->node.Find("WildRopes")->Children())
            if (!rope->Get<WildRopeView>()->forcedOff) ropes += rope->name + " ";
        return ropes;
    };
    List({Fox("a", 3, 100)});
    Capture("a", R"("me","ann")");
    // ann isn't here yet, so her rope has no end to hang from. It appears once she is added.
    EXPECT_EQ(seen(), "Rope_me ");
    server.Play("onAddPlayer", R"({"username":"ann","health":5,"maxHealth":9})");
    EXPECT_EQ(seen(), "Rope_me Rope_ann ");
    Capture("a", R"("ann")");
    EXPECT_EQ(seen(), "Rope_ann ");
}

TEST_F(WildPetCapture, AShortRopeHangsLess) {
    // Returns how far the deepest point of the curve hangs below its two level ends.
    const auto lowest = [](float length) {
        float y = 0;
        for (const Vec2 point : WildRopeView::BuildCurve({}, {length, 0})) y = std::min(y, point.y);
        return -y;
    };
    EXPECT_NEAR(lowest(2), 0.275f, 0.002f);
    // Four times the length hangs twice as deep: 2 × 0.275 = 0.55.
    EXPECT_NEAR(lowest(8), 0.55f, 0.002f);
    EXPECT_EQ(lowest(0), 0);
}

TEST_F(WildPetCapture, TheButtonThrowsAtWeakOnesInReachAndFeedsTheOneThatIsHeld) {
    const auto meet = [&](double x, double health) {
        List({Fox("a", x, health)});
        return PressButton();
    };
    EXPECT_EQ(meet(5, 30), "hidden");
    GiveRopes(2);
    // Both limits are included: 5 units away and 30 of 100 health. Just beyond either, at 5.01 or
    // 30.1, the button is shown but dead.
    EXPECT_EQ(meet(5, 30), "wildPetRopeRequest");
    EXPECT_EQ(meet(5.01, 30), "off");
    EXPECT_EQ(meet(5, 30.1), "off");
    // Throwing needs a clan, so the same pet offers nothing now.
    Join("");
    EXPECT_EQ(meet(5, 30), "hidden");
    // Feeding a pet that is already held works without a clan.
    Capture("a", R"("me")");
    EXPECT_EQ(PressButton(), "wildPetFeedRequest");
    MapRules::Apply({.allowCatch = false});
    EXPECT_EQ(PressButton(), "hidden");
}

TEST_F(WildPetCapture, ADoubleTapThrowsARopeAndFeedsNobody) {
    // Goes through the pointer, unlike PressButton, because the time between real taps is what
    // counts here. Down and up get a turn each.
    const auto tap = [&] {
        for (const auto phase : {PointerSample::Phase::Down, PointerSample::Phase::Up}) {
            // The button's area is in canvas units, while the pointer takes pixels.
            Pointer::Handle({{1, phase, button->ScreenArea().Centre() / UnitsPerPixel}});
            app.Turn();
        }
    };
    GiveRopes(2);
    List({Fox("a", 1, 30)});
    app.TurnFor(1);
    tap();
    // The capture arrives between the taps, so the button has changed from throwing to feeding
    // under the finger.
    Capture("a", R"("me")");
    // The second tap comes about a quarter of a second later and must be ignored; after a further
    // second a tap is meant and feeds the pet.
    app.TurnFor(0.25);
    tap();
    EXPECT_EQ(room.CountSent("wildPetRopeRequest"), 1);
    EXPECT_EQ(room.CountSent("wildPetFeedRequest"), 0);
    app.TurnFor(1);
    tap();
    EXPECT_EQ(room.CountSent("wildPetFeedRequest"), 1);
}

}  // namespace
