/*
 * Turns round trips and silence into the ping that is shown. Samples publish it themselves until
 * ShowSilence starts a ramp; from then on only the ramp publishes, climbing with the silence. A
 * sample marks the server alive, which turns the climb into a fall.
 */
#include "session/KeepAlive.h"

#include <algorithm>
#include <cmath>

#include "engine/Clock.h"
#include "engine/Numbers.h"

namespace {
constexpr int64_t LongestRoundTripMs = 60000;  // longer ones were measured by a clock that jumped
constexpr double PING_RAMP_START_SEC = 1.5;
constexpr double PING_RECOVER_MS_PER_SEC = 3000;
constexpr double UsualPingMs = 100;
}  // namespace

void KeepAlive::RecordPingSample(int64_t rawMs) {
    // A refused sample is no sign of life either.
    if (rawMs < 0 || rawMs > LongestRoundTripMs) return;
    _pingSamples[_pingWriteIndex] = rawMs;
    _pingWriteIndex = (_pingWriteIndex + 1) % PING_WINDOW;
    _pingSampleCount = std::min(_pingSampleCount + 1, PING_WINDOW);

    // Until the window is full, only the slots written so far count: 40, 55 and 48 give an RttMs
    // of 40 and a jitter of 15.
    const auto [shortest, longest] = std::minmax_element(_pingSamples.begin(), _pingSamples.begin() + _pingSampleCount);
    RttMs = *shortest;
    RttJitterMs = *longest - *shortest;
    MarkAlive();
    if (!_isRamping) OnPing({RttMs, rawMs, RttJitterMs});
}

void KeepAlive::ResetPingWindow() {
    _pingSampleCount = _pingWriteIndex = 0;
    RttMs = RttJitterMs = -1;
    MarkAlive();
    StopRamp();
}

void KeepAlive::MarkAlive() {
    _lastAlive = Clock::NowSeconds();
    isSuspected = false;
}

double KeepAlive::SecondsSinceAlive() const { return _lastAlive < 0 ? 0 : Clock::NowSeconds() - _lastAlive; }

void KeepAlive::ShowSilence(double seconds) {
    const double alive = SecondsSinceAlive();
    if (alive >= PING_RAMP_START_SEC) {
        if (!_isRamping) _basePing = RttMs > 0 ? double(RttMs) : UsualPingMs;
        _isRamping = true;
        // After 13.25 seconds of silence this is 11.75 / 23.5 = 0.5, so a base of 100 shows 2550.
        const double way = (alive - PING_RAMP_START_SEC) / (DISCONNECT_TOTAL_BUDGET_SEC - PING_RAMP_START_SEC);
        _displayedPing = std::lerp(_basePing, double(DISCONNECTED_PING_MS), std::min(way, 1.0));
    } else if (_isRamping) {
        const double target = RttMs > 0 ? double(RttMs) : _basePing;
        const double step = seconds * PING_RECOVER_MS_PER_SEC;
        // A step of 0.1 seconds moves the figure by 300 at most, and never past the target.
        _displayedPing = std::clamp(target, _displayedPing - step, _displayedPing + step);
        _isRamping = std::abs(_displayedPing - target) > 1;
    } else {
        return;
    }
    PublishRampPing();
}

void KeepAlive::PublishRampPing() const {
    const auto shown = Rounded<int64_t>(_displayedPing);
    OnPing({shown, shown, 0});
}
