#pragma once
// Four claws tear across the ground: what is seen when certain blows land.

#include "effects/VfxFrames.h"

class VfxClawSlash : public Component {
public:
    // Half as wide again as the blow.
    static VfxClawSlash& Play(Node& parent, Vec2 position, float diameter);

    void OnCreate() override;
    void OnFrame() override;

private:
    const VfxAge _age;
    Ref<VfxPicture> _slash;
};
