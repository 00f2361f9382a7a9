// The kill streak on the HUD: who counts, and what shows for how long.

#include <gtest/gtest.h>

#include "MessageScript.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Widgets.h"
#include "hud/HitCounterUI.h"

namespace {

// Plays server messages to the kill streak badge and reads what it says. The constructor first
// tells who the player is, since a death counts only when its killer is that player. Die reports a
// death, by default one at the player's hands; Badge runs a turn and returns the text, or nothing
// while there is no badge.
struct KillStreak : testing::Test {
    KillStreak() {
        server.Play("info", R"({"profile":{"username":"me","displayName":"Slime"}})");
        canvas.Row().node.Add<HitCounterUI>();
    }
    void Die(const std::string& username, const std::string& killer = R"("killerUsername":"me")") {
        server.Play("playerRemoteDeath", ("{\"username\":\"" + username + "\"," + killer + "}").c_str());
    }
    // What the badge says, while it shows.
    std::string Badge() {
        app.Turn();
        const Element* badge = Canvas::Find("killStreak");
        return badge ? badge->node.GetBelow<Text>()->ShownText() : "";
    }

    App app;
    MessageScript server;
    Canvas& canvas = Loop::Root().AddChild("Canvas").Add<Canvas>();
};

TEST_F(KillStreak, CountsWhomThePlayerStruckDown) {
    // A username outranks the name: bob is the killer, though he is called Slime as well.
    Die("ann", R"("killerUsername":"bob","killerName":"Slime")");
    Die("ann", R"("killerUsername":"","killerName":"Slime")");  // a monster of the same name
    Die("ann", R"("killerName":"Boar")");
    EXPECT_EQ(Badge(), "");
    // With no username in the message, the display name decides.
    Die("ann", R"("killerName":"Slime")");
    EXPECT_EQ(Badge(), "1");
    Die("ann");  // told twice
    Die("bob");
    EXPECT_EQ(Badge(), "2");
    app.TurnFor(2);
    // Two seconds later the same victim counts again, as a new death.
    Die("bob");
    EXPECT_EQ(Badge(), "3");
}

TEST_F(KillStreak, GoesOnForLongerThanItShows) {
    Die("ann");
    app.TurnFor(3);
    const Element* badge = Canvas::Find("killStreak");
    EXPECT_GT(badge->opacity, 0.95f);
    app.TurnFor(1);
    EXPECT_NEAR(badge->opacity, 0.5f, 0.05f);
    app.TurnFor(1.1);
    EXPECT_EQ(Badge(), "");
    // About 29 seconds have passed since the first kill, so the streak still goes on; the 30.1
    // quiet seconds further down end it.
    app.TurnFor(24);
    Die("bob");
    EXPECT_EQ(Badge(), "2");
    app.TurnFor(30.1);
    Die("ann");
    EXPECT_EQ(Badge(), "1");
}

}  // namespace
