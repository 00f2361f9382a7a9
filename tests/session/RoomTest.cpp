/*
 * Takes a Room from joining through broken connections to leaving, against a real server process
 * and against a scripted one that lives in the test. The fixture holds the clock, and each Turn
 * moves it and runs one frame of the loop, so minutes can pass without waiting. Join starts a task
 * that stores the room and registers handlers through Listen; these add each drop, return and
 * leaving to one text, which tests compare whole, order and codes included. With the real server,
 * real sleeps go between the turns, since its process keeps its own time.
 */
#include "session/Room.h"

#include <gtest/gtest.h>

#include <thread>

#include "ScriptedRoom.h"
#include "ServerProcess.h"
#include "engine/Log.h"
#include "engine/Loop.h"

namespace {
// The main loop with a clock that tests turn.
class RoomTest : public testing::Test {
protected:
    RoomTest() {
        Clock::HoldForTest();
        Log::SetListener([this](Log::Level, std::string_view line) { log += std::string(line) + "\n"; });
    }
    // The listener writes to a member, so it must be gone before the members are.
    ~RoomTest() override { Log::SetListener(nullptr); }

    // The clock moves before the frame begins, so what falls due runs in this same turn. Turn(0)
    // lets no time pass but still delivers what has come in.
    void Turn(double seconds) {
        Clock::Turn(seconds);
        loop.BeginFrame();
        loop.DeliverInbox();
        loop.RunFrame();
        loop.FreeMemory();
    }

    // What the session does: join, and register handlers right away.
    Task<> JoinTask(std::string address, std::string token) {
        // The handlers are registered without another wait after the join, so no frame can deliver
        // "welcome" before somebody listens.
        try {
            room = co_await RoomClient(address).JoinOrCreate("my_room", Value::Map({{"token", token}}));
            Listen();
        } catch (const JoinError& error) {
            // After a refused join the room keeps the value it had, which is null for a first
            // join.
            refusal = error.what();
        }
    }
    void Listen() {
        room->On("welcome", [this](const Value& message) { seats.push_back(message["sessionId"].ToText()); });
        room->On<std::string>("described", [this](const std::string& text) { described = text; });
        hooks.push_back(
            room->OnDropped.Subscribe([this](int code) { events += "dropped " + std::to_string(code) + ", "; }));
        // Asks the room inside the event: whoever hears of the return must already find it open.
        hooks.push_back(room->OnReestablished.Subscribe([this] { events += room->IsOpen() ? "back, " : "closed, "; }));
        hooks.push_back(room->OnLeft.Subscribe([this](int code) { events += "left " + std::to_string(code); }));
    }
    void Join(const std::string& address, const std::string& token = "good") {
        // Kept in a member so that the task lives on while it waits for the server.
        join = std::make_shared<TaskRun>(JoinTask(address, token));
        join->Start();
    }

    Loop loop;
    std::string log;
    std::shared_ptr<TaskRun> join;
    std::shared_ptr<Room> room;
    std::vector<std::shared_ptr<Listener>> hooks;
    std::string refusal, described, events;
    std::vector<std::string> seats;
};

// ---- against the real server

class RealRoomTest : public RoomTest {
protected:
    // Lets the network work while little game time passes.
    bool Until(const std::function<bool()>& condition) {
        // Up to 3000 tries of 2 ms, so about 6 real seconds and 30 of the held clock.
        for (int tries = 0; tries < 3000 && !condition(); ++tries) {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            Turn(0.01);
        }
        return condition();
    }
    void JoinReal() {
        // Without this, a second join in the same test would take the earlier welcome for its own.
        seats.clear();
        Join(server->Address());
        ASSERT_TRUE(Until([this] { return !seats.empty(); })) << refusal << log;
        Turn(6);  // a room that breaks right after the join is not worth returning to
    }
    // Sends, then waits for the server to tell what it received. The old text is cleared first, so
    // a late result can't be taken for a new one; when no answer comes, the result is empty.
    std::string Described(const std::function<void()>& send) {
        described.clear();
        send();
        Until([this] { return !described.empty(); });
        return described;
    }

