#pragma once
// Light on the ground round an effect: grey frames that are added to what lies below, in the effect's colour. Where
// there is no room for it, the effect goes without.
//
//     _rim = VfxLight::AttachRim(node, radius);
//     _rim->SetIntensity(VfxPalette::Void[3], 0.13f);    // dark until then

#include "effects/VfxFrames.h"

class VfxLight : public VfxPicture {
public:
    explicit VfxLight(VfxFrames frames);

    // A thin band just outside a circle of so many world units.
    static VfxLight& AttachRim(Node& parent, float artRadius);

    static inline float GlobalIntensity = 1;  // of all light that effects give

    void SetIntensity(Colour tint, float intensity);
    void OnFrame() override { Show(0); }

    // ---- used nowhere else

    // A wide pool round it, below the effect.
    static VfxLight& Attach(Node& parent, float artRadius);
};
