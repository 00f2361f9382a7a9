#pragma once
// A round pool of rippling water that lies there for a while.

#include "effects/VfxZone.h"

struct VfxWaterPool {
    // Null when it is too large to be painted.
    static VfxZone* Play(Node& parent, Vec2 position, float radius, float lifetime);
};
