#pragma once
// The three times of the game. Game time is scaled and takes at most 0.1 s a frame; real time is unscaled
// and counts sleep; wall time is UTC. Tests turn all of them by hand.

#include <cstdint>
#include <optional>
#include <utility>

class Clock {
public:
    static constexpr double StepSeconds = 1.0 / 120;
    static constexpr double LongestFrame = 0.1;

    static double Time() { return _time; }      // game seconds since the start
    static float Delta() { return _delta; }     // of this frame, in game seconds
    static double RealTime() { return _real; }  // seconds since the start, as of this frame
    static float RealDelta() { return _realDelta; }
    static int64_t RealMs() { return int64_t(_real * 1000); }
    static uint64_t Frame() { return _frame; }
    static int64_t WallMs();     // Unix milliseconds, now
    static double NowSeconds();  // real seconds since the start, now and not as of this frame

    static void SetScale(float scale) { _scale = scale; }
    // What a frame takes beyond its limit is as if it had never been. Returns the limit before; usually there is none.
    static std::optional<double> LimitFrame(std::optional<double> seconds) {
        return std::exchange(_longestFrame, seconds);
    }

    // From here on time passes only when a test turns it.
    static void HoldForTest(int64_t wallMs = 1766620800000);
    static void Turn(double seconds);
    static bool IsHeld() { return _held; }

private:
    friend class Loop;
    static void Reset();
    static void BeginFrame();  // reads how much real time has passed

    static inline double _time = 0, _real = 0, _turned = 0, _start = 0;
    static inline float _delta = 0, _realDelta = 0, _scale = 1;
    static inline uint64_t _frame = 0;
    static inline std::optional<double> _longestFrame;
    static inline bool _held = false;
    static inline int64_t _heldWallMs = 0;
};
