/*
 * Builds and runs the account page: e-mail address, password and deletion. Each press checks its
 * input, then hands a coroutine to Request, so that the work goes on even when the panel closes.
 * As an answer can thus come late, several tasks remember `_visit` and open a frame only if the
 * tab has not been closed since. Most requests go through AnswerTo, which locks the buttons, tells
 * a fault and returns nothing on failure; checking the current password and deleting the account
 * handle their answers themselves.
 */
#include "hud/AccountTab.h"

#include "engine/Log.h"
#include "engine/Preferences.h"
#include "engine/Utf8.h"
#include "engine/Widgets.h"
#include "hud/LogoutController.h"
#include "session/AccountRules.h"
#include "session/AuthApiClient.h"
#include "session/AuthSession.h"
#include "session/GameManager.h"
#include "ui/L10n.h"
#include "ui/LocalSettingsCache.h"
#include "ui/Notify.h"
#include "ui/PasswordVisibilityToggle.h"
#include "ui/SecureTokenStorage.h"

// For addresses, codes and the account name. Passwords are read with Value() as they are, so a
// space at either end of them counts.
static std::string TrimmedValue(const Ref<Input>& field) { return std::string(Utf8::Trimmed(field->Value())); }

// The task belongs to the panel above, not to this tab. The tab must lie below a UIPanelBase, as
// the result of the search is not checked.
void AccountTab::Request(Task<> task) { node.GetAbove<UIPanelBase>()->RunBeyondClosing(std::move(task)); }

// The buttons stay off until there is an answer. A refusal is told, and gives nothing. What can be done only once may
// have been done already, and only the answer was lost: then `isDone` says so.
static Task<std::optional<AuthApiClient::GenericSuccessResponse>> AnswerTo(Task<AuthApiClient::SuccessAnswer> request,
                                                                           std::vector<Ref<Button>> buttons,
                                                                           std::function<Task<bool>()> isDone = {}) {
    for (const auto& button : buttons) button->reacts = false;
    const auto answer = co_await std::move(request);
    const std::string fault = AuthApiClient::FaultOf(answer);
    // The extra question is asked only after a fault, and the buttons are still off while it runs,
    // so nothing can be sent twice in the meantime.
    const bool isSuccess = fault.empty() || (isDone && co_await isDone());
    for (const auto& button : buttons) button->reacts = true;
    // If only `isDone` confirmed the success, there may be no record. The caller then gets a
    // default one and must cope with empty fields, as ConfirmCode does with the address.
    if (isSuccess) co_return answer.record.value_or(AuthApiClient::GenericSuccessResponse());
    Notify(fault);
    co_return std::nullopt;
}

// On a short screen the tab scrolls, and what opens may lie below.
void AccountTab::Reveal(Element& frame) {
    frame.Show();
    node.GetAbove<ScrollList>()->ScrollTo(frame);
}

void AccountTab::OnCreate() {
    Box& tab = *node.Get<Box>();
    const BoxOptions page{.frame = "ui/page", .gap = 12};
    BuildEmail(tab.Column(page));
    BuildPassword(tab.Column(page));
    BuildDeletion(tab.Column(page));
}

void AccountTab::OnEnable() {
    // Counted up on opening and on closing. A request begun at visit 5 finds 6 after closing and 7
    // after opening again, so its late answer never matches a newer visit.
    ++_visit;
    for (auto& frame : {_frameVerCodeEmail, _frameChangePassword, _frameDeleteAccount}) frame->Hide();
    _btnDeleteAccount->Show();
    _currentPasswordInput->SetSilently("");
    // Asked again on each opening until it has succeeded once.
    if (!accountInfoFetched) Run(LoadAccountInfo());
}

void AccountTab::OnDisable() {
    ++_visit;
    // Closing also empties the new password's fields and forgets the verified password, so neither
    // is kept while the tab is away.
    CloseChangePassword();
}

// ---- the e-mail address

