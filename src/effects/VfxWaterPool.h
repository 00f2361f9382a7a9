#pragma once
// A round pool of rippling water that lies there for a while.

#include "effects/VfxMotes.h"

class VfxWaterPool : public Component {
public:
    // Null when it is too large to be painted.
    static VfxWaterPool* Play(Node& parent, Vec2 position, float radius, float lifetime);

    VfxWaterPool(VfxFrames frames, float radius, float lifetime);

    void OnCreate() override;
    void OnFrame() override;

private:
    const VfxFrames _frames;
    const float _radius, _lifetime;
    const VfxAge _age;
    Ref<VfxPicture> _water;
    Ref<VfxLight> _rim;
    Ref<VfxMotes> _motes;
};
