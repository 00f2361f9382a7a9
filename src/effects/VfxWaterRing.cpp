/*
 * Shows a ring of water that splashes up once and then removes its own node. RingFrames paints
 * both halves into one set of frames, the far half first, and Play attaches the component only if
 * there are frames to show. OnCreate makes one picture for each half, and OnFrame picks the same
 * moment for both by an offset of half the set. The order of the frames is therefore shared
 * knowledge between RingFrames and OnFrame.
 */
#include "effects/VfxWaterRing.h"

#include "effects/VfxPalette.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "ui/YSorter.h"

// ---- how it is painted

namespace {

constexpr auto& P = VfxPalette::Water;
constexpr int RING_FRAMES = 6;  // of each half
// Both tables are indexed by the frame within a half. Frame 1 is the highest, which is why the
// still picture uses it.
constexpr float SplashHeight[RING_FRAMES] = {0.35f, 1, 0.86f, 0.58f, 0.32f, 0.13f};
constexpr float SplashDensity[RING_FRAMES] = {1, 1, 1, 1, 0.62f, 0.32f};

// In pixels.
struct Ring {
    Vec2 centre;
    float radius, band, splash;
};

// Fourteen crests run round it.
void PaintBand(VfxCanvas& canvas, const Ring& ring, bool isNear, int frame) {
    constexpr float Crests = 14;
    // `run` makes one turn over the six frames, so each frame moves the crests by a sixth of the
    // distance between two of them and the loop closes without a jump.
    const float outer = ring.radius + ring.band / 2, run = VfxPixels::Turn * float(frame) / RING_FRAMES;
    const float across = std::ceil(outer) + 2, down = std::ceil(outer * VfxPixels::RY) + 2;
    // Row 0 belongs to the near half alone; the far half ends at -1, so no row is painted in both.
    for (float dy = isNear ? 0 : -down; dy <= (isNear ? down : -1); ++dy)
        for (float dx = -across; dx <= across; ++dx) {
            const Vec2 at = ring.centre + Vec2{dx, dy};
            // From 0 in the middle of the band to 1 at either edge: with radius 40 and band 10, a
            // pixel at distance 43 gets 3 / 5 = 0.6.
            const float aside = std::abs(VfxPixels::EDist(dx, dy) - ring.radius) / (ring.band / 2);
            canvas.Shadow(at, aside / 1.6f, {.peak = 0.55f, .floor = 0.26f});
            if (aside > 1) continue;
            const float density = SplashDensity[frame];
            if (aside < 0.7f && std::cos(Crests * std::atan2(2 * dy, dx) + run) > 0.4f)
                canvas.Plot(at, P[6], 5, density);
            else if (aside > 0.5f)
                canvas.Plot(at, aside > 0.84f ? P[1] : P[3], 3, density);
            else
                canvas.Plot(at, P[4], 4, density);
        }
}

// Columns that rise from the middle of the band, as high as their neighbours.
void PaintColumn(VfxCanvas& canvas, const Ring& ring, Vec2 base, float column, int frame) {
    // Rounding lets neighbours share a strength: columns 1 and 2 give 0.7 and 1.4, which both
    // become 1.
    const float strength = 0.45f + 0.55f * VfxPixels::Hash(float(Rounded(0.7f * column)), 3);
    const float height = SplashHeight[frame] * ring.splash * strength, density = SplashDensity[frame];
    // Also leaves out the droplet further down, so a column that is too low paints nothing.
    if (height < 1.2f) return;
    for (float rise = 0; rise < height; ++rise) {
        const float way = rise / height;
        // Narrows towards a fifth of its width at the tip; the 0.6 keeps the foot of a weak column
        // from vanishing.
        const float half = std::max(0.2f * ring.band * strength, 0.6f) * (1 - 0.8f * way);
        const Colour colour = way > 0.78f ? P[7] : way > 0.5f ? P[6] : way > 0.22f ? P[5] : P[4];
        for (float aside = -half; aside <= half; aside += 0.5f)
            canvas.Plot(base + Vec2{aside, -rise}, colour, 6, density);
    }
    const Vec2 droplet{4 * (VfxPixels::Hash(column, 5) - 0.5f), -height - 2 - 4 * VfxPixels::Hash(column, 4)};
    // Only from frame 3 on, when the splash is already sinking, does a droplet hang above the tip
    // of some columns.
    if (frame >= 3 && VfxPixels::Hash(column, 9) > 0.72f) canvas.Plot(base + droplet, P[7], 7, density);
}

void PaintHalf(VfxCanvas& canvas, const Ring& ring, bool isNear, int frame) {
    PaintBand(canvas, ring, isNear, frame);
    const int columns = std::max(48, Rounded(2.2f * ring.radius));
    for (int column = 0; column < columns; ++column) {
        const float angle = VfxPixels::Turn * float(column) / float(columns);
        const Vec2 from = VfxPixels::Towards(angle) * ring.radius;
        // Both halves go through the same columns, and this test gives each column to exactly one
        // of them. A y of 0 counts as near, as row 0 does in PaintBand.
        if ((from.y >= 0) == isNear) PaintColumn(canvas, ring, ring.centre + from, float(column), frame);
    }
}

// First the frames of the far half, then those of the near one.
VfxFrames RingFrames(float radiusM, float bandM) {
    constexpr float KeysPerUnit = 4, NarrowestBand = 6, LowestSplash = 10, SPLASH_RATIO = 1.6f;
    // Sizes are rounded to quarters of a unit, so that similar rings share one name and its
    // frames: 2.3 becomes key 9 and is painted as 2.25.
    const float radiusKey = float(RoundHalfEven(radiusM * KeysPerUnit));
    const float bandKey = float(RoundHalfEven(bandM * KeysPerUnit));
    Ring ring{.radius = radiusKey / KeysPerUnit * VfxPixels::PPU,
              .band = std::max(bandKey / KeysPerUnit * VfxPixels::PPU, NarrowestBand)};
    ring.splash = std::max(SPLASH_RATIO * ring.band, LowestSplash);
    const float outer = ring.radius + ring.band / 2;
    // In pixels, a radius of 40 and a band of 6 give an outer radius of 43 and a splash of 10, so
    // 94 × 63. The centre then lies at y 36, lower than the middle, because the splash needs its
    // room above.
    const float width = std::ceil(2 * outer) + 8, height = std::ceil(ring.splash) + 10 + std::ceil(outer);
    if (!VfxFrames::Fits(width, height)) {
        Log::Error(
            Filled("[VFX] vòng nước bán kính {0:F1}m cần texture {1}×{2} — vượt trần {3}. "
                   "Hạ `maxRadius` của skill bên server.",
                   radiusM, width, height, VfxFrames::MAX_TEX));
        return {};
    }
    // On a whole pixel: between two of them, every second row would be rounded onto its neighbour.
    ring.centre = {width / 2, std::floor((height + std::ceil(ring.splash)) / 2)};
    const auto paint = [ring](VfxCanvas& canvas, int frame) {
        // Frames 0 to 5 are the far half, 6 to 11 the near one.
        PaintHalf(canvas, ring, frame >= RING_FRAMES, frame % RING_FRAMES);
    };
    const std::string name = "ring " + Fixed(radiusKey, 0) + " " + Fixed(bandKey, 0);
    const VfxFrames moving = VfxFrames::Get(name, {2 * RING_FRAMES, width, height, ring.centre, paint});
    // Whoever it strikes has to see it: its highest frame alone.
    const auto paintStill = [ring](VfxCanvas& canvas, int half) { PaintHalf(canvas, ring, half == 1, 1); };
    // An empty first result leads to the still version: two frames, 0 for the far half and 1 for
    // the near one.
    return moving ? moving : VfxFrames::Get(name + " still", {2, width, height, ring.centre, paintStill});
}

}  // namespace

