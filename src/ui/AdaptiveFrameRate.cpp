/*
 * Chooses the frame rate from the measured length of frames. AdaptiveFrameRate feeds each frame to
 * the governor's Observe and sets the device's rate when that returns true. The governor moves
 * between its ceiling and FALLBACK_FPS, and starts measuring afresh after each change and whenever
 * the app comes back.
 */
#include "ui/AdaptiveFrameRate.h"

#include <cmath>

#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Log.h"
#include "engine/Numbers.h"

FrameRateGovernor::FrameRateGovernor(int refreshRate) : _ceilingFps(ResolveCeiling(refreshRate)) {
    ApplyTarget(_ceilingFps, "khởi động");
}

int FrameRateGovernor::ResolveCeiling(int refreshRate) {
    // 90 Hz gives 90 and 144 gives 120; a value outside 30 to 240, such as 0, counts as 60.
    const bool isPlausible = refreshRate >= 30 && refreshRate <= 240;
    const int display = isPlausible ? refreshRate : FALLBACK_FPS, ceiling = std::min(display, DESIRED_FPS);
    Log::Info(
        Filled("[AdaptiveFrameRate] Màn hình {0}Hz · mong muốn {1} → trần {2}fps", display, DESIRED_FPS, ceiling));
    return ceiling;
}

void FrameRateGovernor::ApplyTarget(int fps, const std::string& reason) {
    // The target must be set first, since ResetWindow starts the average from it.
    _currentTarget = fps;
    Log::Info(Filled("[AdaptiveFrameRate] → {0}fps ({1})", fps, reason));
    ResetWindow();
}

void FrameRateGovernor::ResetWindow() {
    _belowSeconds = _aboveSeconds = 0;
    _warmupLeft = WARMUP_SECONDS;
    _smoothedFrameTime = 1 / float(std::max(_currentTarget, 1));
}

bool FrameRateGovernor::Observe(float seconds) {
    if (_warmupLeft > 0) {
        _warmupLeft -= seconds;
        return false;
    }
    if (seconds <= 0 || seconds > HITCH_THRESHOLD) return false;
    _smoothedFrameTime += (seconds - _smoothedFrameTime) * seconds;  // an average over about a second

    const float reached = CurrentFps() / float(_currentTarget);
    if (_currentTarget > FALLBACK_FPS) {
        // At a target of 120, the average must stay below 102 for 5 seconds; a single frame with a
        // better average starts the count again.
        _belowSeconds = reached < DOWN_RATIO ? _belowSeconds + seconds : 0;
        if (_belowSeconds < DOWN_HOLD_SECONDS) return false;
        ++_downgradeCount;
        ApplyTarget(FALLBACK_FPS, Filled("chỉ đạt {0:F0}fps suốt {1:F0}s", CurrentFps(), DOWN_HOLD_SECONDS));
        return true;
    }
    if (_ceilingFps <= FALLBACK_FPS) return false;
    _aboveSeconds = reached >= UP_RATIO ? _aboveSeconds + seconds : 0;
    // The fallback is reached only by a drop, so the count is at least 1 here: 30 seconds after
    // the first drop, 60 after the second, 120 after the third.
    const float needed = UP_HOLD_SECONDS * std::pow(UP_PENALTY_MULTIPLIER, float(_downgradeCount - 1));
    if (_aboveSeconds < needed) return false;
    ApplyTarget(_ceilingFps, Filled("giữ vững {0:F0}fps suốt {1:F0}s", CurrentFps(), needed));
    return true;
}

void AdaptiveFrameRate::OnCreate() {
    Device::SetVerticalSync(false);
    _governor.emplace(Device::RefreshRate());
    Device::SetFrameRate(_governor->CurrentTarget());
    Listen(Device::OnResume, [this] { _governor->ResetWindow(); });
    Listen(Device::OnFocus, [this](bool hasFocus) {
        if (hasFocus) _governor->ResetWindow();
    });
}

void AdaptiveFrameRate::OnFrame() {
    if (_governor->Observe(Clock::RealDelta())) Device::SetFrameRate(_governor->CurrentTarget());
}
