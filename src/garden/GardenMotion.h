#pragma once
// What everything that moves in the garden goes by. Nothing is turned or stretched: it has a picture for each moment.

#include <cmath>
#include <vector>

#include "engine/Clock.h"
#include "engine/Picture.h"

namespace GardenMotion {

// Seconds that run on while the game stands still, few enough for a float.
inline float Now() { return float(std::fmod(Clock::RealTime(), 3600)); }

// Of pictures that go from the first to the last and back again, over and over.
inline const Sprite& Frame(const std::vector<const Sprite*>& frames, float number) {
    const size_t there = frames.size(), back = there > 2 ? there - 2 : 0;
    const size_t at = size_t(std::max(0.0f, number)) % (there + back);
    return *frames[at < there ? at : there + back - at];
}

}  // namespace GardenMotion
