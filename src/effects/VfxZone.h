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
};

class VfxZone : public Component {
public:
    VfxZone(const VfxZoneKind& kind, VfxFrames frames, float radius, float lifetime);

    void OnCreate() override;
    void OnFrame() override;

protected:
    // Null when it is too large to be painted.
    template <class Zone>
    static Zone* Lay(const VfxZoneKind& kind, Node& parent, Vec2 position, float radius, float lifetime) {
        VfxFrames frames = Frames(kind, radius);
        if (!frames) return nullptr;
        Node& place = parent.AddChild(kind.name);
        place.SetPosition(VfxPixels::Snap(position));
        return &place.Add<Zone>(kind, std::move(frames), radius, lifetime);
    }

    virtual void Shine(VfxLight& rim, VfxLight& motes, float age, float light) = 0;

private:
    static VfxFrames Frames(const VfxZoneKind& kind, float radius);

    const VfxZoneKind& _kind;
    const VfxFrames _frames;
    const float _radius, _lifetime;
    const VfxAge _age;
    Ref<VfxPicture> _picture;
    Ref<VfxLight> _rim;
    Ref<VfxMotes> _motes;
};
