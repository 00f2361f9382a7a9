#include "ui/PlayerLocaleSelector.h"

#include "engine/Log.h"
#include "engine/Value.h"
#include "protocol/NetworkEvents.h"
#include "ui/L10n.h"
#include "ui/LocalSettingsCache.h"

void PlayerLocaleSelector::ApplyLanguage(std::string_view langCode, bool force) {
    if (!force) L10n::EnsureInit();
    const std::string code = L10n::CodeOf(langCode);
    if (!force && code == L10n::CurrentLanguage()) return;
    L10n::LoadLanguage(code);
    if (LocalSettingsCache::Language() != code) LocalSettingsCache::SetLanguage(code);
    OnLanguageChanged(code);
    Log::Info("[PlayerLocaleSelector] Language changed to: " + code);
}

const std::string& PlayerLocaleSelector::CurrentLanguage() { return L10n::CurrentLanguage(); }

void PlayerLocaleSelector::OnCreate() {
    ApplyLanguage(LocalSettingsCache::Language(), true);
    Listen(NetworkEvents::OnPlayerSettingLoaded, &PlayerLocaleSelector::OnSettingsFromServer);
    Listen(NetworkEvents::OnPlayerSettingSaved, &PlayerLocaleSelector::OnSettingsFromServer);
}

void PlayerLocaleSelector::OnSettingsFromServer(const Value& settings) {
    const Value* language = settings.Find("language");
    if (language && !language->IsNil()) ApplyLanguage(language->ToText(), false);
}
