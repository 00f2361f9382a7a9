/*
 * Paints a cloud crossed by lightning and describes it, with its light, in one constant that Play
 * hands to VfxZone::Lay. PaintStorm lays the cloud first, then crackles and sparkles over it.
 * Their places come from hashes of their own number and the frame's, so they jump between frames,
 * yet a frame looks the same whenever it is painted.
 */
#include "effects/VfxStormZone.h"

#include "effects/VfxPalette.h"
#include "engine/Numbers.h"

namespace {

// ---- how it is painted

constexpr auto& P = VfxPalette::Thunder;

void PaintCloud(VfxCanvas& canvas, Vec2 centre, float radius) {
    VfxPixels::EachOnGround(radius, [&](Vec2 from, float away) {
        const Vec2 at = centre + from;
        const float way = away / radius;
        // Comes before the return below, so that the shadow also gets the pixels beyond the
        // cloud's edge.
        canvas.Shadow(at, way / 1.15f, {.peak = 0.62f});
        if (way > 1) return;
        if (way > 0.9f)
            canvas.Plot(at, way > 0.94f ? P[4] : P[2], 3);
        else
            canvas.Plot(at, P[0], 1);
    });
}

// Other ones in each frame.
void PaintCrackle(VfxCanvas& canvas, Vec2 centre, float radius, float crackle, float frame) {
    const float away = radius * (0.15f + 0.7f * VfxPixels::Hash(crackle + 5, 2 * frame));
    Vec2 from = VfxPixels::Towards(VfxPixels::Turn * VfxPixels::Hash(crackle, 3 * frame + 1)) * away;
    float heading = VfxPixels::Turn * VfxPixels::Hash(crackle, frame);
    // Between 4 and 12; the loop includes both ends, so a hash of 0.5 gives 8 steps and up to 9
    // points.
    const float steps = float(Rounded(8 * VfxPixels::Hash(crackle + 9, frame))) + 4;
    for (float step = 0; step <= steps; ++step) {
        // Bends by at most 0.55 radians either way, so the bolt wanders without doubling back at
        // once.
        heading += 1.1f * (VfxPixels::Hash(crackle, 7 * frame + step) - 0.5f);
        from += VfxPixels::Towards(heading) * 1.6f;
        if (VfxPixels::EDist(from.x, from.y) > 0.97f * radius) return;
        canvas.Plot(centre + from, step <= 2 ? P[7] : P[6], 5);
    }
}

void PaintSparkle(VfxCanvas& canvas, Vec2 centre, float radius, float sparkle, float frame) {
    const float away = radius * (0.2f + 0.6f * VfxPixels::Hash(sparkle + 10, frame));
    canvas.Plot(centre + VfxPixels::Towards(VfxPixels::Turn * VfxPixels::Hash(sparkle, frame)) * away, P[7], 6);
}

void PaintStorm(VfxCanvas& canvas, Vec2 centre, float radius, int frame) {
    PaintCloud(canvas, centre, radius);
    for (float crackle = 0; crackle < 5; ++crackle) PaintCrackle(canvas, centre, radius, crackle, float(frame));
    // Numbered from 20 to keep their hash inputs apart from those of crackles 0 to 4.
    for (float sparkle = 20; sparkle < 24; ++sparkle) PaintSparkle(canvas, centre, radius, sparkle, float(frame));
}

// ---- how it plays

void Shine(VfxLight& rim, VfxLight& motes, float age, float light) {
    // The product of the sines lies between -1 and 1, so this stays between 0.1 and 1 and does not
    // go dark by itself.
    const float flicker = 0.55f + 0.45f * std::sin(11.3f * age) * std::sin(3.7f * age);
    rim.SetIntensity(P[3], 0.1f * light * flicker);
    motes.SetIntensity(P[4], 0.17f * light * flicker);
}

constexpr VfxZoneKind Storm = {
    .name = "VfxStormZone",
    .logName = "vùng bão",
    .smallest = 10,
    .roomAbove = 2,
    .frames = 6,
    .fadeTime = 0.6f,
    .motes = 15,
    .motesReach = 0.85f,
    .paint = PaintStorm,
    .shine = Shine,
};

}  // namespace

VfxZone* VfxStormZone::Play(Node& parent, Vec2 position, float radius, float lifetime) {
    return VfxZone::Lay(Storm, parent, position, radius, lifetime);
}
