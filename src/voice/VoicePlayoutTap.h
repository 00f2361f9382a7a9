#pragma once
// What the loudspeaker plays, for those who have to tell it from the player's own voice in the microphone: how loud
// each block was, and the sound itself. Written on the sound device's thread, read on the microphone's.

#include <array>
#include <atomic>
#include <span>

#include "voice/VoiceRing.h"

class VoicePlayoutTap {
public:
    static constexpr int RingSize = 256;  // blocks
    using Levels = std::array<std::atomic<float>, RingSize>;

    static void Measure(std::span<const int16_t> stereo);

    static const Levels& History() { return _levels; }
    static int Head() { return _head.load(std::memory_order_acquire); }  // blocks so far
    static int BlockSamples() { return _blockSamples; }

    // Both sides in one. Only the microphone reads it; unread, it stops where it is full.
    static inline VoiceRing<int16_t, 1 << 13> Sound;

private:
    static inline Levels _levels{};
    static inline std::atomic<int> _head = 0, _blockSamples = 0;
};
