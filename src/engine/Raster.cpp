/*
 * Draws tinted pictures into 32-bit pixels in memory. Draw takes four corners at a time: an
 * upright quad of one colour is drawn as a rectangle, any other as two triangles. Both ways clip
 * to the target, fill the shared row pixel by pixel and then lay it on what is below. As that row
 * is shared, only one thread may draw at a time. A pixel belongs to a shape when its middle lies
 * within.
 */
#include "engine/Raster.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>

namespace {

using Bytes = std::array<uint8_t, 4>;  // blue, green, red, alpha

// `value` · `part` / 255; exact for no part and for the whole.
constexpr uint8_t PartOf(uint8_t value, uint8_t part) { return uint8_t(uint16_t(value * part + 255) >> 8); }

// Pixels on their way to the target.
struct Row {
    std::vector<uint32_t> added;  // the colour, already multiplied by its opacity
    // The same part stands in all four bytes, so that LayOn can go byte by byte without asking
    // which channel it has.
    std::vector<uint32_t> kept;   // how much stays of what is below, for each byte
    bool coversAll = false, isEmpty = false;

    // The buffers only grow, and old content stays in them: each pixel of the width must be set
    // before LayOn. Both flags start true, and Set takes them back.
    void Begin(size_t width) {
        if (added.size() < width) added.resize(width), kept.resize(width);
        coversAll = isEmpty = true;
    }

    void Set(size_t at, uint32_t texel, Bytes tint, Blend blend) {
        const auto from = std::bit_cast<Bytes>(texel);
        // A clear texel adds nothing and keeps all that is below, in either blend.
        if (from[3] == 0) {
            added[at] = 0;
            kept[at] = ~0u;
            coversAll = false;
            return;
        }
        // PartOf rounds up far enough that two parts above 0 never give 0: 1 and 1 give (1 + 255)
        // >> 8 = 1.
        const uint8_t alpha = PartOf(from[3], tint[3]);
        Bytes colour{};
        // The texel's colour is tinted first and then multiplied by the opacity. White at alpha
        // 128 under a plain white tint adds 128 and keeps 127; over white that gives 128 + 127 =
        // 255 again.
        for (size_t i = 0; i < 3; ++i) colour[i] = PartOf(PartOf(from[i], tint[i]), alpha);
        // Otherwise it stays 0, so that adding light leaves the target's alpha as it was.
        if (blend == Blend::Normal) colour[3] = alpha;
        const auto shows = uint8_t(blend == Blend::Normal ? 255 - alpha : 255);
        added[at] = std::bit_cast<uint32_t>(colour);
        // Repeats the part in each byte: 127 becomes 0x7F7F7F7F.
        kept[at] = shows * 0x01010101u;
        coversAll &= shows == 0;
        isEmpty &= alpha == 0;
    }

