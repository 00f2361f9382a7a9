/*
 * Normalises a language code, stores it, loads its texts and then tells the listeners.
 */
#include "ui/PlayerLocaleSelector.h"

#include "engine/Log.h"
#include "ui/L10n.h"
#include "ui/LocalSettingsCache.h"

void PlayerLocaleSelector::ApplyLanguage(std::string_view langCode, bool force) {
    if (!force) L10n::EnsureInit();
    const std::string code = L10n::CodeOf(langCode);
    // Stored before the early return, so the choice is kept even when its texts are already
    // loaded.
    if (LocalSettingsCache::Language() != code) LocalSettingsCache::SetLanguage(code);
    if (!force && code == L10n::CurrentLanguage()) return;
    L10n::LoadLanguage(code);
    OnLanguageChanged(code);
    Log::Info("[PlayerLocaleSelector] Language changed to: " + code);
}

const std::string& PlayerLocaleSelector::CurrentLanguage() { return L10n::CurrentLanguage(); }
