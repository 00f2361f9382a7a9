/*
 * Takes each block from the device through gate and cleaner into the room. The gate judges the raw
 * block, since it compares its loudness with what was played.
 */
#include "voice/VoiceMicrophone.h"

#include <cmath>

#include "voice/VoiceRoom.h"

VoiceMicrophone::VoiceMicrophone(std::unique_ptr<Microphone> device, Kind kind, VoiceRoom& room, bool muted)
    : _kind(kind), _room(room), _muted(muted), _device(std::move(device)) {
    _device->Start([this](Microphone::Block block) { Take(block); });
}

// Also what nobody will hear runs through the filters, which learn from it.
void VoiceMicrophone::Take(Microphone::Block block) {
    static constexpr std::array<int16_t, Microphone::BlockSamples> Silence{};
    int loudest = 0;
    for (const int16_t sample : block) loudest = std::max(loudest, std::abs(int(sample)));
    const bool isOpen =
        _kind == Kind::Tone || _gate.Process(block, VoicePlayoutTap::History(), VoicePlayoutTap::Head());
    // Moves halfway to the new peak with each block: from 0, peaks of 16384 give 0.25, then 0.375.
    // Muting does not lower it.
    _level = (_level + (isOpen ? float(loudest) / 32768 : 0)) / 2;
    const Microphone::Block cleaned = _kind == Kind::Tone ? block : _cleaner.Clean(block);
    _room.Speak(isOpen && !_muted ? cleaned : Microphone::Block(Silence));
}
