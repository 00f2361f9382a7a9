// A report: what is sent, what the player reads about it, and whom an answer concerns.

#include "PanelTest.h"
#include "ReadsNotices.h"
#include "engine/Input.h"
#include "engine/Text.h"
#include "social/ReportFrame.h"
#include "ui/L10n.h"

namespace {

// These tests fill in the report form, press its button and read the request, the result line and
// the notice that follow. The fixture opens the form on one player and scripts a good answer,
// which single tests replace with a failure or hold back. Each answer passes through the form's
// own handling, so the tests see both what is said in the form and what is told outside it.
struct Report : PanelTest, ReadsNotices {
    ScriptedHttp& http = server.http;
    ReportFrame& frame = AddPanel<ReportFrame>();

    Report() {
        http.requests.clear();  // the room was joined by one
        L10n::LoadLanguage("en");
        http.answers["/report/player"] = {200, R"({"success":true,"reportId":"r"})"};
        frame.SetTarget("bob", "Bobby");
    }

    void Send(const std::string& reason) {
        // A turn lets the form take up a new target or the last answer before it is filled in.
        app.Turn();
        static_cast<Input*>(Canvas::Find("reason"))->Set(reason);
        Press("sendReport");
    }
    static std::string Said() { return Canvas::Find("reportResult")->ShownText(); }
    static std::string Hint(const char* name) { return L10n::Format("report.hint", name); }
};

TEST_F(Report, SendsAReasonOfSomeLength) {
    // Spaces at the ends don't count: "  rude   " is only 4 characters long, one under the least
    // of 5, so nothing is sent.
    for (const char* reason : {"", "   ", "  rude   "}) Send(reason);
    EXPECT_TRUE(http.requests.empty());
    EXPECT_EQ(Said(), L10n::Format("report.error.reason_too_short", 5));

    Send(" He's " + std::string(400, 'x'));
    ASSERT_EQ(http.requests.size(), 1);
    const Value sent = Json::Read(http.requests[0].body);
    EXPECT_EQ(Fields(sent).Or("targetUsername", ""), "bob");
    // The text is cut to 300 characters before its ends are trimmed: " He's " is 6, which leaves
    // room for 294 of the x, and losing the first space makes it 299.
    EXPECT_EQ(Fields(sent).Or("reason", ""), "He's " + std::string(294, 'x'));
    EXPECT_EQ(notice, L10n::Get("report.notify.sent"));
    EXPECT_FALSE(frame.IsOpen());
}

// A message key in the body goes before the status: the last 429 has a key that no language knows
// and so gets the unknown error, while the 429 with an unreadable body is told by its status. A
// 200 counts only if its body says success.
TEST_F(Report, TellsWhyItWasNotTaken) {
    const struct {
        ScriptedHttp::Answer answer;
        std::string said;
    } cases[] = {
        {{0, ""}, L10n::Get("report.error.network")},
        {{401, ""}, L10n::Get("report.error.session_expired")},
        {{429, "<html>"}, L10n::Get("report.error.too_many")},
        {{500, ""}, L10n::Get("report.error.unknown")},
        {{200, R"({"success":false})"}, L10n::Get("report.error.unknown")},
        {{200, "<html>"}, L10n::Get("report.error.unknown")},
        {{400, R"({"messageKey":"report.error.reason_too_short","args":["9"]})"},
         L10n::Format("report.error.reason_too_short", 9)},
        {{429, R"({"messageKey":"no.such.key","args":["9"]})"}, L10n::Get("report.error.unknown")},
    };
    for (const auto& [answer, said] : cases) {
        http.answers["/report/player"] = answer;
        Send("He shouts.");
        EXPECT_EQ(Said(), said) << answer.status << answer.body;
    }
    // Failures are told in the form alone, which stays open for another try.
    EXPECT_EQ(notice, "");
    // Writing on takes the old error away and brings back the hint.
    static_cast<Input*>(Canvas::Find("reason"))->Set("He shouts a lot.");
    EXPECT_EQ(Said(), Hint("Bobby"));
}

TEST_F(Report, OneAtATimeAndItsAnswerConcernsNobodyElse) {
    for (const int status : {200, 500}) {
        notice.clear();
        http.requests.clear();
        // Only the status changes; the body still says success, and with 500 that must not count.
        http.answers["/report/player"].status = status;
        http.Hold();
        frame.SetTarget("bob", "Bobby");
        Send("He shouts.");
        // The first report is still on its way, so this press adds no request.
        Press("sendReport");
        frame.Close();
        frame.SetTarget("eve", "Evi");
        app.Turn();
        // The form now stands open for Evi, but it stays locked until the report about Bobby has
        // its answer.
        EXPECT_EQ(Said(), L10n::Get("report.sending"));
        EXPECT_FALSE(Canvas::Find("reason")->Reacts());
        EXPECT_EQ(http.requests.size(), 1);
        http.Release();
        app.Turn();
        // The answer frees the form without closing it or writing its result there, as it was
        // about somebody else. A success is still told as a notice.
        EXPECT_EQ(Said(), Hint("Evi"));
        EXPECT_TRUE(Canvas::Find("reason")->Reacts());
        EXPECT_EQ(notice, status == 200 ? L10n::Get("report.notify.sent") : "");
        frame.Close();
    }
}

}  // namespace
