#pragma once
// The player's open microphone: what it hears is cleaned, and goes into the room while he speaks. In between it sends
// silence, so that nobody takes him for muted. All of that is done on the device's own thread.

#include "engine/Microphone.h"
#include "voice/VoiceCleaner.h"
#include "voice/VoiceNoiseGate.h"

class VoiceRoom;

class VoiceMicrophone {
public:
    enum class Kind : uint8_t { Voice, Tone };  // a tone goes past gate and filter
    // Speaks into the room, which must have a microphone of the player's for as long as this lives.
    VoiceMicrophone(std::unique_ptr<Microphone> device, Kind kind, VoiceRoom& room, bool muted);

    void SetMuted(bool muted) { _muted = muted; }
    float Level() const { return _level; }
    const VoiceNoiseGate& Gate() const { return _gate; }

private:
    void Take(Microphone::Block block);

    const Kind _kind;
    VoiceRoom& _room;
    std::atomic<bool> _muted;
    std::atomic<float> _level = 0;
    VoiceNoiseGate _gate;
    VoiceCleaner _cleaner;
    std::unique_ptr<Microphone> _device;  // last, so that it closes before anything that its blocks touch is gone
};
