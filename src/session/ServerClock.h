#pragma once
// The server's clock, as well as it can be known from here. Its times decide every deadline that the server set.

#include <cstdint>
#include <optional>

// Unix milliseconds, now, on the server.
int64_t ServerNowMs();

class ServerClock {
public:
    // The device's clock minus the server's. Settable by tests.
    static inline int64_t ServerTimeOffsetMs = 0;

    // The server has just told its time: forget earlier estimates.
    static void Seed(int64_t serverTime);
    // A message carries the time at which it was sent. Small differences are smoothed, wild ones ignored
    // unless they last.
    static void UpdateServerTimeOffset(int64_t serverTime);

private:
    static inline int _serverTimeSampleCount = 0;
    static inline std::optional<double> _wildSince;
};
