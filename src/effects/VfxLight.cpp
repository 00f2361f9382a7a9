/*
 * Paints grey bands round a circle, the narrow rim and the wide spill, and shows them added to the
 * ground in a colour. Frames rounds the radius to a key, so that effects of nearly one size share
 * a set. The tint starts clear, and SetIntensity must be called before anything is seen.
 */
#include "effects/VfxLight.h"

#include "engine/Log.h"
#include "engine/Numbers.h"

struct Halo {
    const char* name;
    float reach;  // of its outer edge; the inner one lies on the radius
    float keysPerUnit;
    const char* tooLarge;
};
constexpr Halo Rim{"rim", 1.18f, 8, "[VfxLight] viền {0}x{1} quá khổ, bỏ qua."};
constexpr Halo Spill{"spill", 1.35f, 4, "[VfxLight] vũng sáng {0}x{1} quá khổ, bỏ qua hắt sáng."};

static VfxFrames Frames(const Halo& halo, float artRadius) {
    constexpr float Smallest = 0.4f;
    // A rim of radius 0.8 gives 6.4, so key 6, and is painted like one of 0.75.
    const float key = float(RoundHalfEven(artRadius * halo.keysPerUnit)), reach = halo.reach;
    const float radius = std::max(key / halo.keysPerUnit, Smallest) * VfxPixels::PPU;
    // Half as high as wide, as a circle on the ground looks from the side, with a few pixels to
    // spare.
    const float width = std::ceil(2 * reach * radius) + 4, height = std::ceil(reach * radius) + 4;
    if (!VfxFrames::Fits(width, height)) {
        Log::Error(Filled(halo.tooLarge, width, height));
        return {};
    }
    const Vec2 centre = Vec2{width, height} / 2;
    const auto paint = [radius, reach, centre](VfxCanvas& canvas, int) {
        for (int y = 0; y < canvas.H; ++y)
            for (int x = 0; x < canvas.W; ++x) {
                const float way = VfxPixels::EDist(float(x) - centre.x, float(y) - centre.y) / radius;
                if (way < 1 || way > reach) continue;
                // Falls from 1 at the radius to 0 at the outer edge. Halfway through the spill it
                // is 0.5 squared, 0.25, which gives grey 80 at a density of 0.8.
                const float strength = std::pow((reach - way) / (reach - 1), 2.0f);
                const uint8_t grey = strength > 0.7f ? 165 : strength > 0.45f ? 120 : strength > 0.24f ? 80 : 46;
                const float density = strength > 0.45f ? 1 : strength > 0.24f ? 0.8f : 0.42f;
                canvas.Plot({float(x), float(y)}, {grey, grey, grey}, 0, density);
            }
    };
    // The painter depends on nothing but the halo and the key, so this name is enough to tell sets
    // apart.
    return VfxFrames::Get(halo.name + (" " + Fixed(key, 0)),
                          {.count = 1, .width = width, .height = height, .pivot = centre, .paint = paint});
}

VfxLight::VfxLight(VfxFrames frames) : VfxPicture(std::move(frames), VfxPixels::SORTING_LIGHT) {
    blend = Blend::Add;
    tint = Clear;
}

// All rims lie behind all motes: many effects of one kind then change the texture twice and not each time.
VfxLight& VfxLight::AttachRim(Node& parent, float artRadius) {
    VfxLight& rim = parent.AddChild("rim").Add<VfxLight>(Frames(Rim, artRadius));
    rim.depth = 1;
    return rim;
}

VfxLight& VfxLight::Attach(Node& parent, float artRadius) {
    VfxLight& spill = parent.AddChild("spill").Add<VfxLight>(Frames(Spill, artRadius));
    spill.order = VfxPixels::SORTING_SPILL;
    return spill;
}

void VfxLight::SetIntensity(Colour colour, float intensity) {
    // Added light is dimmed by darkening its colour, as black adds nothing. The clamp comes after
    // the global factor, so the two together can't exceed the full colour.
    tint = Lerp(Colour{0, 0, 0}, colour, Clamp01(GlobalIntensity * intensity));
}
