// What the account services answer, and what the player gets to read of it.

#include <gtest/gtest.h>

#include "ScriptedHttp.h"
#include "engine/App.h"
#include "engine/Log.h"
#include "engine/Utf8.h"
#include "session/AccountRules.h"
#include "session/AuthApiClient.h"
#include "session/AuthRefusal.h"
#include "session/AuthSession.h"
#include "session/RenameApiClient.h"
#include "ui/L10n.h"

namespace {

// Plays scripted HTTP answers to the account clients and checks what each call makes of them: a
// record, or an error key and text. A test stores an answer under a path, runs the client's task
// to its end on the app's loop, then reads the outcome and the recorded request. Language, log
// listener and session token live outside the fixture, so they are set up or ended around each
// test. Login refusals and the rules for names are checked without any request.
struct AccountServicesTest : testing::Test {
    AccountServicesTest() {
        L10n::LoadLanguage("en");
        Log::SetListener([](Log::Level, std::string_view) {});
    }
    ~AccountServicesTest() override {
        AuthSession::End();
        Log::SetListener(nullptr);
    }

    // The loop is given a task without a result, so this one waits for the real task and stores
    // what it returns. The pointer has to stay valid until then.
    template <class T>
    static Task<> Keep(Task<T> task, std::optional<T>* result) {
        *result = co_await std::move(task);
    }
    template <class T>
    static T Await(Task<T> task) {
        std::optional<T> result;
        // The next line relies on the task being finished here; otherwise value() throws instead
        // of handing back an empty answer.
        Loop::RunForApp(Keep(std::move(task), &result));
        return std::move(result.value());
    }

