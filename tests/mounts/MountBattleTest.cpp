// The arena's fights: alike at any frame rate, and right for whoever comes late.

#include <gtest/gtest.h>

#include "MessageScript.h"
#include "ScriptedRoom.h"
#include "actors/Player.h"
#include "engine/App.h"
#include "engine/Assets.h"
#include "engine/Fonts.h"
#include "engine/Widgets.h"
#include "items/ItemScene.h"
#include "mounts/MountBattleArenaView.h"
#include "mounts/MountBattleBanner.h"
#include "mounts/MountBattleCamera.h"
#include "mounts/MountBattleReplay.h"
#include "protocol/Mounts.h"
#include "protocol/NetworkEvents.h"
#include "session/NetworkSender.h"
#include "world/CameraFollow.h"
#include "world/MapManager.h"

namespace {

using MountBattleReplay::Advance;
using MountBattleReplay::Hit;
using MountBattleReplay::Mmss;
using MountBattleReplay::PointOnPath;
using MountBattleReplay::Progress;

// Two blows of a, one of b; the last one ends it.
MountBattlePit Fight() {
    MountBattlePit fight;
    fight.phase = "fight";
    fight.a.cycleMs = fight.b.cycleMs = 1000;
    // Each row of eight is one blow: its time in ms, who strikes (0 is a), the harm, whether it is
    // critical, and at the end the health left to a and to b. The first takes b from 100 to 60. In
    // the second a falls to 70 while b rises by 5 to 65, and the third takes those last 65.
    fight.ev = {3000, 0, 40, 0, 0, 0, 100, 60,  //
                3500, 1, 30, 1, 0, 5, 70,  65,  //
                4100, 0, 65, 0, 0, 0, 70,  0};
    // The end lies 100 ms after the last blow, so the tests can tell "all blows seen" from
    // "finished".
    fight.endMs = 4200;
    return fight;
}

TEST(MountBattleReplayTest, AFightIsTheSameAtAnyFrameRate) {
    const MountBattlePit fight = Fight();
    for (const int framesASecond : {15, 60, 144}) {
        SCOPED_TRACE(framesASecond);
        // Progress remembers between calls what was already told, and Advance returns the news
        // since then. Summing the news over all frames must therefore give the same totals at any
        // step: a blow told twice or lost between two frames would show here.
        Progress progress;
        int swingsOfA = 0, swingsOfB = 0;
        std::vector<Hit> hits;
        float endedAt = 0;
        for (int frame = 0; frame < 6 * framesASecond; ++frame) {
            // The time comes from the frame's number instead of a running sum, so rounding errors
            // do not pile up over hundreds of frames.
            const float elapsedMs = 1000 * float(frame) / float(framesASecond);
            const auto news = Advance(fight, elapsedMs, progress);
            swingsOfA += news.swings[0];
            swingsOfB += news.swings[1];
            hits.insert(hits.end(), news.hits.begin(), news.hits.end());
            if (progress.isFinished && endedAt == 0) endedAt = elapsedMs;
        }
        EXPECT_EQ(swingsOfA, 2);
        EXPECT_EQ(swingsOfB, 1);
        ASSERT_EQ(hits.size(), 3u);
        EXPECT_TRUE(hits[1].byB && hits[1].isCritical && hits[1].isLive);
        EXPECT_EQ(hits[2].healthA, 70);
        EXPECT_EQ(hits[2].healthB, 0);
        // The end can be noticed no sooner than the first frame at or after 4200 ms, so one frame
        // of delay is allowed. At 144 frames a second that is frame 605, at about 4201.4 ms.
        EXPECT_NEAR(endedAt, 4200, 1000.0 / framesASecond);
    }
}

TEST(MountBattleReplayTest, WhoComesLateSeesOnlyTheLastBlows) {
    Progress progress;
    // A fresh Progress at 4100 ms gets the whole past in one call. The blows are then 1100, 600
    // and 0 ms old, which puts the limit for a live one at 600 ms, inclusive. The fight itself
    // still has 100 ms to go.
    const auto news = Advance(Fight(), 4100, progress);
    ASSERT_EQ(news.hits.size(), 3u);
    EXPECT_FALSE(news.hits[0].isLive);
    EXPECT_TRUE(news.hits[1].isLive) << "exactly at the limit";
    EXPECT_TRUE(news.hits[2].isLive);
    EXPECT_FALSE(progress.isFinished);

    Progress later;
    // Long after the end the three blows are still handed over, so the health can be brought up to
    // date, but without swings and with the last blow no longer live.
    const auto silent = Advance(Fight(), 9000, later);
    EXPECT_EQ(silent.hits.size(), 3u);
    EXPECT_FALSE(silent.swings[0] || silent.swings[1] || silent.hits[2].isLive);
    EXPECT_TRUE(later.isFinished);
}

TEST(MountBattleReplayTest, AFightEndsAfterItsTimeAndItsLastBlow) {
    MountBattlePit fight = Fight();
    // Now the end comes before the last blow at 4100 ms. Both must have passed: at 4000 ms the
    // time is up, but one blow is still to come.
    fight.endMs = 1000;
    // No int can hold 1e30, and casting it to one is undefined in C++, so this also tries a side
    // number far outside the range.
    fight.ev[1] = 1e30f;  // whatever is not a counts as b
    Progress progress;
    Advance(fight, 4000, progress);
    EXPECT_FALSE(progress.isFinished);
    Advance(fight, 4100, progress);
    EXPECT_TRUE(progress.isFinished);

    // With no blows left, endMs alone decides, and reaching it exactly is enough.
    fight.ev.clear();
    Progress calm;
    Advance(fight, 999, calm);
    EXPECT_FALSE(calm.isFinished);
    Advance(fight, 1000, calm);
    EXPECT_TRUE(calm.isFinished);
}

TEST(MountBattleReplayTest, APathIsWalkedToItsEnd) {
    // The doubled first point makes a piece of length 0, which must neither stop the walk nor be
    // divided by. The other pieces are 3 and 4 long, so a distance of 5 lies 2 up the last one, at
    // (3, 2). The heading is the corner being walked to, not a direction, and at the full length
    // of 7 the walker stands still.
    const std::vector<Vec2> path{{0, 0}, {0, 0}, {3, 0}, {3, 4}};
    EXPECT_EQ(PointOnPath(path, 1.5f).at, Vec2(1.5f, 0));
    EXPECT_EQ(PointOnPath(path, 5).at, Vec2(3, 2));
    EXPECT_EQ(PointOnPath(path, 5).heading, Vec2(3, 4));
    EXPECT_TRUE(PointOnPath(path, 5).isMoving);
    EXPECT_EQ(PointOnPath(path, 7).at, Vec2(3, 4));
    EXPECT_FALSE(PointOnPath(path, 7).isMoving);
}

// A begun second counts as a whole one: 2400 ms show as 0:03. Negative time stays at zero, and for
// a huge time the test asks for some text without fixing which.
TEST(MountBattleReplayTest, TheClockCountsBegunSeconds) {
    EXPECT_EQ(Mmss(2400), "0:03");
    EXPECT_EQ(Mmss(61000), "1:01");
    EXPECT_EQ(Mmss(-5), "0:00");
    EXPECT_FALSE(Mmss(1e30f).empty());
}

// ---- in the arena

struct MountBattleTest : testing::Test {
    MountBattleTest() {
        Sprites::Load("assets/sprites");
        Fonts::Load(Assets::Fonts());
        // The room must be in place before the view is added, because the view asks for the
        // arena's state as soon as it exists; the first test below counts that request before it
        // does anything else.
        NetworkSender::SetRoom(server.Join());
        view = Loop::Root().AddChild("Arena").Add<MountBattleArenaView>();
    }
    // This body runs before the members are destroyed, so the room is taken from the sender while
    // the server still lives, and no later test inherits it.
    ~MountBattleTest() override {
        NetworkSender::SetRoom(nullptr);
        Fonts::Unload();
        Sprites::Unload();
    }

