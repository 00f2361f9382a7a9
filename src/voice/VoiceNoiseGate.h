#pragma once
// Tells speech from everything else that a microphone hears, so that nobody has to listen to a silent room. It opens
// for what stands clearly above the noise, and not for the loudspeaker: with the gate closed it learns how late and how
// loud that comes back.
//
// Levels are the root of the mean square of samples from -1 to 1; in decibels 20 · log10 of it.

#include <array>
#include <atomic>

#include "voice/VoicePlayoutTap.h"

class VoiceNoiseGate {
public:
    // One block of one channel, 48,000 samples a second. True while the gate is open.
    bool Process(std::span<const int16_t> block, const VoicePlayoutTap::Levels& history, int head);

    // What it has learned of the echo. Any thread may ask.
    int EchoLagBlocks() const { return _lag; }        // of the loudspeaker; -1: nothing yet
    float CouplingDb() const { return _couplingDb; }  // how loud it is, compared with what was played

    // ---- used nowhere else

    bool IsOpen() const { return _holdLeft > 0; }

private:
    static constexpr float MinOpenRms = 0.006f, OpenRatio = 3.2f;

    void FollowNoise(float rms, float seconds);
    void LearnDelay(const VoicePlayoutTap::Levels& history, int head, int lags, float micDb, float seconds);
    void LearnCoupling(float rms, float playout, bool open, float seconds);

    float _floor = MinOpenRms / OpenRatio;  // how loud the noise is
    float _holdLeft = 0;                    // seconds for which it stays open
    float _learnLeft = 1.5f;                // seconds in which the noise is learned quickly
    std::atomic<float> _couplingDb = 0;
    std::atomic<int> _lag = -1;

    int _lastPlayHead = -1;
    float _staleFor = 0;  // seconds since something was played

    // How the two levels move, and how much they do so together when one is compared with the other's past.
    float _meanPlayDb = -80, _varPlayDb = 0, _meanMicDb = -80, _varMicDb = 0;
    std::array<float, VoicePlayoutTap::RingSize> _cov{};
};
