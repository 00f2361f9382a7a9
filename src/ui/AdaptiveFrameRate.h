#pragma once
// As many pictures a second as the display shows, up to 120; 60 on a device that cannot keep up. It climbs back after
// a steady spell, which doubles with every drop.

#include <optional>
#include <string>

#include "engine/Node.h"

// What decides it, apart from the device.
class FrameRateGovernor {
public:
    static constexpr int DESIRED_FPS = 120, FALLBACK_FPS = 60;
    static constexpr float DOWN_RATIO = 0.85f, UP_RATIO = 0.95f;  // of the target: too slow, steady
    static constexpr float DOWN_HOLD_SECONDS = 5, UP_HOLD_SECONDS = 30, UP_PENALTY_MULTIPLIER = 2;
    static constexpr float WARMUP_SECONDS = 4;       // after every change nothing counts
    static constexpr float HITCH_THRESHOLD = 0.25f;  // a longer frame says nothing about the device

    explicit FrameRateGovernor(int refreshRate);

    // Tells it a frame's length; true when the target is another now.
    bool Observe(float seconds);
    void ResetWindow();

    int CurrentTarget() const { return _currentTarget; }

    // ---- used nowhere else

    static int ResolveCeiling(int refreshRate);
    int CeilingFps() const { return _ceilingFps; }
    float CurrentFps() const { return 1 / _smoothedFrameTime; }

private:
    void ApplyTarget(int fps, const std::string& reason);

    int _ceilingFps, _currentTarget;
    float _smoothedFrameTime = 0, _belowSeconds = 0, _aboveSeconds = 0, _warmupLeft = 0;
    int _downgradeCount = 0;
};

class AdaptiveFrameRate : public Component {
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    std::optional<FrameRateGovernor> _governor;
};
