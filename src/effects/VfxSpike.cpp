/*
 * Paints and plays a warning mark that turns into a spike. One set holds the looping mark frames
 * first and the thrust frames after them, so OnFrame reaches the thrust by adding MARK_FRAMES.
 * Until _landed is set, OnFrame loops the mark and pulses the light; afterwards it plays the
 * thrust once and destroys the node. OnImpact destroys the light and motes, so OnFrame must return
 * before it touches them once the blow has landed.
 */
#include "effects/VfxSpike.h"

#include "effects/VfxPalette.h"
#include "ui/YSorter.h"

// ---- how it is painted

namespace {

constexpr auto& P = VfxPalette::Blood;
constexpr int MARK_FRAMES = 4, THRUST_FRAMES = 6;
constexpr int ThrustMs[THRUST_FRAMES] = {55, 190, 95, 70, 60, 55};
// In the middle of the 56 pixels across, with 77 above it for a spike 64 high.
constexpr Vec2 Foot{28, 77};

// Three arms turn round a bright middle.
void PaintMark(VfxCanvas& canvas, float turned) {
    constexpr float Radius = 16;
    VfxPixels::EachOnGround(Radius, [&](Vec2 from, float away) {
        const float way = away / Radius;
        if (way > 1) return;
        const Vec2 at = Foot + from;
        // The factor 3 repeats the pattern every third of a circle, and the term with `way` bends
        // it into a spiral. Doubling y undoes the flattening of the ground. A whole unit of
        // `turned` moves each arm to the place of the next, so the four steps of 0.25 loop without
        // a jump.
        const float arm = VfxPixels::Frac(turned + 3 * std::atan2(2 * from.y, from.x) / VfxPixels::Turn - 1.6f * way);
        if (way > 0.8f)
            canvas.Plot(at, way > 0.9f ? P[5] : P[2], 4);
        else if (way < 0.2f)
            canvas.Plot(at, P[6], 2);
        else
            canvas.Plot(at, arm < 0.1f ? P[5] : arm < 0.46f ? P[4] : arm < 0.56f ? P[2] : P[1], 2);
    });
}

// Lit from the left; it leans to the right as it rises.
void PaintSpike(VfxCanvas& canvas, float height, float density) {
    constexpr float Tall = 64, Wide = 5.44f, Lean = 3.52f;
    for (float rise = 0; rise < Tall * height; ++rise) {
        const float way = rise / (Tall * height);
        // Tapers from 5.44 at the foot; the floor of 0.5 keeps the tip visible and the division by
        // `half` below valid.
        const float half = std::max(Wide * std::pow(1 - way, 1.35f), 0.5f);
        for (float aside = -half; aside <= half; aside += 0.5f) {
            const float across = aside / half;
            const Colour colour = way > 0.86f       ? P[7]
                                  : across < -0.45f ? P[6]
                                  : across < 0.1f   ? P[4]
                                  : across < 0.85f  ? P[2]
                                                    : P[1];
            canvas.Plot(Foot + Vec2{Lean * way * way + aside, -rise}, colour, 5, density);
        }
    }
}

void PaintDebris(VfxCanvas& canvas, float height, float density) {
    // The lift follows the spike's height, not time: about 5.7 pixels at height 0.4, and none at
    // full height.
    const float lift = 6 * std::sin(float(M_PI) * height);
    for (float piece = 0; piece < 7; ++piece) {
        const float angle = VfxPixels::Turn * VfxPixels::Hash(piece, 1);
        // At height 1 this is 22.4 to 25.4 pixels, which still fits the 28 on either side of the
        // foot. The hashes depend on the piece alone, so each keeps its direction from frame to
        // frame.
        const float away = (0.9f * height + 0.5f) * VfxPixels::PPU + 3 * VfxPixels::Hash(piece, 3);
        const Vec2 at = Foot + VfxPixels::Towards(angle) * away;
        canvas.Plot(at - Vec2{0, lift}, VfxPixels::Hash(piece, 5) > 0.5f ? P[5] : P[3], 6, density);
    }
}

// Its tip looks out of the mark, then it thrusts up, sinks and falls apart.
void PaintFrame(VfxCanvas& canvas, int frame) {
    constexpr float Peek = 0.1f;
    constexpr float ThrustHeight[THRUST_FRAMES] = {0.4f, 1, 1, 0.72f, 0.38f, 0.14f};
    constexpr float ThrustDensity[THRUST_FRAMES] = {1, 1, 1, 1, 0.6f, 0.3f};
    const int thrust = frame - MARK_FRAMES;
    if (thrust < 0) {
        PaintMark(canvas, float(frame) / MARK_FRAMES);
        PaintSpike(canvas, Peek, 1);
    } else {
        PaintSpike(canvas, ThrustHeight[thrust], ThrustDensity[thrust]);
        if (thrust < 4) PaintDebris(canvas, ThrustHeight[thrust], ThrustDensity[thrust]);
    }
    canvas.Outline(P[0]);
}

const VfxFixedFrames SpikeFrames("spike", {MARK_FRAMES + THRUST_FRAMES, 56, 90, Foot, PaintFrame});

}  // namespace

// ---- how it plays

VfxSpike& VfxSpike::Play(Node& parent, Vec2 position) {
    return VfxPixels::AddPlace(parent, "VfxSpike", position).Add<VfxSpike>();
}

void VfxSpike::OnCreate() {
    _spike = node.Add<VfxPicture>(SpikeFrames, VfxPixels::SORTING_GROUND);
    _rim = VfxLight::AttachRim(node, 1);
    _motes = VfxMotes::Attach(node, 1.2f, 10);
}

// From now on it stands among the figures.
void VfxSpike::OnImpact() {
    Destroy(_rim->node);
    Destroy(_motes->node);
    node.Add<YSorter>().ApplySortingOrder();
}

void VfxSpike::OnFrame() {
    const float age = _age.Seconds();
    _spike->tint = White.WithAlpha(VfxPixels::Appear(age));
    if (_landed) {
        // Past the last duration, 525 ms after landing, FrameAt gives the count itself, which is
        // no valid frame; the node goes before it could be shown.
        const int frame = VfxPixels::FrameAt(_landed->Seconds(), ThrustMs);
        if (frame == THRUST_FRAMES) return Destroy(node);
        return _spike->Show(MARK_FRAMES + frame);
    }
    // A triangle wave between 0 and 1: it starts at 0, peaks after 0.625 s and is back at 0 after
    // 1.25 s.
    const float pulse = 1 - std::abs(std::fmod(1.6f * age, 2.0f) - 1);
    const float light = VfxPixels::AppearLead(age);
    _spike->Show(VfxPixels::FrameAt(age) % MARK_FRAMES);
    _rim->SetIntensity(P[3], (0.05f + 0.04f * pulse) * light);
    _motes->SetIntensity(P[4], 0.15f * light);
}
