// The login form, the choice of a server, the forgotten password and the version gate, pressed like a player would.

#include <gtest/gtest.h>

#include "ScriptedRoom.h"
#include "engine/App.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "login/AppVersionGate.h"
#include "login/Authenticate.h"
#include "login/ResetPasswordController.h"
#include "login/ServerSelectController.h"
#include "session/AuthSession.h"
#include "session/ServerConfig.h"
#include "ui/L10n.h"
#include "ui/LoadingPopup.h"
#include "ui/LoadingProgressUI.h"
#include "ui/LocalSettingsCache.h"

namespace {

// Drives the whole login scene against scripted HTTP answers and a scripted room, with no network.
// The constructor scripts answers that let a login through, Begin enters the scene, and the tests
// then press, type and read back by the names of the elements. Between two presses a test swaps
// entries of http.answers, so the same button meets another outcome. Hold and Release keep a
// request unanswered, to look at what the screen allows meanwhile. Time passes only when app is
// turned, which Tap does too.
struct LoginTest : testing::Test {
    LoginTest() {
        // Another test may have left a different language behind, as the one of the version gate
        // does with "vi", and the expected texts below are English.
        L10n::LoadLanguage("en");
        Log::SetListener([](Log::Level, std::string_view) {});
        http.answers["/api/servers"] = {200, R"({"regions":[{"id":"home","name":"Home","servers":[
            {"id":"one","name":"One","maxPlayers":9,"gatewayUrl":"http://one","gameUrl":"ws://one"}]}]})"};
        // An answer without mustUpdate lets the player through. It has to be there before Begin,
        // because the gate asks as soon as the scene is entered.
        http.answers["/api/app-version/check"] = {200, "{}"};
        http.answers["/login"] = {200, R"({"accessToken":"token"})"};
        http.answers["/register"] = {200, ""};
        Scenes::Define({"Game", {}, [](Node&) {}});
        Scenes::Define({"Login", {}, [](Node& scene) {
                            Node& screen = scene.AddChild("Screen").Add<Canvas>().node;
                            screen.AddChild("SelectServer", false).Add<ServerSelectController>();
                            screen.AddChild("ResetPassword", false).Add<ResetPasswordController>();
                            screen.Get<Canvas>()->Layers({.at = At::Everywhere}).node.Add<Authenticate>();
                            AppVersionGate::AddTo(scene);
                        }});
    }
    ~LoginTest() override {
        // The session is reached through static calls and outlives the fixture. A token left here
        // would still be there for a test that expects none.
        AuthSession::End();
        Log::SetListener(nullptr);
    }

    // Enters the scene afresh, also when a test calls it again. With false no server is chosen,
    // for the tests that open the list themselves or look at the gate alone.
    void Begin(bool withServer = true) {
        Scenes::Enter("Login");
        app.TurnFor(0.2);
        if (withServer) ServerConfig::SetSelectedServer("one");
    }
    void Tap(const char* name) {
        // The element must be on the screen already, since the result of Find is used unchecked.
        // IsMeant takes the middle as it is, but a pointer sample wants it divided: with 2 units
        // per pixel, 100 is sent as 50. The loop below waits until a press would reach the
        // element, so a button that never reacts again keeps the test here for good.
        const Vec2 middle = Canvas::Find(name)->ScreenArea().Centre(), at = middle / UnitsPerPixel;
        while (!Pointer::IsMeant(middle)) app.Turn();
        for (const auto phase : {PointerSample::Phase::Down, PointerSample::Phase::Up}) {
            // The sample is posted, to be handled inside the turn that follows, and the copies in
            // the lambda live until then. Down and Up get a turn each.
            Loop::Post([=] { Pointer::Handle({{1, phase, at}}); });
            app.Turn();
        }
    }
    // Set replaces what the field held, so typing twice does not join the texts. The name may
    // belong to a node inside the field, hence the look upwards.
    static void Type(const char* name, const char* text) { Canvas::Find(name)->node.GetAbove<Input>()->Set(text); }
    static std::string Says(const char* name) { return Canvas::Find(name)->ShownText(); }
    // Counts from the start of the test, whatever host the request went to.
    int CountSent(std::string_view path) const {
        return int(std::ranges::count_if(http.requests, [&](auto& request) { return request.url.ends_with(path); }));
    }

    App app;
    ScriptedRoom server;
    ScriptedHttp& http = server.http;
};

