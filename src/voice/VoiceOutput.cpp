#include "voice/VoiceOutput.h"

#include <cmath>

void VoiceOutput::Hear(std::string_view packet) { _samples.Write(_decoder.Decode(packet)); }

void VoiceOutput::AddTo(std::span<int16_t> stereo) {
    _peak = 0;
    if (!_isPlaying && _samples.Size() < Ahead) return;
    const float volume = _volume;
    int loudest = 0;
    std::array<int16_t, 256> part;
    for (_isPlaying = true; _isPlaying && !stereo.empty();) {
        const size_t wanted = std::min(part.size(), stereo.size() / 2);
        const size_t count = _samples.Read(std::span(part).first(wanted));
        for (size_t i = 0; i < count; ++i) {
            loudest = std::max(loudest, std::abs(int(part[i])));
            const int heard = int(float(part[i]) * volume);
            for (int16_t& side : stereo.subspan(2 * i, 2)) side = int16_t(std::clamp(side + heard, -32768, 32767));
        }
        _isPlaying = count == wanted;  // else he pauses, or the network does
        stereo = stereo.subspan(2 * wanted);
    }
    _peak = float(loudest) / 32768;
}
