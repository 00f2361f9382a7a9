#pragma once
// What this device remembers of its player: language, volumes and the last login. Every change is on disk at once.

#include <string>
#include <string_view>

class LocalSettingsCache {
public:
    static std::string Language();  // "en" before one was chosen
    static void SetLanguage(std::string_view language);
    static float SoundVolume();  // from 0 to 1
    static void SetSoundVolume(float volume);
    static float MusicVolume();
    static void SetMusicVolume(float volume);

    static void ApplyServerSettings(std::string_view language, float soundVolume, float musicVolume);

    // ---- the last login; the password is kept encrypted for this device and reads as "" on any other

    static std::string Username();
    static std::string Password();
    static void SetPassword(std::string_view password);

    static void SaveCredentials(std::string_view username, std::string_view password);
    static void ClearCredentials();
    static bool HasCachedCredentials() { return !Username().empty(); }

    // ---- used nowhere else

    static bool HasAnySettingCached();
    static void SetUsername(std::string_view username);
};
