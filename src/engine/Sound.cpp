/*
 * Plays effects and one looping tune through SDL_mixer, with all state held in the variables
 * below. Open tries the device on another thread, and Begin, posted to the loop, completes the
 * start; a silent start calls Begin directly. A tune or finish wanted during Opening is only
 * remembered, and Begin puts it to work. Close undoes all this in an order that keeps the device
 * thread off freed memory.
 */
#include "engine/Sound.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <future>
#include <map>
#include <memory>

#include "engine/Log.h"
#include "engine/Loop.h"

// Owned by `clips` through a unique_ptr, so a pointer handed out stays valid while the map grows,
// until Close clears it.
class SoundClip {
public:
    std::string file;
    Mix_Chunk* effect = nullptr;
    mutable Mix_Music* tune = nullptr;  // read when it first plays, if the device was not open before
    ~SoundClip() {
        if (effect) Mix_FreeChunk(effect);
        if (tune) Mix_FreeMusic(tune);
    }
};

namespace {

constexpr int Frequency = 48000, Channels = 2, BlockFrames = 512, Voices = 24;

enum class State : uint8_t { Closed, Opening, Open } state = State::Closed;
std::future<bool> opening;  // whether the device could be opened
std::map<std::string, std::unique_ptr<SoundClip>> clips;
const SoundClip* playing = nullptr;
float effectsVolume = 1, musicVolume = 1;
std::unique_ptr<Sound::Finish> finish;

// Clamps, then rounds to the mixer's range of 0 to 128: 0.7 gives 89.6 + 0.5, cut to 90.
int MixerVolume(float volume) { return int(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME + 0.5f); }

template <class Load>
const SoundClip* LoadOnce(const std::string& file, Load load) {
    if (state == State::Closed) return nullptr;
    // The entry is made before reading, so a failed load erases it again and a later call can
    // retry.
    auto& clip = clips[file];
    if (!clip) {
        clip = std::make_unique<SoundClip>();
        clip->file = file;
        if (!load(*clip)) {
            Log::Error("[Sound] cannot read " + file + ": " + Mix_GetError());
            clips.erase(file);
            return nullptr;
        }
    }
    return clip.get();
}

bool OpenDevice() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) < 0) return false;
    // The final 0 allows no other format, so SDL converts where needed, and Length and the 16-bit
    // samples in PutInPlace can rely on these constants.
    if (Mix_OpenAudioDevice(Frequency, AUDIO_S16SYS, Channels, BlockFrames, nullptr, 0) == 0) return true;
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
}

bool OpenNothing() {
    // SDL reads the hint when audio is initialised, which is why OpenDevice shuts the subsystem
    // down after a failure.
    SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
    return OpenDevice();
}

void StartTune() {
    if (!playing) return;
    if (!playing->tune) playing->tune = Mix_LoadMUS(playing->file.c_str());
    if (!playing->tune) return Log::Error("[Sound] cannot read " + playing->file + ": " + Mix_GetError());
    Mix_VolumeMusic(MixerVolume(musicVolume));
    Mix_PlayMusic(playing->tune, -1);
}

// The mixer keeps this bare pointer, so `last` must live until another takes its place or the
// device closes. Sizes come in bytes: 2048 bytes are 1024 samples.
void PutInPlace(Sound::Finish* last) {
    const auto work = [](void* last, uint8_t* bytes, int size) {
        (*static_cast<Sound::Finish*>(last))({reinterpret_cast<int16_t*>(bytes), size_t(size) / 2});
    };
    Mix_SetPostMix(last ? +work : nullptr, last);
}

void Begin(bool isOpened) {
    if (!isOpened && !OpenNothing()) {
        Log::Warning(std::string("[Sound] no sound: ") + Mix_GetError());
        state = State::Closed;
        return;
    }
    Mix_AllocateChannels(Voices);
    state = State::Open;
    PutInPlace(finish.get());
    StartTune();
}

}  // namespace

void Sound::Open(bool silent) {
    state = State::Opening;
    if (silent) return Begin(OpenNothing());
    opening = std::async(std::launch::async, [] {
        const bool isOpened = OpenDevice();
        Loop::Post([isOpened] { Begin(isOpened); });
        return isOpened;
    });
}

void Sound::Close() {
    // Waits for the opening thread; a silent start has no future to wait for.
    const bool isOpened = opening.valid() && opening.get();
    const State before = std::exchange(state, State::Closed);
    if (before == State::Closed || (before == State::Opening && !isOpened)) return;
    playing = nullptr;
    Mix_HaltMusic();
    Mix_HaltChannel(-1);
    // Freeing clips calls the mixer, so it comes before Mix_CloseAudio.
    clips.clear();
    Mix_CloseAudio();
    // Only now has the device thread stopped calling it.
    finish.reset();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

const SoundClip* Sound::Load(const std::string& file) {
    if (state != State::Open) return nullptr;
    return LoadOnce(file, [&](SoundClip& clip) { return (clip.effect = Mix_LoadWAV(file.c_str())) != nullptr; });
}

const SoundClip* Sound::LoadTune(const std::string& file) {
    return LoadOnce(file, [&](SoundClip& clip) {
        // During Opening the clip counts as loaded without touching the file; StartTune reads it
        // later.
        return state == State::Opening || (clip.tune = Mix_LoadMUS(file.c_str())) != nullptr;
    });
}

float Sound::Length(const SoundClip& clip) {
    // One second is 48000 * 2 channels * 2 bytes = 192000 bytes, so 96000 bytes last 0.5.
    return clip.effect ? float(clip.effect->alen) / (Frequency * Channels * 2) : 0;
}

void Sound::Play(const SoundClip& clip, float volume) {
    if (state != State::Open || !clip.effect) return;
    const int channel = Mix_PlayChannel(-1, clip.effect, 0);  // with all voices busy this one is not missed
    // A channel keeps its previous volume, so each play sets it anew.
    if (channel >= 0) Mix_Volume(channel, MixerVolume(volume * effectsVolume));
}

void Sound::StopEffects() {
    if (state == State::Open) Mix_HaltChannel(-1);
}

void Sound::PlayTune(const SoundClip* tune) {
    if (state == State::Closed || tune == playing) return;
    playing = tune;
    if (state == State::Opening) return;
    // With no tune wanted, this halt is all that happens, as StartTune returns at once.
    Mix_HaltMusic();
    StartTune();
}

void Sound::SetEffectsVolume(float volume) { effectsVolume = volume; }

void Sound::SetMusicVolume(float volume) {
    musicVolume = volume;
    if (state == State::Open) Mix_VolumeMusic(MixerVolume(volume));
}

void Sound::SetFinish(Finish wanted) {
    auto next = wanted ? std::make_unique<Finish>(std::move(wanted)) : nullptr;
    // The new one goes in before the assignment below destroys the old.
    if (state == State::Open) PutInPlace(next.get());
    finish = std::move(next);
}
