#pragma once
// A dark round cloud full of lightning that lies on the ground for a while.

#include "effects/VfxZone.h"

struct VfxStormZone {
    // Null when it is too large to be painted.
    static VfxZone* Play(Node& parent, Vec2 position, float radius, float lifetime);
};
