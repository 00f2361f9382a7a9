#pragma once
// A dark hole that opens in the ground, turns, and closes when the blow lands. It marks every blow that has no mark of
// its own.

#include "effects/IVfxTelegraph.h"
#include "effects/VfxMotes.h"

class VfxVoidRift : public IVfxTelegraph {
public:
    static VfxVoidRift& Play(Node& parent, Vec2 position, float diameter);

    explicit VfxVoidRift(float diameter) : _diameter(diameter) {}

    void OnCreate() override;
    void OnFrame() override;

private:
    const float _diameter;
    Ref<VfxPicture> _hole;
    Ref<VfxLight> _rim;
    Ref<VfxMotes> _motes;
};