TEST_F(LoginTest, NothingIsSentBeforeAllIsFilledIn) {
    Begin(false);
    Tap("submit");
    EXPECT_EQ(Says("login_message"), "Choose a server first.");
    Tap("server");
    app.Turn();
    EXPECT_FALSE(Canvas::Find("server")) << "it would stick out below the list";
    Tap("sv-one");
    EXPECT_EQ(Says("chosen"), "One");
    // A name of three blanks counts as empty. The password is good, so the message can only be
    // about the name.
    Type("username", "   ");
    Type("password", "secret12");
    Tap("submit");
    EXPECT_EQ(Says("login_message"), "Type your name and your password.");
    // The second press starts the message's time anew. After 3 and 4 seconds the first one is 7
    // seconds old and something is still shown; 1.5 seconds later, 5.5 after the second press, it
    // is gone. Without a new start it would have vanished before the first look.
    app.TurnFor(3);
    Tap("submit");
    app.TurnFor(4);
    EXPECT_NE(Says("login_message"), "");
    app.TurnFor(1.5);
    EXPECT_EQ(Says("login_message"), "");
    EXPECT_EQ(CountSent("/login"), 0);
}

TEST_F(LoginTest, ANewAccountLeadsIntoTheGame) {
    http.answers["/api/maps"] = {200, R"({"maps":[{"id":"meadow"}],"currentMapId":"meadow"})"};
    Begin();
    Tap("create");
    Type("new_username", "anna");
    Type("new_password", "secret12");
    Type("repeat", "secret1");
    Tap("register");
    EXPECT_EQ(Says("register_message"), "The two passwords are different.");
    Type("repeat", "secret12");
    Tap("register");
    // The repeated password is compared here in the form and is not part of the request.
    EXPECT_EQ(http.requests.back().body, R"({"username":"anna","password":"secret12"})");
    // Nothing was typed into the login form: the registration has to hand over the name and the
    // password.
    Tap("submit");
    EXPECT_EQ(AuthSession::Token(), "token");
    EXPECT_EQ(LocalSettingsCache::Password(), "secret12");
    EXPECT_TRUE(LoadingProgressUI::IsShown());

    app.TurnFor(0.1);
    EXPECT_TRUE(Scenes::IsPrepared("Game"));
    EXPECT_EQ(Scenes::Current(), "Login");
    // The next scene is prepared behind the login, which stays current until the room reports that
    // loading is complete.
    server.Play("load_complete");
    app.TurnFor(0.1);
    EXPECT_EQ(Scenes::Current(), "Game");
}

TEST_F(LoginTest, ATakenNameIsOnesOwnWhenTheFirstAnswerWasLostAndThePasswordFits) {
    Begin();
    Tap("create");
    for (const char* name : {"new_username", "new_password", "repeat"}) Type(name, "secret12");
    // Refused at the very first try, the name belongs to somebody else, even though a login with
    // this password would work.
    http.answers["/register"] = {409, ""};
    http.answers["/login"] = {200, R"({"accessToken":"token"})"};
    Tap("register");
    EXPECT_EQ(Says("register_message"), "This name is taken.") << "by somebody with the same password";
    // Status 0 is an answer that never came. The account may exist from now on, so the next 409 is
    // checked by logging in.
    http.answers["/register"] = {0, ""};
    Tap("register");
    http.answers["/register"] = {409, ""};
    http.answers["/login"] = {401, ""};
    Tap("register");
    EXPECT_EQ(Says("register_message"), "This name is taken.") << "by somebody else meanwhile";
    // The failed login just before did not wipe out the memory of the lost answer: a further 409
    // is checked again, and this time the password fits.
    http.answers["/login"] = {200, R"({"accessToken":"token"})"};
    Tap("register");
    EXPECT_EQ(Says("login_message"), "Your account is ready. Off you go!");
}

TEST_F(LoginTest, AKeyboardIsEnough) {
    Begin();
    App::OnKey({.key = Key::Enter});
    EXPECT_EQ(Says("login_message"), "Type your name and your password.");
    App::OnKey({.key = Key::Tab});
    // The Tab in the middle has to change the field, or both texts would end up in one and the
    // form would miss the other. Input must take all four keys, Escape included; the Enter after
    // them goes to the form.
    for (const KeySample& key : {KeySample{.text = "anna"}, KeySample{.key = Key::Tab}, KeySample{.text = "secret12"},
                                 KeySample{.key = Key::Escape}})
        EXPECT_TRUE(Input::Handle(key));
    App::OnKey({.key = Key::Enter});
    EXPECT_EQ(AuthSession::Token(), "token");
}

