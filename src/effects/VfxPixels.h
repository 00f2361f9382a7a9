#pragma once
// The grain that all painted effects share: how large their pixels are, how fast their frames change, how they fade in
// and how a thing is thinned out without being made transparent.

#include <cstdint>
#include <span>

#include "engine/Clock.h"
#include "engine/Geometry.h"
#include "engine/Node.h"

namespace VfxPixels {

constexpr float PPU = 16;   // pixels to a world unit, twice as coarse as figures
constexpr float RY = 0.5f;  // a circle on the ground is half as high as wide
constexpr float FPS = 12;
constexpr float APPEAR_TIME = 0.15f;  // seconds

// Where an effect stands in the world's order.
constexpr int SORTING_SPILL = -5;       // light below all effects
constexpr int SORTING_GROUND = -4;      // lies on the ground
constexpr int SORTING_LIGHT = -3;       // the light round it
constexpr int SORTING_OVERHEAD = 9600;  // above everybody

Vec2 Snap(Vec2 position);                                       // to the grain
Node& AddPlace(Node& parent, std::string name, Vec2 position);  // for an effect, on the grain

// How far an effect has appeared: quick at first. What shines is there sooner than what it shines on.
float Appear(float age, float duration = APPEAR_TIME);
inline float AppearLead(float age, float duration = APPEAR_TIME) { return Appear(age, duration * 0.6f); }

inline int FrameAt(float age) { return int(age * FPS); }
// For frames that last as many milliseconds each; behind the last one their count.
int FrameAt(float age, std::span<const int> frameMs);

// The share of a surface from which on this pixel of it is painted: between 1/32 and 31/32.
float Bayer(int x, int y);

constexpr float Turn = 2 * float(M_PI);  // a whole one

// From the middle of a circle on the ground to its edge.
inline Vec2 Towards(float angle) { return {std::cos(angle), std::sin(angle) * RY}; }

// How far two points of the ground are from each other, seen from above.
inline float EDist(float dx, float dy) { return std::sqrt(dx * dx + 4 * dy * dy); }

// Calls with each pixel of a circle on the ground and some more round it: where it lies from the middle, and how far.
template <class Call>
void EachOnGround(float radius, Call call) {
    constexpr float Beyond = 3;
    const float across = std::ceil(radius) + Beyond, down = std::ceil(radius * RY) + Beyond;
    for (float dy = -down; dy <= down; ++dy)
        for (float dx = -across; dx <= across; ++dx) call(Vec2{dx, dy}, EDist(dx, dy));
}

// What is left above the next whole number below.
inline float Frac(float value) { return value - std::floor(value); }

// From 0 to 1, as if by chance, and always the same.
float Hash(float a, float b);

// ---- used nowhere else

float TotalSeconds(std::span<const int> frameMs);  // of frames that last as many milliseconds each

}  // namespace VfxPixels

// How long ago something began, in seconds of game time.
class VfxAge {
public:
    float Seconds() const { return float(Clock::Time() - _since); }

private:
    double _since = Clock::Time();
};
