/*
 * Builds the login and register forms on two pages, one shown at a time, and carries a player from
 * typed fields to the game's scene. Login and Register check the fields, set the forms busy and
 * send the request; a token leads to EnterGame, which begins the session and has DataPreloader
 * connect. From there events decide: OnPreloadDone enters the scene, OnPreloadError gives the form
 * back with a message. A successful registration only fills the login form. _authBusy keeps a
 * second request from starting, since Enter in a field runs the same tasks without asking whether
 * the button reacts.
 */
#include "login/Authenticate.h"

#include "engine/App.h"
#include "engine/Device.h"
#include "engine/Http.h"
#include "engine/Preferences.h"
#include "engine/Scene.h"
#include "engine/Utf8.h"
#include "login/ResetPasswordController.h"
#include "login/ServerSelectController.h"
#include "protocol/Fields.h"
#include "session/AccountRules.h"
#include "session/AuthApiClient.h"
#include "session/AuthRefusal.h"
#include "session/AuthSession.h"
#include "session/DataPreloader.h"
#include "session/GatewayClient.h"
#include "session/NetworkManager.h"
#include "session/ServerConfig.h"
#include "ui/L10n.h"
#include "ui/LoadingPopup.h"
#include "ui/LoadingProgressUI.h"
#include "ui/LocalSettingsCache.h"
#include "ui/PasswordVisibilityToggle.h"
#include "ui/SecureTokenStorage.h"
#include "ui/UIPanelBase.h"

// ---- the two forms

void Authenticate::OnCreate() {
    BuildLoginPanel();
    BuildRegisterPanel();
    // Both forms must be built by now, because ShowPanel reaches into both.
    ShowPanel(*loginPanel);
    userNameLoginInput->SetSilently(LocalSettingsCache::Username());
    passwordLoginInput->SetSilently(LocalSettingsCache::Password());
    Listen(App::OnKey, &Authenticate::TakeKey);
    // A password that was just reset goes straight into the login form, so the player needn't type
    // it again.
    Listen(ResetPasswordController::OnNewPassword,
           [this](const std::string& password) { passwordLoginInput->SetSilently(password); });
    Listen(DataPreloader::OnPreloadComplete, &Authenticate::OnPreloadDone);
    Listen(DataPreloader::OnPreloadFailed, &Authenticate::OnPreloadError);
}

// A window over the lower half of the screen, where thumbs are.
static Box& AddPanel(Component& form, const char* name, Label title, Ref<Box>& panel) {
    // RoomBelow keeps the bottom edge free for the strip of LoginUIController, which is just as
    // wide.
    constexpr float Width = 880, RoomBelow = 148;
    Box& page = form.node.AddChild(name).Add<Box>(Box::Flow::Screen);
    page.SetAt(At::Everywhere);
    // The caller gets two boxes: the page through panel, to show and hide the whole form, and the
    // window as the result, to put the fields in.
    panel = page;
    return Window(page, std::move(title),
                  {.closes = false,
                   .darkens = false,
                   .at = At::Bottom,
                   .width = Width,
                   .margin = {.top = 40, .bottom = RoomBelow}});
}

static Text& AddMessageLine(Box& box, const char* name) {
    // The height is fixed, so a form is as high with a message as without one.
    return box.Text({.size = TextSize::Normal,
                     .minSize = TextSize::Small,
                     .align = Align::Centre,
                     .lines = 2,
                     .width = Fill,
                     .height = 72,
                     .name = name});
}

