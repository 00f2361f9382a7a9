#include "engine/Clock.h"

#include <algorithm>
#include <chrono>
#include <ctime>

namespace {
// Counts the time that the device slept through, which the standard steady clock does not.
double DeviceSeconds() {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}
}  // namespace

void Clock::Reset() {
    _time = _real = _turned = 0;
    _delta = _realDelta = 0;
    _scale = 1;
    _frame = 0;
    _longestFrame.reset();
    _held = false;
    _start = DeviceSeconds();
}

double Clock::NowSeconds() { return _held ? _turned : DeviceSeconds() - _start; }

// Somebody may set the device's clock while the game runs. That must not move everything the server set a time for, so
// the clock is asked once and then carried on.
int64_t Clock::WallMs() {
    if (_held) return _heldWallMs + int64_t(_turned * 1000);
    using namespace std::chrono;
    static const double atStart = duration<double>(system_clock::now().time_since_epoch()).count() - DeviceSeconds();
    return int64_t((atStart + DeviceSeconds()) * 1000);
}

void Clock::HoldForTest(int64_t wallMs) {
    _held = true;
    _heldWallMs = wallMs;
    _turned = _real;
}

void Clock::Turn(double seconds) { _turned += seconds; }

void Clock::BeginFrame() {
    if (_longestFrame) _start += std::max(0.0, NowSeconds() - _real - *_longestFrame);
    const double now = NowSeconds();
    _realDelta = float(now - _real);
    _real = now;
    _delta = float(std::min<double>(_realDelta * _scale, LongestFrame));
    _time += _delta;
    ++_frame;
}
