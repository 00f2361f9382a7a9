/*
 * Plays a slash of four claw strokes once and then removes itself. The look of each frame is a row
 * of Timeline, which PaintClaws turns into layers: first only the arc that announces the blow,
 * then scars, strokes, flash and chips. All of them are placed by OnArc, in angle along one arc
 * and distance from its centre. While it plays, OnFrame picks the frame from the age and FrameMs.
 */
#include "effects/VfxClawSlash.h"

#include "effects/VfxPalette.h"
#include "engine/Numbers.h"

// ---- how it is painted

namespace {

constexpr auto& P = VfxPalette::Nature;
constexpr int CLAW_FRAMES = 8;
// 630 ms in all. The first two frames announce the blow for 100 ms, and the fourth, with all
// strokes at their brightest, is held longest.
constexpr int FrameMs[CLAW_FRAMES] = {50, 50, 60, 200, 90, 70, 60, 50};
constexpr float ClawArtMeters = 6;  // how wide it is painted

// The strokes follow an arc on the ground.
constexpr float ArcRadius = 38, ArcStart = -2.7052603f;
// Angles are in radians, and y grows downwards: ArcStart is about −155°, up and to the left of the
// centre.
Vec2 OnArc(float angle, float away) {
    constexpr Vec2 ArcCentre{48, 38};
    return ArcCentre + VfxPixels::Towards(angle) * away;
}

struct Stroke {
    float away, turned;  // from the arc, from its start
    float sweep, width;

