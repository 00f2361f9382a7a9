#pragma once
// A dark round cloud full of lightning that lies on the ground for a while.

#include "effects/VfxZone.h"

class VfxStormZone : public VfxZone {
public:
    using VfxZone::VfxZone;
    // Null when it is too large to be painted.
    static VfxStormZone* Play(Node& parent, Vec2 position, float radius, float lifetime);

private:
    void Shine(VfxLight& rim, VfxLight& motes, float age, float light) override;
};
