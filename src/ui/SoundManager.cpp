/*
 * Finds a sound's file and its own volume by name in a table, then hands the clip or tune to the
 * engine. Repeated sounds run as tasks of one component on the kept node, made when first needed,
 * so StopAll can end them together. A changed volume goes into the settings cache and from there
 * to the engine.
 */
#include "ui/SoundManager.h"

#include "engine/Assets.h"
#include "engine/Chance.h"
#include "engine/Log.h"
#include "engine/Loop.h"
#include "engine/Numbers.h"
#include "engine/Registry.h"
#include "engine/Sound.h"
#include "ui/LocalSettingsCache.h"

namespace {

struct SoundData {
    static constexpr const char* File = "sounds";
    std::string name, file;
    float volume = 1;

    void Read(const Row& in) { in("name", name)("file", file)("volume", volume); }
    std::string Path() const { return Assets::Path("sounds/" + file); }
};

const SoundData* Find(std::string_view name) { return Registry<SoundData>::Find(&SoundData::name, name); }

// For names that ought to exist: an unknown one is logged, while Find and FindClip stay silent.
const SoundData* Wanted(std::string_view name) {
    const SoundData* sound = Find(name);
    const size_t known = Registry<SoundData>::Rows().size();
    if (!sound) Log::Warning(Filled("[SoundManager] Sound '{0}' not found. Map: {1}, List: {2}", name, known, known));
    return sound;
}

// Plays sounds that follow each other; what it still has to play ends with StopAll.
class Sequences : public Component {
public:
    // The name is taken by value, because the coroutine goes on after the caller's string may be
    // gone.
    Task<> Repeat(std::string soundName, int quantity, float volumeScale) {
        // Needs a clip that loads; PlaySound has checked this before it starts the task.
        const float length = Sound::Length(*SoundManager::FindClip(soundName));
        for (int i = 0; i < quantity; ++i) {
            // A quantity of 1 takes the direct way in PlaySound, so no further sequence starts.
            // Three times a clip of 0.5 s start at about 0, 0.5 and 1 s.
            SoundManager::PlaySound(soundName, 1, volumeScale);
            co_await Wait(length);
        }
    }
};

Sequences& Running() {
    Sequences* there = Loop::Kept().Get<Sequences>();
    return there ? *there : Loop::Kept().Add<Sequences>();
}

}  // namespace

void SoundManager::RestoreVolumes() {
    Sound::SetEffectsVolume(GetSoundVolume());
    Sound::SetMusicVolume(GetMusicVolume());
}

// ---- effects

const SoundClip* SoundManager::FindClip(std::string_view soundName) {
    const SoundData* sound = Find(soundName);
    return sound ? Sound::Load(sound->Path()) : nullptr;
}

void SoundManager::PlayClip(const SoundClip* clip, float volumeScale) {
    if (clip) Sound::Play(*clip, volumeScale);
}

void SoundManager::PlaySound(std::string_view soundName, int quantity, float volumeScale) {
    const SoundData* sound = Wanted(soundName);
    const SoundClip* clip = sound ? Sound::Load(sound->Path()) : nullptr;
    if (!clip) return;
    // Zero and negative quantities also play once. A scale of 0.3 and a table volume of 0.5 give
    // 0.15.
    if (quantity < 2) return PlayClip(clip, volumeScale * sound->volume);
    Sequences& sequences = Running();
    // The table's volume is left out here, since each single play multiplies it in.
    sequences.Run(sequences.Repeat(std::string(soundName), quantity, volumeScale));
}

void SoundManager::PlayRandomSound(const std::vector<std::string>& soundNames, float volumeScale) {
    if (soundNames.empty()) return;
    PlaySound(soundNames[size_t(Chance::Whole(0, int(soundNames.size()) - 1))], 1, volumeScale);
}

// ---- music

void SoundManager::PlayMusic(std::string_view tuneName) {
    // An unknown name ends the music just as an empty one does, but leaves a warning.
    const SoundData* tune = tuneName.empty() ? nullptr : Wanted(tuneName);
    Sound::PlayTune(tune ? Sound::LoadTune(tune->Path()) : nullptr);
}

void SoundManager::StopMusic() { Sound::PlayTune(nullptr); }

void SoundManager::StopAll() {
    // Otherwise a waiting sequence would wake later and play its next sound.
    Running().StopTasks();
    Sound::StopEffects();
}

// ---- volumes

float SoundManager::GetSoundVolume() { return LocalSettingsCache::SoundVolume(); }
float SoundManager::GetMusicVolume() { return LocalSettingsCache::MusicVolume(); }

void SoundManager::SetSoundVolume(float volume) {
    LocalSettingsCache::SetSoundVolume(volume);
    Sound::SetEffectsVolume(GetSoundVolume());
}

void SoundManager::SetMusicVolume(float volume) {
    LocalSettingsCache::SetMusicVolume(volume);
    Sound::SetMusicVolume(GetMusicVolume());
}
