#include "voice/VoiceOutput.h"

#include <cmath>

void VoiceOutput::Hear(std::span<const int16_t> samples) { _samples.Write(samples); }

void VoiceOutput::AddTo(std::span<int16_t> stereo) {
    _peak = 0;
    if (!_isPlaying && _samples.Size() < Ahead) return;
    const float volume = _volume;
    int loudest = 0;
    std::array<int16_t, 256> part;
    DropSurplus(stereo.size() / 2);
    for (_isPlaying = true; _isPlaying && !stereo.empty();) {
        const size_t wanted = std::min(part.size(), stereo.size() / 2);
        const size_t count = _samples.Read(std::span(part).first(wanted));
        for (size_t i = 0; i < count; ++i) {
            loudest = std::max(loudest, std::abs(int(part[i])));
            const int heard = int(float(part[i]) * volume);
            for (int16_t& side : stereo.subspan(2 * i, 2)) side = int16_t(std::clamp(side + heard, -32768, 32767));
        }
        _isPlaying = count == wanted;  // else the network pauses
        stereo = stereo.subspan(2 * wanted);
    }
    _peak = float(loudest) / 32768;
}

// What came in a burst, or faster than it is played, would stay as delay: a conversation suffers more from that than
// from a lost syllable. Once a second goes what was never needed in it.
void VoiceOutput::DropSurplus(size_t played) {
    _unused = std::min(_unused, _samples.Size() - std::min(_samples.Size(), played));
    _played += played;
    if (_played < Microphone::Rate) return;
    if (_unused > Ahead) _samples.Skip(_unused - Ahead / 2);
    _played = 0;
    _unused = MostAhead;
}