void Authenticate::BuildLoginPanel() {
    Box& box = AddPanel(*this, "loginPanel", "login.title", loginPanel);
    pickServerLoginButton = PickServerLabelBootstrap::AddButton(box);
    userNameLoginInput = box.Input(
        {.hint = "login.username", .onSubmit = [this](auto&) { passwordLoginInput->Focus(); }, .width = Fill});
    passwordLoginInput = PasswordVisibilityToggle::AddField(
        box, {.hint = "login.password", .onSubmit = [this](auto&) { Run(Login()); }, .width = Fill});
    handleErrorLoginText = AddMessageLine(box, "login_message");
    loginButton = box.Button("login.submit", [this] { Run(Login()); }, {.once = true, .width = Fill});
    auto& others = box.Row();
    others.Button("login.register.open", [this] { ShowPanel(*registerPanel); },
                  {.style = ButtonStyle::Green, .width = Fit, .name = "create"});
    others.Button("login.forgot", [] { ResetPasswordController::OnOpenClicked(); },
                  {.style = ButtonStyle::Blue, .width = Fill});
}

void Authenticate::BuildRegisterPanel() {
    Box& box = AddPanel(*this, "registerPanel", "login.register.title", registerPanel);
    pickServerRegisterButton = PickServerLabelBootstrap::AddButton(box);
    userNameRegisterInput = box.Input({.hint = "login.username",
                                       .onSubmit = [this](auto&) { passwordRegisterInput->Focus(); },
                                       .width = Fill,
                                       .name = "new_username"});
    passwordRegisterInput =
        PasswordVisibilityToggle::AddField(box, {.hint = "login.password",
                                                 .onSubmit = [this](auto&) { repeatePasswordRegisterInput->Focus(); },
                                                 .width = Fill,
                                                 .name = "new_password"});
    repeatePasswordRegisterInput = PasswordVisibilityToggle::AddField(
        box, {.hint = "login.register.repeat", .onSubmit = [this](auto&) { Run(Register()); }, .width = Fill});
    handleErrorRegisterText = AddMessageLine(box, "register_message");
    handleErrorRegisterText->SetHeight(88);  // this form is as high as the other, or the window would jump
    auto& buttons = box.Row();
    buttons.Button("login.register.back", [this] { ShowPanel(*loginPanel); },
                   {.style = ButtonStyle::Blue, .width = 260});
    registerButton = buttons.Button("login.register.submit", [this] { Run(Register()); },
                                    {.style = ButtonStyle::Green, .once = true, .width = Fill, .name = "register"});
}

void Authenticate::ShowPanel(Box& panel) {
    // Compares addresses, so panel must be one of the two pages themselves; any other box would
    // hide both.
    loginPanel->Show(loginPanel.Get() == &panel);
    registerPanel->Show(registerPanel.Get() == &panel);
}

// At a desk, before any field was clicked: Tab begins to type, and Enter does what the form is for.
void Authenticate::TakeKey(const KeySample& key) {
    // A panel in front or the loading cover has the keys to itself; otherwise Enter there would
    // also send the form behind it.
    if (UIPanelBase::Front() || LoadingPopup::IsShown()) return;
    const bool logsIn = loginPanel->IsShown();
    if (key.key == Key::Tab) (logsIn ? userNameLoginInput : userNameRegisterInput)->Focus();
    if (key.key == Key::Enter) Run(logsIn ? Login() : Register());
}

Element& Authenticate::ShownWindow() const {
    // Whenever the login page is hidden, the register page counts as the shown one. The window is
    // looked up by its name below the page.
    return *(loginPanel->IsShown() ? loginPanel : registerPanel)->node.Find("window")->element;
}

// The server stays the chosen one meanwhile: only there is the token good that it is about to give.
void Authenticate::SetBusy(bool busy) {
    // Buttons stop reacting, but fields and keys can still start a task, so Login and Register ask
    // this flag first.
    _authBusy = busy;
    for (auto& button : {loginButton, registerButton, pickServerLoginButton, pickServerRegisterButton})
        button->reacts = !busy;
    loginButton->SetLabel(busy ? "loading.wait" : "login.submit");
    registerButton->SetLabel(busy ? "loading.wait" : "login.register.submit");
}

// ---- logging in

static HttpHeaders JsonHeaders() { return {{"Content-Type", "application/json"}}; }

