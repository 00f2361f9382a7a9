// What voices cost between a room, which brings and takes them as samples, and the sound device.

#include <benchmark/benchmark.h>

#include <cmath>

#include "voice/VoiceCleaner.h"
#include "voice/VoiceNoiseGate.h"
#include "voice/VoiceOutput.h"

namespace {

constexpr int Blocks = 300;

// A second of three rising and falling tones.
std::array<int16_t, Microphone::BlockSamples> Speech(int number) {
    std::array<int16_t, Microphone::BlockSamples> block;
    for (size_t i = 0; i < block.size(); ++i) {
        const double time = double(number) / 100 + double(i) / Microphone::Rate;
        block[i] = int16_t(6000 * std::sin(9 * time) * (std::sin(900 * time) + std::sin(2300 * time) / 2));
    }
    return block;
}

// Mixed and measured: less than 0.1 ms for each 10 ms of sound.
void TenVoices(benchmark::State& state) {
    std::vector<std::array<int16_t, Microphone::BlockSamples>> said;
    for (int i = 0; i < Blocks; ++i) said.push_back(Speech(i));
    std::array<VoiceOutput, 10> voices;
    std::array<int16_t, 2 * Microphone::BlockSamples> stereo;
    size_t next = 0;
    for (auto _ : state) {
        stereo.fill(0);
        for (VoiceOutput& voice : voices) {
            voice.Hear(said[next % said.size()]);
            voice.AddTo(stereo);
        }
        VoicePlayoutTap::Measure(stereo);
        ++next;
    }
    benchmark::DoNotOptimize(stereo);
}
BENCHMARK(TenVoices)->Unit(benchmark::kMicrosecond);

// What the player's own microphone costs, on a thread of its own.
void OpenMicrophone(benchmark::State& state) {
    VoiceNoiseGate gate;
    VoiceCleaner cleaner;
    int number = 0;
    for (auto _ : state) {
        const auto block = Speech(++number);
        gate.Process(block, VoicePlayoutTap::History(), VoicePlayoutTap::Head());
        benchmark::DoNotOptimize(cleaner.Clean(block));
    }
}
BENCHMARK(OpenMicrophone)->Unit(benchmark::kMicrosecond);

}  // namespace
