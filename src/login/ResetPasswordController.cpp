/*
 * Resets a password in two steps: GetCode has a code sent for the address, and Reset hands that
 * code in with the new password. _codeSent joins the two, for Reset refuses to run before a code
 * was sent and after one was used. A new password is announced through OnNewPassword, which the
 * login form listens to. _unansweredFor remembers a try whose outcome is unknown, so that the next
 * refusal can be read rightly.
 */
#include "login/ResetPasswordController.h"

#include "engine/Utf8.h"
#include "session/AccountRules.h"
#include "session/ServerConfig.h"
#include "ui/L10n.h"
#include "ui/Notify.h"
#include "ui/PasswordVisibilityToggle.h"

void ResetPasswordController::OnOpenClicked() {
    if (!ServerConfig::SelectedServer()) {
        Notify(L10n::Get("server.select_required"));
    } else if (Instance) {
        Instance->Open();
    }
}

void ResetPasswordController::OnBuild() {
    constexpr float Width = 880;
    auto& box = Window(*this, "auth.forgot.title", {.width = Width});
    box.Text("auth.forgot.help", {.align = Align::Centre, .width = Fill});
    emailInput = box.Input(
        {.hint = "auth.forgot.email", .onSubmit = [this](auto&) { newPasswordInput->Focus(); }, .width = Fill});
    newPasswordInput =
        PasswordVisibilityToggle::AddField(box, {.hint = "auth.forgot.new_password",
                                                 .onSubmit = [this](auto&) { RunBeyondClosing(GetCode()); },
                                                 .width = Fill});
    btnGetCode = box.Button("auth.forgot.get_code", [this] { RunBeyondClosing(GetCode()); },
                            {.style = ButtonStyle::Blue, .once = true, .width = Fill});
    verCodeInput = box.Input(
        {.hint = "auth.forgot.code", .onSubmit = [this](auto&) { RunBeyondClosing(Reset()); }, .width = Fill});
    msgText = box.Text({.minSize = TextSize::Small,
                        .align = Align::Centre,
                        .lines = 2,
                        .width = Fill,
                        .height = 72,  // also while it is empty, so that a message moves nothing
                        .name = "reset_message"});
    btnReset = box.Button("auth.forgot.reset", [this] { RunBeyondClosing(Reset()); }, {.once = true, .width = Fill});
}

// Every opening begins anew. A request that is still on its way goes on, and tells here how it ended.
void ResetPasswordController::OnEnable() {
    // The panel is used again and again, so nothing of the last opening may stay: neither its code
    // nor its unanswered try.
    _codeSent = false;
    _isResetting = {};
    _unansweredFor.clear();
    for (auto& field : {emailInput, newPasswordInput, verCodeInput}) field->SetSilently("");
    msgText->Set({});
    btnGetCode->reacts = true;
    btnReset->reacts = false;
}

// Returns the first fault from top to bottom, or an empty text for none. GetCode passes false, as
// there is no code to ask for yet.
std::string ResetPasswordController::FaultOfFields(bool needsCode) const {
    if (Utf8::Trimmed(emailInput->Value()).empty()) return "auth.email.empty";
    if (needsCode && Utf8::Trimmed(verCodeInput->Value()).empty()) return "auth.email.code_invalid";
    return AccountRules::FaultOfPassword(newPasswordInput->Value());
}

Task<> ResetPasswordController::GetCode() {
    // Enter in the password field comes here too, so the button's state doubles as the guard
    // against a second request.
    if (!btnGetCode->reacts) co_return;
    const std::string fault = ServerConfig::SelectedServer() ? FaultOfFields(false) : "server.select_required";
    if (!fault.empty()) co_return ShowMessage(L10n::Get(fault), true);

    btnGetCode->reacts = false;
    // The new password is sent along already here, which is why it is checked before a code is
    // asked for.
    const auto answer = co_await AuthApiClient::SendForgotPasswordCode(std::string(Utf8::Trimmed(emailInput->Value())),
                                                                       newPasswordInput->Value());
    btnGetCode->reacts = true;
    if (const std::string refusal = AuthApiClient::FaultOf(answer); !refusal.empty())
        co_return ShowMessage(refusal, true);
    _codeSent = true;
    // A new code may come while a reset is still running; the button then has to wait for that one
    // to end.
    btnReset->reacts = !_isResetting;
    ShowMessage(L10n::Get("auth.forgot.code_sent"), false);
}

Task<> ResetPasswordController::Reset() {
    if (_isResetting) co_return;
    const std::string fault = _codeSent ? FaultOfFields(true) : "auth.forgot.code_first";
    if (!fault.empty()) co_return ShowMessage(L10n::Get(fault), true);

    const auto resetting = _isResetting.Take();
    btnReset->reacts = false;
    // The password that was sent is the one to announce, whatever the field holds after the wait.
    const std::string password = newPasswordInput->Value();
    const auto answer = co_await AuthApiClient::ResetPasswordWithCode(
        std::string(Utf8::Trimmed(emailInput->Value())), std::string(Utf8::Trimmed(verCodeInput->Value())), password);
    const std::string refusal = AuthApiClient::FaultOf(answer);
    if (refusal.empty()) OnNewPassword(password);
    // The code is good for one reset, and for another try after a failed one.
    _codeSent = btnReset->reacts = !refusal.empty();
    // Refused after a try that wasn't answered, it has probably done its work.
    const bool isAnswered = answer.IsSuccess() || answer.refusalStatus != 0;
    // Say the first try gets no answer: its password is kept. If the second is refused, that
    // password comes out here as earlier and is announced, not the one just typed. An answered try
    // leaves nothing behind, so this happens once.
    const std::string earlier = std::exchange(_unansweredFor, isAnswered ? "" : password);
    if (isAnswered && !refusal.empty() && !earlier.empty()) {
        OnNewPassword(earlier);
        co_return ShowMessage(refusal + "\n" + L10n::Get("auth.forgot.may_be_set"), true);
    }
    ShowMessage(refusal.empty() ? L10n::Get("auth.forgot.reset_success") : refusal, !refusal.empty());
}

void ResetPasswordController::ShowMessage(const std::string& text, bool isError) {
    msgText->Set(Literal(text));
    msgText->SetColour(isError ? Palette::Error : Palette::Good);
}
