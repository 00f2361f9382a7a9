// The row of what lasts for a while on the HUD, as far as status effects stand in it.

#include <gtest/gtest.h>

#include "MessageScript.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Widgets.h"
#include "hud/ExtendViewController.h"

namespace {

// Sends status effects and deaths to the row of lasting effects and compares the texts it shows.
// The player is named first, because effects and deaths of others must change nothing. Tell
// reports an effect's start or end, and Rows joins the shown texts.
struct LastingEffects : testing::Test {
    LastingEffects() {
        server.Play("info", R"({"profile":{"username":"me"}})");
        canvas.Row().node.Add<ExtendViewController>();
    }
    void Tell(const char* effect, bool active, float durationMs, const char* username = "me") {
        server.Play("status_effect_state", Value::Map({{"effect", effect},
                                                       {"targetKind", "player"},
                                                       {"targetId", username},
                                                       {"active", active},
                                                       {"durationMs", durationMs}}));
    }
    // Each call lets 0.3 seconds pass, which the expected numbers include.
    std::string Rows() {
        app.TurnFor(0.3);
        std::string rows;
        canvas.node.Each<Text>([&](Text& text) { rows += text.ShownText() + " "; }, true);
        return rows;
    }

    App app;
    MessageScript server;
    Canvas& canvas = Loop::Root().AddChild("Canvas").Add<Canvas>();
};

TEST_F(LastingEffects, StatusEffectsCountDownUntilTheyEndOrThePlayerDies) {
    Tell("stun", true, 3000);
    Tell("poison", true, 60000);
    Tell("poison", true, 0, "ann");
    // Seconds are rounded up: 2.7 left of the stun reads 3s, and after another 1.3 the 1.4 left
    // reads 2s.
    EXPECT_EQ(Rows(), "60s 3s ");
    app.TurnFor(1);
    EXPECT_EQ(Rows(), "59s 2s ");
    Tell("poison", false, 0);
    EXPECT_EQ(Rows(), "2s ");
    app.TurnFor(2);
    EXPECT_EQ(Rows(), "");

    // Active but with no duration, the effect gets no row.
    Tell("stun", true, 0);
    EXPECT_EQ(Rows(), "");
    // Far more than an int can hold, so the number stops at its maximum.
    Tell("stun", true, 1e30f);
    EXPECT_EQ(Rows(), "2147483647s ");
    for (const char* death : {"playerDeath", "playerRemoteDeath"}) {
        // A new duration replaces the old one, even if it is shorter.
        Tell("stun", true, 9000);
        server.Play(death, R"({"username":"ann"})");
        EXPECT_EQ(Rows(), "9s ") << death;
        server.Play(death, R"({"username":"me"})");
        EXPECT_EQ(Rows(), "") << death;
    }
}

}  // namespace