    void LayOn(uint32_t* target, size_t width, Blend blend) const {
        if (isEmpty) return;
        // Nothing below shows through, so the pixels are copied without reading the target.
        if (coversAll) {
            std::copy_n(added.data(), width, target);
            return;
        }
        auto* below = reinterpret_cast<uint8_t*>(target);
        const auto* above = reinterpret_cast<const uint8_t*>(added.data());
        const auto* part = reinterpret_cast<const uint8_t*>(kept.data());
        // No limit is needed here: the added byte is at most alpha and the kept one at most 255 -
        // alpha. Plain adding can pass 255 and is cut there.
        if (blend == Blend::Normal)
            for (size_t i = 0; i < width * 4; ++i) below[i] = uint8_t(above[i] + PartOf(below[i], part[i]));
        else
            for (size_t i = 0; i < width * 4; ++i) below[i] = uint8_t(std::min(255, above[i] + below[i]));
    }
};

Row row;

Bytes ToBytes(SDL_Color colour) { return {colour.b, colour.g, colour.r, colour.a}; }

// Rows lie back to back without padding. The place must be inside the target, so callers clip
// first.
uint32_t* PixelsFrom(const DrawTarget& target, int x, int y) {
    return target.pixels + size_t(y) * size_t(target.width) + size_t(x);
}

// Which pixels have their middle between two places.
int FirstFrom(float place) { return int(std::ceil(place - 0.5f)); }

// The corners go round the quad, so its sides must be level and plumb in turn. The colours must
// agree because DrawUpright tints with that of one corner.
bool IsUpright(const SDL_Vertex* c) {
    const auto sameColour = [c](int i) { return ToBytes(c[i].color) == ToBytes(c[0].color); };
    return c[0].position.y == c[1].position.y && c[1].position.x == c[2].position.x &&
           c[2].position.y == c[3].position.y && c[3].position.x == c[0].position.x && sameColour(1) && sameColour(2) &&
           sameColour(3);
}

// Steps through the picture along x and y separately, from two opposite corners. A row of texels
// is mixed once and laid on each target row that shows it.
void DrawUpright(const DrawTarget& target, const Page& page, const SDL_Vertex* corners, Blend blend) {
    SDL_Vertex from = corners[0], to = corners[2];
    // Place and texture swap together, so a mirrored picture stays mirrored.
    if (from.position.x > to.position.x)
        std::swap(from.position.x, to.position.x), std::swap(from.tex_coord.x, to.tex_coord.x);
    if (from.position.y > to.position.y)
        std::swap(from.position.y, to.position.y), std::swap(from.tex_coord.y, to.tex_coord.y);
    // From 1.5 to 3.5 gives pixels 1 and 2: a middle on the left edge is in, one on the right edge
    // is out. Pictures side by side thus share no pixel.
    const int left = std::max(0, FirstFrom(from.position.x)), right = std::min(target.width, FirstFrom(to.position.x));
    const int top = std::max(0, FirstFrom(from.position.y)), bottom = std::min(target.height, FirstFrom(to.position.y));
    // Also keeps the divisions below from a width or height of 0.
    if (left >= right || top >= bottom) return;

    const float width = float(page.width), height = float(page.height);
    // Texels per pixel: 16 texels over 64 pixels give 0.25.
    const float perX = (to.tex_coord.x - from.tex_coord.x) * width / (to.position.x - from.position.x);
    const float perY = (to.tex_coord.y - from.tex_coord.y) * height / (to.position.y - from.position.y);
    // The texel under the middle of the first visible pixel. If the quad begins at -10 and is cut
    // at 0, that is 10.5 pixels in, or 2.625 texels at 0.25 each.
    const float firstX = from.tex_coord.x * width + (float(left) + 0.5f - from.position.x) * perX;
    // Places in the row are counted in whole numbers with 32 bits for the fraction, so a step is
    // one addition and the texel one shift.
    constexpr double Fine = 1ll << 32;
    const auto stepX = int64_t(double(perX) * Fine);
    const float firstY = from.tex_coord.y * height + (float(top) + 0.5f - from.position.y) * perY;
    const Bytes tint = ToBytes(from.color);
    const auto count = size_t(right - left);
    int made = -1;
    for (int y = top; y < bottom; ++y) {
        const int source = std::clamp(int(firstY + float(y - top) * perY), 0, page.height - 1);
        // Enlarged four times, four target rows in turn come from the same texels, and only the
        // first makes the row.
        if (source != made) {
            const uint32_t* texels = &page.pixels[size_t(source) * size_t(page.width)];
            row.Begin(count);
            int before = -1;
            auto fineX = int64_t(double(firstX) * Fine);
            for (size_t i = 0; i < count; ++i, fineX += stepX) {
                const auto x = int(fineX >> 32);
                // The same texel gives the same pixel, which the row's flags already count.
                if (x == before)
                    row.added[i] = row.added[i - 1], row.kept[i] = row.kept[i - 1];
                else
                    row.Set(i, texels[std::clamp(x, 0, page.width - 1)], tint, blend);
                before = x;
            }
            made = source;
        }
        // Laid anew for each target row, as what is below differs.
        row.LayOn(PixelsFrom(target, left, y), count, blend);
    }
}

// A value that grows evenly over a triangle.
struct Slope {
    float atOrigin, perX, perY;