static Value DeviceInfo() {
    const std::string system = Device::System();  // "Android 14"
    // The platform is the system's name up to its first space: "Android 14" has it at index 7,
    // which gives "Android". Without a space, find returns npos and substr takes the whole text.
    return Value::Map({{"model", Device::Model()},
                       {"os", system},
                       {"appVersion", Device::AppVersion()},
                       {"platform", system.substr(0, system.find(' '))}});
}

// The texts come by value, so that the coroutine owns them for as long as it runs.
static Task<HttpResponse> AskForToken(std::string username, std::string password) {
    const std::string request =
        Json::Write(Value::Map({{"username", username}, {"password", password}, {"device", DeviceInfo()}}));
    co_return co_await Http::Post(AuthApiClient::BaseUrl() + "/login", request, JsonHeaders());
}

Task<> Authenticate::Login() {
    // Everything up to SetBusy(true) is refused without a request, so those exits have nothing to
    // undo.
    if (_authBusy) co_return;
    // Copied before the wait: what is saved later is what the server accepted, even if the fields
    // have changed by then.
    const std::string username = userNameLoginInput->Value(), password = passwordLoginInput->Value();
    if (!ServerConfig::SelectedServer())
        co_return ShowLoginError(L10n::Get("server.select_required"), *pickServerLoginButton);
    // Trimming serves this test only: a name of mere spaces counts as missing, but any other is
    // sent as it was typed. A password of spaces passes.
    if (Utf8::Trimmed(username).empty() || password.empty())
        co_return ShowLoginError(L10n::Get("login.error.missing_fields"), *passwordLoginInput);

    SetBusy(true);
    handleErrorLoginText->Set({});
    const HttpResponse response = co_await AskForToken(username, password);
    // A success without a token is no login. It leaves this empty like a refusal does, and ends
    // below with the message for an unknown error.
    const std::string accessToken = response.IsSuccess() ? Fields(response.ReadJson()).Or("accessToken", "") : "";
    // Returns without SetBusy(false) on purpose: the forms must stay locked while the game loads.
    // OnPreloadError unlocks them.
    if (!accessToken.empty()) co_return EnterGame(accessToken, username, password);
    SetBusy(false);
    ShowLoginError(response.IsSuccess() ? L10n::Get("login.error.unknown") : AuthRefusal::OfLogin(response),
                   *passwordLoginInput);
}

// Stays busy until the room has told everything, or has failed.
void Authenticate::EnterGame(const std::string& accessToken, const std::string& username, const std::string& password) {
    // The session is set up first and the connection comes last, since its events end the wait: by
    // then the cover and the progress display must stand, so that OnPreloadError finds them to
    // take away.
    SecureTokenStorage::SaveToken(accessToken);
    Preferences::SetText("username", username);
    AuthSession::Begin(accessToken);
    NetworkManager::ClearSessionCaches();
    LocalSettingsCache::SaveCredentials(username, password);
    _cover.emplace();
    LoadingProgressUI::Show();
    Scenes::Prepare("Game");
    DataPreloader::Connect(accessToken);
}

// Neither the cover nor the busy state is taken back here, so the form can't be used again while
// the scenes change.
void Authenticate::OnPreloadDone() { Scenes::Enter("Game"); }

void Authenticate::OnPreloadError(const std::string& error) {
    // Undoes what EnterGame and Login left standing (cover, progress display, busy state), so that
    // the player can try again at once.
    _cover.reset();
    LoadingProgressUI::HideNow();
    SetBusy(false);
    ShowLoginError(L10n::Format("login.error.connection", L10n::GetServerMsg("login", error)), *passwordLoginInput);
}

// ---- making an account

