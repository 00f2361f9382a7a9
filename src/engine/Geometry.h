/*
 * Small value types for placing and tinting things; their operators return new values, and only
 * `+=` and `-=` change an operand. `Rect` is built from and answers in `Vec2`, and `Transform`
 * carries points from one space to another, chained by `*` and reversed by `Inverse`. The tests in
 * `Rect` expect sizes that are not negative: with a negative width `Contains` is false for every
 * point.
 */
#pragma once
// Points, rectangles and their edges, colours and 2×3 transforms. World coordinates grow to the right and up.

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>

struct Vec2 {
    float x = 0, y = 0;

    constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr Vec2 operator*(float k) const { return {x * k, y * k}; }
    constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
    constexpr Vec2 operator/(float k) const { return {x / k, y / k}; }
    constexpr Vec2 operator/(Vec2 o) const { return {x / o.x, y / o.y}; }
    constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec2&) const = default;

    float Length() const { return std::sqrt(x * x + y * y); }
    constexpr float LengthSquared() const { return x * x + y * y; }
    Vec2 Normalized() const {
        const float length = Length();
        // A vector too short to have a dependable direction gives zero, which also keeps the
        // division away from zero.
        return length > 1e-5f ? *this / length : Vec2{};
    }
};

inline float Distance(Vec2 a, Vec2 b) { return (a - b).Length(); }
constexpr float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
// `t` is not clamped: from 10 to 20 with 1.5 gives 25. The version for colours does clamp.
constexpr float Lerp(float a, float b, float t) { return a + (b - a) * t; }
constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }
constexpr float Clamp01(float t) { return std::clamp(t, 0.0f, 1.0f); }

// From one point towards another, by `step` at most.
inline Vec2 MoveTowards(Vec2 from, Vec2 to, float step) {
    const Vec2 way = to - from;
    const float length = way.Length();
    // Within reach, the target itself is returned, so repeated steps end exactly there and do not
    // swing past it. From (0, 0) to (3, 4) by 2 the length is 5 and the result (1.2, 1.6). The
    // test for zero matters when `step` is negative, where the first test would let a division by
    // zero through.
    return length <= step || length == 0 ? to : from + way / length * step;
}

// Distances from a rectangle's edges.
struct Insets {
    float left = 0, top = 0, right = 0, bottom = 0;

    constexpr float Width() const { return left + right; }  // of both sides together
    constexpr float Height() const { return top + bottom; }
    constexpr Insets operator*(float by) const { return {left * by, top * by, right * by, bottom * by}; }
    constexpr bool operator==(const Insets&) const = default;
};

// A rectangle by its lower left corner (in the world) or upper left corner (on a canvas) and its size.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    static constexpr Rect Around(Vec2 centre, Vec2 size) {
        return {centre.x - size.x / 2, centre.y - size.y / 2, size.x, size.y};
    }
    constexpr float Right() const { return x + width; }
    constexpr float Bottom() const { return y + height; }  // the far edge along y
    constexpr Vec2 Corner() const { return {x, y}; }
    constexpr Vec2 Size() const { return {width, height}; }
    constexpr Vec2 Centre() const { return {x + width / 2, y + height / 2}; }
    // The near edges belong to the rectangle and the far ones do not, so a point on the border of
    // two neighbours lies in just one of them.
    constexpr bool Contains(Vec2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Bottom(); }
    constexpr bool Overlaps(const Rect& o) const {
        // Strict on all sides: rectangles that merely touch do not overlap.
        return x < o.Right() && o.x < Right() && y < o.Bottom() && o.y < Bottom();
    }
    constexpr Rect Grown(float by) const { return {x - by, y - by, width + 2 * by, height + 2 * by}; }
    // The top inset moves `y`, which fits a canvas, where `y` is the upper edge. Insets larger
    // than the rectangle give a negative size.
    constexpr Rect Inside(const Insets& edges) const {
        return {x + edges.left, y + edges.top, width - edges.Width(), height - edges.Height()};
    }
    constexpr Rect operator/(float by) const { return {x / by, y / by, width / by, height / by}; }
    constexpr bool operator==(const Rect&) const = default;

    constexpr Rect Intersection(const Rect& o) const {
        const float left = std::max(x, o.x), top = std::max(y, o.y);
        // Without the zero, rectangles that lie apart would get a negative size: 0 to 10 and 20 to
        // 30 give left 20 and width 10 - 20, which becomes 0.
        return {left, top, std::max(0.0f, std::min(Right(), o.Right()) - left),
                std::max(0.0f, std::min(Bottom(), o.Bottom()) - top)};
    }
    // An empty rectangle still counts with its corner: one at (0, 0) without size stretches the
    // result to that point.
    constexpr Rect Union(const Rect& o) const {
        const float left = std::min(x, o.x), top = std::min(y, o.y);
        return {left, top, std::max(Right(), o.Right()) - left, std::max(Bottom(), o.Bottom()) - top};
    }
};

