#include "ui/SoundManager.h"

#include <map>
#include <nlohmann/json.hpp>

#include "engine/Assets.h"
#include "engine/Geometry.h"
#include "engine/Log.h"
#include "engine/Loop.h"
#include "engine/PerLogin.h"
#include "engine/Sound.h"
#include "ui/LocalSettingsCache.h"

namespace {

struct SoundData {
    std::string file;
    float volume = 1;
};

// Plays sounds that follow each other; what it still has to play ends with StopAll.
class Sequences : public Component {
public:
    Task<> Repeat(std::string soundName, int quantity, float volumeScale) {
        const float length = Sound::Length(*SoundManager::FindClip(soundName));
        for (int i = 0; i < quantity; ++i) {
            SoundManager::PlaySound(soundName, 1, volumeScale);
            co_await Wait(length);
        }
    }
};

struct Library {
    std::map<std::string, SoundData, std::less<>> sounds;
    Ref<Sequences> sequences;

    Library() {
        Sound::SetEffectsVolume(LocalSettingsCache::SoundVolume());
        Sound::SetMusicVolume(LocalSettingsCache::MusicVolume());
        const auto rows = nlohmann::json::parse(Assets::Read("data/sounds.json").value_or("[]"), nullptr, false);
        for (auto& row : rows)
            sounds.try_emplace(row.value("name", ""), SoundData{row.value("file", ""), row.value("volume", 1.0f)});
    }
    const SoundData* Find(std::string_view name) const {
        const auto found = sounds.find(name);
        return found == sounds.end() ? nullptr : &found->second;
    }
};
PerRun<Library> library;

const SoundData* Wanted(std::string_view name) {
    const SoundData* sound = library->Find(name);
    if (!sound) Log::Warning("[SoundManager] Sound '" + std::string(name) + "' not found");
    return sound;
}

std::string PathOf(const SoundData& sound) { return Assets::Path("sounds/" + sound.file); }

}  // namespace

// ---- effects

const SoundClip* SoundManager::FindClip(std::string_view soundName) {
    const SoundData* sound = library->Find(soundName);
    return sound ? Sound::Load(PathOf(*sound)) : nullptr;
}

void SoundManager::PlayClip(const SoundClip* clip, float volumeScale) {
    if (clip) Sound::Play(*clip, volumeScale);
}

void SoundManager::PlaySound(std::string_view soundName, int quantity, float volumeScale) {
    const SoundData* sound = Wanted(soundName);
    const SoundClip* clip = sound ? Sound::Load(PathOf(*sound)) : nullptr;
    if (!clip) return;
    if (quantity < 2) return PlayClip(clip, volumeScale * sound->volume);
    auto& sequences = library->sequences;
    if (!sequences) sequences = Loop::Kept().AddChild("Sounds").Add<Sequences>();
    sequences->Run(sequences->Repeat(std::string(soundName), quantity, volumeScale));
}

void SoundManager::PlayRandomSound(const std::vector<std::string>& soundNames, float volumeScale) {
    if (!soundNames.empty()) PlaySound(soundNames[size_t(std::rand()) % soundNames.size()], 1, volumeScale);
}

// ---- music

void SoundManager::PlayMusic(std::string_view tuneName) {
    const SoundData* tune = tuneName.empty() ? nullptr : Wanted(tuneName);
    Sound::PlayTune(tune ? Sound::LoadTune(PathOf(*tune)) : nullptr);
}

void SoundManager::StopMusic() { Sound::PlayTune(nullptr); }

void SoundManager::StopAll() {
    if (library->sequences) library->sequences->StopTasks();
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
