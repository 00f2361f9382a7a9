#pragma once
// Sounds: overlapping effects, one looping tune, two volumes, and a last hand on all that is heard.

#include <cstdint>
#include <functional>
#include <span>
#include <string>

class SoundClip;  // a loaded effect or tune; lives until the program ends

class Sound {
public:
    // Without a sound device, or `silent`, everything works and nothing is heard. A device may take its time to open;
    // a tune that is wanted meanwhile begins as soon as it has.
    static void Open(bool silent);
    static void Close();

    // Null, and a warning in the log, when the file cannot be read. The same file is loaded once.
    static const SoundClip* Load(const std::string& file);
    static const SoundClip* LoadTune(const std::string& file);
    static float Length(const SoundClip& clip);  // seconds; 0 for a tune

    static void Play(const SoundClip& clip, float volume = 1);
    static void StopEffects();
    // The same tune again does not start from the beginning; none means silence.
    static void PlayTune(const SoundClip* tune);

    static void SetEffectsVolume(float volume);
    static void SetMusicVolume(float volume);

    // Code that hears, and may change, what the device is about to play: 48,000 samples a second, left and right in
    // turn. It works on the device's own thread. When this returns, the code before is at work no more.
    using Finish = std::function<void(std::span<int16_t> stereo)>;
    static void SetFinish(Finish finish);
};
