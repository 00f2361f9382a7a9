#include "effects/VfxCanvas.h"

#include "engine/Numbers.h"

VfxCanvas::VfxCanvas(int width, int height)
    : W(width),
      H(height),
      _px(size_t(width) * size_t(height), Colour{0, 0, 0, 0}),
      _rank(size_t(width) * size_t(height), -1) {}

void VfxCanvas::Paint(int x, int y, Colour colour, int rank) {
    if (!IsInside(x, y) || _rank[At(x, y)] >= rank) return;
    _px[At(x, y)] = colour;
    _rank[At(x, y)] = rank;
}

void VfxCanvas::Plot(float x, float y, Colour colour, int rank) { Paint(Rounded(x), Rounded(y), colour, rank); }

void VfxCanvas::PlotD(float x, float y, Colour colour, int rank, float density) {
    const int atX = Rounded(x), atY = Rounded(y);
    if (density >= VfxPixels::Bayer(atX, atY)) Paint(atX, atY, colour, rank);
}

void VfxCanvas::Dark(float x, float y, float alpha, int rank) {
    Plot(x, y, {0, 6, 3, uint8_t(Rounded(Clamp01(alpha) * 255))}, rank);
}

void VfxCanvas::Outline(Colour colour) {
    std::vector<Vec2> found;
    for (int y = 0; y < H; ++y)
        for (int x = 0; x < W; ++x)
            if (!Filled(x, y) && (Filled(x - 1, y) || Filled(x + 1, y) || Filled(x, y - 1) || Filled(x, y + 1)))
                found.push_back({float(x), float(y)});
    for (const Vec2 at : found) Plot(at.x, at.y, colour, 0);
}

void VfxCanvas::Shadow(float x, float y, float way, const Shade& shade, int rank) {
    const float alpha = (1 - way * way) * shade.peak;
    if (way > 1 || alpha <= shade.cut) return;
    if (alpha < shade.floor && VfxPixels::Bayer(Rounded(x), Rounded(y)) > alpha / shade.floor) return;
    Dark(x, y + float(shade.below), std::max(alpha, shade.floor), rank);
}

// ---- circles on the ground

void VfxCanvas::EllipseRing(Vec2 centre, float radius, Colour colour, int thickness, int rank, float density) {
    const int steps = std::max(48, Rounded(12 * radius));
    for (int i = 0; i < steps; ++i) {
        const Vec2 way = VfxPixels::Towards(VfxPixels::Turn * float(i) / float(steps));
        for (int j = 0; j < thickness; ++j) {
            const Vec2 at = centre + way * (radius - float(j));
            PlotD(at.x, at.y, colour, rank, density);
        }
    }
}

// Calls with each pixel round the centre and its distance.
template <class Call>
static void EachOnGround(Vec2 centre, float radius, Call call) {
    const float width = std::ceil(radius) + 1, height = std::ceil(radius * VfxPixels::RY) + 1;
    for (float dy = -height; dy <= height; ++dy)
        for (float dx = -width; dx <= width; ++dx) call(centre.x + dx, centre.y + dy, VfxPixels::EDist(dx, dy));
}

void VfxCanvas::EllipseFill(Vec2 centre, float radius, Colour colour, int rank) {
    EachOnGround(centre, radius, [&](float x, float y, float distance) {
        if (distance <= radius) Plot(x, y, colour, rank);
    });
}

void VfxCanvas::DarkEllipse(Vec2 centre, float radius, float peak, int rank) {
    EachOnGround(centre, radius, [&](float x, float y, float distance) {
        Shadow(x, y, distance / radius, {.peak = peak, .cut = 0.02f, .below = 0}, rank);
    });
}
