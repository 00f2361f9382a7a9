#include "effects/VfxStormZone.h"

#include "effects/VfxPalette.h"
#include "engine/Numbers.h"

// ---- how it is painted

namespace {

constexpr auto& P = VfxPalette::Thunder;

void PaintCloud(VfxCanvas& canvas, Vec2 centre, float radius) {
    const float across = std::ceil(radius) + 3, down = std::ceil(radius * VfxPixels::RY) + 3;
    for (float dy = -down; dy <= down; ++dy)
        for (float dx = -across; dx <= across; ++dx) {
            const Vec2 at = centre + Vec2{dx, dy};
            const float way = VfxPixels::EDist(dx, dy) / radius;
            canvas.Shadow(at.x, at.y, way / 1.15f, {.peak = 0.62f});
            if (way > 1) continue;
            if (way > 0.9f)
                canvas.Plot(at.x, at.y, way > 0.94f ? P[4] : P[2], 3);
            else
                canvas.Plot(at.x, at.y, P[0], 1);
        }
}

// Other ones in each frame.
void PaintCrackle(VfxCanvas& canvas, Vec2 centre, float radius, float crackle, float frame) {
    const float away = radius * (0.15f + 0.7f * VfxPixels::Hash(crackle + 5, 2 * frame));
    Vec2 from = VfxPixels::Towards(VfxPixels::Turn * VfxPixels::Hash(crackle, 3 * frame + 1)) * away;
    float heading = VfxPixels::Turn * VfxPixels::Hash(crackle, frame);
    const float steps = float(Rounded(8 * VfxPixels::Hash(crackle + 9, frame))) + 4;
    for (float step = 0; step <= steps; ++step) {
        heading += 1.1f * (VfxPixels::Hash(crackle, 7 * frame + step) - 0.5f);
        from += VfxPixels::Towards(heading) * 1.6f;
        if (VfxPixels::EDist(from.x, from.y) > 0.97f * radius) return;
        canvas.Plot(centre.x + from.x, centre.y + from.y, step <= 2 ? P[7] : P[6], 5);
    }
}

void PaintSparkle(VfxCanvas& canvas, Vec2 centre, float radius, float sparkle, float frame) {
    const float away = radius * (0.2f + 0.6f * VfxPixels::Hash(sparkle + 10, frame));
    const Vec2 at = centre + VfxPixels::Towards(VfxPixels::Turn * VfxPixels::Hash(sparkle, frame)) * away;
    canvas.Plot(at.x, at.y, P[7], 6);
}

void PaintStorm(VfxCanvas& canvas, Vec2 centre, float radius, int frame) {
    PaintCloud(canvas, centre, radius);
    for (float crackle = 0; crackle < 5; ++crackle) PaintCrackle(canvas, centre, radius, crackle, float(frame));
    for (float sparkle = 20; sparkle < 24; ++sparkle) PaintSparkle(canvas, centre, radius, sparkle, float(frame));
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
};

}  // namespace

// ---- how it plays

VfxStormZone* VfxStormZone::Play(Node& parent, Vec2 position, float radius, float lifetime) {
    return Lay<VfxStormZone>(Storm, parent, position, radius, lifetime);
}

void VfxStormZone::Shine(VfxLight& rim, VfxLight& motes, float age, float light) {
    const float flicker = 0.55f + 0.45f * std::sin(11.3f * age) * std::sin(3.7f * age);
    rim.SetIntensity(P[3], 0.1f * light * flicker);
    motes.SetIntensity(P[4], 0.17f * light * flicker);
}
