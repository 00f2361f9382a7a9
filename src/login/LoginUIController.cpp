/*
 * Fills the strip at the bottom with language tabs, links and the version. The tabs hand their
 * index to PlayerLocaleSelector by way of Languages; the links take their pages from
 * EnvironmentConfig when clicked.
 */
#include "login/LoginUIController.h"

#include "engine/Device.h"
#include "engine/Widgets.h"
#include "session/EnvironmentConfig.h"
#include "ui/L10n.h"
#include "ui/PlayerLocaleSelector.h"

// The order must be that of the tabs in OnCreate, since a tab's index picks the language here.
static constexpr const char* Languages[] = {"vi", "en"};

void LoginUIController::OnCreate() {
    auto& strip = node.Get<Box>()->Row({.gap = 20, .at = At::Bottom, .width = 880, .margin = {.bottom = 28}});
    // Any language other than "vi" marks the second tab, EN.
    const int chosen = L10n::CurrentLanguage() == Languages[0] ? 0 : 1;
    strip.Tabs({Literal("VI"), Literal("EN")},
               [](int language) { PlayerLocaleSelector::ApplyLanguage(Languages[language], false); },
               {.selected = chosen, .name = "language"});
    const auto addLink = [&](const char* text, std::function<void()> open) {
        auto& link = strip.Button(std::move(open), {.padding = Sides(8, 24), .name = Label(text).LastWord()});
        link.Text(text, {.colour = Palette::OnDark, .outline = Palette::Ink});
    };
    strip.Space();
    addLink("login.privacy", OpenPrivacyPolicy);
    addLink("login.terms", OpenTerms);
    strip.Text(Literal("v" + Device::AppVersion()), {.colour = Palette::LightEarth, .outline = Palette::Ink});
}

static void OpenPage(const std::string& page) {
    // A page that isn't configured is empty, and its link then does nothing.
    if (!page.empty()) Device::OpenAddress(EnvironmentConfig::Instance().PageUrl(page));
}

void LoginUIController::OpenPrivacyPolicy() { OpenPage(EnvironmentConfig::Instance().privacyUrl); }
void LoginUIController::OpenTerms() { OpenPage(EnvironmentConfig::Instance().termsUrl); }
