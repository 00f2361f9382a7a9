#include "effects/VfxLight.h"

#include "engine/Log.h"
#include "engine/Numbers.h"

static VfxFrames RimFrames(float artRadius) {
    constexpr float KeysPerUnit = 8, Smallest = 0.4f;
    constexpr float RIM_OUT = 1.18f;  // its outer edge; the inner one lies on the radius
    const float key = float(RoundHalfEven(artRadius * KeysPerUnit));
    const float radius = std::max(key / KeysPerUnit, Smallest) * VfxPixels::PPU;
    const float width = std::ceil(2 * RIM_OUT * radius) + 4, height = std::ceil(RIM_OUT * radius) + 4;
    if (!VfxFrames::Fits(width, height)) {
        Log::Error(Filled("[VfxLight] viền {0}x{1} quá khổ, bỏ qua.", width, height));
        return {};
    }
    const Vec2 centre = Vec2{width, height} / 2;
    const auto paint = [radius, centre](VfxCanvas& canvas, int) {
        for (int y = 0; y < canvas.H; ++y)
            for (int x = 0; x < canvas.W; ++x) {
                const float way = VfxPixels::EDist(float(x) - centre.x, float(y) - centre.y) / radius;
                if (way < 1 || way > RIM_OUT) continue;
                const float strength = std::pow((RIM_OUT - way) / (RIM_OUT - 1), 2.0f);
                const uint8_t grey = strength > 0.7f ? 165 : strength > 0.45f ? 120 : strength > 0.24f ? 80 : 46;
                const float density = strength > 0.45f ? 1 : strength > 0.24f ? 0.8f : 0.42f;
                canvas.Plot({float(x), float(y)}, {grey, grey, grey}, 0, density);
            }
    };
    return VfxFrames::Get("rim " + Fixed(key, 0),
                          {.count = 1, .width = width, .height = height, .pivot = centre, .paint = paint});
}

VfxLight::VfxLight(VfxFrames frames) : VfxPicture(std::move(frames), VfxPixels::SORTING_LIGHT) {
    blend = Blend::Add;
    tint = Clear;
}

// All rims lie behind all motes: many effects of one kind then change the texture twice and not each time.
VfxLight& VfxLight::AttachRim(Node& parent, float artRadius) {
    VfxLight& rim = parent.AddChild("rim").Add<VfxLight>(RimFrames(artRadius));
    rim.depth = 1;
    return rim;
}

void VfxLight::SetIntensity(Colour colour, float intensity) { tint = Lerp(Colour{0, 0, 0}, colour, intensity); }