    // A fight in one pit that began so long ago.
    void Say(const std::string& pit, const std::string& fightId, int64_t agoMs) {
        // Both fighters are made from this same text, so they share the entry "e" and the owner.
        const std::string fighter =
            R"({"entryId":"e","owner":"ann","type":"wolf","tier":0,"maxHp":100,"speed":1,"cycleMs":1000})";
        // The start is reckoned back from the server's clock, and a negative agoMs puts it in the
        // future. b drops to 60 at 3000 ms and to 0 at 9000 ms, and the fight ends at 9500 ms with
        // a as the winner. a walks from (-9, 5) to (-9, 0), while b has a single point and stands.
        messages.Play("mb_state",
                      (R"({"home":"here","pits":[{"key":")" + pit + R"(","phase":"fight","fightId":")" + fightId +
                       R"(","startAt":)" + std::to_string(ServerNowMs() - agoMs) + R"(,"a":)" + fighter + R"(,"b":)" +
                       fighter + R"(,"ev":[3000,0,40,0,0,0,100,60,9000,0,60,0,0,0,100,0],"pathA":[-9,5,-9,0],)" +
                       R"("pathB":[-7,0],"endMs":9500,"winner":0,"ko":true}]})")
                          .c_str());
    }

    // Members are built in this order and destroyed in reverse, so the app outlives everything
    // that is declared below it.
    App app;
    MessageScript messages;
    ScriptedRoom server;
    Ref<MountBattleArenaView> view;
};

