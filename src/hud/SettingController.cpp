/*
 * Lays out a tab of general settings and one for the account, and carries values between the
 * controls and the sound, voice and language services. ShowSettings() fills the controls from
 * those services on opening and after the server's events. Sound, music and language take effect
 * in OnSaveClicked(), while the voice slider passes on its value by itself and has no part in
 * saving.
 */
#include "hud/SettingController.h"

#include "engine/Widgets.h"
#include "hud/AccountTab.h"
#include "protocol/NetworkEvents.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"
#include "ui/Notify.h"
#include "ui/PlayerLocaleSelector.h"
#include "ui/SoundManager.h"
#include "voice/VoiceChatManager.h"

// By the tabs' order. Languages call themselves by their own names.
static constexpr const char* LanguageCodes[] = {"en", "vi"};

void SettingController::OnBuild() {
    auto& box = Window(*this, "setting.title",
                       {.at = At::Top, .width = 920, .margin = {.top = 400, .bottom = 16}, .name = "settings"});
    _tabs = box.Tabs({"setting.general", "setting.account"});
    auto& general = box.Column({.gap = 20, .align = Align::Centre});
    BuildGeneralTab(general);
    auto& account = box.List({.gap = 20});
    _account = account.Content().node.Add<AccountTab>();
    _tabs->Shows(0, general);
    _tabs->Shows(1, account);
}

static Box& AddSetting(Box& page, const char* text, const char* icon) {
    auto& row = page.Row({.gap = 20});
    row.Image(icon, {.width = 96, .height = 96});
    row.Text(text, {.minSize = TextSize::Small, .lines = 1, .width = 220});
    return row;
}

void SettingController::BuildGeneralTab(Box& tab) {
    auto& page = tab.Column({.frame = "ui/page", .gap = 12});
    _sliderSound = AddSetting(page, "setting.sound", "Icons/Menu/sound").Slider({.name = "soundVolume"});
    _sliderMusic = AddSetting(page, "setting.music", "Icons/Menu/music").Slider({.name = "musicVolume"});
    _sliderVoice = AddSetting(page, "setting.voice", "Icons/Menu/microphone")
                       .Slider({.onChange = VoiceChatManager::SetVoiceVolume, .name = "voiceVolume"});
    _language = AddSetting(page, "setting.language", "Icons/Menu/language")
                    .Tabs({"setting.language.en", "setting.language.vi"}, {}, {.width = Fill});
    tab.Button("setting.save", [this] { OnSaveClicked(); }, {.width = 480});
}

void SettingController::OnEnable() {
    // The message itself isn't read: ShowSettings() asks the services again, which also replaces
    // whatever was moved but not saved.
    Listen(NetworkEvents::OnPlayerSettingLoaded, [this](const Value&) { ShowSettings(); });
    Listen(NetworkEvents::OnPlayerSettingSaved, [this](const Value&) {
        ShowSettings();
        Notify(L10n::Get("setting.saved"));
    });
    _tabs->SelectSilently(0);
    _account->accountInfoFetched = false;
    ShowSettings();
}

// As they are in force. What the server keeps has come into force before anybody hears of it.
void SettingController::ShowSettings() {
    _sliderSound->SetSilently(SoundManager::GetSoundVolume());
    _sliderMusic->SetSilently(SoundManager::GetMusicVolume());
    // Silently, since this slider has an onChange that would hand the same volume back to the
    // voice chat.
    _sliderVoice->SetSilently(VoiceChatManager::VoiceVolume());
    // Whatever isn't "vi" selects place 0, so a third language would show as English.
    _language->SelectSilently(L10n::CurrentLanguage() == LanguageCodes[1] ? 1 : 0);
}

void SettingController::OnSaveClicked() {
    // The selected place is used as an index without a check, so the language tabs in
    // BuildGeneralTab() and LanguageCodes need the same order and number.
    const char* language = LanguageCodes[_language->Selected()];
    const float sound = _sliderSound->Value(), music = _sliderMusic->Value();
    // Put in force before the request is sent, so that ShowSettings() reads the new values when
    // the saved event comes in.
    SoundManager::SetSoundVolume(sound);
    SoundManager::SetMusicVolume(music);
    PlayerLocaleSelector::ApplyLanguage(language, true);
    NetworkSender::SendSavePlayerSetting(language, sound, music);
}
