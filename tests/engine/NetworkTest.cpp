// Requests and sockets against servers of the test's own.

#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <sstream>
#include <thread>

#include "ServerProcess.h"
#include "engine/Http.h"
#include "engine/Loop.h"
#include "engine/Socket.h"

namespace {
// Runs HTTP requests and WebSocket connections against one server process shared by the whole
// suite and checks how they end. Results arrive through the loop: Answer and FirstWord start
// something, then Until turns the loop until a coroutine or callback has stored a value. The
// server and its four base addresses are set up once, before the first test, while the loop and
// the last answer are new for every test.
class NetworkTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        folder = std::filesystem::temp_directory_path() / ("network-test-" + std::to_string(getpid()));
        std::filesystem::create_directories(folder);
        server = std::make_unique<ServerProcess>(std::vector<std::string>{"tests/engine/network-server.mjs", folder});
        // The last argument replaces whatever the environment already holds, so the certificate in
        // this folder counts on any machine.
        setenv("SSL_CERT_FILE", (folder / "trusted.crt").c_str(), 1);  // read when the first socket opens
        // One text holds the four addresses with white space between them, so their order here
        // must match the server's.
        std::istringstream(server->Address()) >> plain >> elsewhere >> trusted >> foreign;
    }
    static void TearDownTestSuite() {
        // The server object goes first, as the folder was handed to it.
        server.reset();
        std::filesystem::remove_all(folder);
    }

    // Sleeps at most 2500 times for 2 ms, so a condition that never comes true fails the test
    // after some five seconds instead of hanging it. The condition is looked at before the first
    // sleep and once more at the end, so it must bear being asked repeatedly.
    bool Until(const std::function<bool()>& condition) {
        for (int tries = 0; tries < 2500 && !condition(); ++tries) {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            loop.BeginFrame();
            loop.DeliverInbox();
        }
        return condition();
    }

    // Taken by value, so that the coroutine's own frame keeps the request alive across the wait.
    Task<> Ask(HttpRequest request) { answer = co_await Http::Send(std::move(request)); }
    HttpResponse Answer(HttpRequest request) {
        // An answer left from the request before would satisfy the wait below at once.
        answer.reset();
        const auto run = std::make_shared<TaskRun>(Ask(std::move(request)));
        run->Start();
        EXPECT_TRUE(Until([this] { return answer.has_value(); }));
        // Without an answer the caller gets an empty response to compare, not an access to an
        // empty optional.
        return answer.value_or(HttpResponse());
    }

    // What a socket hears first: a frame, or a close code and its reason.
    std::string FirstWord(std::string address, double seconds = 5) {
        std::string heard;
        // Declared after the string that its callbacks write to, so it is destroyed before it.
        const auto socket = Socket::Open(
            address, seconds,
            {.received = [&](std::string_view frame) { heard = frame; },
             .closed = [&](int code, const std::string& reason) { heard = std::to_string(code) + " " + reason; }});
        // An empty text stands for nothing heard yet, so an empty frame would not end the wait.
        EXPECT_TRUE(Until([&] { return !heard.empty(); }));
        return heard;
    }

    static inline std::filesystem::path folder;
    static inline std::unique_ptr<ServerProcess> server;
    static inline std::string plain, elsewhere, trusted, foreign;
    Loop loop;
    std::optional<HttpResponse> answer;
};

TEST_F(NetworkTest, RequestsEndInOneOfFourWays) {
    using Outcome = HttpResponse::Outcome;
    // The echo answers with the method, the Authorization header or "none", and the body. Status 0
    // goes with requests that got no reply: too slow for 0.1 seconds, refused, or with a line
    // break in a header. A reply that came but could not be used keeps its 200 and loses its body,
    // while a 404 keeps both.
    const struct {
        HttpRequest request;
        Outcome outcome;
        int status;
        std::string body;
    } table[] = {
        {{"POST", plain + "/echo", "Quỳnh", {{"Authorization", "Bearer t"}}, 5},
         Outcome::Success,
         200,
         "POST Bearer t Quỳnh"},
        {{"DELETE", plain + "/echo", "{}", {}, 5}, Outcome::Success, 200, "DELETE none {}"},
        {{"GET", plain + "/missing", "", {}, 5}, Outcome::ProtocolError, 404, "{\"message\":\"gone\"}"},
        {{"GET", plain + "/damaged", "", {}, 5}, Outcome::DataError, 200, ""},
        {{"GET", plain + "/mountain", "", {}, 5}, Outcome::DataError, 200, ""},
        {{"GET", plain + "/slow", "", {}, 0.1}, Outcome::ConnectionError, 0, ""},
        {{"GET", "http://127.0.0.1:1/", "", {}, 5}, Outcome::ConnectionError, 0, ""},
        {{"GET", foreign + "/echo", "", {}, 5}, Outcome::ConnectionError, 0, ""},
        {{"GET", "file:///etc/hostname", "", {}, 5}, Outcome::ConnectionError, 0, ""},
        {{"GET", plain + "/echo", "", {{"Authorization", "t\r\nX-Other: 1"}}, 5}, Outcome::DataError, 0, ""},
    };
    for (auto& row : table) {
        const HttpResponse response = Answer(row.request);
        EXPECT_EQ(response.outcome, row.outcome) << row.request.url << response.error;
        EXPECT_EQ(response.status, row.status) << row.request.url;
        EXPECT_EQ(response.body, row.body) << row.request.url;
        // An error text is there exactly when the request failed, so the 404 needs one besides its
        // body.
        EXPECT_EQ(response.error.empty(), response.IsSuccess()) << row.request.url;
    }
}