TEST_F(MountBattleTest, TheFirstPictureOfAFightIsRight) {
    EXPECT_EQ(server.CountSent("mb_state_request"), 1);
    Say("west", "one", 4000);
    const auto* pit = MountBattleArenaView::Find("west");
    ASSERT_TRUE(pit->HasFight());
    // At speed 1 a mount walks one unit a second: after 4 s, 4 of the 5 units are behind it and y
    // is 1. The tolerance allows for the time that passes during the test.
    EXPECT_NEAR(pit->a->node.Position().y, 1, 0.05);
    EXPECT_EQ(pit->progress.nextEvent, 1u);
    EXPECT_FALSE(pit->b->node.Find("PopupStack")) << "an old blow has no number";

    // The Ref turns empty when its actor is destroyed, which tells a kept actor from a rebuilt
    // one. The same fight id keeps the actor and moves it to the new time; another id replaces it.
    const Ref<MountBattleActor> before = pit->a;
    Say("west", "one", 4500);
    EXPECT_EQ(pit->a.Get(), before.Get()) << "the same fight goes on";
    EXPECT_NEAR(pit->a->node.Position().y, 0.5, 0.05);
    Say("east", "other", 0);
    EXPECT_TRUE(pit->HasFight()) << "nobody said that it was over";
    // This fight begins in 3 s, so the new actor waits at the start of its path.
    Say("west", "two", -3000);
    EXPECT_FALSE(before);
    EXPECT_EQ(pit->a->node.Position(), Vec2(-9, 5));
}

TEST_F(MountBattleTest, OnlyTheTwoPitsHaveFighters) {
    Say("north", "one", 0);
    EXPECT_TRUE(view->node.Children().empty());
}

TEST_F(MountBattleTest, TheOwnMountIsKnownByItsEntry) {
    BuildItems(Loop::Root().AddChild("Scene"));
    Say("west", "one", 0);
    // The fight is on, but the player's mounts have not arrived yet, so none can be recognised.
    // Once one arrives with the entry "e" it is found in the west; the east has no fight to
    // search.
    EXPECT_FALSE(MountBattleArenaView::IsMyMountOnPit("west"));
    PlayerMount mine;
    mine.id = "wolf", mine.arenaEntryId = "e";
    NetworkEvents::OnLoadPlayerMount({mine});
    EXPECT_TRUE(MountBattleArenaView::IsMyMountOnPit("west"));
    EXPECT_FALSE(MountBattleArenaView::IsMyMountOnPit("east"));
}

