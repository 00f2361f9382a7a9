#pragma once
// Sounds and music by the names in assets/data/sounds.json, at the volumes that the player chose.
//
//     SoundManager::PlaySound("Equip");
//     SoundManager::PlayMusic(map.music);

#include <string>
#include <string_view>
#include <vector>

class SoundClip;

class SoundManager {
public:
    static constexpr float LoudSfxScale = 0.3f;  // for blows, coins and whatever else sounds often

    // `quantity` times in a row, each when the one before has ended.
    static void PlaySound(std::string_view soundName, int quantity = 1, float volumeScale = 1);
    static void PlayRandomSound(const std::vector<std::string>& soundNames, float volumeScale = 1);
    static const SoundClip* FindClip(std::string_view soundName);  // null when there is none of that name

    // Goes on without a break when it is playing already; an empty name means silence.
    static void PlayMusic(std::string_view tuneName);

    // From 0 to 1, and kept on the device: what is kept there comes into force with the first.
    static void RestoreVolumes();
    static float GetSoundVolume();
    static float GetMusicVolume();
    static void SetSoundVolume(float volume);
    static void SetMusicVolume(float volume);

    // ---- used nowhere else

    static void PlayClip(const SoundClip* clip, float volumeScale = 1);
    static void StopMusic();
    static void StopAll();  // effects, also those still to come
};
