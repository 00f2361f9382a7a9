// Boards that the server fills: who leads, what a boss gives, and what comes when.

#include "PanelTest.h"
#include "hud/BossRewardPanelUI.h"
#include "hud/EventTimePanelUI.h"
#include "hud/LeaderboardPanelUI.h"
#include "monsters/MonsterSpawnManager.h"
#include "protocol/Monsters.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Rankings.h"
#include "session/ServerClock.h"

namespace {

// Server messages are handed straight to NetworkEvents here, and the boards are then read by the
// names of their elements. Each fixture opens its panel or sets up what it needs, and its helper
// plays one message and lets the loop turn so that the panel has caught up before it is read.
// Shown gives "nothing" for an element that does not exist, which keeps it apart from the "---" of
// a free place. What the panels ask for in return is found in the server's sent messages.
std::string Shown(const char* name) {
    const Element* element = Canvas::Find(name);
    return element ? element->ShownText() : "nothing";
}

struct Leaderboard : PanelTest {
    LeaderboardPanelUI& panel = AddPanel<LeaderboardPanelUI>();

    Leaderboard() {
        PlayerObject ann;
        ann.username = "ann";
        GameManager::SetPlayerData(ann);
        panel.Open();
    }
    // Both lists are filled whatever the type, so the names shown, "player1" or "clan1", tell
    // which list the board took.
    void Answer(const std::string& type, int count) {
        LeaderboardResultMessage board;
        board.type = type;
        for (int i = 1; i <= count; ++i) {
            board.players.push_back({i, "player" + std::to_string(i), "", 1500 * i, {}});
            board.clans.push_back({i, "clan" + std::to_string(i), 10, {}});
        }
        NetworkEvents::OnLeaderboardResult(board);
        app.Turn();
    }
    int Rows() {
        int rows = 0;
        Canvas::Find("ranks")->node.Each<Box>([&](Box& box) { rows += box.node.name == "rank"; }, true);
        return rows;
    }
};

TEST_F(Leaderboard, ShowsTenAtMostAndWhatIsMissingAsFree) {
    // The first three have places of their own and the rest become rows: 15 entries give 3 + 7,
    // four give one row, and two give no row and leave the third place free.
    for (const auto& [count, rows, third] : {std::tuple(15, 7, "player3"), {4, 1, "player3"}, {2, 0, "---"}}) {
        Answer("player", count);
        EXPECT_EQ(Rows(), rows) << count;
        EXPECT_EQ(Shown("top3"), third) << count;
    }
    // The answers name no rank for ann, and she is not among the players listed.
    EXPECT_EQ(Shown("ownRank"), "?");
}

TEST_F(Leaderboard, BeginsWithThePlayersAgainAndAsksAgainAfterACut) {
    Answer("player", 3);
    // The old names must go as soon as the other board is chosen, before its answer arrives.
    Press("clan");
    EXPECT_EQ(Shown("top1"), "---") << "not the players";
    Answer("clan", 3);
    EXPECT_EQ(Shown("top1"), "clan1");
    panel.Close();
    panel.Open();
    app.Turn();
    EXPECT_EQ(Shown("top1"), "player1");
    // The board is back on the players, so an answer of type "clan" must be dropped.
    Answer("clan", 2);
    EXPECT_EQ(Shown("top1"), "player1") << "a late answer";
    // Cleared so that the request found below can only come from the reconnection.
    server.sent.clear();
    NetworkEvents::OnRoomReconnected();
    EXPECT_EQ(server.Sent("get_leaderboard"), Value::Map({{"type", "player"}}));
}

struct BossBoard : PanelTest {
    MonsterSpawnManager& monsters = Loop::Root().AddChild("Monsters").Add<MonsterSpawnManager>();
    BossRewardPanelUI& panel = AddPanel<BossRewardPanelUI>();

    BossBoard() {
        MonsterSpawnedBroadcastMessage boss;
        boss.instanceId = "lord", boss.monsterId = "forest_lord", boss.type = "boss";
        // Only the first two ranks bring something. The mount has no amounts, and neither the
        // third rank nor the killer is mentioned, so the board has to cope with the gaps.
        boss.bossRewardConfig = Json::Read(R"({"default_threshold": 1000, "rewards": {"top_1": {"loot":
            [{"kind": "currency", "type": "gold", "minAmount": 1, "maxAmount": 3}]},
            "top_2": {"loot": [{"kind": "mount", "mountType": "horse"}]}}})");
        NetworkEvents::OnMonsterSpawned(boss);
    }
    void Rank(float damage, int rank) {
        BossLeaderboardMessage ranking;
        ranking.instanceId = "lord", ranking.myDamage = damage, ranking.myRank = rank;
        ranking.leaderboard = {{.username = "ben", .totalDamage = 1500}, {.username = "cleo", .totalDamage = 999.7f}};
        NetworkEvents::OnBossLeaderboard(ranking);
        app.Turn();
    }
};

