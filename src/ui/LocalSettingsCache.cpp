/*
 * Reads and writes the player's settings and last login through Preferences, one key for each
 * value. Getters fall back to defaults where nothing is stored, and each change is followed by a
 * save. The password alone passes through SecureTokenStorage, both on its way in and out.
 */
#include "ui/LocalSettingsCache.h"

#include "engine/Geometry.h"
#include "engine/Numbers.h"
#include "engine/Preferences.h"
#include "ui/SecureTokenStorage.h"

namespace {

constexpr const char *KEY_LANGUAGE = "setting.language", *DEFAULT_LANGUAGE = "en";
constexpr const char *KEY_SOUND_VOLUME = "setting.soundVolume", *KEY_MUSIC_VOLUME = "setting.musicVolume";
constexpr const char *KEY_AUTH_USER = "auth.username", *KEY_AUTH_PASS = "auth.password";
constexpr float DEFAULT_VOLUME = 0.5f;

void SaveText(const char* key, std::string_view text) {
    Preferences::SetText(key, text);
    Preferences::Save();
}

void SaveVolume(const char* key, float volume) {
    // What is not finite becomes 0 before the clamp, which could not put a NaN in range. 1.5 is
    // stored as 1, and -0.2 as 0.
    Preferences::SetFloat(key, Clamp01(FiniteOr0(volume)));
    Preferences::Save();
}

}  // namespace

std::string LocalSettingsCache::Language() { return Preferences::GetText(KEY_LANGUAGE, DEFAULT_LANGUAGE); }
void LocalSettingsCache::SetLanguage(std::string_view language) {
    // An empty language is stored as "en", so a server that sends none also resets the choice.
    SaveText(KEY_LANGUAGE, language.empty() ? DEFAULT_LANGUAGE : language);
}

float LocalSettingsCache::SoundVolume() { return Preferences::GetFloat(KEY_SOUND_VOLUME, DEFAULT_VOLUME); }
void LocalSettingsCache::SetSoundVolume(float volume) { SaveVolume(KEY_SOUND_VOLUME, volume); }
float LocalSettingsCache::MusicVolume() { return Preferences::GetFloat(KEY_MUSIC_VOLUME, DEFAULT_VOLUME); }
void LocalSettingsCache::SetMusicVolume(float volume) { SaveVolume(KEY_MUSIC_VOLUME, volume); }

void LocalSettingsCache::ApplyServerSettings(std::string_view language, float soundVolume, float musicVolume) {
    SetLanguage(language);
    SetSoundVolume(soundVolume);
    SetMusicVolume(musicVolume);
}

bool LocalSettingsCache::HasAnySettingCached() {
    // Asks for the keys themselves, because the getters give defaults and cannot tell an unset
    // value from a chosen one.
    return Preferences::Has(KEY_LANGUAGE) || Preferences::Has(KEY_SOUND_VOLUME) || Preferences::Has(KEY_MUSIC_VOLUME);
}

// ---- the last login

std::string LocalSettingsCache::Username() { return Preferences::GetText(KEY_AUTH_USER); }
void LocalSettingsCache::SetUsername(std::string_view username) { SaveText(KEY_AUTH_USER, username); }

// Written on another device, or damaged, it reads as none.
std::string LocalSettingsCache::Password() {
    const std::string secret = Preferences::GetText(KEY_AUTH_PASS);
    // No stored password and one that fails to decrypt both give "", so callers need handle only
    // that.
    if (secret.empty()) return {};
    try {
        return SecureTokenStorage::Decrypt(secret);
    } catch (const std::exception&) {
        return {};
    }
}

void LocalSettingsCache::SetPassword(std::string_view password) {
    SecureTokenStorage::Save(KEY_AUTH_PASS, password, "password");
}

void LocalSettingsCache::SaveCredentials(std::string_view username, std::string_view password) {
    SetUsername(username);
    SetPassword(password);
}

void LocalSettingsCache::ClearCredentials() {
    // Both keys go before the one save, so name and password are forgotten together.
    Preferences::Delete(KEY_AUTH_USER);
    Preferences::Delete(KEY_AUTH_PASS);
    Preferences::Save();
}