void AccountTab::BuildEmail(Box& page) {
    page.Heading("account.email");

    auto& address = page.Column({.gap = 12, .align = Align::Centre});
    _emailInput = address.Input({.hint = "account.email.hint", .width = Fill, .name = "email"});
    _btnSendEmailCode =
        address.Button("account.email.send_code", [this] { OnSendEmailCodeClicked(); }, {.once = true, .width = Fill});
    // This row and the verified one below take turns; ApplyEmailStateToUI shows exactly one of
    // them.
    _addressRow = address;

    auto& verified = page.Column({.gap = 12, .align = Align::Centre});
    // As high as the field, so that nothing moves when the account is known.
    auto& known = verified.Row({.height = Pointer::SmallestTarget});
    _emailVerifiedText = known.Text({.colour = Palette::Good, .lines = 1, .name = "verifiedEmail"});
    _btnDeleteEmail = verified.Button("account.email.remove", [this] { Request(SendDeleteCode()); },
                                      {.style = ButtonStyle::Blue, .once = true, .width = Fill});
    _verifiedRow = verified;

    auto& code = page.Column({.gap = 12});
    code.Text("account.email.code_help");
    _verCodeInput = code.Input({.hint = "account.email.code", .width = Fill, .name = "emailCode"});
    auto& answers = code.Row();
    _btnVerCodeCancel = answers.Button("ui.common.cancel", [this] { _frameVerCodeEmail->Hide(); },
                                       {.style = ButtonStyle::Blue, .name = "cancelCode"});
    _btnVerCodeConfirm = answers.Button("ui.common.confirm", [this] { OnVerCodeConfirmClicked(); },
                                        {.once = true, .name = "confirmCode"});
    _frameVerCodeEmail = code;
    // Until the server has answered, the account counts as one without a verified address.
    ApplyEmailStateToUI("", false);
}

Task<> AccountTab::LoadAccountInfo() {
    // Kept to find out after the wait whether the player has typed. If the field was empty and now
    // holds "ab", the address from the server is applied first and then "ab" is put back.
    const std::string before = _emailInput->Value();
    const auto answer = co_await AuthApiClient::GetAccountInfo();
    if (!answer.IsSuccess())
        Log::Warning("[SettingController] GetAccountInfo failed: " + answer.errorKey + " / " + answer.errorText);
    accountInfoFetched = answer.IsSuccess();
    // Without a record the page stays as it is, and what was typed remains.
    if (!answer.record) co_return;
    const std::string typed = _emailInput->Value();
    ApplyEmailStateToUI(answer.record->email, answer.record->emailVerified);
    if (typed != before) _emailInput->SetSilently(typed);  // the player was faster
}

void AccountTab::ApplyEmailStateToUI(const std::string& email, bool verified) {
    // A verified flag without an address counts as unverified, else an empty line would stand
    // where the field should be.
    const bool isVerified = verified && !email.empty();
    _verifiedRow->Show(isVerified);
    _addressRow->Show(!isVerified);
    _emailVerifiedText->Set(Literal(email));
    _emailInput->SetSilently(email);
}

void AccountTab::OnSendEmailCodeClicked() {
    const std::string email = TrimmedValue(_emailInput);
    if (email.empty())
        Notify(L10n::Get("auth.email.error.empty"));
    else
        Request(SendEmailCode(email));
}

// The address is taken by value, because the coroutine lives longer than the local string of the
// click that started it.
Task<> AccountTab::SendEmailCode(std::string email) {
    const int visit = _visit;
    const auto answer = co_await AnswerTo(AuthApiClient::SendEmailVerifyCode(email), {_btnSendEmailCode});
    if (!answer) co_return;
    if (answer->alreadyVerified) {
        // The server's address wins; the typed one stands in when the answer carries none. This is
        // applied whatever the visit, since it is a fact about the account.
        ApplyEmailStateToUI(answer->email.empty() ? email : answer->email, true);
        co_return Notify(L10n::Get("auth.email.already_verified"));
    }
    // After the tab was closed, no code frame opens by itself. The notice still comes, because the
    // code has been sent.
    if (visit == _visit) OpenCodeFrame(false);
    Notify(L10n::Get("auth.email.code_sent"));
}

