#pragma once
// What one frame of an effect is painted on. x grows to the right, y downwards; places between pixels are rounded.
//
// Each stroke has a rank. A pixel takes only a higher rank than it has, so what matters stays on top, whatever is
// painted first. A surface can be thinned out: of a density of a half, every second pixel is painted.

#include <vector>

#include "effects/VfxPixels.h"

class VfxCanvas {
public:
    VfxCanvas(int width, int height);

    const int W, H;

    Colour ColourAt(int x, int y) const { return _px[At(x, y)]; }

    void Plot(Vec2 at, Colour colour, int rank, float density = 1);
    // One pixel wide, round all that is filled.
    void Outline(Colour colour);
    // A bright pixel with a fainter one on each side.
    void Sparkle(Vec2 at, Colour middle, Colour sides, int rank);

    // The ground below an effect is darkened towards its middle. Where that would be fainter than `floor` it is
    // thinned out instead, and less than `cut` is nothing.
    struct Shade {
        float peak, cut = 0.03f, floor = 0.28f;
        float below = 1;  // so many pixels lower
    };
    // `way` is 0 in the middle and 1 at the edge of the shadow.
    void Shadow(Vec2 at, float way, const Shade& shade, int rank = 0);

    // Circles on the ground.
    void EllipseRing(Vec2 centre, float radius, Colour colour, int thickness, int rank, float density = 1);
    void EllipseFill(Vec2 centre, float radius, Colour colour, int rank);
    void DarkEllipse(Vec2 centre, float radius, float peak, int rank);

    // ---- used nowhere else

    bool Filled(int x, int y) const { return IsInside(x, y) && _rank[At(x, y)] >= 0; }
    // Makes what is filled as transparent as it is dark, but nothing fainter than `floor`.
    void Ethereal(float floor);

private:
    bool IsInside(int x, int y) const { return x >= 0 && y >= 0 && x < W && y < H; }
    size_t At(int x, int y) const { return size_t(y) * size_t(W) + size_t(x); }

    std::vector<Colour> _px;
    std::vector<int> _rank;  // -1: empty
};