Task<> Authenticate::Register() {
    if (_authBusy) co_return;
    const std::string username = userNameRegisterInput->Value(), password = passwordRegisterInput->Value();
    // Takes the key of a fault, empty for none, and returns true if it has shown one. The checks
    // below stop at the first fault, each with the message under its own field.
    const auto refuse = [this](const std::string& key, Element& field) {
        if (!key.empty()) ShowRegisterError(L10n::Get(key), field);
        return !key.empty();
    };
    if (!ServerConfig::SelectedServer())
        co_return ShowRegisterError(L10n::Get("server.select_required"), *pickServerRegisterButton);
    if (refuse(AccountRules::FaultOfUsername(username), *userNameRegisterInput)) co_return;
    if (refuse(AccountRules::FaultOfPassword(password), *passwordRegisterInput)) co_return;
    const bool isRepeated = password == repeatePasswordRegisterInput->Value();
    if (refuse(isRepeated ? "" : "login.register.password_mismatch", *repeatePasswordRegisterInput)) co_return;

    SetBusy(true);
    handleErrorRegisterText->Set({});
    const std::string request = Json::Write(Value::Map({{"username", username}, {"password", password}}));
    const HttpResponse response = co_await Http::Post(AuthApiClient::BaseUrl() + "/register", request, JsonHeaders());
    // A taken name is his own if no answer came to an earlier try. Others' accounts aren't tried: a password may fit.
    const bool mayBeHis = response.status == 409 && username == _unheard;
    // Say a try for "anna" got no answer, and the next one gets 409. If a login with the same
    // password then succeeds, the account is his and counts as made. The && keeps that login from
    // being sent for any other name. Its token isn't used: the player still logs in himself.
    const bool isMade = response.IsSuccess() || (mayBeHis && (co_await AskForToken(username, password)).IsSuccess());
    // Judged by the answer to the registration, not by the login tried above. The name is kept
    // until another try goes unheard, so a refusal in between doesn't lose it.
    if (GatewayClient::ErrorOf(response).MayHideSuccess()) _unheard = username;
    SetBusy(false);
    if (isMade) co_return SwitchToLoginWithCredentials(username, password);
    // Also reached when the login above failed: the player then reads the refusal of the
    // registration, that is, of the taken name.
    ShowRegisterError(AuthRefusal::OfRegistration(response), *repeatePasswordRegisterInput);
}

void Authenticate::SwitchToLoginWithCredentials(const std::string& username, const std::string& password) {
    LocalSettingsCache::SaveCredentials(username, password);
    userNameLoginInput->SetSilently(username);
    passwordLoginInput->SetSilently(password);
    // The register form is emptied, so that no password stays in it when it is opened again.
    for (auto& field : {userNameRegisterInput, passwordRegisterInput, repeatePasswordRegisterInput})
        field->SetSilently("");
    handleErrorRegisterText->Set({});
    ShowPanel(*loginPanel);
    ShowMessage(*handleErrorLoginText, L10n::Get("login.register.success"), Palette::Good, *passwordLoginInput);
}

// ---- messages

void Authenticate::ShowLoginError(const std::string& text, Element& field) {
    ShowMessage(*handleErrorLoginText, text, Palette::Error, field);
}

void Authenticate::ShowRegisterError(const std::string& text, Element& field) {
    ShowMessage(*handleErrorRegisterText, text, Palette::Error, field);
}

void Authenticate::ShowMessage(Text& line, const std::string& text, Colour colour, Element& field) {
    // The line goes to the end first, or its own place would distort the field's index. With the
    // line at 2 and the field at 4, the field moves up to 3 and the line lands at 4, right below
    // it. Without this step it would aim at 5 and end one place too low.
    line.node.SetAsLastSibling();
    line.node.SetSiblingIndex(field.node.SiblingIndex() + 1);
    line.Set(Literal(text));
    line.SetColour(colour);
    // The form may be gone when the time is up, so the line is held by a Ref and tested before
    // use.
    Later(line.node.name, ERROR_DISPLAY_SECONDS, [line = Ref<Text>(line)] {
        if (line) line->Set({});
    });
}
