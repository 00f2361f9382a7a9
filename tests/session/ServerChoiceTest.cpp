// Which server is played on, where its services are, and which tokens that keeps.

#include "session/ServerConfig.h"

#include <gtest/gtest.h>

#include "ScriptedHttp.h"
#include "engine/App.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "session/AuthSession.h"
#include "session/NetworkManager.h"
#include "ui/SecureTokenStorage.h"

namespace {

// The constructor body runs once App and ScriptedHttp are built, and the destructor body runs
// before they go, so the session is ended while App is still there. App is declared first and
// therefore outlives the scripted HTTP.
struct ServerChoiceTest : testing::Test {
    ServerChoiceTest() {
        Env().customBaseDomain = "play.test";
        Log::SetListener([](Log::Level, std::string_view) {});
    }
    ~ServerChoiceTest() override {
        AuthSession::End();
        Log::SetListener(nullptr);
    }
    static EnvironmentConfig& Env() { return EnvironmentConfig::Instance(); }

    // Each server gets an id and an accounts address, "one" giving "one/AUTH", and no room
    // address, so NetworkManager has to find one itself. The capitals check that the ending is
    // recognised in either case.
    static void List(std::initializer_list<const char*> ids) {
        ServerZone zone{"home", "Home", {}};
        for (const char* id : ids) zone.Servers.push_back({.Id = id, .AuthApiUrl = std::string(id) + "/AUTH"});
        ServerConfig::ApplyRemoteZones({zone});
    }
    // Sets the token in the running session and in the storage, as for a player who is logged in.
    static void LogIn() {
        AuthSession::Begin("token");
        SecureTokenStorage::SaveToken("token");
    }
    // Gives true only if the callback reports success before FetchServerList returns, so a held
    // answer counts as false.
    bool Fetch() {
        bool came = false;
        ServerConfig::FetchServerList([&came](bool success) { came = success; });
        return came;
    }

