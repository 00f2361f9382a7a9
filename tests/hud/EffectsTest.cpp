// What lasts, as the HUD tells of it.

#include <gtest/gtest.h>

#include "MessageScript.h"
#include "engine/App.h"
#include "engine/Widgets.h"
#include "hud/ExtendViewController.h"
#include "protocol/Protection.h"
#include "session/GameManager.h"
#include "session/Protection.h"
#include "session/ServerClock.h"
#include "session/SessionCaches.h"
#include "ui/L10n.h"

namespace {

// Effects are set through messages or the session's caches, time is moved on by turning the loop,
// and the rows of ExtendViewController are read as text. Lasting looks up single rows by key for
// the shield, the soup and the golden hour. LastingEffects plays raw server messages and reads all
// rows at once, which also checks their order. Both read only after a further 0.3 s, and that time
// is taken off whatever is still running.
struct Lasting : testing::Test {
    App app;
    ExtendViewController& rows =
        Loop::Root().AddChild("Hud").Add<Canvas>().Row({.height = 88}).node.Add<ExtendViewController>();

    Lasting() {
        L10n::LoadLanguage("en");
        PlayerObject player;
        player.username = "ann";
        GameManager::SetPlayerData(player);
    }
    // As the row says it, nothing when there is no such row.
    std::string Says(const std::string& key) {
        // Gives the rows time to catch up. A soup of 2 s has 1.7 s left when it is read and still
        // says "2s", because what remains is rounded up.
        app.TurnFor(0.3);
        const Element* row = Canvas::Find("effect_" + key);
        return row ? row->node.GetBelow<Text>()->ShownText() : "";
    }
    static void Shield(int64_t seconds, bool starter = false) {
        ShieldStateMessage state;
        state.username = "ann";
        // A starter shield is active without any time left, which is how Shield(0, true) gives
        // "Newcomer".
        state.active = seconds > 0 || starter;
        state.starter = starter;
        state.expireAt = ServerNowMs() + seconds * 1000;
        Protection::Apply(state);
    }
    static void Zone(bool inside) {
        SafeZoneStateMessage zone;
        zone.username = "ann";
        zone.inside = inside;
        Protection::Apply(zone);
    }
};

TEST_F(Lasting, TheShieldSaysWhyItProtects) {
    EXPECT_EQ(Says("shield"), "");
    Shield(0, true);
    EXPECT_EQ(Says("shield"), "Newcomer");
    // 3725 s are one hour, two minutes and five seconds; the seconds are dropped once there are
    // hours.
    Shield(3725);
    EXPECT_EQ(Says("shield"), "1h 2m");
    // Both reasons hold now. The shield's time is shown first, and the zone takes over when it has
    // run out.
    Zone(true);
    Shield(1);
    EXPECT_EQ(Says("shield"), "1s");
    app.TurnFor(1);
    EXPECT_EQ(Says("shield"), "No PvP");
    Zone(false);
    EXPECT_EQ(Says("shield"), "");
}

TEST_F(Lasting, ASoupWhoseEndIsNeverSaidGoesAtLast) {
    EatSoupResultMessage soup;
    soup.success = true;
    soup.expireAt = ServerNowMs() + 2000;
    Protection::Apply(soup);
    EXPECT_EQ(Says("soup"), "2s");
    // Well past its 2 s the soup stays at "0s", waiting for the server's word, and goes only after
    // the grace time.
    app.TurnFor(3);
    EXPECT_EQ(Says("soup"), "0s");
    app.TurnFor(ExtendViewController::SOUP_SERVER_GRACE_SEC);
    EXPECT_EQ(Says("soup"), "");
}

TEST_F(Lasting, AGoldenHourEndsEvenIfNobodySaysSo) {
    GoldenHourStateMessage golden;
    golden.active = golden.gold = true;
    golden.multiplier = 2;
    golden.endAt = ServerNowMs() + 1000;
    // Written straight into the cache, with no message: the rows must find it there. Only gold is
    // set, so iron gets no row.
    SessionCaches::CachedGoldenHour() = golden;
    EXPECT_EQ(Says("gh_gold"), "x2");
    EXPECT_EQ(Says("gh_iron"), "");
    app.TurnFor(1);
    EXPECT_EQ(Says("gh_gold"), "");
}

// ---- status effects, as the server tells of them

struct LastingEffects : testing::Test {
    LastingEffects() {
        // Makes "me" the player, against whom the targets of later effects and deaths are
        // compared.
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
    // Joins every text in the order shown, so a row too many or in the wrong place changes the
    // string.
    std::string Rows() {
        app.TurnFor(0.3);
        std::string rows;
        canvas.node.Each<Text>([&](Text& text) { rows += text.ShownText() + " "; }, true);
        return rows;
    }

    // Built before the constructor's body runs, in the order given here, so App is there first and
    // goes last.
    App app;
    MessageScript server;
    Canvas& canvas = Loop::Root().AddChild("Canvas").Add<Canvas>();
};

TEST_F(LastingEffects, StatusEffectsCountDownUntilTheyEndOrThePlayerDies) {
    Tell("stun", true, 3000);
    Tell("poison", true, 60000);
    // Meant for another player, so it must not touch the 60 s of one's own poison.
    Tell("poison", true, 0, "ann");
    // Poison comes first although stun was told first. With 0.3 s gone, 59.7 and 2.7 round up to
    // 60 and 3.
    EXPECT_EQ(Rows(), "60s 3s ");
    app.TurnFor(1);
    EXPECT_EQ(Rows(), "59s 2s ");
    Tell("poison", false, 0);
    EXPECT_EQ(Rows(), "2s ");
    // About 3.9 s have passed by the next reading, so the stun ends by its own time, with no
    // message.
    app.TurnFor(2);
    EXPECT_EQ(Rows(), "");

    // Active, but with no time to count down, so there is no row.
    Tell("stun", true, 0);
    EXPECT_EQ(Rows(), "");
    Tell("stun", true, 3000);
    ExtendViewController::Instance->RemoveRow("stun");
    EXPECT_EQ(Rows(), "");
    // Far more than an int can hold: the seconds stop at 2147483647 instead of overflowing.
    Tell("stun", true, 1e30f);
    EXPECT_EQ(Rows(), "2147483647s ");
    // Either message may tell of one's own death, so both must clear the rows, and neither may do
    // so for another's.
    for (const char* death : {"playerDeath", "playerRemoteDeath"}) {
        Tell("stun", true, 9000);
        server.Play(death, R"({"username":"ann"})");
        EXPECT_EQ(Rows(), "9s ") << death;
        server.Play(death, R"({"username":"me"})");
        EXPECT_EQ(Rows(), "") << death;
    }
}

}  // namespace
