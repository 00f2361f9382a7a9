// A whole session on the practice server: in by the login form's road, through a broken connection, and on in the same
// seat.

#include <gtest/gtest.h>

#include <filesystem>
#include <thread>

#include "ServerProcess.h"
#include "engine/App.h"
#include "engine/Http.h"
#include "engine/Scene.h"
#include "protocol/NetworkEvents.h"
#include "session/AuthSession.h"
#include "session/DataPreloader.h"
#include "session/EnvironmentConfig.h"
#include "session/NetworkManager.h"
#include "session/NetworkSender.h"

namespace {

// The game and a real server process run side by side: the server by the real clock, the game only
// when a test turns the App. Until does both, and Ask builds on it to talk to the server over
// HTTP.
struct PlayingTest : testing::Test {
    PlayingTest() {
        Scenes::Define({"Login", {}, [](Node&) {}});
        Scenes::Define({"Game", {}, [](Node& root) { root.AddChild("Network").Add<NetworkManager>(); }});
        Scenes::Enter("Login");
        EnvironmentConfig::Instance().customBaseDomain = server.Address();
    }
    ~PlayingTest() override {
        AuthSession::End();
        EnvironmentConfig::Instance().customBaseDomain.clear();
        std::filesystem::remove_all(folder);
    }

    // Lets the network work while the game's clock runs ten times as fast.
    bool Until(const std::function<bool()>& condition) {
        // At most 4000 tries of 2 ms, so about 8 real seconds or 80 of the game. A condition that
        // already holds returns without a turn.
        for (int tries = 0; tries < 4000 && !condition(); ++tries) {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            app.Turn(0.02);
        }
        return condition();
    }

    // Starts the request on the loop and turns the app until the answer is in. An empty body means
    // GET. There is one place for the answer, so requests must not overlap.
    Value Ask(const std::string& path, const std::string& body = "") {
        answer.reset();
        Loop::RunForApp(AskTask(server.Address() + path, body));
        EXPECT_TRUE(Until([this] { return answer.has_value(); })) << path;
        return answer.value_or(Value());
    }
    // The texts are taken by value, since the coroutine goes on after the caller's temporary
    // address is gone.
    Task<> AskTask(std::string url, std::string body) {
        const HttpHeaders headers{{"Content-Type", "application/json"}};
        const HttpResponse response = body.empty() ? co_await Http::Get(url) : co_await Http::Post(url, body, headers);
        EXPECT_TRUE(response.IsSuccess()) << url << ": " << response.error << " " << response.body;
        answer = Json::Read(response.body);
    }
    Value Seat() { return Ask("/controls/sessions")["sessions"][0]; }

    // Must stand before the server, whose arguments use it: members are built in this order.
    const std::string folder = testing::TempDir() + "playing" + std::to_string(getpid());
    ServerProcess server{{"practice/server.mjs", "--port", "0", "--controls", "--bots", "0", "--data", folder}};
    App app;
    std::optional<Value> answer;
};

TEST_F(PlayingTest, ABrokenConnectionCostsAMomentAndNotTheSeat) {
    int loaded = 0;
    bool isPreloaded = false;
    const auto onLoaded = NetworkEvents::OnLoadComplete.Subscribe([&] { ++loaded; });
    const auto onPreloaded = DataPreloader::OnPreloadComplete.Subscribe([&] { isPreloaded = true; });

    const char* anna = R"({"username":"anna","password":"secret12"})";
    Ask("/auth/register", anna);
    const std::string token = Ask("/auth/login", anna)["accessToken"].ToText();
    AuthSession::Begin(token);
    DataPreloader::Connect(token);
    ASSERT_TRUE(Until([&] { return isPreloaded; }));
    Scenes::Enter("Game");
    ASSERT_TRUE(Until([&] { return loaded == 1 && KeepAlive::RttMs >= 0; }));
    const Value seat = Seat()["sessionId"];

    // A room that breaks within its first five seconds is left for good, so the cut has to wait.
    Until([start = Clock::RealTime()] { return Clock::RealTime() > start + 6; });
    Ask("/controls/cut", R"({"username":"anna"})");
    ASSERT_TRUE(Until([&] { return loaded == 2; }));
    EXPECT_EQ(Seat()["sessionId"], seat);

    // The player goes on from there.
    const Value before = Seat()["x"];
    // Steps count from the first position, from 0.1 to 1.0 beyond it. Asking for y each time also
    // turns the app between moves.
    for (int step = 1; step <= 10; ++step) {
        const float x = float(before.Number()) + float(step) * 0.1f;
        NetworkSender::SendPlayerMoveData({x, float(Seat()["y"].Number())}, {1, 0}, 1, 0.05f, Clock::WallMs());
    }
    EXPECT_GT(Seat()["x"].Number(), before.Number());

    // Both handlers write to variables of this test, so they end while those still exist.
    onLoaded->End();
    onPreloaded->End();
}

}  // namespace
