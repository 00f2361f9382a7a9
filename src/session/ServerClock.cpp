/*
 * Estimates how far the device's clock runs ahead of the server's and subtracts that from the
 * device's time to tell the server's. Seed sets the shared offset outright; UpdateServerTimeOffset
 * averages the first samples, then lets each later one move the estimate by a tenth.
 */
#include "session/ServerClock.h"

#include <cstdlib>

#include "engine/Clock.h"

constexpr int COLD_START_SAMPLES = 5;
constexpr int64_t WildDifferenceMs = 2000;
constexpr double LongestDoubt = 5;  // seconds in which every time told is wild: then the server's clock was set
constexpr int64_t LastMoment = 253402300799999;  // the year 9999; whoever tells a later time has no clock

int64_t ServerNowMs() { return Clock::WallMs() - ServerClock::ServerTimeOffsetMs; }

void ServerClock::Seed(int64_t serverTime) {
    if (serverTime > LastMoment) return;
    ServerTimeOffsetMs = Clock::WallMs() - serverTime;
    _serverTimeSampleCount = 1;
    _wildSince.reset();
}

void ServerClock::UpdateServerTimeOffset(int64_t serverTime) {
    if (serverTime > LastMoment) return;
    const int64_t sample = Clock::WallMs() - serverTime;
    const int count = ++_serverTimeSampleCount;
    const bool isWild = count > COLD_START_SAMPLES && std::abs(sample - ServerTimeOffsetMs) >= WildDifferenceMs;
    if (isWild) {
        if (!_wildSince) _wildSince = Clock::NowSeconds();
        if (Clock::NowSeconds() - *_wildSince >= LongestDoubt) Seed(serverTime);
        return;
    }
    _wildSince.reset();
    // The first sample counts fully: 100 gives 100, then 200 gives (200 + 100 * 1) / 2 = 150.
    // After Seed the count is 1, so the seed weighs as one sample.
    if (count <= COLD_START_SAMPLES)
        ServerTimeOffsetMs = (sample + ServerTimeOffsetMs * (count - 1)) / count;
    else
        ServerTimeOffsetMs = int64_t(0.1 * double(sample) + 0.9 * double(ServerTimeOffsetMs));
}