    // Held by pointer so that a test can end the server in the middle and start another.
    std::unique_ptr<ServerProcess> server =
        std::make_unique<ServerProcess>(std::vector<std::string>{"tests/session/room-server.mjs"});
};

TEST_F(RealRoomTest, TheServerReadsWhatWasMeant) {
    JoinReal();
    // A message without a payload and one with a null payload must stay different for the server.
    EXPECT_EQ(Described([&] { room->Send("describe"); }), "undefined");
    EXPECT_EQ(Described([&] { room->Send("describe", nullptr); }), "null");
    EXPECT_EQ(Described([&] {
                  // The digits after 0.1 show that it travelled as a 32-bit float. The 64-bit time
                  // arrives as a bigint, while 70000 is a plain number.
                  room->Send("describe", Value::Map({{"x", 0.1f},
                                                     {"count", 70000},
                                                     {"time", int64_t(1766620800000)},
                                                     {"isOn", true},
                                                     {"name", "Quỳnh"},
                                                     {"tiles", Value::List({"a", "b"})}}));
              }),
              "x:number:0.10000000149011612 count:number:70000 time:bigint:1766620800000 isOn:boolean:true "
              "name:string:Quỳnh tiles:object:a,b");
}

TEST_F(RealRoomTest, ABrokenConnectionFindsItsSeatAgain) {
    JoinReal();
    room->Send("cut");
    // 1006 is the WebSocket code for a connection that ended without a closing message.
    ASSERT_TRUE(Until([this] { return events == "dropped 1006, back, "; })) << events << log;
    EXPECT_EQ(Described([&] { room->Send("describe", 1); }), "1");

    // A second time, with the new token; and the server saw one player all along.
    room->Drop();
    // Drop takes effect at once, before any turn of the loop.
    EXPECT_FALSE(room->IsOpen());
    EXPECT_TRUE(room->IsReconnecting());
    ASSERT_TRUE(Until([this] { return events == "dropped 1006, back, dropped 1006, back, "; })) << events << log;
    EXPECT_EQ(Described([&] { room->Send("describe", 2); }), "2");
    // One welcome for the whole test: both returns led to the old seat and not to a new one.
    EXPECT_EQ(seats, std::vector{room->SessionId()});
    EXPECT_EQ(log.find("reconnectionToken"), log.npos);
}

TEST_F(RealRoomTest, CloseCodesArriveAsTheServerChoseThem) {
    for (const int code : {4003, 4011, 4410, 4503}) {
        events.clear();
        JoinReal();
        room->Send("close", code);
        EXPECT_TRUE(Until([this] { return !events.empty(); }));
        // No "dropped" comes before it: after these codes the room does not try to return.
        EXPECT_EQ(events, "left " + std::to_string(code));
        EXPECT_FALSE(room->Send("describe"));
    }
}

TEST_F(RealRoomTest, LeavingIsAnsweredAndHarmlessWhenRepeated) {
    JoinReal();
    const Completion<int> left = room->Leave();
    // Neither a second Leave nor a Drop may add an event, so "left 4000" stands alone below.
    room->Leave();
    room->Drop();
    EXPECT_TRUE(Until([&] { return left.IsSet(); }));
    // After the end there is nothing to wait for, so the result is there at once.
    EXPECT_TRUE(room->Leave().IsSet());
    EXPECT_EQ(events, "left 4000");

    events.clear();
    JoinReal();
    room->Leave(false);
    EXPECT_TRUE(Until([this] { return !events.empty(); }));
    EXPECT_EQ(events, "left 1000");
}

TEST_F(RealRoomTest, ASilentServerIsGivenUpAndFoundAgain) {
    JoinReal();
    int answers = 0;
    room->Ping([&] { ++answers; });
    EXPECT_TRUE(Until([&] { return answers == 1; }));

    server->Freeze();
    // This ping is still open when the connection drops. Its answer must not be counted after the
    // return, so the number stays at 1.
    room->Ping([&] { ++answers; });
    room->Drop();
    // Long enough for the first try to return, which comes after about 0.2 seconds, so it meets a
    // server that is still frozen.
    Turn(0.3);
    std::this_thread::sleep_for(std::chrono::milliseconds(200));
    server->Thaw();
    ASSERT_TRUE(Until([this] { return room->IsOpen(); })) << events << log;
    EXPECT_EQ(answers, 1);

    // Leaving a silent server ends too.
    server->Freeze();
    const auto left = room->Leave();
    EXPECT_TRUE(Until([&] { return left.IsSet(); }));
    // The frozen server can't answer the goodbye, so the leaving ends with 1006 and not with 4000.
    EXPECT_EQ(events, "dropped 1006, back, left 1006");
}

TEST_F(RealRoomTest, SignsOfLifeAreGivenWhileTheGameIsBusy) {
    JoinReal();
    // The loop is not turned during this sleep, so the signs of life can't depend on its frames.
    std::this_thread::sleep_for(std::chrono::milliseconds(800));  // the server ends silent connections after 300
    EXPECT_EQ(Described([&] { room->Send("describe", 3); }), "3");
    EXPECT_EQ(events, "");
}

TEST_F(RealRoomTest, ARestartedServerKnowsNoSeat) {
    JoinReal();
    // Takes what follows the last colon, so an address ending in ":8123" gives "8123". The new
    // server has to listen where the room will look for the old one.
    const std::string port = server->Address().substr(server->Address().rfind(':') + 1);
    server.reset();
    ASSERT_TRUE(Until([this] { return room->IsReconnecting(); }));
    server = std::make_unique<ServerProcess>(std::vector<std::string>{"tests/session/room-server.mjs", port});
    ASSERT_TRUE(Until([this] { return !room->IsReconnecting(); }));
    // The new process never gave out this seat, so the way back ends here.
    EXPECT_EQ(events, "dropped 1006, left 4003");
}

TEST_F(RealRoomTest, WhoIsNotLetInHearsWhy) {
    Join(server->Address(), "bad");
    ASSERT_TRUE(Until([this] { return !refusal.empty(); }));
    EXPECT_EQ(refusal, "Phiên đăng nhập đã hết hạn");

    refusal.clear();
    // Copied while the server still exists, to have an address at which nobody answers.
    const std::string nowhere = server->Address();
    server.reset();
    Join(nowhere);
    ASSERT_TRUE(Until([this] { return !refusal.empty(); }));
    EXPECT_EQ(refusal, "The server does not answer");
    EXPECT_EQ(room, nullptr);
}

// ---- what no server needs to be asked for

TEST_F(RoomTest, APageFromSomethingOnTheWayIsNoRoom) {
    ScriptedRoom server;
    // The status alone says success, so the join has to look at the body as well.
    server.http.answers["/matchmake/joinOrCreate/my_room"] = {200, "<html>Welcome to our hotel</html>"};
    Join("wss://game.example/");
    EXPECT_EQ(refusal, "The server does not answer");
    // The address was given as wss with a slash at its end; the request goes to https, with a
    // single slash before the path.
    EXPECT_EQ(server.http.requests.back().url, "https://game.example/matchmake/joinOrCreate/my_room");
}

TEST_F(RoomTest, HandlersTakeValuesTextsAndRecords) {
    struct Position {
        // The message below has no y, so the 7 must survive the reading.
        float x = 0, y = 7;
        void Read(const Fields& in) { in("x", x)("y", y); }
    };
    ScriptedRoom server;
    room = server.Join();
    std::string heard;
    room->On<Position>("place", [&](const Position& at) { heard += Json::Write(Value::List({at.x, at.y})); });
    room->On<std::string>("name", [&](const std::string& name) { heard += name; });
    // An exception ends with this handler and one line in the log; the messages after it still
    // arrive.
    room->On("fails", [&](const Value&) { throw std::runtime_error("no such monster"); });
    // The handler is replaced while it runs and must still finish: the first message adds "old",
    // the second "new".
    room->On("replaces itself", [&](const Value&) {
        room->On("replaces itself", [&heard](const Value&) { heard += "new"; });
        heard += "old";
    });

    server.Play("place", Value::Map({{"x", 2}}));
    server.Play("name", "Anna");
    server.Play("fails", Value::Map());
    server.Play("nobody listens to this");
    server.Play("replaces itself");
    server.Play("replaces itself");
    EXPECT_EQ(heard, "[2,7]Annaoldnew");
    EXPECT_EQ(log, "[Room] \"fails\" failed: no such monster\n");

    room->Send("move", Value::Map({{"positionX", 1.5f}}));
    EXPECT_EQ(server.Sent("move")["positionX"], Value(1.5f));
    // 1 << 20 is 1048576 characters. The room refuses them itself, and nothing reaches the server.
    EXPECT_FALSE(room->Send("say", std::string(1 << 20, 'x'))) << "the server would cut the connection";
    EXPECT_EQ(server.CountSent("say"), 0);
}

TEST_F(RoomTest, ItTriesToComeBackForAWhile) {
    ScriptedRoom server;
    room = server.Join();
    Listen();
    server.Close(1006);
    EXPECT_EQ(events, "left 1006") << "broke within its first five seconds";

    events.clear();
    room = server.Join();
    Listen();
    // Goes past the first five seconds, after which a broken room is worth a return.
    Turn(6);
    server.refusal = "busy";
    server.Close(1006);
    // Both are refused while the connection is away, but only the purchase leaves a line in the
    // log; a lost move is silent.
    EXPECT_FALSE(room->Send("buy_item"));
    EXPECT_FALSE(room->Send("move"));
    EXPECT_EQ(log, "[Room] not connected, so not sent: buy_item\n");
    // The first try comes after 0.2 seconds: at 0.19 there is none yet, at 0.21 it has begun.
    Turn(0.19);
    EXPECT_FALSE(server.IsConnected());
    Turn(0.02);
    EXPECT_TRUE(server.IsConnected());
    // Lets the server's refusal arrive, which ends the tries with 4002.
    Turn(0);
    EXPECT_EQ(events, "dropped 1006, left 4002");
}

TEST_F(RoomTest, ARetiredRoomNeverComesBack) {
    ScriptedRoom server;
    room = server.Join();
    Listen();
    Turn(6);
    room->Drop();
    // Setting the limit to 0 also ends a return that is already under way.
    room->SetRetryLimit(0);
    EXPECT_FALSE(room->IsReconnecting());
    Turn(10);
    EXPECT_FALSE(server.IsConnected());
    EXPECT_EQ(events, "dropped 1006, left 4003");

    // Leaving ends the way back at once.
    events.clear();
    room = server.Join();
    Listen();
    Turn(6);
    room->Drop();
    const auto left = room->Leave();
    Turn(0);
    EXPECT_TRUE(left.IsSet());
    EXPECT_EQ(events, "dropped 1006, left 4000");
    // One entry for each of the two joins, so neither drop led to another.
    EXPECT_EQ(server.entries, 2);
}

TEST_F(RoomTest, ARoomNobodyHoldsIsLeft) {
    ScriptedRoom server;
    room = server.Join();
    // Lets go of the room from inside its own handler, so the room must last until the handler has
    // returned.
    room->On("last", [this](const Value&) { room = nullptr; });
    server.Play("last");
    EXPECT_TRUE(server.isLeft);
}
}  // namespace