// ---- how it plays

VfxWaterRing* VfxWaterRing::Play(Node& parent, Vec2 position, float radius, float band) {
    const VfxFrames frames = RingFrames(radius, band);
    if (!frames) return nullptr;
    return &VfxPixels::AddPlace(parent, "VfxWaterRing", position).Add<VfxWaterRing>(frames, radius);
}

void VfxWaterRing::OnCreate() {
    _far = AddHalf("far", _radius * VfxPixels::RY);
    _near = AddHalf("near", -_radius * VfxPixels::RY);
    _motes = VfxMotes::Attach(node, 0.8f * _radius, 16);
}

// Both halves lie in one place, so that no gap shows between them, but each is sorted by its own edge of the ring.
VfxPicture& VfxWaterRing::AddHalf(const char* name, float sortedAt) {
    Node& half = node.AddChild(name);
    half.Add<YSorter>(YSorter::Settings{.manualSortingYOffset = sortedAt}).ApplySortingOrder();
    return half.Add<VfxPicture>(_frames, 0);
}

void VfxWaterRing::OnFrame() {
    const int frame = VfxPixels::FrameAt(_age.Seconds());
    if (frame >= RING_FRAMES) return Destroy(node);
    // Half the set is 6 for the moving version and 1 for the still one. With 1 the remainder is 0,
    // so the still halves stay up just as long as the moving ones.
    const int frames = _frames.Count() / 2;
    _far->Show(frame % frames);
    _near->Show(frames + frame % frames);
    // The half frame keeps the light from being 0 at either end: it starts at about 0.05, peaks at
    // about 0.17 in frames 2 and 3 and falls again.
    _motes->SetIntensity(P[4], 0.18f * std::sin((float(frame) + 0.5f) * float(M_PI) / RING_FRAMES));
}