TEST_F(BossBoard, KeepsWhatTheBossGaveWhenItHasFallen) {
    // Nothing is open yet: the ranking must be kept until the board is shown.
    Rank(10, 4);
    panel.ShowForBoss("lord", Literal("Lord"));
    app.Turn();
    EXPECT_EQ(Shown("top_1"), "ben") << "told before it was opened";
    EXPECT_EQ(Shown("top_1_damage"), "1.5K");
    // 999.7 is cut, not rounded.
    EXPECT_EQ(Shown("top_2_damage"), "999");
    EXPECT_EQ(Shown("top_3"), "---");
    EXPECT_EQ(Shown("killer_damage"), "---") << "also when the last blow brings nothing";
    NetworkEvents::OnMonsterDied({.instanceId = "lord"});
    // Comes after the death and must still be shown. Rounded up, 999.7 would read "1.000 / 1.000",
    // as if the threshold had been reached.
    Rank(999.7f, 4);
    EXPECT_EQ(Shown("ownDamage"), "999 / 1.000");
    // Gathers each amount on the board. Only the gold may add one, so a text for the mount would
    // show up here.
    std::string amounts;
    const auto add = [&](Text& text) {
        if (text.node.name == "rewardAmount") amounts += text.ShownText() + " ";
    };
    panel.node.Each<Text>(add, true);
    EXPECT_EQ(amounts, "x1-3 ") << "a mount is one, whether the server says so or not";
}

TEST_F(BossBoard, ForgetsTheDamageOfAnotherLogin) {
    Rank(1200, 1);
    // The 1200 belonged to the login before and must go, while the boss and its threshold of 1.000
    // are still known.
    loginState.ClearAll();
    panel.ShowForBoss("lord", Literal("Lord"));
    app.Turn();
    EXPECT_EQ(Shown("ownDamage"), "0 / 1.000");
}

struct EventTimes : PanelTest {
    EventTimePanelUI& panel = AddPanel<EventTimePanelUI>();

    EventTimes() { panel.Open(); }
    void Answer(EventScheduleEntry entry) {
        NetworkEvents::OnEventSchedule({ServerNowMs(), {std::move(entry)}});
        // Forgets the requests made so far, so that Asked counts from this schedule on.
        server.sent.clear();
        app.Turn();
    }
    int Asked() const { return server.CountSent("event_schedule_request"); }
};

TEST_F(EventTimes, AsksWhenAShownTimeHasComeAndOnceMore) {
    EXPECT_EQ(Asked(), 1);
    Answer({.kind = "golden_hour", .startAt = ServerNowMs() + 10000});
    // The start is 10 s away: nothing is asked after 8 s, once by 12 s, and once more in the next
    // 20 s as no new schedule came.
    app.TurnFor(8);
    EXPECT_EQ(Asked(), 0);
    app.TurnFor(4);
    EXPECT_EQ(Asked(), 1);
    app.TurnFor(20);
    EXPECT_EQ(Asked(), 2);
}

TEST_F(EventTimes, FollowsAnInvasionWhileItLasts) {
    EventScheduleEntry invasion{.kind = "invasion", .key = "ember_dragon", .endAt = ServerNowMs() + 900000};
    invasion.alive = 7, invasion.total = 8;
    Answer(invasion);
    EXPECT_EQ(Shown("eventClock"), "7/8");
    // While some are alive the count has to be kept fresh, which takes at least three requests in
    // 21 s.
    app.TurnFor(21);
    EXPECT_GE(Asked(), 3);
    // With none left there is nothing to follow, although endAt is still far ahead.
    invasion.alive = 0;
    Answer(invasion);
    app.TurnFor(21);
    EXPECT_EQ(Asked(), 0);
}

TEST_F(EventTimes, SaysWhatTheArenaWaitsFor) {
    constexpr int64_t Hour = 3600000;
    // The offsets from now put each case in another phase: registration open, waiting for the
    // start, running, and over. What remains is rounded down, so 59999 ms reads "59 s".
    for (const auto& [regEndAt, startAt, endAt, says] :
         {std::tuple(Hour, 2 * Hour, 3 * Hour, "Registration ends in 1 h 0 min"),
          std::tuple(-Hour, 59 * 60000L, 3 * Hour, "Starts in 59 min"),
          std::tuple(-2 * Hour, -Hour, 59999L, "Ends in 59 s"), std::tuple(-3 * Hour, -2 * Hour, -Hour, "Over")}) {
        // Read once per case, so that all three times count from the same moment.
        const int64_t now = ServerNowMs();
        Answer({.kind = "mount_arena", .startAt = now + startAt, .endAt = now + endAt, .regEndAt = now + regEndAt});
        EXPECT_EQ(Shown("countdown"), says);
    }
}

}  // namespace
