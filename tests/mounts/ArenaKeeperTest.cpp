// The arena's keeper: which requests a press leads to, whatever became of the mount, the round or the connection.

#include "PanelTest.h"
#include "mounts/MountArenaNpcPanel.h"
#include "protocol/Mounts.h"
#include "protocol/NetworkEvents.h"
#include "session/MountArenaState.h"
#include "session/ServerClock.h"

namespace {

// Presses on the arena keeper's panel are checked by the requests that reach the scripted server.
// The fixture owns one mount, the wolf, and passes it on through OnLoadPlayerMount; a test changes
// the wolf and loads it again to play a change in the bag. Tell gives the other half of the state,
// the round's times and the mount's status, through the raw message handler. The panel must follow
// both at any moment, even while a question is open.
struct ArenaKeeper : PanelTest {
    MountArenaNpcPanel& keeper = AddPanel<MountArenaNpcPanel>();
    PlayerMount wolf;

    ArenaKeeper() {
        wolf.id = "wolf", wolf.arenaEligible = true;
        wolf.mount.emplace().type = "wolf";
        wolf.ext_effect = {{"Speed", 5}};
        NetworkEvents::OnLoadPlayerMount({wolf});
    }

    // The round's times, in seconds from now.
    void Tell(const char* status, int regOpenAt, int regEndAt, int startAt, int endAt, int meritToWar = 5) {
        const auto at = [](int seconds) { return ServerNowMs() + int64_t(seconds) * 1000; };
        const Value sched = Value::Map(
            {{"regOpenAt", at(regOpenAt)}, {"regEndAt", at(regEndAt)}, {"startAt", at(startAt)}, {"endAt", at(endAt)}});
        // An empty status means that the mount is not registered, so one argument sets both fields
        // and they can't contradict each other.
        const Value npc = Value::Map({{"available", true},
                                      {"registered", *status != 0},
                                      {"mountId", "wolf"},
                                      {"status", status},
                                      {"cap", 12},
                                      {"meritToWar", meritToWar},
                                      {"sched", sched}});
        MountArenaState::HandleMountArenaNpcRaw(Fields(npc));
    }
    // Registration has been open for ten seconds and goes on for a minute.
    void TellRegistration() { Tell("", -10, 60, 70, 250); }
    // The next registration opens only in a minute, so this is the time between two rounds, when a
    // mount can be given back.
    void TellBreak(int meritToWar = 5) { Tell("waiting", 60, 120, 130, 310, meritToWar); }
    // The points belong to an entry in the arena, so both are set on the wolf, which then has to
    // be loaded again for the panel to see them.
    void SetPoints(int points) {
        wolf.arenaPoints = points, wolf.arenaEntryId = "entry";
        NetworkEvents::OnLoadPlayerMount({wolf});
    }
};

TEST_F(ArenaKeeper, RegistersWhatWasPickedWhileItIsFree) {
    TellRegistration();
    keeper.Open();
    Press("pickMount");
    Press("action");
    wolf.isEquipped = true;  // behind the question
    NetworkEvents::OnLoadPlayerMount({wolf});
    // The wolf was free when the question came up but is ridden by now, so confirming sends
    // nothing and the pick is dropped.
    Press("confirm");
    EXPECT_EQ(server.CountSent("mb_register"), 0);
    EXPECT_EQ(Canvas::Find("mountName")->ShownText(), "No mount chosen");

    wolf.isEquipped = false;
    NetworkEvents::OnLoadPlayerMount({wolf});
    Press("pickMount");
    Press("action");
    Press("confirm");
    EXPECT_EQ(server.Sent("mb_register"), Value::Map({{"playerMountId", "wolf"}}));
    // While the answer is awaited the button is dead, which keeps a second press from registering
    // twice.
    EXPECT_FALSE(Canvas::Find("action")->Reacts());

    // Emptied so that the count below takes in only what the reconnect causes: the button is freed
    // and the keeper's state is asked for anew.
    server.sent.clear();  // the answer is lost with the connection
    NetworkEvents::OnRoomReconnected();
    EXPECT_TRUE(Canvas::Find("action")->Reacts());
    EXPECT_EQ(server.CountSent("mb_npc_request"), 1);
}

TEST_F(ArenaKeeper, GivesAMountBackBetweenTwoRoundsAndWithoutPoints) {
    keeper.Open();
    SetPoints(0);
    struct Row {
        const char* status;
        int regOpenAt, regEndAt, startAt, endAt;
        bool canWithdraw;
    };
    // Giving back works before registration opens (10, 20, 30, 40) and after the end (-9, -8, -7,
    // -6), but not at the three stages between. The last row has the same times as the one before
    // it and differs in the status: a mount still fighting stays.
    const Row rows[] = {{"waiting", 10, 20, 30, 40, true},  {"waiting", -5, 20, 30, 40, false},
                        {"waiting", -9, -5, 30, 40, false}, {"waiting", -9, -8, -7, 40, false},
                        {"waiting", -9, -8, -7, -6, true},  {"fighting", -9, -8, -7, -6, false}};
    for (const Row& row : rows) {
        Tell(row.status, row.regOpenAt, row.regEndAt, row.startAt, row.endAt);
        EXPECT_EQ(Canvas::Find("action")->Reacts(), row.canWithdraw) << row.status << row.regOpenAt << row.endAt;
    }
    TellBreak();
    // With points left, the same press asks for no withdrawal and leads to the tab where they are
    // spent.
    SetPoints(3);
    Press("action");
    EXPECT_EQ(server.CountSent("mb_withdraw"), 0);
    EXPECT_TRUE(Canvas::Find("claimSlot")) << "where the points are spent";
}

TEST_F(ArenaKeeper, SpendsPointsOnALineOrAllOfThemOnMerit) {
    // So high that four points give 8,000,000,000, more than 32 bits hold; the question must still
    // show the right product.
    TellBreak(2'000'000'000);
    SetPoints(3);
    keeper.Open();
    Press("claim");  // the tab
    Press("claimSlot");
    // Dead until a stat has been chosen.
    EXPECT_FALSE(Canvas::Find("takeLine")->Reacts());
    Press("stat_LifeSteal");
    Press("takeLine");
    EXPECT_EQ(server.Sent("mb_claim_line"), Value::Map({{"playerMountId", "wolf"}, {"key", "LifeSteal"}}));
    MountArenaState::OnActionResult("claim", false);
    EXPECT_TRUE(Canvas::Find("takeLine")->Reacts()) << "the choice holds after a refusal";
    Press("takeLine");
    MountArenaState::OnActionResult("claim", true);

    Press("action");
    // The open question takes up the new number, 4 in place of 3.
    SetPoints(4);  // a fight has ended behind the question
    app.Turn();
    EXPECT_EQ(Canvas::Find("content")->ShownText(), "Exchange all arena points (4) for 8.000.000.000 war merit?");
    Press("confirm");
    // A count of 0 asks for all points, so the request holds even if their number changes on the
    // way.
    EXPECT_EQ(server.Sent("mb_convert"), Value::Map({{"playerMountId", "wolf"}, {"count", 0}}));
}

TEST_F(ArenaKeeper, AsksWhenTheRoundGoesOnAndForTheNextOne) {
    // Registration ends in three seconds: after two there is one request, after four a second.
    Tell("", -10, 3, 100, 105);
    keeper.Open();
    app.TurnFor(2);
    EXPECT_EQ(server.CountSent("mb_npc_request"), 1);
    app.TurnFor(2);
    EXPECT_EQ(server.CountSent("mb_npc_request"), 2) << "registration has ended";
    // A second later the last of these times has passed. With nothing ahead to wait for, the panel
    // asks every five seconds, which makes three requests in 15 seconds.
    Tell("", -10, -9, -8, 1);
    app.TurnFor(1);  // the fights have begun
    server.sent.clear();
    app.TurnFor(15);
    EXPECT_EQ(server.CountSent("mb_npc_request"), 3) << "every five seconds until the next times come";
}

}  // namespace