    App app;
    ScriptedHttp http;
};

TEST_F(AccountServicesTest, EveryAnswerIsARecordOrAReason) {
    struct Case {
        ScriptedHttp::Answer answer;
        const char *key, *text;
    };
    // The key of a failed answer that brings none or an empty one. The text falls back separately:
    // with status 400 a null message reads "server error (400)", but an empty message stays empty.
    const char* network = "auth.password.error.network";
    for (const Case& c :
         {Case{{200, R"({"success":false})"}, "", ""}, Case{{204, ""}, "", ""},
          Case{{0, ""}, network, "no such server"},
          Case{{401, R"({"messageKey":"auth.session.expired"})"}, "auth.session.expired", "server error (401)"},
          Case{{500, "<html>"}, network, "server error (500)"},
          Case{{400, R"({"messageKey":"","message":"No."})"}, network, "No."},
          Case{{400, R"({"message":null})"}, network, "server error (400)"},
          Case{{400, R"({"message":""})"}, network, ""}}) {
        http.answers["/settings/change-password"] = c.answer;
        const auto answer = Await(AuthApiClient::ChangePassword("", "secret12"));
        EXPECT_EQ(answer.errorKey, c.key) << c.answer.body;
        EXPECT_EQ(answer.errorText, c.text) << c.answer.body;
    }
    EXPECT_EQ(http.requests.back().body, R"({"currentPassword":"","newPassword":"secret12"})");

    // Status 200 does not help a body that breaks off: the parser's complaint becomes the error
    // text.
    http.answers["/settings/send-email-delete-code"] = {200, "[1"};
    EXPECT_TRUE(Await(AuthApiClient::SendEmailDeleteCode()).errorText.starts_with("parse error: "));
    EXPECT_EQ(http.requests.back().body, "{}");
}

// FaultOf boils an answer down to one text, where empty means done. A missing success is no
// refusal, so {} passes with status 200 but not with 400. The server's message comes first;
// without one, an unknown key gives the general refusal, and status 0 or a 502 page the network
// text.
TEST_F(AccountServicesTest, WhatWasRefusedIsNeverCalledDone) {
    struct Case {
        ScriptedHttp::Answer answer;
        std::string fault;
    };
    const std::string refused = L10n::Get("account.refused");
    for (const Case& c : {Case{{200, R"({"success":true})"}, ""}, Case{{200, "{}"}, ""}, Case{{204, ""}, ""},
                          Case{{200, R"({"success":false})"}, refused},
                          Case{{200, R"({"success":false,"message":"Too often."})"}, "Too often."},
                          Case{{400, R"({"messageKey":"no.such.key","message":""})"}, refused},
                          Case{{400, R"({"message":"Too short."})"}, "Too short."}, Case{{400, "{}"}, refused},
                          Case{{502, "<html>"}, L10n::Get("auth.password.error.network")},
                          Case{{0, ""}, L10n::Get("auth.password.error.network")}}) {
        http.answers["/settings/change-password"] = c.answer;
        EXPECT_EQ(AuthApiClient::FaultOf(Await(AuthApiClient::ChangePassword("", ""))), c.fault) << c.answer.body;
    }
}

TEST_F(AccountServicesTest, OnlyAHeldTokenIsSent) {
    const auto authorization = [this] {
        for (auto& [name, value] : http.requests.back().headers)
            if (name == "Authorization") return value;
        return std::string("none");
    };
    http.answers["/account/info"] = {200, R"({"username":"ann","emailVerified":true,"renameCount":2})"};
    EXPECT_TRUE(Await(AuthApiClient::GetAccountInfo()).record->emailVerified);
    EXPECT_EQ(authorization(), "none");
    AuthSession::Begin("abc");
    EXPECT_EQ(Await(RenameApiClient::GetAccountInfo()).record->renameCount, 2);
    EXPECT_EQ(authorization(), "Bearer abc");
    // It may be of the server that was chosen last.
    Await(AuthApiClient::SendForgotPasswordCode("ann@example.org", "secret12"));
    EXPECT_EQ(authorization(), "none");
    Await(AuthApiClient::ResetPasswordWithCode("ann@example.org", "123456", "secret12"));
    EXPECT_EQ(authorization(), "none");
}

TEST_F(AccountServicesTest, ARenameThatDidNotHappenIsAnError) {
    struct Case {
        ScriptedHttp::Answer answer;
        int status;
        const char *key, *raw;
    };
    // With status 200 a refusal, an empty body and an unreadable one end alike: no record and no
    // key, not even the "x" that was sent. A failed status keeps its number and passes on a key
    // such as "taken".
    for (const Case& c :
         {Case{{200, R"({"success":false,"messageKey":"x"})"}, 200, "", ""}, Case{{200, ""}, 200, "", ""},
          Case{{200, "?"}, 200, "", ""}, Case{{0, ""}, 0, "", "no such server"},
          Case{{409, R"({"messageKey":"taken"})"}, 409, "taken", "HTTP status 409"},
          Case{{502, "<html>"}, 502, "", "HTTP status 502"}}) {
        http.answers["/auth/rename"] = c.answer;
        const auto answer = Await(RenameApiClient::Rename("Ann"));
        EXPECT_FALSE(answer.record);
        EXPECT_EQ(answer.error.statusCode, c.status);
        EXPECT_EQ(answer.error.messageKey, c.key);
        EXPECT_EQ(answer.error.rawError, c.raw);
    }
    http.answers["/auth/rename"] = {200, R"({"success":true,"displayName":"Ann","redDiamond":70})"};
    EXPECT_EQ(Await(RenameApiClient::Rename("Ann")).record->redDiamond, 70);
}

TEST_F(AccountServicesTest, RefusalsAreExplained) {
    // A status means different things to the two forms: 401 is a wrong login but unknown to
    // registration, 409 is a taken name there but unknown to login.
    struct Case {
        int status;
        std::string body, login, registration;
    };
    const auto text = [](const char* key) { return L10n::Get(key); };
    const std::string unknown = text("login.error.unknown"), invalid = text("login.error.invalid_data");
    const std::string soon = R"({"messageKey":"login.error.account_locked","args":["spam"],"lockedUntil":")";
    // A known key outweighs the status, as the 409 with auth.session.expired shows; an unknown one
    // falls back to it, and its message is not shown. From midnight to 01:30 is an hour and a
    // half, which login rounds up to 2, while a time already past gives no hours.
    for (const Case& c : {
             Case{400, "", invalid, invalid},
             Case{401, "not json", text("login.error.invalid_credentials"), unknown},
             Case{409, "{}", unknown, text("login.register.username_taken")},
             Case{503, "", text("server.maintenance.login_blocked"), text("server.maintenance.login_blocked")},
             Case{0, "", unknown, unknown},
             Case{418, R"({"messageKey":"no.such.key","message":"Tea?"})", unknown, unknown},
             Case{409, R"({"messageKey":"auth.session.expired"})", text("auth.session.expired"),
                  text("auth.session.expired")},
             // The tests' clock stands at midnight, 25 December 2025.
             Case{401, soon + "2025-12-25T01:30:00Z\"}", L10n::Format("login.error.account_locked_hours", "spam", "2"),
                  L10n::Format("login.error.account_locked", "spam")},
             Case{401, soon + "2025-12-24T23:00:00Z\"}", L10n::Format("login.error.account_locked", "spam"),
                  L10n::Format("login.error.account_locked", "spam")},
         }) {
        HttpResponse response{.status = c.status, .body = c.body};
        EXPECT_EQ(AuthRefusal::OfLogin(response), c.login) << c.status << c.body;
        EXPECT_EQ(AuthRefusal::OfRegistration(response), c.registration) << c.status << c.body;
    }