    App app;
    ScriptedHttp http;
};

TEST_F(ServerChoiceTest, TokensAreKeptInNoReadableForm) {
    // An empty token, and one with letters of several bytes, must come back byte for byte. Saving
    // "" after "abc" also shows that an empty token removes the stored entry.
    for (const std::string token : {"abc", "", "đêm giữ lửa"}) {
        SecureTokenStorage::SaveToken(token);
        EXPECT_EQ(SecureTokenStorage::LoadToken(), token);
        EXPECT_EQ(SecureTokenStorage::Decrypt(SecureTokenStorage::Encrypt(token)), token);
        EXPECT_EQ(Preferences::Has("st_data"), !token.empty());
        // The empty token is left out because find("") gives 0, never npos.
        if (!token.empty()) EXPECT_EQ(Preferences::GetText("st_data").find(token), std::string::npos);
    }
    // A stored text that Encrypt did not write is handed back as it stands.
    Preferences::SetText("st_data", "left by another version");
    EXPECT_EQ(SecureTokenStorage::LoadToken(), "left by another version");
    SecureTokenStorage::ClearAll();
    EXPECT_EQ(AuthSession::Token(), "");
}

TEST_F(ServerChoiceTest, AddressesFollowFromTheBaseDomain) {
    struct Case {
        const char *base, *admin, *accounts, *room, *roomOfDev, *news;
    };
    for (const Case& c : {Case{" my.domain// ", "https://admin-api.my.domain", "https://s1.api.my.domain/auth",
                               "wss://s1.game.my.domain", "wss://game.my.domain", "https://my.domain/news"},
                          Case{"http://127.0.0.1:2567/", "http://127.0.0.1:2567", "http://127.0.0.1:2567/auth",
                               "http://127.0.0.1:2567", "http://127.0.0.1:2567", "http://127.0.0.1:2567/news"}}) {
        Env().customBaseDomain = c.base;
        EXPECT_EQ(Env().AdminApiBaseUrl(), c.admin);
        EXPECT_EQ(Env().AuthApiUrlFor("s1"), c.accounts);
        EXPECT_EQ(Env().WsUrlFor("s1"), c.room);
        EXPECT_EQ(Env().WsUrlFor("DEV"), c.roomOfDev);
        EXPECT_EQ(Env().PageUrl(Env().socialPageUrl), c.news);
        EXPECT_EQ(Env().PageUrl("https://elsewhere/chat"), "https://elsewhere/chat");
    }
    // A blank override counts as none, so the built-in domain applies.
    Env().customBaseDomain = "  ";
    EXPECT_EQ(Env().BaseDomain(), EnvironmentConfig::DomainTest);
}

TEST_F(ServerChoiceTest, AnotherServerOrDeploymentDropsTheTokens) {
    List({"one", "two"});
    LogIn();
    // A first choice, the same choice again and an unknown id all leave the token alone. The
    // unknown id is ignored altogether, as the gateway is still that of "one".
    ServerConfig::SetSelectedServer("one");
    ServerConfig::SetSelectedServer("one");
    ServerConfig::SetSelectedServer("nowhere");
    EXPECT_EQ(AuthSession::Token(), "token");
    EXPECT_EQ(ServerConfig::GatewayBaseUrl(), "one");
    EXPECT_EQ(NetworkManager::URL(), "wss://game.play.test") << "listed without a room address of its own";

    ServerConfig::SetSelectedServer("two");
    EXPECT_EQ(AuthSession::Token(), "");
    EXPECT_EQ(ServerConfig::SelectedServer()->Id, "two");

    LogIn();
    List({"one"});  // the chosen one is gone, which is no reason to forget who plays
    EXPECT_FALSE(ServerConfig::SelectedServer());
    EXPECT_EQ(ServerConfig::CachedServerId(), "");
    EXPECT_EQ(AuthSession::Token(), "token");

    ServerConfig::SetSelectedServer("one");
    // A choice holds only for the base domain it was made under.
    Env().customBaseDomain = "other.test";
    EXPECT_FALSE(ServerConfig::SelectedServer());
    EXPECT_EQ(AuthSession::Token(), "");
}

TEST_F(ServerChoiceTest, AChoiceHoldsBeforeTheDirectoryIsThere) {
    Preferences::SetText("network.selectedServerId", "one");
    Preferences::SetText("network.selectedServerEnv", "play.test");
    const auto server = ServerConfig::SelectedServer();
    ASSERT_TRUE(server);
    EXPECT_EQ(server->DisplayName, "one");
    EXPECT_EQ(server->WsUrl, "wss://one.game.play.test");
    EXPECT_EQ(server->MaxPlayers, 1000);
}

TEST_F(ServerChoiceTest, AFetchEndsWhateverComesAndNeverEmptiesTheList) {
    // "lost" has no address and is dropped, while the region "empty" stays although it has no
    // servers.
    const char* directory = R"({"regions":[{"id":"home","name":"Home","servers":[
        {"id":"one","name":"One","players":7,"maxPlayers":9,"gatewayUrl":"wss://one/","gameUrl":"wss://one"},
        {"id":"lost","name":"No address"}]},{"id":"empty"}]})";
    // While the answer is held back, a second fetch sends no request of its own. The answer can
    // still be set before Release.
    http.Hold();
    ServerConfig::FetchServerList();
    EXPECT_TRUE(ServerConfig::IsFetching());
    EXPECT_FALSE(Fetch());
    EXPECT_EQ(http.requests.size(), 1u);
    http.answers["/api/servers"] = {200, directory};
    http.Release();
    EXPECT_FALSE(ServerConfig::IsFetching());
    ASSERT_EQ(ServerConfig::Zones().size(), 2u);
    ASSERT_EQ(ServerConfig::Zones()[0].Servers.size(), 1u);
    // The socket address becomes a web address, its closing slash goes and "/auth" is added.
    EXPECT_EQ(ServerConfig::FindServer("one")->AuthApiUrl, "https://one/auth");

    struct Case {
        ScriptedHttp::Answer answer;
        bool came;
    };
    // A bad status fails even with a readable body, and so does a body that is not a map. An empty
    // body or an empty list of regions succeeds, yet the two zones stay. The successes come last,
    // which shows that they clear the earlier error.
    for (const Case& c : {Case{{0, ""}, false}, Case{{500, directory}, false}, Case{{200, "<html>"}, false},
                          Case{{200, "[]"}, false}, Case{{200, ""}, true}, Case{{200, R"({"regions":[]})"}, true}}) {
        http.answers["/api/servers"] = c.answer;
        EXPECT_EQ(Fetch(), c.came) << c.answer.body;
        EXPECT_EQ(ServerConfig::LastFetchError().empty(), c.came);
        EXPECT_FALSE(ServerConfig::IsFetching());
        EXPECT_EQ(ServerConfig::Zones().size(), 2u);
    }
}

TEST(AuthSessionTest, TheFirstNameOfASessionIsItsName) {
    const App app;
    // This stored token is used whenever no session is running, so it shows before Begin and again
    // after End.
    Preferences::SetText("accessToken", "kept");
    EXPECT_EQ(AuthSession::Token(), "kept");
    AuthSession::Begin("new");
    EXPECT_EQ(AuthSession::Token(), "new");
    // An empty name is accepted without becoming the session's name, or "ann" would be refused
    // next. After that, names must match in case too.
    EXPECT_TRUE(AuthSession::ConfirmIdentity(""));
    EXPECT_TRUE(AuthSession::ConfirmIdentity("ann"));
    EXPECT_TRUE(AuthSession::ConfirmIdentity("ann"));
    EXPECT_FALSE(AuthSession::ConfirmIdentity("Ann"));
    AuthSession::End();
    EXPECT_EQ(AuthSession::Token(), "kept");
}

TEST(RoomAddressTest, WebAddressesBecomeSocketAddresses) {
    // The scheme is matched in any case, and the rest of the address keeps its capitals.
    EXPECT_EQ(NetworkManager::NormalizeWsScheme("HTTPS://Game.example/x"), "wss://Game.example/x");
    EXPECT_EQ(NetworkManager::NormalizeWsScheme("http://127.0.0.1:2567"), "ws://127.0.0.1:2567");
    EXPECT_EQ(NetworkManager::NormalizeWsScheme("ws://here"), "ws://here");
    EXPECT_EQ(NetworkManager::NormalizeWsScheme(""), "");
}

}  // namespace
