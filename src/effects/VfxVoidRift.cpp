/*
 * Paints a looping hole with spiral arms and plays it at the wanted diameter. OnCreate hangs
 * picture, rim light and motes on one node, and OnFrame scales that node and sets their strength.
 * Until _landed is set, size and light follow the effect's age; afterwards they follow the time
 * since landing, until the node is destroyed. The picture goes on turning by age throughout, so
 * landing does not make it jump.
 */
#include "effects/VfxVoidRift.h"

#include "effects/VfxPalette.h"

// ---- how it is painted

namespace {

constexpr auto& P = VfxPalette::Nature;
constexpr int HOLE_FRAMES = 12;
// At 16 pixels to a unit this is the 64 pixels of the canvas's width; OnFrame divides by it to get
// the scale.
constexpr float HoleArtMeters = 4;  // how wide it is painted
constexpr Vec2 Centre{32, 16};

// Wide at the core, thin at the edge.
void PaintArm(VfxCanvas& canvas, float angle, float core, float edge) {
    for (float away = core; away < edge; away += 0.35f) {
        const float way = (away - core) / (edge - core);
        const Colour colour = way > 0.72f ? P[2] : way > 0.45f ? P[3] : way > 0.22f ? P[4] : P[5];
        // Falls from 3.8 pixels at the core to 0.6 at the edge.
        const float width = 3.2f * (1 - way) * (1 - way) + 0.6f;
        for (float aside = -width / 2; aside <= width / 2; aside += 0.5f) {
            // The angle grows by 0.115 radians for each pixel outwards, which curls the arm into a
            // spiral.
            const Vec2 at = Centre + VfxPixels::Towards(angle + 0.115f * away) * (away + aside);
            canvas.Plot(at, std::abs(aside) > 0.36f * width ? P[2] : colour, 4);
        }
    }
}

// Something bright that falls in, `way` from 0 to 1.
void PaintFalling(VfxCanvas& canvas, float way, float from, float core, float edge) {
    // 1 at the edge and 0 at the core. The exponent below 1 makes the fall quick at first: halfway
    // through, only about 0.32 of the way is left.
    const float left = 1 - std::pow(way, 0.55f);
    const Vec2 at = Centre + VfxPixels::Towards(3.4f * way + from) * (core + (0.98f * edge - core) * left);
    canvas.Plot(at, left > 0.6f ? P[3] : left > 0.35f ? P[5] : P[7], 8);
    if (left < 0.4f) canvas.Plot(at - Vec2{0, 1}, P[6], 8);
}

void PaintHole(VfxCanvas& canvas, int frame) {
    const float passed = float(frame) / HOLE_FRAMES;
    const float breath = 1 + 0.04f * std::sin(VfxPixels::Turn * passed);
    const float edge = 30 * breath, ring = 10.5f * breath, core = 6.5f * breath;

    const Vec2 below = Centre + Vec2{0, 1};
    canvas.DarkEllipse(below, 1.12f * edge, 0.55f, 0);
    canvas.DarkEllipse(below, 0.62f * edge, 0.42f, 0);
    canvas.EllipseRing(Centre, edge, P[1], 2, 2);
    canvas.EllipseRing(Centre, edge - 2, P[2], 1, 2, 0.5f);
    // Over the loop `passed` turns the arms by a third of a circle, to where the next arm began,
    // so frame 11 leads smoothly into frame 0.
    for (float arm = 0; arm < 3; ++arm) PaintArm(canvas, VfxPixels::Turn * (arm - passed) / 3, core, edge);
    canvas.EllipseRing(Centre, ring, P[6], 1, 6);
    canvas.EllipseRing(Centre, ring - 1, P[7], 1, 6, 0.6f);
    canvas.EllipseFill(Centre, core, P[0], 7);
    canvas.EllipseRing(Centre, core, P[1], 1, 7);
    // The motes start a fifth of the fall apart, and fmod sends each back to the edge once it has
    // reached the core.
    for (float mote = 0; mote < 5; ++mote)
        PaintFalling(canvas, std::fmod(passed + mote / 5, 1.0f), VfxPixels::Turn * VfxPixels::Hash(mote, 2), core,
                     edge);
}

const VfxFixedFrames HoleFrames("void rift", {HOLE_FRAMES, 64, 32, Centre, PaintHole});

}  // namespace

// ---- how it plays

VfxVoidRift& VfxVoidRift::Play(Node& parent, Vec2 position, float diameter) {
    return VfxPixels::AddPlace(parent, "VfxVoidRift", position).Add<VfxVoidRift>(diameter);
}

// The light grows and shrinks with the hole.
void VfxVoidRift::OnCreate() {
    _hole = node.Add<VfxPicture>(HoleFrames, VfxPixels::SORTING_GROUND);
    _rim = VfxLight::AttachRim(node, 0.5f * HoleArtMeters);
    _motes = VfxMotes::Attach(node, 0.85f * HoleArtMeters, 12);
}

void VfxVoidRift::OnFrame() {
    constexpr float OPEN_TIME = 0.17f, CLOSE_TIME = 0.17f;
    const float age = _age.Seconds();
    float opacity = VfxPixels::Appear(age, OPEN_TIME);
    float size = 0.3f + 0.7f * opacity;
    float light = VfxPixels::AppearLead(age, OPEN_TIME);
    if (_landed) {
        const float way = _landed->Seconds() / CLOSE_TIME;
        if (way >= 1) return Destroy(node);
        // Stays at 1 for the first 0.3 of the closing, then falls evenly to 0; at 0.65 it is 0.5,
        // while the size has shrunk to about 0.71.
        opacity = light = std::min(1.0f, (1 - way) / 0.7f);
        size = 1 - 0.68f * way * way;
    }
    // A diameter of 8 gives a scale of 2 once the hole is fully open.
    node.SetScale(Vec2{size, size} * (_diameter / HoleArtMeters));
    _hole->Show(VfxPixels::FrameAt(age) % HOLE_FRAMES);
    _hole->tint = White.WithAlpha(opacity);
    _rim->SetIntensity(VfxPalette::Void[3], 0.13f * light);
    _motes->SetIntensity(VfxPalette::Void[4], 0.18f * light);
}
