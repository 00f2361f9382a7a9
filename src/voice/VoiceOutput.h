#pragma once
// The voice of one peer as it is heard. A room brings it, a little every 10 ms and also while he is silent; the main
// loop sets the volume, the sound device takes what it plays.

#include "engine/Microphone.h"
#include "voice/VoiceRing.h"

class VoiceOutput {
public:
    void Hear(std::span<const int16_t> samples);  // on one thread at a time
    void SetVolume(float volume) { _volume = volume; }
    float Volume() const { return _volume; }
    float Peak() const { return _peak; }  // of what was played last, from 0 to 1

    // On the device's thread: adds it to both sides of what is about to be heard.
    void AddTo(std::span<int16_t> stereo);

private:
    // Room and device go by clocks of their own, so some sound lies ready.
    static constexpr size_t Ahead = Microphone::Rate * 30 / 1000;  // samples: 30 ms
    static constexpr size_t MostAhead = 1 << 14;                   // a third of a second

    void DropSurplus(size_t played);

    VoiceRing<int16_t, MostAhead> _samples;
    std::atomic<float> _volume = 1, _peak = 0;
    bool _isPlaying = false;
    size_t _played = 0, _unused = MostAhead;  // since the last look; how much always lay ready
};
