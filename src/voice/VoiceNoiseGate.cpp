/*
 * Decides block by block whether the microphone is heard. Process first updates the noise floor,
 * then finds the loudest recent playout that could be returning as echo, and opens the gate if the
 * block reaches a fixed minimum and stands above both noise and echo. Only afterwards does it
 * learn delay and coupling, so a block is judged by what earlier ones taught of the echo. Apart
 * from the two atomics the state is unguarded, so Process belongs to one thread.
 */
#include "voice/VoiceNoiseGate.h"

#include <algorithm>
#include <cmath>

#include "engine/Microphone.h"

static float ToDb(float level) { return level > 0.0001f ? 20 * std::log10(level) : -80; }
static float DbToGain(float db) { return float(std::pow(10.0, double(db) / 20)); }

// How loud the block was that was played so many before the newest.
static float Play(const VoicePlayoutTap::Levels& history, int head, int lag) {
    // The newest block is number head - 1: with head 300 and lag 2 it is block 297, in slot 41.
    // The lag must stay below head.
    return history[size_t(head - 1 - lag) % history.size()].load(std::memory_order_relaxed);
}

static float LevelOf(std::span<const int16_t> block) {
    double squares = 0;
    for (const int16_t sample : block) squares += double(sample) * sample;
    return float(std::sqrt(squares / double(block.size())) / 32768);
}

bool VoiceNoiseGate::Process(std::span<const int16_t> block, const VoicePlayoutTap::Levels& history, int head) {
    constexpr float HoldSeconds = 0.35f, StaleSeconds = 0.5f, MaxDelaySeconds = 0.6f;
    constexpr float MinPlayoutRms = 0.002f;  // below that no echo is expected
    constexpr float EchoOpenMarginDb = 5;    // above the expected echo
    constexpr float OpenLearnWindowDb = 10;  // what is louder is the player's own voice
    constexpr int LagTolerance = 2;          // blocks
    if (block.empty()) return IsOpen();

    const float rms = LevelOf(block), seconds = float(block.size()) / Microphone::Rate;
    FollowNoise(rms, seconds);
    _staleFor = head == _lastPlayHead ? _staleFor + seconds : 0;
    _lastPlayHead = head;

    // The loudest that could come back now.
    int lags = 0;
    // One less than the ring holds, as the slot that is written next must not be read, and no more
    // than were played. Blocks of 10 ms give about 61. After half a second without playout no echo
    // is expected.
    if (_staleFor < StaleSeconds)
        lags = std::min({int(history.size()) - 1, head, int(std::ceil(MaxDelaySeconds / seconds)) + 1});
    const int lag = _lag;
    float echoPlay = 0;
    // With a known lag of 20 only 18 to 22 are looked at; without one, the whole window.
    for (int k = std::max(lag - LagTolerance, 0); k < (lag < 0 ? lags : std::min(lags, lag + LagTolerance + 1)); ++k)
        echoPlay = std::max(echoPlay, Play(history, head, k));
    const bool expectsEcho = echoPlay >= MinPlayoutRms;

    const bool wasOpen = IsOpen();
    const float coupling = _couplingDb;
    // Opening takes 5 dB more than staying open, so that the gate does not flutter: playout 0.1
    // and coupling -20 dB ask for 0.018 when closed, 0.01 when open.
    const float echo = expectsEcho ? echoPlay * DbToGain(coupling + (wasOpen ? 0 : EchoOpenMarginDb)) : 0;
    const bool passes = rms >= MinOpenRms && rms >= echo && rms >= OpenRatio * _floor;
    _holdLeft = passes ? HoldSeconds : std::max(0.0f, _holdLeft - seconds);

    // The player's own voice teaches nothing of the echo.
    const bool isOwnVoice = wasOpen && (!expectsEcho || ToDb(rms) - ToDb(echoPlay) > coupling + OpenLearnWindowDb);
    if (lags >= 1 && !isOwnVoice) LearnDelay(history, head, lags, ToDb(rms), seconds);
    // An open gate still learns from what is at most 10 dB above the expected echo; otherwise an
    // echo that had opened it could keep it open.
    if (expectsEcho && !isOwnVoice) LearnCoupling(rms, echoPlay, wasOpen, seconds);
    return IsOpen();
}

// Slowly up, quickly down: speech has pauses, noise has none.
void VoiceNoiseGate::FollowNoise(float rms, float seconds) {
    constexpr float FloorRiseDbPerSecond = 3, FloorFallDbPerSecond = 40, LearnRiseDbPerSecond = 20;
    if (_floor > rms) {
        _floor = std::max(rms, _floor * DbToGain(-FloorFallDbPerSecond * seconds));
    } else {
        _floor *= DbToGain((_learnLeft > 0 ? LearnRiseDbPerSecond : FloorRiseDbPerSecond) * seconds);
    }
    _learnLeft = std::max(0.0f, _learnLeft - seconds);
    // From zero no factor could raise it again.
    _floor = std::max(_floor, 0.00001f);
}

// The echo comes as late as the microphone's level follows the loudspeaker's.
void VoiceNoiseGate::LearnDelay(const VoicePlayoutTap::Levels& history, int head, int lags, float micDb,
                                float seconds) {
    constexpr float DelayAverageSeconds = 4, DelayMinCorrelation = 0.3f, DelayMinPlayoutVarDb2 = 9;
    const float share = std::min(1.0f, seconds / DelayAverageSeconds);
    const auto average = [share](float& mean, float value) { mean += share * (value - mean); };

    const float playDb = ToDb(Play(history, head, 0));
    average(_meanPlayDb, playDb);
    average(_varPlayDb, (playDb - _meanPlayDb) * (playDb - _meanPlayDb));
    average(_meanMicDb, micDb);
    const float fromMean = micDb - _meanMicDb;
    average(_varMicDb, fromMean * fromMean);

    float best = 0;
    int bestLag = -1;
    for (int k = 0; k < lags; ++k) {
        float& together = _cov[size_t(k)];
        average(together, fromMean * (ToDb(Play(history, head, k)) - _meanPlayDb));
        if (together > best) best = together, bestLag = k;
    }
    const float norm = std::sqrt(_varPlayDb * _varMicDb);
    // Steady sound tells nothing of the delay, so the playout's level must vary by about 3 dB, a
    // variance of 9, before a lag is believed.
    const bool isClear = norm > 0 && best / norm >= DelayMinCorrelation && _varPlayDb >= DelayMinPlayoutVarDb2;
    _lag = isClear ? bestLag : -1;
}

// Settles where nine of ten differences lie below it.
void VoiceNoiseGate::LearnCoupling(float rms, float playout, bool open, float seconds) {
    constexpr float CouplingQuantile = 0.9f, CouplingStepDbPerSecond = 24, OpenLearnSlowdown = 0.25f;
    const float step = CouplingStepDbPerSecond * seconds * (open ? OpenLearnSlowdown : 1);
    const float coupling = _couplingDb;
    const bool isLouder = ToDb(rms) - ToDb(playout) > coupling;
    // For 10 ms with the gate closed the step is 0.24 dB: 0.216 up or 0.024 down, which balance
    // when one block in ten is louder.
    _couplingDb = std::clamp(coupling + step * (isLouder ? CouplingQuantile : CouplingQuantile - 1), -40.0f, 20.0f);
}
