#include "engine/Sound.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <map>
#include <memory>

#include "engine/Log.h"

class SoundClip {
public:
    Mix_Chunk* effect = nullptr;
    Mix_Music* tune = nullptr;
    ~SoundClip() {
        if (effect) Mix_FreeChunk(effect);
        if (tune) Mix_FreeMusic(tune);
    }
};

namespace {

constexpr int Frequency = 44100, Channels = 2, BlockFrames = 512, Voices = 24;

bool isOpen = false;
std::map<std::string, std::unique_ptr<SoundClip>> clips;
const SoundClip* playing = nullptr;
float effectsVolume = 1, musicVolume = 1;

int MixerVolume(float volume) { return int(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME + 0.5f); }

template <class Load> const SoundClip* LoadOnce(const std::string& file, Load load) {
    if (!isOpen) return nullptr;
    auto& clip = clips[file];
    if (!clip) {
        clip = std::make_unique<SoundClip>();
        if (!load(*clip)) {
            Log::Warning("[Sound] cannot read " + file + ": " + Mix_GetError());
            clips.erase(file);
            return nullptr;
        }
    }
    return clip.get();
}

}  // namespace

void Sound::Open(bool silent) {
    if (silent) SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) < 0 || Mix_OpenAudio(Frequency, AUDIO_S16SYS, Channels, BlockFrames) < 0) {
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) < 0 || Mix_OpenAudio(Frequency, AUDIO_S16SYS, Channels, BlockFrames) < 0) {
            Log::Warning(std::string("[Sound] no sound: ") + Mix_GetError());
            return;
        }
    }
    Mix_AllocateChannels(Voices);
    isOpen = true;
}

void Sound::Close() {
    if (!isOpen) return;
    isOpen = false;
    playing = nullptr;
    Mix_HaltMusic();
    Mix_HaltChannel(-1);
    clips.clear();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

const SoundClip* Sound::Load(const std::string& file) {
    return LoadOnce(file, [&](SoundClip& clip) { return (clip.effect = Mix_LoadWAV(file.c_str())) != nullptr; });
}

const SoundClip* Sound::LoadTune(const std::string& file) {
    return LoadOnce(file, [&](SoundClip& clip) { return (clip.tune = Mix_LoadMUS(file.c_str())) != nullptr; });
}

float Sound::Length(const SoundClip& clip) {
    return clip.effect ? float(clip.effect->alen) / (Frequency * Channels * 2) : 0;
}

void Sound::Play(const SoundClip& clip, float volume) {
    if (!isOpen || !clip.effect) return;
    const int channel = Mix_PlayChannel(-1, clip.effect, 0);  // with all voices busy this one is not missed
    if (channel >= 0) Mix_Volume(channel, MixerVolume(volume * effectsVolume));
}

void Sound::StopEffects() {
    if (isOpen) Mix_HaltChannel(-1);
}

void Sound::PlayTune(const SoundClip* tune) {
    if (!isOpen || tune == playing) return;
    playing = tune;
    Mix_HaltMusic();
    if (!tune || !tune->tune) return;
    Mix_VolumeMusic(MixerVolume(musicVolume));
    Mix_PlayMusic(tune->tune, -1);
}

const SoundClip* Sound::PlayingTune() { return playing; }

void Sound::SetEffectsVolume(float volume) { effectsVolume = volume; }

void Sound::SetMusicVolume(float volume) {
    musicVolume = volume;
    if (isOpen) Mix_VolumeMusic(MixerVolume(volume));
}
