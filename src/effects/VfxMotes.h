#pragma once
// Bright motes that rise from a round field on the ground and fade.

#include "effects/VfxLight.h"

class VfxMotes : public VfxLight {
public:
    explicit VfxMotes(VfxFrames frames) : VfxLight(std::move(frames)) {}

    // Of a radius of 1 to 5 world units, with 4 to 32 motes.
    static VfxMotes& Attach(Node& parent, float fieldRadius, int count);

    void OnFrame() override { Show(VfxPixels::FrameAt(_age.Seconds()) % FRAMES); }

private:
    static constexpr int FRAMES = 12;
    static VfxFrames Frames(float fieldRadius, int count);

    const VfxAge _age;
};