    for (const auto& [until, text] : {std::pair{"2025-12-25T01:30:00Z", "This account is locked, hours left: 2."},
                                      {"", "This account is locked."}}) {
        // No args are sent, so the reason stays blank. Trimming works on the ends only: a gap left
        // inside the sentence would fail.
        const auto body = Filled(R"({{"messageKey":"login.error.account_locked","lockedUntil":"{0}"}})", until);
        EXPECT_EQ(Utf8::Trimmed(AuthRefusal::OfLogin({.status = 401, .body = body})), text) << "without a reason";
    }

    // A time that names no zone is the device's own.
    setenv("TZ", "UTC-7", 1);
    // POSIX reverses the sign in TZ: UTC-7 lies seven hours ahead, so 08:30 there is 01:30 UTC and
    // again 2 hours are left. The C library takes the new zone over here.
    tzset();
    const HttpResponse locked{.status = 401, .body = soon + "2025-12-25T08:30:00\"}"};
    EXPECT_EQ(AuthRefusal::OfLogin(locked), L10n::Format("login.error.account_locked_hours", "spam", "2"));
    // The zone belongs to the whole process and would shift local times in later tests.
    unsetenv("TZ");
    tzset();
}

// Each rule returns the key of the first thing wrong, or an empty text. Order matters where two
// apply: "a " is too short before its space counts against it, and blanks alone are no name.
TEST(AccountRulesTest, NameTheFirstFault) {
    const auto username = [](const char* name) { return AccountRules::FaultOfUsername(name); };
    EXPECT_EQ(username("   "), "login.register.username_required");
    EXPECT_EQ(username("a "), "login.register.username_too_short");
    EXPECT_EQ(username("sixteen_letters_"), "login.register.username_too_long");
    EXPECT_EQ(username("an na"), "login.register.username_no_spaces");
    EXPECT_EQ(username("an-na"), "login.register.username_invalid_chars");
    EXPECT_EQ(username("mây"), "login.register.username_invalid_chars");
    EXPECT_EQ(username("Anna_15_letters"), "");
    const auto password = [](size_t length) { return AccountRules::FaultOfPassword(std::string(length, 'x')); };
    EXPECT_EQ(password(0), "login.register.password_required");
    EXPECT_EQ(password(5), "login.register.password_too_short");
    // The sum is empty only if both are, which covers the shortest and the longest length allowed.
    EXPECT_EQ(password(6) + password(20), "");
    EXPECT_EQ(password(21), "login.register.password_too_long");
    EXPECT_EQ(AccountRules::FaultOfPassword("with space"), "login.register.password_no_spaces");
}

}  // namespace