Task<> AccountTab::SendDeleteCode() {
    const int visit = _visit;
    if (!co_await AnswerTo(AuthApiClient::SendEmailDeleteCode(), {_btnDeleteEmail})) co_return;
    if (visit == _visit) OpenCodeFrame(true);
    Notify(L10n::Get("auth.email.delete.code_sent"));
}

void AccountTab::OpenCodeFrame(bool removesAddress) {
    // One frame serves both errands, verifying an address and removing it. The flag must be set
    // whenever it opens, as the confirm button has nothing else to tell them apart.
    _codeRemovesAddress = removesAddress;
    _verCodeInput->SetSilently("");
    Reveal(*_frameVerCodeEmail);
}

void AccountTab::OnVerCodeConfirmClicked() {
    const std::string code = TrimmedValue(_verCodeInput);
    if (code.empty())
        Notify(L10n::Get("auth.email.code_invalid"));
    else
        Request(ConfirmCode(code, _codeRemovesAddress));
}

// The errand is passed as a copy, so the task keeps its own even if the frame is opened for the
// other one during the wait.
Task<> AccountTab::ConfirmCode(std::string code, bool removesAddress) {
    // Read before the wait, so that later typing cannot change which address is shown as verified.
    const std::string typedEmail = TrimmedValue(_emailInput);
    auto request = removesAddress ? AuthApiClient::VerifyEmailDeleteCode(code) : AuthApiClient::VerifyEmailCode(code);
    const auto isDone = [removesAddress]() -> Task<bool> {
        const auto account = co_await AuthApiClient::GetAccountInfo();
        if (!account.record) co_return false;
        // Verifying is done when the address is verified, removing when it no longer is. Without a
        // record nothing can be told, and the fault stands.
        co_return account.record->emailVerified != removesAddress;
    };
    // Cancel is off as well, so the frame cannot be dismissed while the code is being checked.
    const auto answer = co_await AnswerTo(std::move(request), {_btnVerCodeConfirm, _btnVerCodeCancel}, isDone);
    if (!answer) co_return;
    _frameVerCodeEmail->Hide();
    if (removesAddress) {
        ApplyEmailStateToUI("", false);
        co_return Notify(L10n::Get("auth.email.delete.success"));
    }
    ApplyEmailStateToUI(answer->email.empty() ? typedEmail : answer->email, true);
    Notify(L10n::Get("auth.email.verified"));
}

// ---- the password

void AccountTab::BuildPassword(Box& page) {
    page.Heading("account.password");
    _currentPasswordInput = PasswordVisibilityToggle::AddField(
        page, {.hint = "account.password.current", .width = Fill, .name = "currentPassword"});
    _btnChangePassword = page.Button("account.password.change", [this] { OnChangePasswordOpenClicked(); },
                                     {.width = Fill, .name = "changePassword"});

    auto& change = page.Column({.gap = 12});
    _changePassNewInput = PasswordVisibilityToggle::AddField(
        change, {.hint = "account.password.new", .width = Fill, .name = "newPassword"});
    _changePassConfirmInput = PasswordVisibilityToggle::AddField(
        change, {.hint = "account.password.again", .width = Fill, .name = "newPasswordAgain"});
    auto& answers = change.Row();
    _btnChangePassCancel = answers.Button("ui.common.cancel", [this] { CloseChangePassword(); },
                                          {.style = ButtonStyle::Blue, .name = "cancelPassword"});
    _btnChangePassConfirm =
        answers.Button("ui.common.confirm", [this] { OnChangePasswordConfirmClicked(); }, {.name = "confirmPassword"});
    _frameChangePassword = change;
}

void AccountTab::OnChangePasswordOpenClicked() {
    const std::string& current = _currentPasswordInput->Value();
    if (current.empty())
        Notify(L10n::Get("auth.password.current_required"));
    else
        Request(VerifyCurrentPassword(current));
}

