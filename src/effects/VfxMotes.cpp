/*
 * Paints a loop of twelve frames in which grey motes rise from a round field, and attaches it as a
 * light, so colour and strength come from SetIntensity. Each mote draws its traits from its own
 * number and is thus the same in all frames. Radius and count are clamped and rounded first, so
 * that similar fields share a set.
 */
#include "effects/VfxMotes.h"

#include "engine/Numbers.h"

static constexpr float RISE = 2.8f * VfxPixels::PPU;  // of the highest

static void PaintMote(VfxCanvas& canvas, int mote, float passed, Vec2 ground, float radius) {
    constexpr float Drift = 5, Faintest = 0.12f;
    const auto chance = [mote](int what) { return VfxPixels::Hash(float(mote), float(what)); };
    // Each mote starts at its own point of life and wraps at 1, where it is dark, so the loop
    // shows no seam.
    const float life = std::fmod(chance(3) + passed, 1.0f);
    const float brightness = std::sin(float(M_PI) * life);
    if (brightness < Faintest) return;

    // The root spreads them evenly over the area; without it they would crowd in the middle.
    const float angle = VfxPixels::Turn * chance(1), away = radius * std::sqrt(chance(2));
    const Vec2 moved{(chance(5) - 0.5f) * Drift * life, -(0.55f + 0.75f * chance(4)) * RISE * life};
    const Vec2 at = ground + VfxPixels::Towards(angle) * away + moved;
    // From 127 at the faintest to 255, the most a byte holds.
    const auto grey = uint8_t(Rounded(brightness * 145 + 110)), faint = uint8_t(grey / 2);
    const int rank = Rounded(100 * brightness);
    if (chance(6) > 0.72f && brightness > 0.42f)
        canvas.Sparkle(at, {grey, grey, grey}, {faint, faint, faint}, rank);
    else
        canvas.Plot(at, {grey, grey, grey}, rank);
}

VfxFrames VfxMotes::Frames(float fieldRadius, int count) {
    constexpr float KeysPerUnit = 2, MAX_FIELD = 5;
    count = std::clamp(count, 4, 32);
    // A radius of 2.3 gives key 5 and is painted as 2.5 units.
    const float key = float(RoundHalfEven(std::clamp(fieldRadius, 1.0f, MAX_FIELD) * KeysPerUnit));
    const float radius = key / KeysPerUnit * VfxPixels::PPU;
    const float width = std::ceil(2 * radius) + 6, height = std::ceil(radius + RISE) + 6;
    // Half the radius and three pixels above the lower edge, so the near side of the flattened
    // field fits below.
    const Vec2 ground{width / 2, height - radius / 2 - 3};
    const auto paint = [=](VfxCanvas& canvas, int frame) {
        for (int mote = 0; mote < count; ++mote) PaintMote(canvas, mote, float(frame) / FRAMES, ground, radius);
    };
    return VfxFrames::Get("motes " + Fixed(key, 0) + " " + std::to_string(count),
                          {.count = FRAMES, .width = width, .height = height, .pivot = ground, .paint = paint});
}

VfxMotes& VfxMotes::Attach(Node& parent, float fieldRadius, int count) {
    return parent.AddChild("motes").Add<VfxMotes>(Frames(fieldRadius, count));
}
