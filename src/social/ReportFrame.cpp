/*
 * Asks for a reason and sends it as a report on one player. SetTarget stores who it is and opens
 * the frame, HandleConfirm checks the text, and Report sends it and waits. _inFlight lasts from
 * sending to the answer, and AwaitReason derives from it the message and whether input and button
 * react, so it has to run after each change of that flag.
 */
#include "social/ReportFrame.h"

#include "engine/Log.h"
#include "engine/Utf8.h"
#include "engine/Widgets.h"
#include "social/ReportApiClient.h"
#include "ui/L10n.h"
#include "ui/Notify.h"

// The names are stored before opening, because OnEnable puts the display name into the hint.
void ReportFrame::SetTarget(const std::string& username, const std::string& displayName) {
    _targetUsername = username;
    _targetDisplayName = displayName;
    Open();
}

void ReportFrame::OnBuild() {
    closeOnOutsideClick = false;  // a press that only puts the keyboard away must not cost the text
    auto& box = Window(*this, "remote.btn.report", {.width = 860});
    _resultText = box.Text({.align = Align::Centre, .width = Fill, .name = "reportResult"});
    _resultText->SetLimits({0, 3 * 48}, {});  // three lines, so that an answer moves nothing
    _reasonInput = box.Input({.hint = "report.placeholder",
                              .limit = int(ReportApiClient::REASON_MAX_LEN),
                              .onChange = [this](auto&) { AwaitReason(); },
                              .onSubmit = [this](auto&) { HandleConfirm(); },
                              .name = "reason"});
    _confirmButton =
        box.Button("report.btn.confirm", [this] { HandleConfirm(); }, {.width = 480, .name = "sendReport"});
}

void ReportFrame::OnEnable() {
    Listen(L10n::OnLanguageChanged, &ReportFrame::AwaitReason);
    // Drops what was typed the last time. AwaitReason is called right after, so the button is
    // matched to the empty field.
    _reasonInput->SetSilently("");
    AwaitReason();
    _reasonInput->Focus();
}

// Brings message, input and button in line with the present state. It runs on each change of the
// text, too, and so replaces an error with the hint as soon as the player types on.
void ReportFrame::AwaitReason() {
    ShowMessage(_inFlight ? L10n::Get("report.sending") : L10n::Format("report.hint", _targetDisplayName),
                Palette::Quiet);
    _reasonInput->reacts = !_inFlight;
    _confirmButton->reacts = !_inFlight && !Reason().empty();
}

std::string ReportFrame::Reason() const { return std::string(Utf8::Trimmed(_reasonInput->Value())); }

void ReportFrame::ShowMessage(const std::string& text, Colour colour) {
    _resultText->Set(Literal(text));
    _resultText->SetColour(colour);
}

// Reached from the button and from the input's submit. The latter doesn't pass through the button,
// so its state is tested here, which also keeps a second report from starting while one is on its
// way.
void ReportFrame::HandleConfirm() {
    if (!_confirmButton->reacts || _targetUsername.empty()) return;
    // Counted after trimming: "  abcd " has 4 units, fewer than 5, and gets the error. The upper
    // limit is kept by the input itself.
    if (Utf8::Utf16Length(Reason()) < ReportApiClient::REASON_MIN_LEN)
        return ShowMessage(L10n::Format("report.error.reason_too_short", int(ReportApiClient::REASON_MIN_LEN)),
                           Palette::Error);
    // Report takes both texts by value, since the members may belong to another target before the
    // answer is there.
    RunBeyondClosing(Report(_targetUsername, Reason()));
}

// Meanwhile the frame may have been closed, or opened for somebody else, whose turn comes with the answer.
Task<> ReportFrame::Report(std::string username, std::string reason) {
    _inFlight = true;
    _reasonInput->Leave();
    AwaitReason();
    const auto answer = co_await ReportApiClient::ReportPlayer(username, reason);
    // Cleared before AwaitReason, which would otherwise go on showing that the report is being
    // sent.
    _inFlight = false;
    AwaitReason();
    // If the frame was opened for B while the report on A was under way, A's answer neither closes
    // it nor puts an error into it. The notice of success comes in any case.
    const bool isOpenForTarget = IsOpen() && _targetUsername == username;
    if (answer.record) {
        Notify(L10n::Get("report.notify.sent"));
        if (isOpenForTarget) Close();
    } else if (isOpenForTarget) {
        const GatewayError& error = answer.error;
        // Has to follow AwaitReason above, which would overwrite the error with the hint.
        ShowMessage(ResolveErrorText(error), Palette::Error);
        Log::Warning("[RemotePlayerModerationView] Report '" + username + "' lỗi: " +
                     Filled("status={0} key={1} raw={2}", error.statusCode, error.messageKey, error.rawError));
    }
}

// A message key from the server goes before the status code. A key that has no text here gives the
// unknown error even with status 401 or 429; the codes are looked at only without a key.
std::string ReportFrame::ResolveErrorText(const GatewayError& error) {
    if (L10n::HasKey(error.messageKey))
        return Filled(L10n::Get(error.messageKey), std::vector<TextArgument>(error.args.begin(), error.args.end()));
    if (!error.messageKey.empty()) return L10n::Get("report.error.unknown");
    // 0 stands for a request that got no answer from the server.
    if (error.statusCode == 0) return L10n::Get("report.error.network");
    if (error.statusCode == 401) return L10n::Get("report.error.session_expired");
    if (error.statusCode == 429) return L10n::Get("report.error.too_many");
    return L10n::Get("report.error.unknown");
}