// The first of two steps: only when the server accepts the current password does the frame for the
// new one open. AnswerTo is not used, because here a fault must stay untold once the tab has been
// closed.
Task<> AccountTab::VerifyCurrentPassword(std::string current) {
    const int visit = _visit;
    _btnChangePassword->reacts = false;
    const auto answer = co_await AuthApiClient::VerifyCurrentPassword(current);
    // Switched on before the visit is compared; after an early return the button would otherwise
    // stay dead.
    _btnChangePassword->reacts = true;
    // This must come before the password is stored. OnDisable has already cleared it, and a late
    // answer would put it back.
    if (visit != _visit) co_return;
    if (const std::string fault = AuthApiClient::FaultOf(answer); !fault.empty()) co_return Notify(fault);
    // Kept for ChangePassword and for the comparison with the new one, until CloseChangePassword
    // clears it. The field itself may be edited meanwhile without effect on the change.
    _verifiedCurrentPassword = current;
    _changePassNewInput->SetSilently("");
    _changePassConfirmInput->SetSilently("");
    _btnChangePassword->Hide();
    Reveal(*_frameChangePassword);
}

// Gives the key of the first fault, or an empty string if there is none. Empty fields come before
// a mismatch, so that a missing repetition is not called a wrong one.
static std::string FaultOfNewPassword(const std::string& fresh, const std::string& again, const std::string& current) {
    if (fresh.empty() || again.empty()) return "auth.password.fields_required";
    if (fresh != again) return "auth.password.confirm_mismatch";
    if (const std::string fault = AccountRules::FaultOfPassword(fresh); !fault.empty()) return fault;
    return fresh == current ? "auth.password.same_as_current" : "";
}

void AccountTab::OnChangePasswordConfirmClicked() {
    const std::string& fresh = _changePassNewInput->Value();
    const std::string fault = FaultOfNewPassword(fresh, _changePassConfirmInput->Value(), _verifiedCurrentPassword);
    if (fault.empty())
        Request(ChangePassword(_verifiedCurrentPassword, fresh));
    else
        Notify(L10n::Get(fault));
}

Task<> AccountTab::ChangePassword(std::string current, std::string fresh) {
    auto request = AuthApiClient::ChangePassword(current, fresh);
    // If the answer was lost, the new password is tried as the current one: when the server
    // accepts it, the change has gone through.
    const auto isDone = [fresh]() -> Task<bool> {
        co_return AuthApiClient::FaultOf(co_await AuthApiClient::VerifyCurrentPassword(fresh)).empty();
    };
    if (!co_await AnswerTo(std::move(request), {_btnChangePassConfirm, _btnChangePassCancel}, isDone)) co_return;
    // The next start logs in with what the device remembers.
    if (LocalSettingsCache::HasCachedCredentials()) LocalSettingsCache::SetPassword(fresh);
    _currentPasswordInput->SetSilently("");
    CloseChangePassword();
    Notify(L10n::Get("auth.password.change_success"));
}

// Shared by cancel, success and the closing of the tab. The field of the current password is left
// alone, so after a cancel it need not be typed again.
void AccountTab::CloseChangePassword() {
    _frameChangePassword->Hide();
    _btnChangePassword->Show();
    _changePassNewInput->SetSilently("");
    _changePassConfirmInput->SetSilently("");
    _verifiedCurrentPassword.clear();
}

// ---- the end

void AccountTab::BuildDeletion(Box& page) {
    page.Heading("account.delete");
    _btnDeleteAccount = page.Button("account.delete.open", [this] { OnDeleteAccountOpen(); },
                                    {.style = ButtonStyle::Red, .width = Fill, .name = "deleteAccount"});

    auto& frame = page.Column({.gap = 12});
    auto& warning = frame.Column({.frame = "ui/toast", .padding = Sides(28, 16)});
    _deleteAccountMsg = warning.Text({.markup = true});
    _deleteAccountInput = frame.Input({.hint = "delete.account.placeholder",
                                       .onChange = [this](auto&) { OnDeleteAccountInputChanged(); },
                                       .width = Fill,
                                       .name = "accountName"});
    _deleteAccountErrorText = frame.Text({.colour = Palette::Error, .name = "deleteError"});
    auto& answers = frame.Row();
    _btnDeleteCancel = answers.Button("ui.common.cancel", [this] { OnDeleteAccountCancel(); },
                                      {.style = ButtonStyle::Blue, .name = "cancelDelete"});
    _btnDeleteAccept = answers.Button("account.delete.accept", [this] { OnDeleteAccountAccept(); },
                                      {.style = ButtonStyle::Red, .name = "acceptDelete"});
    _frameDeleteAccount = frame;
}

