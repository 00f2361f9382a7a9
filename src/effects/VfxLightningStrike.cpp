/*
 * Shows a turning mark until _landed is set, then six frames of lightning with sparks and a ring
 * on the ground, and then destroys its node. The pictures are fixed sets, painted by functions
 * that depend on the frame number alone. Sky and ground have the same canvas and pivot but are
 * separate sets, so that one can be drawn overhead and the other on the ground. Rim and motes give
 * the light, which OnFrame sets in both phases.
 */
#include "effects/VfxLightningStrike.h"

#include "effects/VfxPalette.h"
#include "engine/Numbers.h"

namespace {

constexpr auto& P = VfxPalette::Thunder;
constexpr float Radius = 24;  // of the mark

// ---- how the mark is painted

constexpr int MARK_FRAMES = 4;
// The middle of a canvas of 56 by 32, which leaves four pixels on each side of a mark 48 wide and,
// flattened, 24 high.
constexpr Vec2 Centre{28, 16};

// Lighter towards its edge, and below.
Colour GlyphColour(Vec2 at, Vec2 from, float way) {
    const float below = from.y >= 0 ? 0.55f : -0.4f;
    const float grain = VfxPixels::Bayer(Rounded(at.x), Rounded(at.y)) < 0.4f ? 0.5f : 0;
    // At the edge this gives tone 4 below the middle and 2 above it. The grain lowers some pixels
    // by half a tone: at 0.3 of the way, below, 1.61 becomes 1.11, so tones 2 and 1 mix.
    const int tone = Rounded(3.1f - 2.6f * (1 - way) + 2 * below * way - grain);
    return P[size_t(std::clamp(tone, 0, 6))];
}

// A disc with seven scallops.
void PaintGlyph(VfxCanvas& canvas, Vec2 from, float away, float turned) {
    const Vec2 at = Centre + from;
    canvas.Shadow(at, away / (1.2f * Radius), {.peak = 0.6f});
    // Doubling y undoes the flattening, so the scallops are evenly spread. Seven times round, the
    // value runs from 1 to 0 and back. One loop of the mark shifts it by one whole scallop, so the
    // last frame leads into the first.
    const float scallop =
        std::abs(2 * VfxPixels::Frac(turned + 7 * std::atan2(2 * from.y, from.x) / VfxPixels::Turn) - 1);
    // Between 17.76 and 24 pixels from the middle.
    const float edge = Radius * (0.74f + 0.26f * std::pow(scallop, 0.7f));
    if (away > edge) return;
    if (away > edge - 2)
        canvas.Plot(at, P[6], 4);
    else
        canvas.Plot(at, GlyphColour(at, from, away / edge), 1);
}

// From the edge to the middle, with a bend at every third pixel.
void PaintCrack(VfxCanvas& canvas, float crack, float turned) {
    // The cracks start a quarter turn apart and move on by a quarter turn in a loop, so each start
    // reaches the place of the next one.
    float angle = VfxPixels::Turn / 4 * (turned + crack);
    for (float away = 0.9f * Radius; away > 2; --away) {
        const int step = Rounded(away);
        // The bend depends on crack and step but not on the frame, so a crack keeps its shape
        // while it turns.
        if (step % 3 == 0) angle += 0.5f * (VfxPixels::Hash(crack, float(step)) - 0.5f);
        const float way = 1 - away / Radius;
        canvas.Plot(Centre + VfxPixels::Towards(angle) * away, way > 0.6f ? P[7] : way > 0.3f ? P[6] : P[5], 5);
    }
}

void PaintMark(VfxCanvas& canvas, int frame) {
    const float turned = float(frame) / MARK_FRAMES;
    VfxPixels::EachOnGround(Radius, [&](Vec2 from, float away) { PaintGlyph(canvas, from, away, turned); });
    for (float crack = 0; crack < 4; ++crack) PaintCrack(canvas, crack, turned);
    // The radius beats through 1.5, 2.3, 1.5 and 0.7 over the four frames.
    canvas.EllipseFill(Centre, 1.5f + 0.8f * std::sin(VfxPixels::Turn * turned), P[7], 6);
}

const VfxFixedFrames MarkFrames("lightning mark", {MARK_FRAMES, 56, 32, Centre, PaintMark});

// ---- how the lightning is painted

constexpr int BOLT_FRAMES = 6, FLASH_FRAMES = 2;                               // it is seen in the first two
constexpr float BoltEase[BOLT_FRAMES] = {1, 0.85f, 0.62f, 0.4f, 0.22f, 0.1f};  // how strong it still is
constexpr float BoltDensity[BOLT_FRAMES] = {1, 1, 1, 0.7f, 0.45f, 0.25f};
// Leaves 142 pixels above for the bolt and 50 to each side for the sparks, which end about 44
// away.
constexpr Vec2 Struck{50, 142};

// From the sky to the ground, less and less crooked, and bent back as far as it has strayed.
std::vector<Vec2> BoltPath() {
    std::vector<Vec2> path{{Struck.x, 0}};
    float x = Struck.x;
    for (float y = 0; y < Struck.y; y += 4) {
        x += 7 * (1 - 0.55f * y / Struck.y) * (VfxPixels::Hash(7, float(Rounded(0.7f * y))) - 0.5f);
        path.push_back({x, y});
    }
    // Shifts a point by its share of the whole drift: if the path ended 6 to the right, a point
    // halfway down moves 3 to the left. The top stays, and the end meets the place struck without
    // a jump.
    for (Vec2& at : path) at.x -= (x - Struck.x) * at.y / Struck.y;
    path.push_back(Struck);
    return path;
}

void PaintBolt(VfxCanvas& canvas, const std::vector<Vec2>& path, float reach) {
    for (size_t i = 1; i < path.size(); ++i) {
        const Vec2 from = path[i - 1], way = path[i] - from;
        // About one step for each pixel of length, so the line has no holes.
        const int steps = std::max(2, Rounded(std::hypot(way.x, way.y)));
        for (int step = 0; step <= steps; ++step) {
            const Vec2 at = from + way * (float(step) / float(steps));
            for (float aside = -reach; aside <= reach; ++aside) {
                // The reach must not be 0. With 3, the pixels from the middle outwards take P[7],
                // P[5], P[3] and P[3].
                const float edge = std::abs(aside) / reach;
                const Colour colour = edge > 0.62f ? P[3] : edge > 0.28f ? P[5] : P[7];
                canvas.Plot(at + Vec2{aside, 0}, colour, edge < 0.28f ? 8 : 6);
            }
        }
    }
}

void PaintBranch(VfxCanvas& canvas, Vec2 at, int branch) {
    const float side = VfxPixels::Hash(float(branch), 3) > 0.5f ? 1 : -1;
    // The three branches have 10, 13 and 16 points.
    for (int step = 0; step <= 9 + 3 * branch; ++step) {
        at += Vec2{side * (1 + 1.6f * VfxPixels::Hash(float(branch), float(step))), 1.6f};
        canvas.Plot(at, step < 4 ? P[6] : P[4], 5);
    }
}

void PaintSky(VfxCanvas& canvas, int frame) {
    if (frame < FLASH_FRAMES) {
        const std::vector<Vec2> path = BoltPath();
        PaintBolt(canvas, path, frame == 0 ? 3 : 2);
        // They leave the bolt at 30, 50 and 70 percent of its points: of 38, these are numbers 11,
        // 19 and 26.
        for (int branch = 0; branch < 3; ++branch)
            PaintBranch(canvas, path[size_t((0.3f + 0.2f * float(branch)) * float(path.size()))], branch);
    }
    const float spent = 1 - BoltEase[frame];
    // The sparks are painted in all six frames, also after the bolt has gone.
    for (float spark = 0; spark < 12; ++spark) {
        const float angle = VfxPixels::Turn * spark / 12 + VfxPixels::Hash(spark, 1);
        const float away = (1.3f * spent + 0.5f) * Radius + 4 * VfxPixels::Hash(spark, 2);
        const Vec2 at = Struck + VfxPixels::Towards(angle) * away;
        // They hop as they fly: the sine lifts them by up to 7 pixels midway and lets them sink
        // again.
        canvas.Plot(at - Vec2{0, 7 * std::sin(float(M_PI) * spent)}, P[6], 8, BoltDensity[frame]);
    }
}

// A flash, and a ring that runs outwards.
void PaintGround(VfxCanvas& canvas, int frame) {
    constexpr float Dark = 1.1f * Radius;
    const float ease = BoltEase[frame];
    // As the ease falls from 1 to 0.1, the ring runs from 5.8 to 15.3 pixels, and its half width
    // shrinks from 3.2 to 1.
    const float ring = (0.44f * (1 - ease) + 0.24f) * Radius, width = 2.4f * ease + 0.8f;
    const bool isFlash = frame < FLASH_FRAMES;
    VfxPixels::EachOnGround(Dark, [&](Vec2 from, float away) {
        const Vec2 at = Struck + from;
        canvas.Shadow(at, away / Dark, {.peak = isFlash ? 0.33f : 0.55f});
        if (std::abs(away - ring) <= width)
            canvas.Plot(at, ease > 0.6f ? P[6] : ease > 0.35f ? P[5] : P[3], 7, BoltDensity[frame]);
        if (isFlash && away <= 12 * ease) canvas.Plot(at, P[7], 8);
    });
}

const VfxFixedFrames SkyFrames("lightning", {BOLT_FRAMES, 100, 174, Struck, PaintSky});
const VfxFixedFrames GroundFrames("lightning ground", {BOLT_FRAMES, 100, 174, Struck, PaintGround});

}  // namespace