    float AngleAt(float way) const { return ArcStart + turned + sweep * way; }
    // Widest a little before its middle, pointed at both ends.
    float WidthAt(float way) const { return width * std::sin(float(M_PI) * std::pow(way, 0.72f)); }
};
// Timeline names these by index, so their order matters. The first lies on the arc itself, the
// second and fourth outside it, the third inside.
constexpr Stroke Strokes[] = {
    {0, 0, 1.55f, 6}, {7, 0.16f, 1.22f, 4.4f}, {-6, -0.13f, 1.38f, 5}, {13, 0.31f, 0.92f, 3.4f}};

struct ClawStep {
    std::vector<int> strokes;
    bool isBright;
    float density;  // of the strokes
    float scar;     // density of what they leave on the ground
    float flash;    // its size
};
// Strokes 0 and 2 strike first, all four follow, and 1 and 3 fade last. The final row has only the
// scar left.
const ClawStep Timeline[CLAW_FRAMES] = {{{}, false, 0.16f, 0, 0},
                                        {{}, false, 0.38f, 0, 0},
                                        {{0, 2}, true, 1, 0, 1},
                                        {{0, 1, 2, 3}, true, 1, 0.35f, 0.55f},
                                        {{0, 1, 2, 3}, false, 1, 0.55f, 0.2f},
                                        {{0, 1, 2, 3}, false, 0.62f, 0.55f, 0},
                                        {{1, 3}, false, 0.34f, 0.45f, 0},
                                        {{}, false, 0, 0.28f, 0}};

// Before the claws are there, their way is.
void PaintAnnounced(VfxCanvas& canvas, float density) {
    // 45 points divided by 44, so both ends of the arc are painted.
    for (float step = 0; step < 45; ++step)
        canvas.Plot(OnArc(ArcStart + 1.5f * step / 44, ArcRadius), P[2], 3, density);
}

void PaintScar(VfxCanvas& canvas, const Stroke& stroke, float density) {
    for (float step = 0; step < 45; ++step) {
        // A little over half as wide as the stroke that leaves it.
        const float way = step / 44, half = 0.55f * stroke.WidthAt(way) / 2;
        for (float aside = -half; aside <= half; aside += 0.5f)
            canvas.Plot(OnArc(stroke.AngleAt(way), ArcRadius + stroke.away + aside), VfxPalette::Dark.WithAlpha(0.38f),
                        1, density);
    }
}

void PaintStroke(VfxCanvas& canvas, const Stroke& stroke, bool isBright, float density) {
    const float radius = ArcRadius + stroke.away;
    // Four samples per pixel of length: the first stroke takes 4 × 38 × 1.55, or 236 steps.
    const int steps = std::max(28, Rounded(4 * radius * stroke.sweep));
    for (int step = 0; step <= steps; ++step) {
        const float way = float(step) / float(steps), half = stroke.WidthAt(way) / 2;
        // Skips the points of the stroke, where `half` reaches 0 and the division below would
        // fail.
        if (half < 0.25f) continue;
        for (float aside = -half; aside <= half; aside += 0.4f) {
            // 0 in the middle and 1 at the rim, so a dark rim encloses a light core. With a `half`
            // of 3, a pixel 1 aside gives 0.33 and takes P[5] or P[4].
            const float edge = std::abs(aside) / half;
            const Colour colour = edge > 0.86f   ? P[1]
                                  : edge > 0.55f ? P[3]
                                  : edge > 0.28f ? P[isBright ? 5 : 4]
                                                 : P[isBright ? 7 : 6];
            // All strokes share rank 5, so where two overlap, the one named first in the row stays
            // on top.
            canvas.Plot(OnArc(stroke.AngleAt(way), radius + aside), colour, 5, density);
        }
    }
}

// Where the claws strike first.
void PaintFlash(VfxCanvas& canvas, float size) {
    const Vec2 centre = OnArc(ArcStart, ArcRadius);
    canvas.EllipseFill(centre, 2.6f * size + 0.8f, P[7], 7);
    // Six rays from 1.1 before to 0.6 after the start angle. At size 1 they reach 9 pixels out, at
    // 0.2 only 4.
    for (float ray = 0; ray < 6; ++ray) {
        const float angle = ArcStart - 1.1f + 0.34f * ray;
        for (float away = 2; away < 7 * size + 3; ++away)
            canvas.Plot(centre + VfxPixels::Towards(angle) * away, away > 4 ? P[3] : P[6], 6);
    }
}

// They fly apart, with a shadow each; `way` from 0 to 1.
void PaintChips(VfxCanvas& canvas, float way) {
    // 0 at both ends and 5 pixels halfway, so chips leave the ground and come back to it.
    const float lift = 5 * std::sin(float(M_PI) * way);
    for (float chip = 0; chip < 7; ++chip) {
        // Hashed from the chip's number alone, so each frame finds the same chip on the same path.
        const float along = VfxPixels::Hash(chip, 1), aside = VfxPixels::Hash(chip, 7) - 0.5f;
        const Vec2 at =
            OnArc(ArcStart + 1.5f * along, ArcRadius + 14 * aside) + Vec2{18 * (along - 0.5f), 9 * aside} * way;
        // The shadow stays on the ground while the chip is drawn `lift` pixels higher.
        canvas.Plot(at, VfxPalette::Dark.WithAlpha(0.42f), 2);
        canvas.Plot(at - Vec2{0, lift}, way < 0.55f ? P[5] : P[2], 8);
    }
}

void PaintClaws(VfxCanvas& canvas, int frame) {
    const ClawStep& step = Timeline[frame];
    // Here `density` is that of the announced arc. The last row also has no strokes, but its scar
    // keeps it from ending here.
    if (step.strokes.empty() && step.scar == 0) return PaintAnnounced(canvas, step.density);
    if (step.scar > 0)
        for (const Stroke& stroke : Strokes) PaintScar(canvas, stroke, step.scar);
    for (const int stroke : step.strokes) PaintStroke(canvas, Strokes[stroke], step.isBright, step.density);
    if (step.flash > 0) PaintFlash(canvas, step.flash);
    // Frames 3 to 7 become 0 to 1, so these numbers must change along with CLAW_FRAMES.
    if (frame >= 3) PaintChips(canvas, float(frame - 3) / 4);
}

// Shared by all slashes. It stands below Timeline because objects of one file are initialised from
// top to bottom, and the painter reads that table.
const VfxFixedFrames ClawFrames("claw slash", {CLAW_FRAMES, 96, 48, {48, 24}, PaintClaws});

}  // namespace

// ---- how it plays

VfxClawSlash& VfxClawSlash::Play(Node& parent, Vec2 position, float diameter) {
    constexpr float SIZE_RATIO = 1.5f;
    Node& place = VfxPixels::AddPlace(parent, "VfxClawSlash", position);
    // The art is 6 wide at scale 1, so a diameter of 4 gives 4 × 1.5 / 6 = 1.
    place.SetScale(Vec2{1, 1} * (diameter * SIZE_RATIO / ClawArtMeters));
    return place.Add<VfxClawSlash>();
}

void VfxClawSlash::OnCreate() { _slash = node.Add<VfxPicture>(ClawFrames, VfxPixels::SORTING_OVERHEAD); }

void VfxClawSlash::OnFrame() {
    const int frame = VfxPixels::FrameAt(_age.Seconds(), FrameMs);
    // CLAW_FRAMES means that all times have run out; there is no such frame to show, so it must
    // return here. The node destroyed is the place that Play added, not the parent.
    if (frame == CLAW_FRAMES) return Destroy(node);
    _slash->Show(frame);
}
