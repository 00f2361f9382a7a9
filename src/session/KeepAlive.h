#pragma once
// How the connection feels: how long the server takes to answer, since when it has been silent, and the figure that
// tells the player so.

#include <array>
#include <cstdint>

#include "engine/Event.h"

// Milliseconds, for the panels that show them.
struct MsgPingEvent {
    int64_t Ping = 0;    // the shortest of the last round trips
    int64_t Raw = 0;     // the last one
    int64_t Jitter = 0;  // how far they lie apart
};

class KeepAlive {
public:
    static constexpr int PING_WINDOW = 8;
    static constexpr double DISCONNECT_TOTAL_BUDGET_SEC = 25;  // silence that costs the seat
    static constexpr int64_t DISCONNECTED_PING_MS = 5000;      // the figure at that moment

    // −1 while no round trip was measured.
    static inline int64_t RttMs = -1;
    static inline int64_t RttJitterMs = -1;
    static constinit inline Event<const MsgPingEvent&> OnPing;

    void RecordPingSample(int64_t rawMs);
    void ResetPingWindow();  // another connection

    // Anything that comes from the server is a sign of life.
    void MarkAlive();
    double SecondsSinceAlive() const;

    // The shown figure climbs while the server is silent, and falls back when it answers again. One step of that,
    // after so many seconds.
    void ShowSilence(double seconds);
    void StopRamp() { _isRamping = false; }
    bool IsRamping() const { return _isRamping; }

    // The connection has been broken for its silence, and no sign of life came since.
    bool isSuspected = false;

private:
    void PublishRampPing() const;

    std::array<int64_t, PING_WINDOW> _pingSamples{};
    int _pingSampleCount = 0, _pingWriteIndex = 0;
    double _lastAlive = -1;

    bool _isRamping = false;
    double _displayedPing = 0, _basePing = 0;
};
