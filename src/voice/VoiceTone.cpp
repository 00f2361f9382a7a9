/*
 * Hands a sine wave to the taker in blocks, on a thread of its own that runs until it is asked to
 * stop.
 */
#include "voice/VoiceTone.h"

#include <array>
#include <chrono>
#include <cmath>
#include <numbers>

void VoiceTone::Start(Take take) {
    _thread = std::jthread([take = std::move(take)](const std::stop_token& end) {
        constexpr double Loudness = 0.1, Pitch = 2 * std::numbers::pi * 440 / Rate;
        std::array<int16_t, BlockSamples> block;
        auto due = std::chrono::steady_clock::now();
        for (int at = 0; !end.stop_requested(); std::this_thread::sleep_until(due)) {
            for (int16_t& sample : block) sample = int16_t(32768 * Loudness * std::sin(Pitch * at++));
            take(block);
            at %= Rate;  // a second holds whole waves
            // Counted on from the last due time, not from now, so the time spent in take doesn't
            // add up.
            due += std::chrono::milliseconds(10);
        }
    });
}