// ---- how it plays

VfxLightningStrike& VfxLightningStrike::Play(Node& parent, Vec2 position) {
    return VfxPixels::AddPlace(parent, "VfxLightningStrike", position).Add<VfxLightningStrike>();
}

void VfxLightningStrike::OnCreate() {
    constexpr float MarkMeters = Radius / VfxPixels::PPU;
    // The first fixed set used here starts the painting of them all, unless that was done earlier.
    _mark = node.Add<VfxPicture>(MarkFrames, VfxPixels::SORTING_GROUND);
    _ground = node.Add<VfxPicture>(GroundFrames, VfxPixels::SORTING_GROUND);
    _sky = node.Add<VfxPicture>(SkyFrames, VfxPixels::SORTING_OVERHEAD);
    _rim = VfxLight::AttachRim(node, MarkMeters);
    _motes = VfxMotes::Attach(node, 1.2f * MarkMeters, 12);
}

void VfxLightningStrike::OnFrame() {
    const float age = _age.Seconds();
    // Goes on after the landing, so a blow that lands early doesn't make the ground picture jump
    // to full strength.
    _mark->tint = _ground->tint = White.WithAlpha(VfxPixels::Appear(age));
    if (!_landed) {
        const float light = VfxPixels::AppearLead(age);
        _mark->Show(VfxPixels::FrameAt(age) % MARK_FRAMES);
        _rim->SetIntensity(P[3], 0.09f * light);
        _motes->SetIntensity(P[4], 0.14f * light);
        return;
    }
    const int frame = VfxPixels::FrameAt(_landed->Seconds());
    if (frame >= BOLT_FRAMES) return Destroy(node);
    // 1 in the first frame and 0 in the last, so the light is out before the node goes.
    const float left = 1 - float(frame) / (BOLT_FRAMES - 1);
    // Show is no longer called for the mark, so its last frame would otherwise stay.
    _mark->sprite = nullptr;
    _ground->Show(frame);
    _sky->Show(frame);
    _rim->SetIntensity(P[4], 0.2f * left);
    _motes->SetIntensity(P[4], 0.28f * left);
}
