#pragma once
// What one frame of an effect is painted on. x grows to the right, y downwards; places between pixels are rounded.
//
// Each stroke has a rank. A pixel takes only a higher rank than it has, so what matters stays on top, whatever is
// painted first.

#include <vector>

#include "effects/VfxPixels.h"

class VfxCanvas {
public:
    VfxCanvas(int width, int height);

    const int W, H;

    bool Filled(int x, int y) const { return IsInside(x, y) && _rank[At(x, y)] >= 0; }
    Colour ColourAt(int x, int y) const { return _px[At(x, y)]; }

    void Plot(float x, float y, Colour colour, int rank);
    // A surface of this density: of a half, every second pixel is painted.
    void PlotD(float x, float y, Colour colour, int rank, float density);
    void Dark(float x, float y, float alpha, int rank);
    // One pixel wide, round all that is filled.
    void Outline(Colour colour);

    // The ground below an effect is darkened towards its middle. Where that would be fainter than `floor` it is
    // thinned out instead, and less than `cut` is nothing.
    struct Shade {
        float peak, cut = 0.03f, floor = 0.28f;
        int below = 1;  // so many pixels lower
    };
    // `way` is 0 in the middle and 1 at the edge of the shadow.
    void Shadow(float x, float y, float way, const Shade& shade, int rank = 0);

    // Circles on the ground.
    void EllipseRing(Vec2 centre, float radius, Colour colour, int thickness, int rank, float density = 1);
    void EllipseFill(Vec2 centre, float radius, Colour colour, int rank);
    void DarkEllipse(Vec2 centre, float radius, float peak, int rank);

private:
    bool IsInside(int x, int y) const { return x >= 0 && y >= 0 && x < W && y < H; }
    size_t At(int x, int y) const { return size_t(y) * size_t(W) + size_t(x); }
    void Paint(int x, int y, Colour colour, int rank);

    std::vector<Colour> _px;
    std::vector<int> _rank;  // -1: empty
};
