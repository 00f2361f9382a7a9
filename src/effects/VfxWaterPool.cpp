/*
 * Paints a round pool of water as a short loop of frames and describes it to VfxZone as a table of
 * numbers and two functions. Play hands that table over; the zone paints its frames through
 * PaintPool and calls Shine as it ages. PaintPool covers the ground pixel by pixel, then adds the
 * droplets.
 */
#include "effects/VfxWaterPool.h"

#include "effects/VfxPalette.h"
#include "engine/Numbers.h"

namespace {

// ---- how it is painted

constexpr auto& P = VfxPalette::Water;
constexpr int POOL_FRAMES = 6;

// Rings that run outwards, bent by three waves round the pool.
float Ripple(float way, float angle, float passed) {
    const float tide = VfxPixels::Turn * passed;
    // The tide is subtracted, so a crest moves to a larger `way` as `passed` grows; 3.2 π fits 1.6
    // rings between centre and rim.
    return std::sin(3.2f * float(M_PI) * way - tide + 0.9f * std::sin(4 * passed + 3 * angle) +
                    0.5f * std::sin(7 * angle - 2 * passed) + 0.25f * std::sin(13 * angle));
}

void PaintWater(VfxCanvas& canvas, Vec2 centre, Vec2 from, float way, float passed) {
    const Vec2 at = centre + from;
    // Laid before the test below, so that the shadow can also fall outside the rim, where no water
    // is painted.
    canvas.Shadow(at, way / 1.18f, {.peak = 0.55f, .floor = 0.26f});
    if (way > 1) return;
    const float ripple = Ripple(way, std::atan2(2 * from.y, from.x), passed);
    const bool glints = way < 0.9f && VfxPixels::Hash(float(Rounded(40 * passed + 0.9f * from.x)),
                                                      float(Rounded(1.3f * from.y))) > 0.93f;
    if (glints)
        canvas.Plot(at, P[7], 6);
    else if (way > 0.93f)
        canvas.Plot(at, P[1], 2);  // the shore
    else if (ripple > 0.8f)
        canvas.Plot(at, P[6], 5);
    else if (ripple > 0.3f)
        canvas.Plot(at, P[4], 4);
    else
        canvas.Plot(at, ripple > -0.5f ? P[3] : P[2], 3);
}

void PaintDroplet(VfxCanvas& canvas, Vec2 centre, float number, float radius, float passed) {
    const float angle = VfxPixels::Turn * VfxPixels::Hash(number, 2);
    const float away = radius * (0.25f + 0.6f * VfxPixels::Hash(number, 6));
    const Vec2 base = centre + VfxPixels::Towards(angle) * away;
    // Droplets are a tenth of the loop apart: in frame 0, number 0 has height 0 and draws nothing,
    // while number 5 stands 4 pixels high with its top one in P[7].
    const float height = 4 * std::sin(float(M_PI) * std::fmod(passed + number / 10, 1.0f));
    for (float rise = 0; rise < height; ++rise)
        canvas.Plot(base - Vec2{0, rise}, rise > 0.6f * height ? P[7] : P[5], 6);
}

void PaintPool(VfxCanvas& canvas, Vec2 centre, float radius, int frame) {
    const float passed = float(frame) / POOL_FRAMES;
    VfxPixels::EachOnGround(radius,
                            [&](Vec2 from, float away) { PaintWater(canvas, centre, from, away / radius, passed); });
    for (float droplet = 0; droplet < 10; ++droplet) PaintDroplet(canvas, centre, droplet, radius, passed);
}

// ---- how it plays

void Shine(VfxLight& rim, VfxLight& motes, float age, float light) {
    rim.SetIntensity(P[3], 0.11f * light * (0.85f + 0.15f * std::sin(4.2f * age)));
    motes.SetIntensity(P[4], 0.16f * light);
}

// The zone keeps a reference to this, not a copy, so it must outlive every pool; at namespace
// level it does.
constexpr VfxZoneKind Pool = {
    .name = "VfxWaterPool",
    .logName = "ao nước",
    .smallest = 8,
    .roomAbove = 3,
    .frames = POOL_FRAMES,
    .fadeTime = 0.5f,
    .motes = 14,
    .motesReach = 0.9f,
    .paint = PaintPool,
    .shine = Shine,
};

}  // namespace

VfxZone* VfxWaterPool::Play(Node& parent, Vec2 position, float radius, float lifetime) {
    return VfxZone::Lay(Pool, parent, position, radius, lifetime);
}