TEST_F(LoginTest, EveryFailureLeavesAFormThatCanBeUsed) {
    // Saved before the scene is entered, so the form comes up filled in and the presses below need
    // no typing.
    LocalSettingsCache::SaveCredentials("anna", "secret12");
    Begin();
    // No answer, an empty one, JSON without a token and something that is no JSON: a status of 200
    // alone is no login.
    for (const ScriptedHttp::Answer& answer : {ScriptedHttp::Answer{0, ""}, {200, ""}, {200, "{}"}, {200, "<html>"}}) {
        http.answers["/login"] = answer;
        Tap("submit");
        EXPECT_EQ(Says("login_message"), L10n::Get("login.error.unknown")) << answer.body;
    }
    EXPECT_EQ(AuthSession::Token(), "");

    // The login works, but there are no maps.
    http.answers["/login"] = {200, R"({"accessToken":"token"})"};
    Tap("submit");
    EXPECT_EQ(Says("login_message"), "You could not join: the maps could not be loaded");
    EXPECT_FALSE(LoadingProgressUI::IsShown());

    // The room closes behind the loading screen.
    http.answers["/api/maps"] = {200, R"({"maps":[{"id":"meadow"}],"currentMapId":"meadow"})"};
    for (const auto& [code, reason] : {std::pair(1006, "the connection was lost"),
                                       {4002, "the connection was lost"},
                                       {4011, "Your account was opened on another device."},
                                       {4410, "You were away for too long. Please log in again."},
                                       {4503, "The server is down for maintenance. Please come back later."}}) {
        Tap("submit");
        app.Turn();
        server.Close(code);
        EXPECT_EQ(Says("login_message"), std::string("You could not join: ") + reason);
    }

    http.Hold();
    // Logins were sent further up, so the count is compared with what it was. The request is held,
    // and the second press must not add another.
    const int before = CountSent("/login");
    Tap("submit");
    Tap("submit");
    EXPECT_EQ(CountSent("/login"), before + 1);
    Tap("server");
    EXPECT_FALSE(Scenes::Root().GetBelow<ServerSelectController>()->IsOpen()) << "the token will be this server's";
}

TEST_F(LoginTest, AClosedPickerLeavesNoFetchBehind) {
    http.Hold();
    Begin(false);
    ServerSelectController::OpenPanel();
    app.Turn();
    EXPECT_EQ(Says("hint"), "Looking for servers…");
    Scenes::Root().GetBelow<ServerSelectController>()->Close();
    // The list fails from here on. The panel opened again must come to a result; if the old fetch
    // still counted as running, the hint would go on looking for servers.
    http.answers["/api/servers"] = {0, ""};
    http.Release();
    EXPECT_FALSE(ServerConfig::IsFetching());
    ServerSelectController::OpenPanel();
    app.TurnFor(0.1);
    EXPECT_EQ(Says("hint"), L10n::Get("server.fetch.failed"));
}

TEST_F(LoginTest, ANewPasswordNeedsACode) {
    Begin();
    Tap("forgot");
    Type("email", " ");
    Type("new_password", "secret12");
    Tap("get_code");
    EXPECT_EQ(Says("reset_message"), L10n::Get("auth.email.empty"));
    Tap("reset");
    // Submitting from the code field is a second way to the same request and has to be refused
    // like the button while no code was asked for.
    Canvas::Find("code")->node.GetAbove<Input>()->onSubmit("");
    EXPECT_EQ(Says("reset_message"), L10n::Get("auth.forgot.code_first"));
    Type("email", " a@b.c ");
    // A status of 200 can still be a refusal: success is false, and the server's own words are
    // shown. The "{}" further down says nothing about success and counts as one.
    http.answers["/forgot-password/send-code"] = {200, R"({"success":false,"message":"Nobody has this address."})"};
    Tap("get_code");
    EXPECT_EQ(Says("reset_message"), "Nobody has this address.");
    http.answers["/forgot-password/send-code"] = {200, "{}"};
    Tap("get_code");
    // The blanks around the address are cut off, and the new password already travels with the
    // request for a code.
    EXPECT_EQ(http.requests.back().body, R"({"email":"a@b.c","newPassword":"secret12"})");
    http.answers["/forgot-password/reset-with-code"] = {400, R"({"messageKey":"auth.email.code_invalid"})"};
    Type("code", "123");
    app.TurnFor(1);
    Tap("reset");
    const std::string invalid = L10n::Get("auth.email.code_invalid");
    EXPECT_EQ(Says("reset_message"), invalid);
    EXPECT_FALSE(Pointer::IsMeant(Canvas::Find("reset")->ScreenArea().Centre())) << "it would cost another try";
    http.Hold("/reset-with-code");
    Tap("reset"), Tap("get_code");
    EXPECT_FALSE(Canvas::Find("reset")->Reacts()) << "one is on its way still";
    http.Release();

    // The answer is lost, or a proxy tired of waiting for it: the code has done its work, and is refused the next time.
    for (const int lost : {0, 504}) {
        // The exchange puts the lost answer in place and hands back the refusal, which is restored
        // below for the second try and for the next round.
        const auto refusal = std::exchange(http.answers["/forgot-password/reset-with-code"], {lost, ""});
        Type("new_password", "secret12");
        Tap("reset");
        EXPECT_EQ(Says("reset_message"), L10n::Get("auth.forgot.error.network"));
        http.answers["/forgot-password/reset-with-code"] = refusal;
        Type("new_password", "secret34");
        Tap("reset");
        EXPECT_EQ(Says("reset_message"), invalid + "\n" + L10n::Get("auth.forgot.may_be_set"));
        // The login form gets the password of the lost request, "secret12", and not the later
        // "secret34", because the first is the one that may have been set.
        EXPECT_EQ(Canvas::Find("password")->node.GetAbove<Input>()->Value(), "secret12");
    }

    http.answers["/forgot-password/reset-with-code"] = {200, "{}"};
    Type("new_password", "secret12");
    Tap("reset");
    Tap("reset");
    // One refused, one held, two in each of the two rounds and the one that worked make 7. The
    // last press, after the success, sends nothing.
    EXPECT_EQ(CountSent("/reset-with-code"), 7);
    EXPECT_EQ(Says("reset_message"), L10n::Get("auth.forgot.reset_success"));
    EXPECT_EQ(Canvas::Find("password")->node.GetAbove<Input>()->Value(), "secret12") << "ready to log in with";

    // A request goes on when the panel closes, and tells how it ended when that is open again.
    Type("email", "a@b.c");
    http.Hold();
    Tap("get_code");
    auto& panel = *Scenes::Root().GetBelow<ResetPasswordController>();
    panel.Close();
    panel.Open();
    http.Release();
    EXPECT_EQ(Says("reset_message"), L10n::Get("auth.forgot.code_sent"));
}

