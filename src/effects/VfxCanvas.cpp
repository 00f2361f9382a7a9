/*
 * Paints pixels under the rule of ranks. The strokes, shadows, outlines and ellipses all end in
 * Plot, which alone decides whether a pixel is taken; Ethereal works afterwards on what is filled.
 */
#include "effects/VfxCanvas.h"

#include "effects/VfxPalette.h"
#include "engine/Numbers.h"

VfxCanvas::VfxCanvas(int width, int height)
    : W(width),
      H(height),
      _px(size_t(width) * size_t(height), Colour{0, 0, 0, 0}),
      _rank(size_t(width) * size_t(height), -1) {}

void VfxCanvas::Plot(Vec2 at, Colour colour, int rank, float density) {
    const int x = Rounded(at.x), y = Rounded(at.y);
    // The bounds are tested first, since the index is valid only inside. Of two strokes of equal
    // rank the first one painted stays.
    if (!IsInside(x, y) || _rank[At(x, y)] >= rank || density < VfxPixels::Bayer(x, y)) return;
    _px[At(x, y)] = colour;
    _rank[At(x, y)] = rank;
}

void VfxCanvas::Outline(Colour colour) {
    // Collected first and painted afterwards; otherwise each new pixel would count as filled and
    // the outline would spread.
    std::vector<Vec2> found;
    for (int y = 0; y < H; ++y)
        for (int x = 0; x < W; ++x)
            if (!Filled(x, y) && (Filled(x - 1, y) || Filled(x + 1, y) || Filled(x, y - 1) || Filled(x, y + 1)))
                found.push_back({float(x), float(y)});
    for (const Vec2 at : found) Plot(at, colour, 0);
}

void VfxCanvas::Ethereal(float floor) {
    for (size_t i = 0; i < _px.size(); ++i) {
        if (_rank[i] < 0) continue;
        const Colour& colour = _px[i];
        const float light = (0.299f * colour.r + 0.587f * colour.g + 0.114f * colour.b) / 255;
        // The power lifts dark tones: a light of 0.25 becomes about 0.47, and with a floor of 0.2
        // the alpha is about 0.57.
        _px[i] = colour.WithAlpha(Clamp01(Lerp(floor, 1, std::pow(light, 0.55f))));
    }
}

void VfxCanvas::Sparkle(Vec2 at, Colour middle, Colour sides, int rank) {
    Plot(at, middle, rank);
    // One rank lower, so the sides of one sparkle never cover the middle of another of the same
    // rank.
    for (const Vec2 side : {Vec2{-1, 0}, Vec2{1, 0}, Vec2{0, -1}, Vec2{0, 1}}) Plot(at + side, sides, rank - 1);
}

void VfxCanvas::Shadow(Vec2 at, float way, const Shade& shade, int rank) {
    const float alpha = (1 - way * way) * shade.peak;
    if (way > 1 || alpha <= shade.cut) return;
    // With a peak of 0.4 and a floor of 0.28, a `way` of 0.8 gives 0.144, so about half of the
    // pixels are painted, at 0.28.
    if (alpha < shade.floor && VfxPixels::Bayer(Rounded(at.x), Rounded(at.y)) > alpha / shade.floor) return;
    Plot(at + Vec2{0, shade.below}, VfxPalette::Dark.WithAlpha(std::max(alpha, shade.floor)), rank);
}

// ---- circles on the ground

void VfxCanvas::EllipseRing(Vec2 centre, float radius, Colour colour, int thickness, int rank, float density) {
    const int steps = std::max(48, Rounded(12 * radius));
    for (int i = 0; i < steps; ++i) {
        const Vec2 way = VfxPixels::Towards(VfxPixels::Turn * float(i) / float(steps));
        // Further rings go inwards, so `radius` is the outer edge.
        for (int j = 0; j < thickness; ++j) Plot(centre + way * (radius - float(j)), colour, rank, density);
    }
}

void VfxCanvas::EllipseFill(Vec2 centre, float radius, Colour colour, int rank) {
    VfxPixels::EachOnGround(radius, [&](Vec2 from, float away) {
        if (away <= radius) Plot(centre + from, colour, rank);
    });
}

void VfxCanvas::DarkEllipse(Vec2 centre, float radius, float peak, int rank) {
    VfxPixels::EachOnGround(radius, [&](Vec2 from, float away) {
        Shadow(centre + from, away / radius, {.peak = peak, .cut = 0.02f, .below = 0}, rank);
    });
}
