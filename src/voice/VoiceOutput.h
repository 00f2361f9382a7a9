#pragma once
// The voice of one peer as it is heard. The main loop brings packets and sets the volume, the sound device takes what
// it plays.

#include "engine/Microphone.h"
#include "voice/VoiceCodec.h"
#include "voice/VoiceRing.h"

class VoiceOutput {
public:
    void Hear(std::string_view packet);
    void SetVolume(float volume) { _volume = volume; }
    float Volume() const { return _volume; }
    float Peak() const { return _peak; }  // of what was played last, from 0 to 1

    // On the device's thread: adds it to both sides of what is about to be heard.
    void AddTo(std::span<int16_t> stereo);

private:
    // Packets come when the main loop turns, so some sound must lie ready before a sentence begins. What comes in a
    // burst after a gap is played up to a limit: a conversation would suffer more from lasting delay than from a lost
    // word.
    static constexpr size_t Ahead = Microphone::Rate * 120 / 1000;  // samples: 120 ms
    static constexpr size_t MostAhead = 1 << 14;                    // a third of a second

    VoiceDecoder _decoder;
    VoiceRing<int16_t, MostAhead> _samples;
    std::atomic<float> _volume = 1, _peak = 0;
    bool _isPlaying = false;
};
