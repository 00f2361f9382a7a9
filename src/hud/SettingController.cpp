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
    auto& box =
        Window(*this, "setting.title", {.at = At::Top, .width = 920, .margin = {.top = 400}, .name = "settings"});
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
    Listen(NetworkEvents::OnPlayerSettingLoaded, &SettingController::OnSettingsReceived);
    Listen(NetworkEvents::OnPlayerSettingSaved, [this](const Value& settings) {
        OnSettingsReceived(settings);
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

// None when the entry is missing or no number.
static std::optional<float> VolumeIn(const Value& settings, std::string_view key) {
    const Value& volume = settings[key];
    double number = volume.Number();
    return volume.IsNumber() || ParseNumber(volume.Text(), number) ? std::optional(float(number)) : std::nullopt;
}

void SettingController::OnSettingsReceived(const Value& settings) {
    ApplySettingsToUI(settings);
    if (const auto sound = VolumeIn(settings, "soundVolume")) SoundManager::SetSoundVolume(*sound);
    if (const auto music = VolumeIn(settings, "musicVolume")) SoundManager::SetMusicVolume(*music);
}

// What the server does not keep stays as it is.
void SettingController::ApplySettingsToUI(const Value& settings) {
    if (const auto sound = VolumeIn(settings, "soundVolume")) _sliderSound->SetSilently(*sound);
    if (const auto music = VolumeIn(settings, "musicVolume")) _sliderMusic->SetSilently(*music);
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