TEST_F(MountBattleTest, AMountThatThisGameDoesNotKnowFightsUnseen) {
    MountBattleFighter stranger;
    stranger.type = "basilisk";
    MountBattleActor& actor = MountBattleActor::Create(view->node, "stranger", stranger, {1, 2}, "ann's Basilisk");
    actor.PlaySwing(1);
    app.TurnFor(0.5);
    EXPECT_TRUE(actor.GetOverhead()->ShowsName());
    actor.PlayDeath();
    EXPECT_TRUE(actor.IsDead());
}

TEST_F(MountBattleTest, TheWinnerIsCrownedAndTheLoserFalls) {
    // The fight is joined 200 ms before the deadly blow and 700 ms before its end, so both happen
    // within the two seconds of turning.
    Say("west", "one", 8800);
    const auto* pit = MountBattleArenaView::Find("west");
    app.TurnFor(2);
    EXPECT_TRUE(pit->progress.isFinished);
    EXPECT_TRUE(pit->b->IsDead());
    EXPECT_FALSE(pit->a->IsDead());
    EXPECT_EQ(pit->a->CurrentAnimation(), PlayerAnimation::Idle);
}

TEST_F(MountBattleTest, APitIsWatchedExactlyWhileItsPanelIsOpen) {
    const CameraFollow& follow = Loop::Root().AddChild("Camera").Add<CameraFollow>();
    Node& panels = Loop::Root().AddChild("Panels").Add<Canvas>().node;
    MountBattleBanner& banner = panels.AddChild("battle", false).Add<MountBattleBanner>();
    const std::function<void()> endings[] = {[&] { banner.OnBackKey(); }, [] { Player::OnDied("slime"); },
                                             [] { MapManager::OnMapChanged(); }};
    // One banner goes through all three endings in turn, so each must leave it fit to be opened
    // again. Going from west to east without closing must leave just the east view active.
    for (const auto& end : endings) {
        banner.Watch("west");
        banner.Watch("east");
        app.TurnFor(1);
        EXPECT_EQ(MountBattleCamera::ActiveView(), "east");
        EXPECT_FALSE(follow.IsWorking());
        EXPECT_NEAR(follow.node.Position().x, 9.6, 0.01);
        end();
        EXPECT_FALSE(banner.IsOpen());
        EXPECT_EQ(MountBattleCamera::ActiveView(), "");
        EXPECT_TRUE(follow.IsWorking());
    }
}

TEST_F(MountBattleTest, TheBannerTellsWhoFightsInTheWatchedPitNow) {
    auto& banner = Loop::Root().AddChild("Panels").Add<Canvas>().node.AddChild("b", false).Add<MountBattleBanner>();
    const auto saysNobody = [&] {
        // One turn lets the banner take up the latest state before its text is read. The dash
        // stands for an empty place, and the whole canvas can be searched because nothing else was
        // put on it.
        app.Turn();
        return Canvas::Describe().find("—") != std::string::npos;
    };
    Say("west", "one", 0);
    banner.Watch("west");
    EXPECT_FALSE(saysNobody());
    banner.Watch("east");
    EXPECT_TRUE(saysNobody());
    // The fight arrives while the pit is already being watched, so the banner must follow the
    // messages and not just the call to Watch.
    Say("east", "two", 0);
    EXPECT_FALSE(saysNobody());
}

TEST_F(MountBattleTest, AfterACutItAsksAgain) {
    // The fixture's view has asked once already, so a count of 2 means exactly one more request
    // after the reconnection.
    NetworkEvents::OnRoomReconnected();
    EXPECT_EQ(server.CountSent("mb_state_request"), 2);
    // An inactive view gives out no pits, so callers of Find must expect null.
    view->node.SetActive(false);
    EXPECT_FALSE(MountBattleArenaView::Find("west"));
}

}  // namespace