TEST_F(NetworkTest, RedirectionsCarryNoSecretToAnotherHost) {
    // The blank at the end is followed by the empty body; "none" shows that the header was dropped
    // on the way.
    EXPECT_EQ(Answer({"GET", plain + "/elsewhere", "", {{"Authorization", "Bearer t"}}, 5}).body, "GET none ");
    // A 307 asks for the same method and body at the new place. The status itself comes back, so
    // the body was not sent on.
    EXPECT_EQ(Answer({"POST", plain + "/elsewhere", "password", {}, 5}).status, 307);
}

TEST_F(NetworkTest, ARequestEndsWithItsTask) {
    const auto run = std::make_shared<TaskRun>(Ask({"GET", plain + "/slow", "", {}, 0.1}));
    run->Start();
    run->Cancel();
    // Twice the request's own limit of 0.1 seconds, so that even its timeout would have been
    // reported by now.
    std::this_thread::sleep_for(std::chrono::milliseconds(200));
    loop.DeliverInbox();
    // Ask stores failures as well, so an empty answer means that the cancelled coroutine did not
    // go on.
    EXPECT_FALSE(answer.has_value());
}

TEST_F(NetworkTest, SocketsTrustOnlyValidCertificates) {
    const auto asSocket = [](const std::string& address) { return "ws" + address.substr(4); };
    const std::string port = trusted.substr(trusted.rfind(':'));
    EXPECT_EQ(FirstWord(asSocket(plain)), "hello");
    EXPECT_EQ(FirstWord(asSocket(trusted)), "hello");
    // 1006 is the WebSocket code for a connection that ended without a closing frame. The reason
    // after it may vary, so only the code is compared.
    EXPECT_EQ(FirstWord(asSocket(foreign)).substr(0, 5), "1006 ");
    EXPECT_EQ(FirstWord("wss://localhost" + port).substr(0, 5), "1006 ") << "the certificate names another host";
}

TEST_F(NetworkTest, AFloodWaitsItsTurnAndArrivesWhole) {
    std::string heard;
    // Keeps the first letter of each frame, so the finished text shows order, losses and
    // repetitions at a glance.
    const auto socket = Socket::Open("ws" + plain.substr(4) + "/flood", 5,
                                     {.received = [&](std::string_view frame) { heard += frame[0]; },
                                      .closed = [&](int, const std::string&) { heard += " closed"; }});
    // The loop is not turned meanwhile, so what the server sends has to wait.
    std::this_thread::sleep_for(std::chrono::milliseconds(300));  // the game is busy
    EXPECT_TRUE(Until([&] { return heard.size() >= 24; }));
    EXPECT_EQ(heard, "ABCDEFGHIJKLMNOPQRSTUVWX");
}

TEST_F(NetworkTest, AFrameTakesOnlyWhatItHasTimeFor) {
    std::vector<int> delivered;
    // Every call takes at least 2 ms, so twenty of them would need 40 ms and all fifty 100 ms.
    // Fewer than twenty in one delivery shows that it stopped early and left the rest for later.
    for (int i = 0; i < 50; ++i)
        Loop::Post([&delivered, i] {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            delivered.push_back(i);
        });
    loop.DeliverInbox();
    EXPECT_LT(delivered.size(), 20u);
    EXPECT_TRUE(Until([&] { return delivered.size() == 50; }));
    // What was put off must still run in the order in which it was posted.
    EXPECT_TRUE(std::ranges::is_sorted(delivered));
}

TEST_F(NetworkTest, SocketsThatCannotOpenSaySo) {
    EXPECT_EQ(FirstWord("http://127.0.0.1"), "1006 not a WebSocket address");
    EXPECT_EQ(FirstWord("ws://127.0.0.1:1").substr(0, 5), "1006 ");
    // The server is shared by the suite, so it must be thawed again. EXPECT lets the test go on
    // after a failure, which a fatal ASSERT would not.
    server->Freeze();
    EXPECT_EQ(FirstWord("ws" + plain.substr(4), 0.2), "1006 no answer in time");
    server->Thaw();
}
}  // namespace
