/*
 * Asks the server whether this version may still be used and holds the screen until that is
 * settled. RunGate leads through it: it awaits Request, then either switches the node off or has
 * ShowUpdate put up the prompt. Keys are ignored as long as the node is enabled, and a press
 * during the check brings up the waiting cover. OnDisable undoes both, so switching the node off
 * is all the clearing up there is.
 */
#include "login/AppVersionGate.h"

#include "engine/Device.h"
#include "engine/Http.h"
#include "engine/Utf8.h"
#include "protocol/Fields.h"
#include "session/ServerConfig.h"
#include "ui/L10n.h"
#include "ui/LoadingPopup.h"

// For a table of texts that could not be read: this prompt is the one thing that still has to be understood.
static constexpr const char* DEFAULT_MESSAGE =
    "A new version {0} is available.\nYour current version ({1}) is outdated. Please update to continue.";
static constexpr const char* DEFAULT_BUTTON = "UPDATE";
static constexpr const char* DEFAULT_NO_LINK = "The update link is not available yet. Please try again later.";

void AppVersionGate::AddTo(Node& scene) {
    constexpr int Order = 32010;  // in front of everything
    scene.AddChild("versioncheck").Add<Canvas>(Order).node.Add<AppVersionGate>();
}

// The canvas is all that it adds to the screen, so that everything is as before once it is switched off.
void AppVersionGate::OnCreate() { node.element->solid = true; }

void AppVersionGate::OnEnable() {
    if (Device::IsOpen()) Device::IgnoreKeys(true);
}

void AppVersionGate::OnDisable() {
    EndWaiting();
    if (Device::IsOpen()) Device::IgnoreKeys(false);
}

Task<> AppVersionGate::RunGate() {
    // Set before the first wait, so that a press in the very first frame already counts as one
    // during the check.
    _isChecking = true;
    co_await NextFrame();
    auto answer = co_await Request();
    // Comes before the prompt, so that the cover is gone and presses on the prompt do not bring it
    // back.
    EndWaiting();
    // Without a usable answer the player is let through, unless blockOnNetworkError is set: then
    // an answer is made up that demands an update and shows \"?\" as the newest version.
    if (!answer && blockOnNetworkError) answer = CheckResponse{.latestVersion = "?", .mustUpdate = true};
    if (answer && answer->mustUpdate)
        ShowUpdate(*answer);
    else
        node.SetActive(false);
}

void AppVersionGate::OnPress(const Touch&) {
    // The cover waits for a press, so a quick answer passes without one, and it is not laid over a
    // loading popup that already shows.
    if (!_isChecking || LoadingPopup::IsShown()) return;
    _cover.emplace();
}

void AppVersionGate::EndWaiting() {
    _isChecking = false;
    _cover.reset();
}

std::string AppVersionGate::AdminApiBase() const {
    // Request adds a path that begins with a slash, so slashes at the end are cut: \"base//\"
    // becomes \"base\". If nothing is left, the address from ServerConfig serves.
    std::string_view own = Utf8::Trimmed(adminApiBaseUrl);
    while (own.ends_with('/')) own.remove_suffix(1);
    return own.empty() ? ServerConfig::AdminApiBaseUrl() : std::string(own);
}

// Nothing when there was no usable answer.
Task<std::optional<AppVersionGate::CheckResponse>> AppVersionGate::Request() {
    constexpr double REQUEST_TIMEOUT = 8;
    const std::string request = Json::Write(
        Value::Map({{"platform", EnvironmentConfig::Instance().platform}, {"version", Device::AppVersion()}}));
    const HttpResponse response = co_await Http::Post(AdminApiBase() + "/api/app-version/check", request,
                                                      {{"Content-Type", "application/json"}}, REQUEST_TIMEOUT);
    if (!response.IsSuccess()) co_return std::nullopt;
    // A body that cannot be read counts the same as a failed request, so RunGate has just one case
    // of no answer to decide.
    try {
        const Value body = Json::Read(response.body);
        CheckResponse answer;
        Fields(body)("latestVersion", answer.latestVersion)("storeUrl", answer.storeUrl)("mustUpdate",
                                                                                         answer.mustUpdate);
        co_return answer;
    } catch (const std::exception&) {
        co_return std::nullopt;
    }
}

// ---- the prompt, which has no way out but the update

void AppVersionGate::ShowUpdate(const CheckResponse& answer) {
    constexpr float Darkness = 0.85f, Width = 880;
    // Kept in members because a change of language and a press on the button need them long after
    // the answer is gone.
    _latestVersion = answer.latestVersion;
    _storeUrl = answer.storeUrl;
    node.Get<Canvas>()->SetFill(Palette::Ink.WithAlpha(Darkness));
    auto& box =
        Window(*this, "ui.version.title", {.closes = false, .darkens = false, .at = At::Centre, .width = Width});
    messageText = box.Text({.align = Align::Centre, .width = Fill, .name = "version_message"});
    updateButton = box.Button("ui.version.update", [this] { OnUpdateClicked(); }, {.width = Fill});
    // Needs both the text and the button, so it can run, and be called by the language event, only
    // once they are made.
    RefreshTexts();
    Listen(L10n::OnLanguageChanged, &AppVersionGate::RefreshTexts);
}

void AppVersionGate::RefreshTexts() {
    const std::string message = L10n::GetOrFallback("ui.version.force_update", DEFAULT_MESSAGE);
    // A translation has to use {0} for the newest version and {1} for the installed one.
    messageText->Set(Literal(Filled(message, _latestVersion, Device::AppVersion())));
    updateButton->SetLabel(Literal(L10n::GetOrFallback("ui.version.update", DEFAULT_BUTTON)));
}

void AppVersionGate::OnUpdateClicked() {
    std::string address(Utf8::Trimmed(_storeUrl));
    const std::string& storePage = EnvironmentConfig::Instance().storePage;
    // The server's address goes first; only if it is blank is one put together from the store page
    // and the app's identifier.
    if (address.empty() && !storePage.empty()) address = storePage + Device::AppIdentifier();
    // The button stays, so the player can try again. A later change of language puts the version
    // message back in place of this one.
    if (address.empty() || !Device::OpenAddress(address))
        messageText->Set(Literal(L10n::GetOrFallback("ui.version.no_link", DEFAULT_NO_LINK)));
}
