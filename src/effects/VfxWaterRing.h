#pragma once
// A ring of water that splashes up as soon as it is announced. Whoever stands in it is between its far half and its
// near one.

#include "effects/IVfxTelegraph.h"
#include "effects/VfxMotes.h"

class VfxWaterRing : public IVfxTelegraph {
public:
    // Null when it is too large to be painted.
    static VfxWaterRing* Play(Node& parent, Vec2 position, float radius, float band);

    VfxWaterRing(VfxFrames frames, float radius) : _frames(std::move(frames)), _radius(radius) {}

    void OnCreate() override;
    void OnFrame() override;

private:
    VfxPicture& AddHalf(const char* name, float sortedAt);

    const VfxFrames _frames;
    const float _radius;
    Ref<VfxPicture> _far, _near;
    Ref<VfxMotes> _motes;
};
