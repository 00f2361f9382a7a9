#pragma once
// A red mark on the ground from which a spike thrusts up when the blow lands.

#include "effects/IVfxTelegraph.h"
#include "effects/VfxMotes.h"

class VfxSpike : public IVfxTelegraph {
public:
    // It has one size, whatever the size of the blow.
    static VfxSpike& Play(Node& parent, Vec2 position);

    void OnCreate() override;
    void OnFrame() override;

private:
    void OnImpact() override;

    Ref<VfxPicture> _spike;
    Ref<VfxLight> _rim;
    Ref<VfxMotes> _motes;
};
