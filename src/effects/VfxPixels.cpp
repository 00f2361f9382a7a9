/*
 * Does the shared arithmetic of painted effects: rounding to the pixel grid, easing, finding a
 * frame by age, and repeatable patterns.
 */
#include "effects/VfxPixels.h"

#include <numeric>

#include "engine/Numbers.h"

Vec2 VfxPixels::Snap(Vec2 position) {
    return {float(RoundHalfEven(position.x * PPU)) / PPU, float(RoundHalfEven(position.y * PPU)) / PPU};
}

Node& VfxPixels::AddPlace(Node& parent, std::string name, Vec2 position) {
    Node& place = parent.AddChild(std::move(name));
    place.SetPosition(Snap(position));
    return place;
}

// Eases out by a cube: halfway through it is already at 1 - 0.125 = 0.875. A duration of zero
// counts as fully appeared and avoids the division.
float VfxPixels::Appear(float age, float duration) {
    if (duration <= 0) return 1;
    const float left = 1 - Clamp01(age / duration);
    return 1 - left * left * left;
}

// Takes off one duration after another: with {55, 190} an age of 0.1 s leaves 45 ms after the
// first, so frame 1.
int VfxPixels::FrameAt(float age, std::span<const int> frameMs) {
    float left = age * 1000;
    int frame = 0;
    for (const int duration : frameMs) {
        left -= float(duration);
        if (left < 0) break;
        ++frame;
    }
    return frame;
}

float VfxPixels::TotalSeconds(std::span<const int> frameMs) {
    return float(std::accumulate(frameMs.begin(), frameMs.end(), 0)) / 1000;
}

float VfxPixels::Bayer(int x, int y) {
    constexpr int BayerTable[4][4] = {{0, 8, 2, 10}, {12, 4, 14, 6}, {3, 11, 1, 9}, {15, 7, 13, 5}};
    return (float(BayerTable[y & 3][x & 3]) + 0.5f) / 16;
}

float VfxPixels::Hash(float a, float b) { return Frac(std::sin(127.1f * a + 311.7f * b) * 43758.547f); }
