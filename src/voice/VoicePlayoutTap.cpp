/*
 * Mixes each stereo block down to one channel for the echo canceller and records its loudness for
 * the noise gate.
 */
#include "voice/VoicePlayoutTap.h"

#include <cmath>

void VoicePlayoutTap::Measure(std::span<const int16_t> stereo) {
    if (stereo.empty()) return;
    double squares = 0;
    for (size_t i = 0; i + 1 < stereo.size(); i += 2) {
        squares += double(stereo[i]) * stereo[i] + double(stereo[i + 1]) * stereo[i + 1];
        const auto both = int16_t((stereo[i] + stereo[i + 1]) / 2);
        Sound.Write(std::span(&both, 1));
    }
    _blockSamples = int(stereo.size() / 2);
    const int head = _head.load(std::memory_order_relaxed);
    _levels[size_t(head) % RingSize] = float(std::sqrt(squares / double(stereo.size())) / 32768);
    // Stored after the level, with release: who acquires the new head also sees that level.
    _head.store(head + 1, std::memory_order_release);
}