    // Lays a plane through the values a, b and d at the three corners. With corners (0,0), (4,0),
    // (0,2) and values 0, 8, 6 the area term is 8, perX 2 and perY 3. The corners may go round
    // either way, as the sign cancels out, but the area must not be 0.
    Slope(const SDL_Vertex* c, float a, float b, float d) {
        const SDL_FPoint p = c[0].position, q = c[1].position, r = c[2].position;
        const float area = (q.x - p.x) * (r.y - p.y) - (r.x - p.x) * (q.y - p.y);
        perX = ((b - a) * (r.y - p.y) - (d - a) * (q.y - p.y)) / area;
        perY = ((d - a) * (q.x - p.x) - (b - a) * (r.x - p.x)) / area;
        atOrigin = a - perX * p.x - perY * p.y;
    }
    float At(float x, float y) const { return atOrigin + perX * x + perY * y; }
};

// Finds the span of each row from the edges, then reckons texel and tint at the middle of each
// pixel.
void DrawTriangle(const DrawTarget& target, const Page& page, const SDL_Vertex* c, Blend blend) {
    const SDL_FPoint p = c[0].position, q = c[1].position, r = c[2].position;
    // Slope divides by this same difference.
    if ((q.x - p.x) * (r.y - p.y) == (r.x - p.x) * (q.y - p.y)) return;  // no area
    const auto slope = [c](auto value) { return Slope(c, value(c[0]), value(c[1]), value(c[2])); };
    const Slope u = slope([&](auto& corner) { return corner.tex_coord.x * float(page.width); });
    const Slope v = slope([&](auto& corner) { return corner.tex_coord.y * float(page.height); });
    // In the order of Bytes, so that the index below fits.
    const Slope tint[4] = {slope([](auto& corner) { return float(corner.color.b); }),
                           slope([](auto& corner) { return float(corner.color.g); }),
                           slope([](auto& corner) { return float(corner.color.r); }),
                           slope([](auto& corner) { return float(corner.color.a); })};

    const int top = std::max(0, FirstFrom(std::min({p.y, q.y, r.y})));
    const int bottom = std::min(target.height, FirstFrom(std::max({p.y, q.y, r.y})));
    for (int y = top; y < bottom; ++y) {
        // Where the middle of this row enters and leaves. Each edge is reckoned from its upper end, so that two
        // triangles that share it neither overlap nor leave a gap.
        const float middle = float(y) + 0.5f;
        // Starts the wrong way round, so that a row that meets no edge stays empty.
        float from = float(target.width), to = 0;
        for (int i = 0; i < 3; ++i) {
            SDL_FPoint a = c[i].position, b = c[(i + 1) % 3].position;
            if (a.y > b.y) std::swap(a, b);
            // The upper end counts and the lower does not, so a corner right on the middle is not
            // taken twice where one edge ends and the next begins. A level edge is always skipped,
            // which keeps the division below from 0.
            if (middle < a.y || middle >= b.y) continue;
            // From (0,0) to (10,4) the middle 1.5 gives x = 3.75.
            const float x = a.x + (b.x - a.x) * (middle - a.y) / (b.y - a.y);
            from = std::min(from, x), to = std::max(to, x);
        }
        const int left = std::max(0, FirstFrom(from)), right = std::min(target.width, FirstFrom(to));
        if (left >= right) continue;
        row.Begin(size_t(right - left));
        for (int x = left; x < right; ++x) {
            const float at = float(x) + 0.5f;
            // Limited before the cast, as rounding at an edge can give a little less than 0 or
            // more than the last texel.
            const auto texelX = size_t(std::clamp(u.At(at, middle), 0.0f, float(page.width - 1)));
            const auto texelY = size_t(std::clamp(v.At(at, middle), 0.0f, float(page.height - 1)));
            Bytes mixed;
            // The added half rounds to the nearest, since the cast cuts off the fraction.
            for (size_t i = 0; i < 4; ++i) mixed[i] = uint8_t(std::clamp(tint[i].At(at, middle) + 0.5f, 0.0f, 255.0f));
            row.Set(size_t(x - left), page.pixels[texelY * size_t(page.width) + texelX], mixed, blend);
        }
        row.LayOn(PixelsFrom(target, left, y), size_t(right - left), blend);
    }
}

}  // namespace

// Replaces every pixel, alpha included; nothing is blended.
void Raster::Clear(const DrawTarget& target, Colour colour) {
    std::fill_n(target.pixels, size_t(target.width) * size_t(target.height),
                std::bit_cast<uint32_t>(Bytes{colour.b, colour.g, colour.r, colour.a}));
}

// The number of corners must be a multiple of four, as each step reads a whole quad.
void Raster::Draw(const DrawTarget& target, const Page& page, std::span<const SDL_Vertex> corners, Blend blend) {
    for (size_t i = 0; i < corners.size(); i += 4) {
        const SDL_Vertex* quad = &corners[i];
        if (IsUpright(quad)) {
            DrawUpright(target, page, quad, blend);
            continue;
        }
        DrawTriangle(target, page, quad, blend);
        // The other half, along the diagonal from corner 0 to corner 2 that both triangles share.
        const SDL_Vertex rest[3] = {quad[0], quad[2], quad[3]};
        DrawTriangle(target, page, rest, blend);
    }
}
