#pragma once
// A crackling mark on the ground, and the lightning that strikes there.

#include "effects/IVfxTelegraph.h"
#include "effects/VfxMotes.h"

class VfxLightningStrike : public IVfxTelegraph {
public:
    static VfxLightningStrike& Play(Node& parent, Vec2 position);

    void OnCreate() override;
    void OnFrame() override;

private:
    Ref<VfxPicture> _mark, _ground, _sky;
    Ref<VfxLight> _rim;
    Ref<VfxMotes> _motes;
};
