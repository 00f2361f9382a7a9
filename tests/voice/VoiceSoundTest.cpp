// What voices go through between a microphone and a loudspeaker.

#include <gtest/gtest.h>

#include <cmath>
#include <deque>
#include <random>

#include "voice/VoiceCleaner.h"
#include "voice/VoiceNoiseGate.h"
#include "voice/VoiceOutput.h"

namespace {

// Feeds made-up sound block by block through the gate, the cleaner and the output, and judges them
// by share of open time, energy, peak or delay. Speaker and Noise are the sources, and EchoingRoom
// turns what is played into what the microphone hears. Its Play also reports each block to
// VoicePlayoutTap, whose history the gate reads, so a block has to be played before the gate
// processes its echo. The objects under test learn from what they hear, so the order of the steps
// within a test matters.
constexpr int BlockSamples = Microphone::BlockSamples;
using Block = std::array<int16_t, BlockSamples>;

// Three syllables a second; `loudness` is the level of their middle. `pitch` tells voices apart.
class Speaker {
public:
    explicit Speaker(float loudness, double pitch = 130) : _loudness(loudness), _pitch(pitch) {}

    Block Next() {
        Block block;
        for (int16_t& sample : block) {
            // The count of samples runs on from block to block, so the wave has no break where
            // blocks meet.
            const double time = double(_at++) / Microphone::Rate;
            // The lower half of the sine is cut to silence: a sixth of a second of sound, then a
            // sixth without.
            const double syllable = std::max(0.0, std::sin(2 * M_PI * 3 * time));
            double voice = 0;
            for (int overtone = 1; overtone < 12; ++overtone)
                voice += std::sin(2 * M_PI * _pitch * overtone * time + overtone * overtone) / overtone;
            // Even if all eleven overtones peaked together they would add up to about 3.02, so a
            // loudness of 0.3 reaches 0.91 of full scale and still fits 16 bits.
            sample = int16_t(32768 * _loudness * syllable * voice);
        }
        return block;
    }

private:
    float _loudness;
    double _pitch;
    int _at = 0;
};

class Noise {
public:
    // Here loudness is the standard deviation: 0.01 gives samples that spread by about 328.
    explicit Noise(float loudness) : _samples(0, 32768 * loudness) {}
    Block Next() {
        Block block;
        for (int16_t& sample : block) sample = int16_t(_samples(_random));
        return block;
    }

private:
    std::mt19937 _random{1};
    std::normal_distribution<float> _samples;
};

Block Sum(const Block& one, const Block& other, float share = 1) {
    Block sum;
    for (size_t i = 0; i < sum.size(); ++i) sum[i] = int16_t(one[i] + share * float(other[i]));
    return sum;
}

double Energy(std::span<const int16_t> block) {
    double energy = 0;
    // Squares are added as double, because a few loud samples squared would overflow an int.
    for (const int16_t sample : block) energy += double(sample) * sample;
    return energy;
}

// A room in which the loudspeaker comes back into the microphone, after 12 blocks and a third as loud.
class EchoingRoom {
public:
    Block Play(const Block& played) {
        std::array<int16_t, 2 * BlockSamples> stereo;
        for (size_t i = 0; i < played.size(); ++i) stereo[2 * i] = stereo[2 * i + 1] = played[i];
        VoicePlayoutTap::Measure(stereo);
        _onItsWay.push_back(played);
        const Block echo = _onItsWay.front();
        // The queue starts with 12 silent blocks and is back at 12 after each call, so the first
        // block played returns with the 13th call.
        if (_onItsWay.size() > 12) _onItsWay.pop_front();
        return Sum(Block{}, echo, 0.33f);
    }

private:
    std::deque<Block> _onItsWay{12, Block{}};
};

// How much of these seconds the gate is open.
template <class Source>
float OpenShare(VoiceNoiseGate& gate, Source source, float seconds) {
    int open = 0;
    // A second has 100 blocks. The gate is passed by reference and keeps what it learned for the
    // next call.
    const int blocks = int(seconds * 100);
    for (int i = 0; i < blocks; ++i)
        open += gate.Process(source(), VoicePlayoutTap::History(), VoicePlayoutTap::Head());
    return float(open) / float(blocks);
}

TEST(VoiceNoiseGate, OpensForSpeechAndNotForNoise) {
    VoiceNoiseGate gate;
    Noise noise(0.01f);
    Speaker speaker(0.1f);
    OpenShare(gate, [&] { return noise.Next(); }, 2);  // it learns
    EXPECT_EQ(OpenShare(gate, [&] { return noise.Next(); }, 3), 0);
    // The silence between syllables, about 0.17 s, is shorter than the time the gate holds, so it
    // stays open across them.
    EXPECT_GT(OpenShare(gate, [&] { return Sum(noise.Next(), speaker.Next()); }, 3), 0.9f);
    // 0.35 s out of 2 s is 0.175.
    EXPECT_NEAR(OpenShare(gate, [&] { return noise.Next(); }, 2), 0.175f, 0.1f);  // it holds for 0.35 s
    Speaker far(0.002f);
    EXPECT_EQ(OpenShare(gate, [&] { return far.Next(); }, 2), 0);  // however quiet it is else
}

TEST(VoiceNoiseGate, LearnsWhatTheLoudspeakerSends) {
    VoiceNoiseGate gate;
    EchoingRoom room;
    Speaker peer(0.2f), player(0.3f, 190);
    Noise noise(0.001f);
    const auto echo = [&] { return Sum(noise.Next(), room.Play(peer.Next())); };
    // Ten seconds to learn the lag and the strength of the echo, before either is checked.
    OpenShare(gate, echo, 10);
    EXPECT_NEAR(gate.EchoLagBlocks(), 12, 2);
    EXPECT_LT(OpenShare(gate, echo, 5), 0.1f);
    // The player at 0.3 is well above the echo, which comes back at 0.2 * 0.33, about 0.07.
    EXPECT_GT(OpenShare(gate, [&] { return Sum(echo(), player.Next()); }, 3), 0.5f);
}

TEST(VoiceCleaner, TakesTheLoudspeakerOut) {
    VoiceCleaner cleaner;
    EchoingRoom room;
    Speaker peer(0.2f);
    double before = 0, after = 0;
    for (int i = 0; i < 1000; ++i) {
        const Block heard = room.Play(peer.Next());
        const auto cleaned = cleaner.Clean(heard);
        // The first six seconds are left out, as the cleaner is still adapting to the room.
        if (i < 600) continue;
        before += Energy(heard);
        after += Energy(cleaned);
    }
    // 20 decibels mean that less than a hundredth of the energy is left.
    EXPECT_GT(10 * std::log10(before / after), 20);  // decibels
}

TEST(VoiceOutput, PlaysWhatWasSaid) {
    VoiceOutput output;
    Speaker peer(0.2f);
    std::array<int16_t, 2 * BlockSamples> stereo;
    const auto play = [&] {
        // The 100 stands for other sound already in the buffer: the output must add to it, not
        // replace it.
        stereo.fill(100);
        output.AddTo(stereo);
        return output.Peak();
    };
    const auto say = [&] { output.Hear(peer.Next()); };

    for (int i = 0; i < 2; ++i) say();
    EXPECT_EQ(play(), 0);  // what comes next may be late
    EXPECT_EQ(stereo.back(), 100);
    for (int i = 0; i < 20; ++i) say();
    float loudest = 0;
    // One block alone might fall into the pause between two syllables, so the loudest of 20
    // counts.
    for (int i = 0; i < 20; ++i) loudest = std::max(loudest, play());
    EXPECT_GT(loudest, 0.1f);
    EXPECT_EQ(stereo[10], stereo[11]);

    output.SetVolume(0);
    play();
    EXPECT_EQ(stereo.back(), 100);
    // Plays until nothing is left, so that the two blocks after it meet an empty output.
    for (int i = 0; i < 100; ++i) play();
    for (int i = 0; i < 2; ++i) say();
    EXPECT_EQ(play(), 0);  // after a gap it waits again
}

// Sound comes without a pause: what once came too early would stay a delay for ever.
TEST(VoiceOutput, CatchesUpAfterABurst) {
    VoiceOutput output;
    std::array<int16_t, 2 * BlockSamples> stereo;
    const auto turn = [&](int16_t sample) {
        Block block;
        block.fill(sample);
        output.Hear(block);
        stereo.fill(0);
        output.AddTo(stereo);
    };
    const auto delay = [&] {  // in blocks
        turn(1000);
        int blocks = 0;
        // Counts turns until the marked block comes out: 0 if at once, and 100 at most, so the
        // loop ends even if it never does.
        for (; stereo[0] == 0 && blocks < 100; ++blocks) turn(0);
        return blocks;
    };
    for (int i = 0; i < 200; ++i) turn(0);
    EXPECT_LE(delay(), 3);
    // 25 blocks arrive with none played between them, and at one in, one out they would stay
    // queued.
    for (int i = 0; i < 25; ++i) output.Hear(Block{});
    EXPECT_GT(delay(), 20);
    for (int i = 0; i < 200; ++i) turn(0);
    EXPECT_LE(delay(), 3);
}

}  // namespace
