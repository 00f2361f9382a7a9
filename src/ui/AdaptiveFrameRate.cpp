#include "ui/AdaptiveFrameRate.h"

#include <cmath>

#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Log.h"

FrameRateGovernor::FrameRateGovernor(int refreshRate) {
    const bool isPlausible = refreshRate >= 30 && refreshRate <= 240;
    _ceilingFps = std::min(isPlausible ? refreshRate : FALLBACK_FPS, DESIRED_FPS);
    SetTarget(_ceilingFps);
}

void FrameRateGovernor::SetTarget(int fps) {
    _currentTarget = fps;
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
        _belowSeconds = reached < DOWN_RATIO ? _belowSeconds + seconds : 0;
        if (_belowSeconds < DOWN_HOLD_SECONDS) return false;
        ++_downgradeCount;
        SetTarget(FALLBACK_FPS);
        return true;
    }
    if (_ceilingFps <= FALLBACK_FPS) return false;
    _aboveSeconds = reached >= UP_RATIO ? _aboveSeconds + seconds : 0;
    if (_aboveSeconds < UP_HOLD_SECONDS * std::pow(UP_PENALTY_MULTIPLIER, float(_downgradeCount - 1))) return false;
    SetTarget(_ceilingFps);
    return true;
}

void AdaptiveFrameRate::OnCreate() {
    Device::SetVerticalSync(false);
    _governor.emplace(Device::RefreshRate());
    Apply();
    Listen(Device::OnResume, [this] { _governor->ResetWindow(); });
    Listen(Device::OnFocus, [this](bool hasFocus) {
        if (hasFocus) _governor->ResetWindow();
    });
}

void AdaptiveFrameRate::OnFrame() {
    if (_governor->Observe(Clock::RealDelta())) Apply();
}

void AdaptiveFrameRate::Apply() {
    Device::SetFrameRate(_governor->CurrentTarget());
    Log::Info("[AdaptiveFrameRate] " + std::to_string(_governor->CurrentTarget()) + " frames a second");
}