void AccountTab::OnDeleteAccountOpen() {
    _expectedUsername = GameManager::Username();
    // The stored name stands in when the game has none. If both are empty, the accept button never
    // appears, as OnDeleteAccountInputChanged demands a name.
    if (_expectedUsername.empty()) _expectedUsername = Preferences::GetText("username");
    _deleteAccountMsg->Set(
        L10n::Format("delete.account.msg", "<b><color=#FFD700>" + Literal(_expectedUsername) + "</color></b>"));
    _deleteAccountInput->SetSilently("");
    // Called by hand, since setting the field silently does not report a change. It hides an old
    // error and the accept button.
    OnDeleteAccountInputChanged();
    _btnDeleteAccount->Hide();
    Reveal(*_frameDeleteAccount);
}

void AccountTab::OnDeleteAccountInputChanged() {
    _deleteAccountErrorText->Hide();
    // The name must match exactly, apart from spaces around it: "abc " passes for "abc", "Abc"
    // does not.
    _btnDeleteAccept->Show(!_expectedUsername.empty() && TrimmedValue(_deleteAccountInput) == _expectedUsername);
}

void AccountTab::OnDeleteAccountCancel() {
    _frameDeleteAccount->Hide();
    _btnDeleteAccount->Show();
}

void AccountTab::OnDeleteAccountAccept() {
    // Compared once more at the press, so the request does not depend on the button having been
    // hidden in time.
    if (TrimmedValue(_deleteAccountInput) == _expectedUsername)
        Request(DeleteAccount(_expectedUsername));
    else
        ShowDeleteError(L10n::Get("delete.account.error.mismatch"));
}

// Whose account is gone has no valid token any more.
static Task<bool> IsAccountGone() {
    const int status = (co_await AuthApiClient::GetAccountInfo()).refusalStatus;
    co_return status == 401 || status == 404;
}

// Does not use AnswerTo: a fault belongs into the frame beside the field, and after a success the
// buttons stay off, because the logout follows.
Task<> AccountTab::DeleteAccount(std::string username) {
    _btnDeleteAccept->reacts = _btnDeleteCancel->reacts = false;
    const auto answer = co_await AuthApiClient::DeleteAccount(username);
    const std::string fault = AuthApiClient::FaultOf(answer);
    // A status of 0 without success means that no refusal came either. Only then is it worth
    // asking whether the account is gone; a real refusal is taken at its word.
    const bool isUnanswered = !answer.IsSuccess() && answer.refusalStatus == 0;
    if (fault.empty() || (isUnanswered && co_await IsAccountGone())) co_return OnDeleteSuccess();
    _btnDeleteAccept->reacts = _btnDeleteCancel->reacts = true;
    Log::Warning("[SettingController] DeleteAccount failed: " + answer.errorKey + " / " +
                 (answer.record ? answer.record->message : answer.errorText));
    ShowDeleteError(fault);
}

// Nothing of the account stays on the device. The notice outlives the scene.
void AccountTab::OnDeleteSuccess() {
    Preferences::Delete("accessToken");
    Preferences::Delete("username");
    AuthSession::End();
    SecureTokenStorage::ClearAll();
    LocalSettingsCache::ClearCredentials();
    Notify(L10n::Get("delete.account.success"));
    // Comes last, when stored tokens, name and credentials have been cleared, so the logout starts
    // from a device that no longer remembers the account.
    LogoutController::ExecuteLogout();
}

void AccountTab::ShowDeleteError(const std::string& text) {
    // The answer may come after the frame was closed. The error would then be invisible in it, so
    // it is told as a notice.
    if (!_frameDeleteAccount->IsShown()) return Notify(text);
    _deleteAccountErrorText->Set(Literal(text));
    _deleteAccountErrorText->Show();
}