TEST_F(LoginTest, TheVersionGateLetsNobodyThroughBeforeItKnows) {
    http.Hold();
    Begin(false);
    Tap("submit");
    EXPECT_EQ(Says("login_message"), "");
    EXPECT_TRUE(LoadingPopup::IsShown()) << "who presses is told to wait";
    http.Release();
    app.Turn();
    EXPECT_FALSE(LoadingPopup::IsShown());
    Tap("submit");
    EXPECT_NE(Says("login_message"), "");

    // Whatever is no clear answer opens it.
    for (const ScriptedHttp::Answer& answer :
         {ScriptedHttp::Answer{0, ""}, {500, R"({"mustUpdate":true})"}, {200, "?"}}) {
        // The 500 does ask for an update, but with such a status its body does not count.
        http.answers["/api/app-version/check"] = answer;
        Begin(false);
        EXPECT_FALSE(Canvas::Find("versioncheck")) << answer.body;
    }
    http.answers["/api/app-version/check"] = {0, ""};
    http.Hold();
    Begin(false);
    // The gate exists only after the scene was entered, and it must have the flag before the
    // answer arrives, so this stands between Begin and Release. No version is known then, and the
    // text shows "?" instead.
    Scenes::Root().GetBelow<AppVersionGate>()->blockOnNetworkError = true;
    http.Release();
    EXPECT_NE(Says("version_message").find("A new version ? is available."), std::string::npos);

    http.answers["/api/app-version/check"] = {200, R"({"mustUpdate":true,"latestVersion":"9.9"})"};
    Begin(false);
    EXPECT_NE(Says("version_message").find("A new version 9.9 is available."), std::string::npos);
    // The message is on the screen already and has to change its language there, keeping the
    // version.
    L10n::LoadLanguage("vi");
    EXPECT_NE(Says("version_message").find("Đã có phiên bản mới 9.9."), std::string::npos);
    Tap("submit");
    EXPECT_EQ(Says("login_message"), "");
}

TEST_F(LoginTest, TheVersionGateStopsTheKeyboardToo) {
    Device device({.headless = true});
    // Sends a key the way a real one comes, through the device, and tells whether any is left for
    // the game after reading.
    const auto hearsKeys = [] {
        Device::Inject(KeySample{.key = Key::Escape});
        Device::ReadInput();
        return !Device::Keys().empty();
    };
    http.answers["/api/app-version/check"] = {200, R"({"mustUpdate":true})"};
    Begin(false);
    EXPECT_FALSE(hearsKeys());
    http.answers["/api/app-version/check"] = {200, "{}"};
    // Entering the scene again with an open gate must give the keys back, so the block may not
    // outlast the gate that set it.
    Begin(false);
    EXPECT_TRUE(hearsKeys());
}

}  // namespace
