#pragma once
// Sounds: overlapping effects, one looping tune, two volumes.
//
// Voice chat will need three things more, and this is their place: sources that code fills with samples as they play,
// a look at the final mix, and the microphone as blocks of numbers.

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
};
