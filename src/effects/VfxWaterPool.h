#pragma once
// A round pool of rippling water that lies there for a while.

#include "effects/VfxZone.h"

class VfxWaterPool : public VfxZone {
public:
    using VfxZone::VfxZone;
    // Null when it is too large to be painted.
    static VfxWaterPool* Play(Node& parent, Vec2 position, float radius, float lifetime);

private:
    void Shine(VfxLight& rim, VfxLight& motes, float age, float light) override;
};
