#pragma once
// A dark round cloud full of lightning that lies on the ground for a while.

#include "effects/VfxMotes.h"

class VfxStormZone : public Component {
public:
    // Null when it is too large to be painted.
    static VfxStormZone* Play(Node& parent, Vec2 position, float radius, float lifetime);

    VfxStormZone(VfxFrames frames, float radius, float lifetime);

    void OnCreate() override;
    void OnFrame() override;

private:
    const VfxFrames _frames;
    const float _radius, _lifetime;
    const VfxAge _age;
    Ref<VfxPicture> _storm;
    Ref<VfxLight> _rim;
    Ref<VfxMotes> _motes;
};