struct Colour {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    // 0xRRGGBB, as palettes are written.
    static constexpr Colour Hex(uint32_t rgb, uint8_t alpha = 255) {
        // The casts keep the lowest eight bits: for 0xFF8000 the shift by 8 leaves 0xFF80, of
        // which 0x80 is the green.
        return {uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb), alpha};
    }
    // `WithAlpha` replaces the opacity and `Faded` scales the one already there: at 0.5, a colour
    // with alpha 128 gets 128 from the first and 64 from the second. Adding 0.5 rounds to the
    // nearest.
    constexpr Colour WithAlpha(float opacity) const { return {r, g, b, uint8_t(Clamp01(opacity) * 255.0f + 0.5f)}; }
    constexpr Colour Faded(float opacity) const { return {r, g, b, uint8_t(float(a) * Clamp01(opacity) + 0.5f)}; }
    constexpr Colour operator*(Colour o) const {
        // The products are computed as `int`, so 255 · 255 does not overflow. White leaves a
        // colour unchanged; fractions are cut off, so 128 by 128 gives 64.
        return {uint8_t(r * o.r / 255), uint8_t(g * o.g / 255), uint8_t(b * o.b / 255), uint8_t(a * o.a / 255)};
    }
    constexpr bool operator==(const Colour&) const = default;
};

constexpr Colour White{255, 255, 255, 255};
// White in its channels, so that a `Lerp` between this and `White` changes the opacity alone and
// does not pass through grey.
constexpr Colour Clear{255, 255, 255, 0};

inline Colour Lerp(Colour a, Colour b, float t) {
    auto mix = [t](uint8_t p, uint8_t q) { return uint8_t(std::lround(Lerp(float(p), float(q), Clamp01(t)))); };
    return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), mix(a.a, b.a)};
}

// Where a thing stands, how it is turned and stretched: x' = a·x + b·y + tx, y' = c·x + d·y + ty.
struct Transform {
    float a = 1, b = 0, tx = 0;
    float c = 0, d = 1, ty = 0;

    static Transform Of(Vec2 position, float degrees, Vec2 scale) {
        // Spares the sine and cosine. A full 360 degrees does not come this way: rounding leaves
        // tiny values in `b` and `c`, and `IsUpright` is then false.
        if (degrees == 0) return {scale.x, 0, position.x, 0, scale.y, position.y};
        const float angle = degrees * std::numbers::pi_v<float> / 180, cosine = std::cos(angle), sine = std::sin(angle);
        // Stretches first, then turns, then moves. At 90 degrees with scale (2, 1) and position
        // (5, 0), the point (1, 0) becomes (2, 0), then (0, 2), then (5, 2).
        return {cosine * scale.x, -sine * scale.y, position.x, sine * scale.x, cosine * scale.y, position.y};
    }
    constexpr Vec2 operator*(Vec2 p) const { return {a * p.x + b * p.y + tx, c * p.x + d * p.y + ty}; }
    // The right-hand transform acts first: `(p * q) * v` equals `p * (q * v)`, so an outer one
    // stands on the left.
    constexpr Transform operator*(const Transform& o) const {
        return {a * o.a + b * o.c, a * o.b + b * o.d, a * o.tx + b * o.ty + tx,
                c * o.a + d * o.c, c * o.b + d * o.d, c * o.tx + d * o.ty + ty};
    }
    constexpr Vec2 Position() const { return {tx, ty}; }
    // Mirroring by a negative scale still counts as upright.
    constexpr bool IsUpright() const { return b == 0 && c == 0; }

    // The transform that undoes this one; a flattened one (no area) is undone as if it were unit-sized.
    constexpr Transform Inverse() const {
        const float area = a * d - b * c;
        if (area == 0) return {1, 0, -tx, 0, 1, -ty};
        const float ia = d / area, ib = -b / area, ic = -c / area, id = a / area;
        // The shift has to go through the inverted part too. For scale 2 and shift (10, 0), `ia`
        // is 0.5 and the new shift -5, so 14 returns to 2.
        return {ia, ib, -(ia * tx + ib * ty), ic, id, -(ic * tx + id * ty)};
    }
};
