// Ten voices at once, from their packets to the loudspeaker: less than 0.3 ms for each 10 ms of sound.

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

void TenVoices(benchmark::State& state) {
    VoiceEncoder encoder;
    std::vector<std::string> packets;
    for (int i = 0; i < Blocks; ++i) packets.emplace_back(encoder.Encode(Speech(i)));
    std::array<VoiceOutput, 10> voices;
    std::array<int16_t, 2 * Microphone::BlockSamples> stereo;
    size_t next = 0;
    for (auto _ : state) {
        stereo.fill(0);
        for (VoiceOutput& voice : voices) {
            voice.Hear(packets[next % packets.size()]);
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
    VoiceEncoder encoder;
    int number = 0;
    for (auto _ : state) {
        const auto block = Speech(++number);
        gate.Process(block, VoicePlayoutTap::History(), VoicePlayoutTap::Head());
        benchmark::DoNotOptimize(encoder.Encode(cleaner.Clean(block)));
    }
}
BENCHMARK(OpenMicrophone)->Unit(benchmark::kMicrosecond);

}  // namespace
