// A session from the login form into the game and back, with a clock that the tests turn and a server that they play.

#include "session/NetworkManager.h"

#include <gtest/gtest.h>

#include "ScriptedRoom.h"
#include "engine/App.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "protocol/NetworkEvents.h"
#include "session/ApplicationLifecycleHandler.h"
#include "session/AuthSession.h"
#include "session/DataPreloader.h"
#include "session/GameManager.h"
#include "session/LostAnswers.h"
#include "session/MapSession.h"
#include "session/NetworkSender.h"
#include "session/Protection.h"
#include "ui/L10n.h"
#include "ui/LoadingPopup.h"
#include "ui/LoadingProgressUI.h"
#include "ui/SoundManager.h"

namespace {

// Plays a session from both ends: the app with its scenes, and a scripted room with its HTTP
// answers. A test enters a scene, turns the clock, plays messages or closes the room, then
// compares what was sent and heard. Entering the Game scene creates the NetworkManager, which
// takes over the room that the DataPreloader joined or joins one itself. Events are written in
// order into one text, which Heard returns and empties, so each check covers the time since the
// last. Much of the state is static, so the destructor puts it back.
struct SessionTest : testing::Test {
    SessionTest() {
        L10n::LoadLanguage("en");
        server.http.answers["/api/maps"] = {200, R"({"maps":[{"id":"meadow"},{"id":"cave"}],"currentMapId":"meadow"})"};
        Scenes::Define({"Login", {}, [](Node&) {}});
        Scenes::Define({"Game", {}, [](Node& root) { root.AddChild("Network").Add<NetworkManager>(); }});
        Log::SetListener([this](Log::Level, std::string_view line) { log += std::string(line) + "\n"; });
        Hear(NetworkEvents::OnNotifyReceived, [](auto& kind, auto& text) { return kind + ": " + text; });
        Hear(NetworkEvents::OnRoomReconnected, [] { return std::string("in the room"); });
        Hear(NetworkEvents::OnLoadComplete, [] { return std::string("loaded"); });
        Hear(DataPreloader::OnPreloadComplete, [] { return std::string("preloaded"); });
        Hear(DataPreloader::OnPreloadFailed, [](auto& why) { return "no preload: " + why; });
        // The figure is only kept: an empty text is left out of what is heard, or every ping would
        // show up there.
        Hear(KeepAlive::OnPing, [this](auto& ping) { return shownPing = int(ping.Ping), std::string(); });
        Scenes::Enter("Login");
        app.Turn();
        AuthSession::Begin("token");
    }
    ~SessionTest() override {
        // The events outlive the fixture, and the listeners point into it.
        for (auto& listener : listeners) listener->End();
        Log::SetListener(nullptr);
        // A test's function may refer to its local variables, which are gone by now.
        NetworkManager::IsMapReady = nullptr;
        AuthSession::End();
        KeepAlive::RttMs = -1;
    }

    template <class... Arguments, class Tell>
    void Hear(Event<Arguments...>& event, Tell tell) {
        listeners.push_back(event.Subscribe([this, tell](Arguments... arguments) {
            const std::string said = tell(arguments...);
            if (!said.empty()) heard += (heard.empty() ? "" : ", ") + said;
        }));
    }
    std::string Heard() { return std::exchange(heard, {}); }

    void EnterGame() {
        Scenes::Enter("Game");
        // Four turns bring the scene up and get the join, or the request for a replay, on its way.
        for (int i = 0; i < 4; ++i) app.Turn();
    }
    // Long enough in the game for the room to be worth coming back to.
    void Settle() {
        // Pings are answered every second, for six seconds of silence would break the room. What
        // was heard and sent is cleared afterwards, so a test counts from here.
        for (int i = 0; i < 9; ++i) {
            app.TurnFor(1);
            server.AnswerPing();
        }
        Heard();
        server.sent.clear();
    }
    void Login() {
        DataPreloader::Connect("token");
        app.Turn();
        server.Play("load_complete");
    }

    Task<> FetchTask() { co_await MapApiClient::FetchMaps(); }

