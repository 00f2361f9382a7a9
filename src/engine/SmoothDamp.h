#pragma once
// Moves towards a goal like a spring that never swings past its end. The velocity belongs to whoever moves.

#include "engine/Clock.h"
#include "engine/Geometry.h"

// `smoothTime` is roughly how long it takes to arrive, at `maxSpeed` units a second at most.
inline Vec2 SmoothDamp(Vec2 from, Vec2 to, Vec2& velocity, float smoothTime, float seconds, float maxSpeed = 1e9f) {
    if (seconds <= 0) return from;
    const float omega = 2 / std::max(smoothTime, 0.0001f);
    const float x = omega * seconds;
    const float left = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);  // very nearly e⁻ˣ
    Vec2 way = from - to;
    const float longest = maxSpeed * smoothTime;
    if (way.LengthSquared() > longest * longest) way = way.Normalized() * longest;

    const Vec2 pull = (velocity + way * omega) * seconds;
    velocity = (velocity - pull * omega) * left;
    const Vec2 result = from - way + (way + pull) * left;
    if (Dot(to - from, result - to) <= 0) return result;
    velocity = {};
    return to;
}

// Follows a goal that is on its way itself, in short steps: so it keeps the same distance however long a frame takes,
// and does not tremble where frames are uneven.
struct SoftFollower {
    Vec2 position, velocity;
    Vec2 goal;  // as of the last frame

    void Place(Vec2 at) {
        position = goal = at;
        velocity = {};
    }
    void Follow(Vec2 newGoal, float smoothTime, float seconds, float maxSpeed = 1e9f) {
        const int steps = 1 + int(seconds / float(Clock::StepSeconds));
        for (int i = 1; i <= steps; ++i) {
            const Vec2 passed = Lerp(goal, newGoal, float(i) / float(steps));
            position = SmoothDamp(position, passed, velocity, smoothTime, seconds / float(steps), maxSpeed);
        }
        goal = newGoal;
    }
};
