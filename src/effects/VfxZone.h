#pragma once
// What lies on the ground for a while: a round picture in motion, with light along its rim and motes above it.

#include "effects/VfxMotes.h"

struct VfxZoneKind {
    const char* name;  // of its node
    const char* logName;
    float smallest;   // radius, in pixels
    float roomAbove;  // for what rises over the rim, in pixels
    int frames;       // played round and round
    float fadeTime;
    int motes;
    float motesReach;  // of the radius
    void (*paint)(VfxCanvas& canvas, Vec2 centre, float radius, int frame);
    // `light` is how much of it there is at this age.
    void (*shine)(VfxLight& rim, VfxLight& motes, float age, float light);
};

class VfxZone : public Component {
public:
    // Null when it is too large to be painted.
    static VfxZone* Lay(const VfxZoneKind& kind, Node& parent, Vec2 position, float radius, float lifetime);

    VfxZone(const VfxZoneKind& kind, VfxFrames frames, float radius, float lifetime);

    void OnCreate() override;
    void OnFrame() override;

private:
    const VfxZoneKind& _kind;
    const VfxFrames _frames;
    const float _radius, _lifetime;
    const VfxAge _age;
    Ref<VfxPicture> _picture;
    Ref<VfxLight> _rim;
    Ref<VfxMotes> _motes;
};