    App app;
    ScriptedRoom server;
    std::string log, heard;
    int shownPing = 0;
    std::vector<std::shared_ptr<Listener>> listeners;
};

// ---- the way in

TEST_F(SessionTest, AFreshJoinIntroducesItselfAndWaitsForTheMap) {
    bool isMapReady = false;
    NetworkManager::IsMapReady = [&](const std::string& mapId) { return isMapReady && mapId == "meadow"; };
    EnterGame();
    EXPECT_EQ(server.http.requests.back().body, R"({"token":"token","tenantId":"dev","mapId":"meadow"})");
    // These three make up a fresh join. Later tests recognise it by "move", which a return to the
    // old seat does not send.
    ASSERT_EQ(server.sent.size(), 3u);
    EXPECT_EQ(server.Sent("client_caps"), Value::Map({{"mvb", 1}}));
    EXPECT_EQ(server.sent[1].type, "getPlayerClan");
    EXPECT_EQ(server.Sent("move").Size(), 6u);
    server.Play("load_complete");
    EXPECT_EQ(Heard(), "in the room, loaded");

    // Having loaded everything is not enough: the popup waits until IsMapReady agrees for this
    // map.
    EXPECT_TRUE(LoadingPopup::IsShown());
    app.TurnFor(1);
    EXPECT_TRUE(LoadingPopup::IsShown());
    isMapReady = true;
    app.Turn();
    EXPECT_FALSE(LoadingPopup::IsShown());
}

TEST_F(SessionTest, TheGameTakesOverTheRoomThatLoginJoined) {
    std::string steps;
    Hear(DataPreloader::OnPreloadStep, [&](auto& key, float progress) {
        return steps += key + " " + Value(progress).ToText() + "; ", std::string();
    });
    DataPreloader::Connect("token");
    app.Turn();
    server.Play("loading_progress", Value::Map({{"step", "character"}, {"progress", 0.25}}));
    // Progress is capped, so 1.7 is told as 1. The message after it names no step and is not told.
    server.Play("loading_progress", Value::Map({{"step", "weather"}, {"progress", 1.7}}));
    server.Play("loading_progress", Value::Map({{"progress", 0.5}}));
    server.Play("load_complete");
    EXPECT_EQ(steps,
              "loading.authenticating 0; loading.connected 0.1; loading.character_data 0.25; "
              "loading.weather 1; loading.complete 1; ");
    EXPECT_EQ(Heard(), "preloaded");

    steps.clear();
    EnterGame();
    // The room had told everything before the game scene existed, so the game asks for it again
    // instead of joining.
    EXPECT_EQ(server.CountSent("request_replay"), 1);
    server.Play("loading_progress", Value::Map({{"step", "character"}, {"progress", 0.25}}));
    server.Play("load_complete");
    // The preloader has let go of the room: the same messages now reach only the game.
    EXPECT_EQ(Heard(), "loaded");
    EXPECT_EQ(steps, "");
    EXPECT_EQ(server.entries, 1);

    // Without a map to wait for, the popup goes all the same.
    app.TurnFor(8.1);
    EXPECT_FALSE(LoadingPopup::IsShown());
}

TEST_F(SessionTest, ARoomThatDoesNotTellEverythingAgainIsJoinedAfresh) {
    Login();
    EnterGame();
    // Answered pings keep the silence watchdog out of it. The missing load_complete alone leads to
    // the second join, between six and twelve seconds after entering.
    const auto play = [this](int seconds) {
        for (; seconds > 0; --seconds) {
            app.TurnFor(1);
            if (server.IsConnected()) server.AnswerPing();
        }
    };
    play(6);
    EXPECT_EQ(server.entries, 1);
    play(6);
    EXPECT_EQ(server.entries, 2);
    play(30);
    EXPECT_EQ(server.entries, 2) << "who joins is told without asking";
    EXPECT_EQ(server.CountSent("request_replay"), 1);
}

TEST_F(SessionTest, ARoomThatClosedDuringLoginIsJoinedAfresh) {
    Login();
    // Login's room is gone before the game looks for it, so there is nothing to take over or to
    // replay.
    server.Close(1006);
    EnterGame();
    EXPECT_EQ(server.entries, 2);
    EXPECT_EQ(server.CountSent("request_replay"), 0);
    EXPECT_EQ(Heard(), "preloaded, in the room");
}

TEST_F(SessionTest, ARoomThatClosesDuringItsReplayIsJoinedAfreshBehindTheLoadingScreen) {
    bool isMapReady = false;
    NetworkManager::IsMapReady = [&](auto&) { return isMapReady; };
    for (const int turns : {2, 4}) {  // before the replay is asked for, and after
        // Counted from here, login's join is the first and the game's fresh one the second.
        server.entries = 0;
        isMapReady = false;
        LoadingProgressUI::Show();
        Login();
        Scenes::Enter("Game");
        for (int i = 0; i < turns; ++i) app.Turn();
        ASSERT_TRUE(NetworkManager::Instance);
        Heard();
        server.Close(1006);
        isMapReady = true;
        // The map is ready at once, yet the screen has to stay until the new join is through:
        // still there after 4.5 seconds, gone after 6.5.
        app.TurnFor(4.5);
        EXPECT_TRUE(LoadingProgressUI::IsShown()) << turns;
        app.TurnFor(2);
        EXPECT_EQ(Heard(), "in the room") << turns;
        EXPECT_FALSE(LoadingProgressUI::IsShown()) << turns;
        app.TurnFor(10);
        EXPECT_EQ(server.entries, 2) << "one join is enough";
        Scenes::Enter("Login");
        app.Turn();
    }
}

TEST_F(SessionTest, APreloadThatFailsSaysWhyAndLeavesNoRoomBehind) {
    server.http.answers["/api/maps"].status = 500;
    // No turn is needed here: the list fails while Connect is still running.
    DataPreloader::Connect("token");
    EXPECT_EQ(Heard(), "no preload: Failed to load map list");

    server.http.answers["/api/maps"].status = 200;
    server.refusal = "Full";
    DataPreloader::Connect("token");
    app.Turn();
    EXPECT_EQ(Heard(), "no preload: Full");

    server.refusal.clear();
    DataPreloader::Connect("token");
    app.Turn();
    // A room closed during the preload gives the key of the notice, not its text.
    server.Close(4503);
    EXPECT_EQ(Heard(), "no preload: server.maintenance.kick");

    // The server lets the player in and then says nothing.
    DataPreloader::Connect("token");
    // Thirty seconds are the limit: nothing at 29, given up by 30.1, and the room that was joined
    // is left.
    app.TurnFor(29);
    EXPECT_EQ(Heard(), "");
    app.TurnFor(1.1);
    EXPECT_EQ(Heard(), "no preload: The server does not answer");
    EXPECT_TRUE(server.isLeft);

    // An answer that comes after that opens no room any more.
    server.http.Hold();
    // Here the limit passes with the request still held, so its answer comes back to a preload
    // that has already ended.
    DataPreloader::Connect("token");
    app.TurnFor(30.1);
    EXPECT_EQ(Heard(), "no preload: The server does not answer");
    const int entries = server.entries;
    server.http.Release();
    app.TurnFor(0.1);
    EXPECT_EQ(server.entries, entries);
}

TEST_F(SessionTest, ABreakBehindTheLoadingScreenLosesNothing) {
    DataPreloader::Connect("token");
    app.TurnFor(6);  // long enough for the room to be worth coming back to
    server.Close(1006);
    // Half a second is enough to return to the seat. Messages may be missing since the break, so
    // everything is asked for again and the preload can still complete.
    app.TurnFor(0.5);
    EXPECT_EQ(server.CountSent("request_replay"), 1);
    server.Play("load_complete");
    EXPECT_EQ(Heard(), "preloaded");
}

// ---- losing the connection

TEST_F(SessionTest, ASilentRoomIsBrokenAfterSixSecondsAndComesBackToItsSeat) {
    EnterGame();
    Settle();
    // No ping is answered from here on. At 5.5 seconds the silence shows only in the figure; by
    // 6.5 the room has been given up and returned to.
    app.TurnFor(5.5);
    EXPECT_GT(shownPing, 800);
    EXPECT_TRUE(server.IsConnected());
    EXPECT_FALSE(LoadingPopup::IsShown()) << "nobody knows yet that the connection is broken";
    EXPECT_EQ(Heard(), "");

    app.TurnFor(1);
    EXPECT_EQ(Heard(), "in the room");
    // Settle emptied the list, so these counts cover the return alone.
    EXPECT_EQ(server.CountSent("client_caps"), 1);
    EXPECT_EQ(server.CountSent("request_replay"), 1);
    EXPECT_EQ(server.CountSent("getPlayerClan"), 1) << "he may have been thrown out meanwhile";
    EXPECT_EQ(server.CountSent("move"), 0) << "no fresh join";
    // The two are the map list and the seat of the first join.
    EXPECT_EQ(server.http.requests.size(), 2u) << "nobody asked for another seat";
}

TEST_F(SessionTest, ABrokenConnectionIsCoveredAfterThreeSecondsAndItsSeatGivenUpAfterTwentyFive) {
    EnterGame();
    server.Play("clan_info", Value::Map({{"hasClan", false}}));
    Settle();
    server.isSilent = true;
    server.Close(1006);
    // The steps add up to 3.3 seconds when the popup covers the break, 24.8 when the old seat is
    // still being tried, and 25.8 when a new one has been asked for.
    app.TurnFor(2.8);
    EXPECT_FALSE(LoadingPopup::IsShown());
    app.TurnFor(0.5);
    EXPECT_TRUE(LoadingPopup::IsShown());

    app.TurnFor(21.5);
    EXPECT_EQ(server.http.requests.size(), 2u);
    app.TurnFor(0.5);
    EXPECT_EQ(shownPing, KeepAlive::DISCONNECTED_PING_MS);
    server.isSilent = false;
    app.TurnFor(0.5);
    EXPECT_EQ(server.http.requests.size(), 3u);
    EXPECT_EQ(server.CountSent("move"), 1) << "a fresh join";
    EXPECT_EQ(server.CountSent("getPlayerClan"), 1) << "it may have changed meanwhile";
    EXPECT_EQ(Heard(), "in the room");
}

TEST_F(SessionTest, ALostSeatIsJoinedAfreshAndAfterFiveFailuresTheSessionEnds) {
    EnterGame();
    Settle();
    // After this code the old seat is not tried: a new join follows between 0.4 and 0.6 seconds
    // later.
    server.Close(4003);
    app.TurnFor(0.4);
    EXPECT_FALSE(server.IsConnected());
    app.TurnFor(0.2);
    EXPECT_EQ(Heard(), "in the room");

    GameManager::SetPlayerData({});
    server.refusal = "busy";
    server.Close(4001);
    // Each refused join takes up about five seconds, so the session still stands when a round
    // begins and ends only after the fifth, by 25.6 seconds.
    for (int attempt = 1; attempt <= 5; ++attempt) {
        EXPECT_EQ(Heard(), "") << attempt;
        EXPECT_EQ(Scenes::Current(), "Game");
        app.TurnFor(5.1);
    }
    app.TurnFor(0.1);
    EXPECT_EQ(Heard(), "global: " + L10n::Get("network.connection.lost"));
    EXPECT_EQ(Scenes::Current(), "Login");
    EXPECT_FALSE(NetworkManager::Instance);
    EXPECT_FALSE(NetworkSender::IsConnected());
    EXPECT_EQ(GameManager::PlayerData(), nullptr);
    EXPECT_FALSE(LoadingPopup::IsShown());
}

TEST_F(SessionTest, AJoinThatTakesTooLongIsForgotten) {
    EnterGame();
    Settle();
    // The held request keeps the join unfinished past its limit of some twenty seconds. The seat
    // that arrives afterwards is ignored, and the next attempt gets one of its own.
    server.http.Hold();
    server.Close(4001);
    app.TurnFor(5.1 + 20.5);  // the join begins, and is given up
    server.http.Release();
    app.TurnFor(0.1);
    EXPECT_EQ(Heard(), "");
    EXPECT_EQ(server.entries, 1) << "nobody takes the late seat";
    app.TurnFor(5);
    EXPECT_EQ(Heard(), "in the room");
}

TEST_F(SessionTest, TwoReasonsToJoinMakeOneJoin) {
    EnterGame();
    Settle();
    // With the answer held back, the first join is still running when the app's return gives the
    // second reason.
    server.http.Hold();
    server.Close(4003);
    app.TurnFor(1);
    NetworkEvents::OnAppResumed(1);
    app.TurnFor(1);
    server.http.Release();
    app.TurnFor(0.1);
    EXPECT_EQ(Heard(), "in the room");
    EXPECT_EQ(server.entries, 2);
}

TEST_F(SessionTest, SettingsSavedIntoASilentConnectionAreSentAgainUntilTheyAreAnswered) {
    EnterGame();
    Settle();
    const Value kept = Value::Map({{"playerSetting", Value::Map({{"soundVolume", 1}})}});
    SoundManager::SetSoundVolume(0.25f);
    NetworkSender::SendSavePlayerSetting("en", 0.25f, 1);
    // Drops the first sending, so that only the repetition can be found below.
    server.sent.clear();
    app.TurnFor(6.5);  // the room is broken, and comes back
    EXPECT_EQ(server.Sent("save_player_setting")["settings"]["soundVolume"], Value(0.25f));
    server.Play("info", kept);
    EXPECT_EQ(SoundManager::GetSoundVolume(), 0.25f) << "the player's choice is the newer one";

    // Even a refusal is an answer: the setting is no longer pending, so the next return does not
    // send it and the server's volume of 1 is taken over.
    server.Play("save_player_setting_result", Value::Map({{"success", false}}));
    server.sent.clear();
    server.Close(1006);
    app.TurnFor(0.5);
    EXPECT_EQ(server.CountSent("request_replay"), 1);
    EXPECT_EQ(server.CountSent("save_player_setting"), 0);
    server.Play("info", kept);
    EXPECT_EQ(SoundManager::GetSoundVolume(), 1);
}

TEST_F(SessionTest, WhatIsNeverAnsweredOrTooLateIsToldAnew) {
    // Pings are answered throughout, so a replay counted here comes from the missing answers and
    // not from a broken room. The count starts anew with each call.
    const auto isAskedAfter = [this](int seconds) {
        server.sent.clear();
        for (; seconds > 0; --seconds) {
            app.TurnFor(1);
            server.AnswerPing();
        }
        return server.CountSent("request_replay");
    };
    Hear(LostAnswers::OnGivenUp, [] { return std::string("given up"); });
    EnterGame();
    Settle();
    // Two requests are open and quest_state settles only one. The trade stays unanswered, and
    // after 11 to 13 seconds it is given up and everything is asked for again.
    NetworkSender::SendQuestClaim();
    NetworkSender::SendNpcTrade("rope");
    server.Play("quest_state", Value::Map());
    EXPECT_EQ(isAskedAfter(11), 0);
    EXPECT_EQ(isAskedAfter(2), 1);
    EXPECT_EQ(Heard(), "given up");

    // The trade was given up, so these three results arrive with nobody waiting for them. Together
    // they cost one replay, and not within the next nine seconds.
    for (int i = 0; i < 3; ++i) server.Play("npc_trade_result", Value::Map());
    EXPECT_EQ(isAskedAfter(9), 0) << "not all the time";
    EXPECT_EQ(isAskedAfter(20), 1) << "nobody knows what these answered";

    NetworkSender::SendNpcTrade("rope");
    server.Play("npc_trade_result", Value::Map());
    // The first trade is settled; the second goes down with the connection. It is given up twice,
    // before and after load_complete. The replay that the return itself asks for is not in the
    // count below, which starts later.
    NetworkSender::SendNpcTrade("rope");
    server.Close(1006);
    app.TurnFor(3);
    server.Play("load_complete");
    EXPECT_EQ(isAskedAfter(15), 1) << "it may have been done after the return";
    EXPECT_EQ(Heard(), "in the room, given up, loaded, given up");

    // This answer does arrive, but only after the return, and a replay still follows within 11
    // seconds.
    NetworkSender::SendCraftingItem("rune", "helmet");
    server.Close(1006);
    app.TurnFor(3);
    server.Play("load_complete");
    server.Play("crafting_result", Value::Map());
    EXPECT_EQ(isAskedAfter(11), 1) << "done after the return: nobody knows any more what it has used up";
}

TEST_F(SessionTest, APriceThatIsNotToldIsAskedFor) {
    EnterGame();
    Settle();
    // The last argument decides the case: below 3 seconds the telling message is played in time,
    // otherwise it stays away. One answered ping keeps each stretch of silence below six seconds:
    // at most 3.5, then 2.
    const auto isAsked = [this](void (*expect)(), const char* toldBy, double after) {
        server.sent.clear();
        expect();
        app.TurnFor(after);
        server.AnswerPing();
        if (after < 3) server.Play(toldBy, Value::Map());
        app.TurnFor(2);
        return server.CountSent("request_replay") > 0;
    };
    EXPECT_FALSE(isAsked(LostAnswers::ExpectInfo, "info", 1));
    EXPECT_FALSE(isAsked(LostAnswers::ExpectItems, "load_player_items", 1));
    EXPECT_TRUE(isAsked(LostAnswers::ExpectInfo, "info", 3.5));
    app.TurnFor(LostAnswers::PatienceSeconds);  // not all the time
    EXPECT_TRUE(isAsked(LostAnswers::ExpectItems, "load_player_items", 3.5));
}

TEST_F(SessionTest, AListThatMayNotKnowWhatIsWornIsAskedForAnew) {
    EnterGame();
    Settle();
    server.sent.clear();
    // The count is not reset between calls, so the last check finds the earlier replay and no
    // further one.
    const auto countAskedAfter = [this](double seconds) {
        for (; seconds > 0; seconds -= 0.5) {
            app.TurnFor(0.5);
            server.AnswerPing();
        }
        return server.CountSent("request_replay");
    };
    // A list that comes 3.5 seconds after the change is taken to include it, so nothing is asked.
    NetworkSender::SendEquipItem("helmet", "");
    EXPECT_EQ(countAskedAfter(3.5), 0);
    server.Play("load_player_items");
    EXPECT_EQ(countAskedAfter(3.5), 0) << "it knows";

    // This list comes straight after the change and may have been written before it. The mount
    // then starts the wait over: nothing at 4 seconds after the first change, which is 2 after the
    // second, but a replay by 3.5 after the second.
    NetworkSender::SendEquipItem("other", "helmet");
    server.Play("load_player_items");
    EXPECT_EQ(countAskedAfter(2), 0);
    NetworkSender::SendUnSelectMount("horse");
    EXPECT_EQ(countAskedAfter(2), 0) << "the answer might come too early for that one";
    EXPECT_EQ(countAskedAfter(1.5), 1);
    server.Play("load_player_items");
    EXPECT_EQ(countAskedAfter(LostAnswers::PatienceSeconds), 1);
}

TEST_F(SessionTest, AServerThatTellsAResultWithEverythingElseIsNotAskedForEver) {
    EnterGame();
    Settle();
    // Nobody asked for this result, so it leads to a replay. The server below answers each replay
    // with the same result, which could go on without end; ninety seconds may see only two.
    server.Play("eat_soup_result", Value::Map());
    server.sent.clear();
    for (int seconds = 0, answered = 0; seconds < 90; ++seconds) {
        app.TurnFor(1);
        server.AnswerPing();
        for (; answered < server.CountSent("request_replay"); ++answered) {
            server.Play("eat_soup_result", Value::Map());
            server.Play("load_complete");
        }
    }
    EXPECT_EQ(server.CountSent("request_replay"), 2);
}

TEST_F(SessionTest, AnErrorCostsTheWatchdogOneRoundOnly) {
    EnterGame();
    Settle();
    int failures = 0;
    // Throws whenever the figure is told. A watchdog that stopped at the first error would not
    // notice the silence, but seven seconds without an answer have to bring the room back all the
    // same.
    listeners.push_back(KeepAlive::OnPing.Subscribe([&](auto&) {
        ++failures;
        throw std::runtime_error("a panel failed");
    }));
    app.TurnFor(7);
    EXPECT_GT(failures, 5);
    EXPECT_EQ(server.CountSent("request_replay"), 1) << "it still brought the room back";
}

// ---- the player goes away

TEST_F(SessionTest, TimeAwayIsToldAndTooMuchOfItEndsTheSession) {
    Loop::Root().AddChild("System").Add<ApplicationLifecycleHandler>();
    ApplicationLifecycleHandler::ReportsPauseToServer = true;
    EnterGame();
    Settle();

    // Losing the focus and pausing twice make one absence, told once each way, and ten seconds are
    // not too long.
    Device::OnFocus(false);
    app.Turn(1);
    Device::OnPause();
    Device::OnPause();
    app.Turn(10);
    Device::OnResume();
    Device::OnFocus(true);
    EXPECT_EQ(server.CountSent("player_pause"), 1);
    EXPECT_EQ(server.CountSent("player_resume"), 1);

    // The connection broke meanwhile, which shows only later: the server hears of the return when the room is back.
    Device::OnPause();
    app.Turn(10);
    Device::OnResume();
    server.Close(1006);
    // Drops what was sent before the break, so the resume counted below was sent after the return.
    server.sent.clear();
    app.TurnFor(0.5);
    EXPECT_EQ(server.CountSent("player_resume"), 1);

    // Not reported, as on a desktop: nothing happens however long it takes.
    ApplicationLifecycleHandler::ReportsPauseToServer = false;
    Device::OnPause();
    app.Turn(100);
    Device::OnResume();
    EXPECT_EQ(server.CountSent("player_resume"), 2);
    Heard();

    ApplicationLifecycleHandler::ReportsPauseToServer = true;
    // Now the absence is reported, and 25 seconds are too long where 10 were not.
    Device::OnPause();
    app.Turn(25);
    Device::OnResume();
    ApplicationLifecycleHandler::ReportsPauseToServer = false;
    app.TurnFor(0.1);
    EXPECT_EQ(Heard(), "global: " + L10n::Get("network.pause.kicked"));
    EXPECT_EQ(Scenes::Current(), "Login");
}

// ---- the server ends it

TEST_F(SessionTest, EachKickHasItsNoticeAndLeadsToTheLoginForm) {
    // A blank kickMessage counts as none, so the notice is built from the reason alone.
    const Value reasons = Value::Map({{"reason", "update"}, {"kickMessage", " "}});
    const struct {
        std::function<void()> kick;
        std::string notice;
    } cases[] = {
        {[&] { server.Close(4503); }, "global: " + L10n::Get("server.maintenance.kick")},
        {[&] { server.Close(4410); }, "global: " + L10n::Get("network.pause.kicked")},
        {[&] { server.Close(4011); }, ""},
        {[&] { server.Play("anotherDeviceLogin", Value::Map()); }, ""},
        {[&] { server.Play("pause_kick"); }, "global: " + L10n::Get("network.pause.kicked")},
        {[&] { server.Play("server_maintenance_kick"); }, "global: " + L10n::Get("server.maintenance.kick")},
        {[&] { server.Play("server_maintenance_kick", reasons); },
         "global: " + L10n::Format("server.maintenance.kick_reason", "update")},
    };
    // Every case is played twice: i / 2 picks it, and an odd i logs in first. Rounds 4 and 5 both
    // play the third case, once in a freshly joined room and once in one taken over from login.
    for (size_t i = 0; i < 2 * std::size(cases); ++i) {
        const auto& [kick, notice] = cases[i / 2];
        if (i % 2 == 1) Login();  // then the room is still telling everything again
        EnterGame();
        ASSERT_TRUE(NetworkManager::Instance);
        GameManager::SetPlayerData({});
        Heard();
        kick();
        for (int i = 0; i < 4; ++i) app.Turn();
        EXPECT_EQ(Heard(), notice);
        EXPECT_EQ(Scenes::Current(), "Login");
        EXPECT_FALSE(server.IsConnected());
        EXPECT_FALSE(LoadingPopup::IsShown());
        EXPECT_EQ(GameManager::PlayerData(), nullptr) << "the next account must not see this one's";
        // Long enough for a return or a new join to have shown itself.
        app.TurnFor(7);
        EXPECT_FALSE(server.IsConnected()) << "nothing comes back by itself";
    }
}

TEST_F(SessionTest, NoticesAreFilledInSafely) {
    EnterGame();
    Heard();
    // A started minute counts as a whole one but a started second does not: 90 gives 2 minutes,
    // 60.5 gives 1, and no countdown at all gives 5. A placeholder without an argument, such as
    // {7}, and a lone brace stay as they are, and args that are not a list are ignored.
    const struct {
        const char* type;
        const char* json;
        std::string notice;
    } cases[] = {
        {"server_maintenance_warning", R"({"countdownSeconds": 90, "reason": "r", "kickMessage": "k"})",
         "global: " + L10n::Format("server.maintenance.warning", 2, "r", "k")},
        {"server_maintenance_warning", R"({"countdownSeconds": 60.5})",
         "global: " + L10n::Format("server.maintenance.warning", 1, "", "")},
        {"server_maintenance_warning", "{}", "global: " + L10n::Format("server.maintenance.warning", 5, "", "")},
        {"notify", R"({"type": "user", "key": "{0} and {1}", "args": ["one", 2]})", "user: one and 2"},
        {"notify", R"({"type": "user", "key": "{7} {", "args": ["one"]})", "user: {7} {"},
        {"notify", R"({"type": "clan", "key": "as it is", "args": "no list"})", "clan: as it is"},
        {"test_command_result", R"({"command": "gold", "message": "given", "ok": true})", "user: [gold] given"},
    };
    for (const auto& [type, json, notice] : cases) {
        server.Play(type, Json::Read(json));
        EXPECT_EQ(Heard(), notice);
    }
}

// ---- another map

TEST_F(SessionTest, AnotherMapIsAnotherRoom) {
    EnterGame();
    Settle();
    const auto game = NetworkManager::Instance;
    game->RequestSwitchMap("");
    game->RequestSwitchMap("meadow");
    EXPECT_EQ(server.CountSent("switchMapRequest"), 0);
    game->RequestSwitchMap("cave");
    EXPECT_EQ(server.Sent("switchMapRequest"), Value::Map({{"mapId", "cave"}}));

    // A refusal with a reason shows it; one without shows the general text.
    server.Play("switch_map_result", Value::Map({{"success", false}, {"reason", "too far"}}));
    server.Play("switch_map_result", Value::Map({{"success", false}}));
    EXPECT_EQ(Heard(), "user: too far, user: " + L10n::Get("map.switch.error"));

    server.Play("safezone_state", Value::Map({{"username", "ann"}, {"inside", true}}));
    EXPECT_TRUE(Protection::IsUserInSafeZone("ann"));
    server.Play("switch_map_result", Value::Map({{"success", true}, {"mapId", "cave"}}));
    EXPECT_TRUE(LoadingPopup::IsShown());
    // Within 0.4 seconds the new map's room is joined, and what was known of places on the old map
    // is forgotten.
    app.TurnFor(0.4);
    EXPECT_FALSE(Protection::IsUserInSafeZone("ann")) << "it lies on the other map";
    EXPECT_EQ(Heard(), "in the room");
    EXPECT_EQ(server.http.requests.back().body, R"({"token":"token","tenantId":"dev","mapId":"cave"})");

    // The connection breaks just then: leaving has nobody to tell, and the way goes on.
    Settle();
    server.Play("switch_map_result", Value::Map({{"success", true}, {"mapId", "meadow"}}));
    server.Close(1006);
    app.TurnFor(1);
    EXPECT_EQ(Heard(), "in the room");
    EXPECT_EQ(MapSession::CurrentMapId(), "meadow");
}

// Who came back to the old map's seat would be refused both maps: the one he stands on, and the one he should be on.
TEST_F(SessionTest, ALostAnswerAboutAnotherMapIsFoundOutByAFreshJoin) {
    EnterGame();
    Settle();
    // No answer to this request is played. After the break the map list is fetched again, which
    // now names cave, and that map is joined.
    NetworkManager::Instance->RequestSwitchMap("cave");
    server.http.answers["/api/maps"].body = R"({"maps":[{"id":"meadow"},{"id":"cave"}],"currentMapId":"cave"})";
    server.Close(1006);
    app.TurnFor(3);
    EXPECT_EQ(Heard(), "in the room");
    EXPECT_EQ(server.http.requests.back().body, R"({"token":"token","tenantId":"dev","mapId":"cave"})");
    EXPECT_TRUE(server.IsConnected());
}

TEST_F(SessionTest, OnlyACompleteListOfMapsIsTakenOver) {
    // Gives the number of maps and the current one, so a list that is turned down shows up as the
    // unchanged "1 elsewhere".
    const auto fetch = [this](const std::string& body) {
        server.http.answers["/api/maps"].body = body;
        Loop::RunForApp(FetchTask());
        return std::to_string(MapSession::Maps().size()) + " " + MapSession::CurrentMapId();
    };
    // The current map need not be in the list, but it must be named: the second body brings two
    // maps with an empty currentMapId and is dropped whole.
    EXPECT_EQ(fetch(R"({"maps":[{"id":"Cave","width":40}],"currentMapId":"elsewhere"})"), "1 elsewhere");
    EXPECT_EQ(fetch(R"({"maps":[{"id":"a"},{"id":"b"}],"currentMapId":""})"), "1 elsewhere");
    EXPECT_EQ(fetch("<html>"), "1 elsewhere");
    // Ids are compared without regard to case, so cAVE finds Cave.
    ASSERT_NE(MapSession::GetMap("cAVE"), nullptr);
    EXPECT_EQ(MapSession::GetMap("cAVE")->width, 40);
    EXPECT_EQ(MapSession::GetMap(""), nullptr);
}

}  // namespace
