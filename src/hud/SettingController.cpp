#include "hud/SettingController.h"

#include "engine/Numbers.h"
#include "engine/Value.h"
#include "engine/Widgets.h"
#include "hud/AccountTab.h"
#include "protocol/NetworkEvents.h"
#include "session/NetworkSender.h"
#include "session/SessionCaches.h"
#include "ui/L10n.h"
#include "ui/PlayerLocaleSelector.h"
#include "ui/SoundManager.h"

// By the tabs' order. Languages call themselves by their own names.
static constexpr const char* LanguageCodes[] = {"en", "vi"};

static int TabOf(std::string_view languageCode) { return L10n::CodeOf(languageCode) == LanguageCodes[1] ? 1 : 0; }

void SettingController::OnBuild() {
    auto& box = Window(*this, "setting.title", {.width = 920, .name = "settings"});
    _tabs = box.Tabs({"setting.general", "setting.account"});
    auto& general = box.Column({.gap = 20, .align = Align::Centre});
    BuildGeneralTab(general);
    auto& account = box.Column({.gap = 20});
    _account = account.node.Add<AccountTab>();
    _tabs->Shows(0, general);
    _tabs->Shows(1, account);
}

static Slider& AddVolume(Box& page, const char* text, const char* icon, std::string name) {
    auto& row = page.Row({.gap = 20});
    row.Image(icon, {.width = 96, .height = 96});
    row.Text(text, {.minSize = TextSize::Small, .lines = 1, .width = 220});
    return row.Slider({.name = std::move(name)});
}

void SettingController::BuildGeneralTab(Box& tab) {
    auto& page = tab.Column({.frame = "ui/page", .gap = 12});
    _sliderSound = AddVolume(page, "setting.sound", "Icons/Menu/sound", "soundVolume");
    _sliderMusic = AddVolume(page, "setting.music", "Icons/Menu/music", "musicVolume");
    auto& row = page.Row({.gap = 20});
    row.Image("Icons/Menu/language", {.width = 96, .height = 96});
    row.Text("setting.language", {.minSize = TextSize::Small, .lines = 1, .width = 220});
    _language = row.Tabs({"setting.language.en", "setting.language.vi"}, {}, {.width = Fill});
    tab.Button("setting.save", [this] { OnSaveClicked(); }, {.width = 480});
}

void SettingController::OnEnable() {
    Listen(NetworkEvents::OnPlayerSettingLoaded, &SettingController::ApplySettingsToUI);
    Listen(NetworkEvents::OnPlayerSettingSaved, [this](const Value& settings) {
        ApplySettingsToUI(settings);
        NetworkEvents::OnNotifyReceived("user", L10n::Get("setting.saved"));
    });
    _tabs->SelectSilently(0);
    _account->accountInfoFetched = false;
    ShowSavedSettings();
    ApplySettingsToUI(SessionCaches::CachedPlayerSetting());
}

void SettingController::ShowSavedSettings() {
    _sliderSound->SetSilently(SoundManager::GetSoundVolume());
    _sliderMusic->SetSilently(SoundManager::GetMusicVolume());
    _language->SelectSilently(TabOf(L10n::CurrentLanguage()));
}

// What the server keeps; an entry that is missing or no number leaves its control as it is.
void SettingController::ApplySettingsToUI(const Value& settings) {
    for (const auto& [key, slider] : {std::pair("soundVolume", _sliderSound), std::pair("musicVolume", _sliderMusic)}) {
        const Value& volume = settings[key];
        double number = volume.Number();
        if (volume.IsNumber() || ParseNumber(volume.Text(), number)) slider->SetSilently(float(number));
    }
    if (settings["language"].IsText()) _language->SelectSilently(TabOf(settings["language"].Text()));
}

void SettingController::OnSaveClicked() {
    const char* language = LanguageCodes[_language->Selected()];
    const float sound = _sliderSound->Value(), music = _sliderMusic->Value();
    SoundManager::SetSoundVolume(sound);
    SoundManager::SetMusicVolume(music);
    PlayerLocaleSelector::ApplyLanguage(language, true);
    NetworkSender::SendSavePlayerSetting(language, sound, music);
}
