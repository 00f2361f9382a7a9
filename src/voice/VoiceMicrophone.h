#pragma once
// The player's open microphone: what it hears is cleaned, and leaves as packets while he speaks. The blocks come on the
// device's own thread; the main loop fetches what they became.

#include "engine/Microphone.h"
#include "voice/VoiceCleaner.h"
#include "voice/VoiceCodec.h"
#include "voice/VoiceNoiseGate.h"
#include "voice/VoiceRing.h"

class VoiceRoom;

class VoiceMicrophone {
public:
    VoiceMicrophone(std::unique_ptr<Microphone> device, bool muted);

    void SetMuted(bool muted) { _muted = muted; }
    void SendTo(VoiceRoom& room);  // what was said since the last time
    float Level() const { return _level; }
    const VoiceNoiseGate& Gate() const { return _gate; }

private:
    struct Packet {
        uint8_t size = 0;
        std::array<char, VoiceEncoder::LargestPacket> bytes;
    };

    void Take(Microphone::Block block);

    std::atomic<bool> _muted;
    std::atomic<float> _level = 0;
    VoiceNoiseGate _gate;
    VoiceCleaner _cleaner;
    VoiceEncoder _encoder;
    VoiceRing<Packet, 64> _packets;
    std::unique_ptr<Microphone> _device;  // last, so that it closes before anything that its blocks touch is gone
};
