#include "voice/VoiceMicrophone.h"

#include <cmath>

#include "voice/VoiceRoom.h"

VoiceMicrophone::VoiceMicrophone(std::unique_ptr<Microphone> device, bool muted)
    : _muted(muted), _device(std::move(device)) {
    _device->Start([this](Microphone::Block block) { Take(block); });
}

// Also what nobody will hear runs through the filters, which learn from it.
void VoiceMicrophone::Take(Microphone::Block block) {
    int loudest = 0;
    for (const int16_t sample : block) loudest = std::max(loudest, std::abs(int(sample)));
    const bool isOpen = _gate.Process(block, VoicePlayoutTap::History(), VoicePlayoutTap::Head());
    _level = (_level + (isOpen ? float(loudest) / 32768 : 0)) / 2;
    const std::span<const int16_t> cleaned = _cleaner.Clean(block);
    if (!isOpen || _muted) return;
    const std::string_view encoded = _encoder.Encode(cleaned);
    Packet packet{.size = uint8_t(encoded.size())};
    std::ranges::copy(encoded, packet.bytes.begin());
    _packets.Write(std::span(&packet, 1));
}

void VoiceMicrophone::SendTo(VoiceRoom& room) {
    Packet packet;
    while (_packets.Read(std::span(&packet, 1)) > 0) room.Send({packet.bytes.data(), packet.size});
}
