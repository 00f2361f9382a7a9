/*
 * Collects what is drawn between Begin and End as quads and hands them over in one go. The drawing
 * calls work out corners in target pixels, and Work cuts them at the current clip and appends them
 * to the batch at hand, or to a new one when the page or blend mode changes. End passes the
 * batches in order to SDL where there is a renderer, else to Raster if the target has pixels. As
 * clipping happens on the corners, a change of clip costs no new batch.
 */
#include "engine/Painter.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/Pages.h"
#include "engine/Raster.h"

namespace {

// Everything is handed over as quads, so that all batches share one list of indices. A triangle is a quad whose
// last corner is doubled.
struct Batch {
    int page;
    Blend blend;
    // A batch ends where the next one begins, so no count is stored; CornersOf relies on the
    // batches' order.
    int firstQuad;
};

using Corner = SDL_Vertex;

// An upright rectangle: in pixels of the target, or in texture coordinates.
struct Edges {
    float left, top, right, bottom;
};

SDL_Color ToSdl(Colour colour) { return {colour.r, colour.g, colour.b, colour.a}; }

// Halves go up on both sides of zero, unlike with std::round: -1.5 becomes -1. So shapes keep
// their size when they move across the origin by whole pixels.
float Whole(float value) { return std::floor(value + 0.5f); }

// Rounds the edges and not the size, so neighbours that share an edge meet without gap or overlap:
// at scale 1, areas ending and starting at 10.4 both use 10.
Edges OnTarget(const Rect& area, int scale) {
    const float by = float(scale);
    return {Whole(area.x * by), Whole(area.y * by), Whole(area.Right() * by), Whole(area.Bottom() * by)};
}

// Where a part of a sprite lies on its page.
Edges OnPage(const Sprite& sprite, const Rect& part) {
    const Page& page = Pages::At(sprite.page);
    const float x = float(sprite.x) + part.x, y = float(sprite.y) + part.y;
    return {x * page.perPixelX, y * page.perPixelY, (x + part.width) * page.perPixelX,
            (y + part.height) * page.perPixelY};
}
Edges OnPage(const Sprite& sprite) { return OnPage(sprite, {0, 0, float(sprite.width), float(sprite.height)}); }

// Aims at the centre of the texel, half a pixel in, so that sampling stays clear of its neighbours
// on the page.
SDL_FPoint MiddleOf(const Sprite& texel) {
    const Page& page = Pages::At(texel.page);
    return {(float(texel.x) + 0.5f) * page.perPixelX, (float(texel.y) + 0.5f) * page.perPixelY};
}

Corner Between(const Corner& a, const Corner& b, float t) {
    // Adding a half before the cast rounds to the nearest step, as the cast alone would cut off.
    auto mix = [t](uint8_t p, uint8_t q) { return uint8_t(Lerp(float(p), float(q), t) + 0.5f); };
    return {
        {Lerp(a.position.x, b.position.x, t), Lerp(a.position.y, b.position.y, t)},
        {mix(a.color.r, b.color.r), mix(a.color.g, b.color.g), mix(a.color.b, b.color.b), mix(a.color.a, b.color.a)},
        {Lerp(a.tex_coord.x, b.tex_coord.x, t), Lerp(a.tex_coord.y, b.tex_coord.y, t)}};
}

}  // namespace

// What has been gathered since Begin. Corners and indices keep their memory from one frame to the
// next; only the number of quads goes back to zero.
struct Painter::Work {
    std::vector<Corner> corners;  // only the first `quads` · 4 are in use
    // The same pattern for each quad, counted from 0. It serves every batch because each is handed
    // over with a pointer to its own first corner.
    std::vector<int> indices;
    std::vector<Batch> batches;
    int quads = 0;

    DrawTarget target;
    bool clears = false;
    Colour clear;

    Edges clip{};

    // The caller must fill all four corners of each added quad, since old values may still stand
    // there. The pointer holds only until the next call, as growing can move the corners.
    Corner* AddQuads(int page, Blend blend, int count) {
        if (batches.empty() || batches.back().page != page || batches.back().blend != blend)
            batches.push_back({page, blend, quads});
        const size_t needed = size_t(quads + count) * 4;
        if (needed > corners.size()) corners.resize(std::max(needed, corners.size() * 2));
        Corner* added = &corners[size_t(quads) * 4];
        quads += count;
        return added;
    }

    // An upright quad; what lies outside the clip is cut off.
    void AddUpright(int page, Blend blend, Edges at, Edges from, SDL_Color colour) {
        if (at.left < clip.left || at.top < clip.top || at.right > clip.right || at.bottom > clip.bottom) {
            // Merely touching the clip counts as outside. A quad without width is either wholly
            // outside or not cut at its sides, so the division by zero below has no effect on it.
            if (at.left >= clip.right || at.right <= clip.left || at.top >= clip.bottom || at.bottom <= clip.top)
                return;
            // Texture per pixel, so that a cut edge takes its texture along. A quad from 0 to 10
            // with texture 0 to 1, cut at 4, starts at texture 0.4. For a mirrored one the value
            // is negative and the same sum works.
            const float perX = (from.right - from.left) / (at.right - at.left);
            const float perY = (from.bottom - from.top) / (at.bottom - at.top);
            auto cut = [](float& edge, float& texture, float to, float perPixel) {
                texture += (to - edge) * perPixel;
                edge = to;
            };
            if (at.right > clip.right) cut(at.right, from.right, clip.right, perX);
            if (at.bottom > clip.bottom) cut(at.bottom, from.bottom, clip.bottom, perY);
            if (at.left < clip.left) cut(at.left, from.left, clip.left, perX);
            if (at.top < clip.top) cut(at.top, from.top, clip.top, perY);
        }
        Corner* corner = AddQuads(page, blend, 1);
        corner[0] = {{at.left, at.top}, colour, {from.left, from.top}};
        corner[1] = {{at.right, at.top}, colour, {from.right, from.top}};
        corner[2] = {{at.right, at.bottom}, colour, {from.right, from.bottom}};
        corner[3] = {{at.left, at.bottom}, colour, {from.left, from.bottom}};
    }

    // Any outline without dents, cut at the clip's four edges where it crosses them.
    void AddPolygon(int page, Blend blend, std::span<const Corner> outline) {
        // Each cut adds at most one corner to an outline without dents, so the four corners used
        // here become at most eight. The outline must be short enough to leave room for four more.
        std::array<Corner, 12> from{}, to{};
        size_t count = outline.size();
        std::copy(outline.begin(), outline.end(), from.begin());
        // Right and bottom are negated so that one formula gives the depth at all four edges. With
        // the right edge at 100, a corner at x 90 has -90 + 100 = 10, inside; one at 130 has -30.
        const float edges[4] = {clip.left, -clip.right, clip.top, -clip.bottom};
        for (int edge = 0; edge < 4; ++edge) {
            // How far inside this edge a corner lies.
            auto depth = [&](const Corner& c) {
                const float at = edge < 2 ? c.position.x : c.position.y;
                return (edge % 2 ? -at : at) - edges[edge];
            };
            size_t kept = 0;
            for (size_t i = 0; i < count; ++i) {
                const Corner &a = from[i], &b = from[(i + 1) % count];
                const float depthA = depth(a), depthB = depth(b);
                if (depthA >= 0) to[kept++] = a;
                if ((depthA >= 0) == (depthB >= 0)) continue;
                // The two depths have different sides, so their difference is not zero. With 10
                // and -30 the crossing lies a quarter of the way from a to b.
                to[kept] = Between(a, b, depthA / (depthA - depthB));
                float& across = edge < 2 ? to[kept].position.x : to[kept].position.y;
                across = edge % 2 ? -edges[edge] : edges[edge];  // exactly on it, whatever was rounded
                ++kept;
            }
            std::swap(from, to);
            count = kept;
            // Nothing with an area is left, and the division into quads below needs three corners.
            if (count < 3) return;
        }
        // Two triangles a quad, all from the first corner; the last one's last corner may be doubled.
        Corner* corner = AddQuads(page, blend, int(count - 1) / 2);
        // Five corners give two quads: 0, 1, 2, 3 and 0, 3, 4, 4. A triangle gives 0, 1, 2, 2,
        // whose second half has no area.
        for (size_t i = 1; i + 1 < count; i += 2)
            for (const size_t at : {size_t(0), i, i + 1, std::min(i + 2, count - 1)}) *corner++ = from[at];
    }

    std::span<const Corner> CornersOf(size_t batch) const {
        const int end = batch + 1 < batches.size() ? batches[batch + 1].firstQuad : quads;
        return {&corners[size_t(batches[batch].firstQuad) * 4], size_t(end - batches[batch].firstQuad) * 4};
    }

    // The target must be set before clearing, since SDL clears whichever is current. Batches then
    // go out in the order they were drawn, so later ones cover earlier ones.
    void HandOver(SDL_Renderer* renderer) {
        SDL_SetRenderTarget(renderer, target.texture);
        if (clears) {
            SDL_SetRenderDrawColor(renderer, clear.r, clear.g, clear.b, clear.a);
            SDL_RenderClear(renderer);
        }
        // Adds only what earlier frames have not needed yet. Enough for all quads together is
        // enough for the largest batch.
        for (int quad = int(indices.size()) / 6; quad < quads; ++quad)
            for (const int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(quad * 4 + corner);

        for (size_t i = 0; i < batches.size(); ++i) {
            SDL_Texture* texture = Pages::At(batches[i].page).texture;
            if (!texture) continue;  // gone since it was drawn
            const auto given = CornersOf(i);
            // SDL keeps the blend mode on the texture, and the same page may appear in batches of
            // both kinds, so it is set each time.
            SDL_SetTextureBlendMode(texture, batches[i].blend == Blend::Add ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND);
            SDL_RenderGeometry(renderer, texture, given.data(), int(given.size()), indices.data(),
                               int(given.size()) / 4 * 6);
        }
    }

    void DrawInMemory() const {
        if (clears) Raster::Clear(target, clear);
        // The same order and the same corners as in HandOver, with a page's pixels in place of its
        // texture.
        for (size_t i = 0; i < batches.size(); ++i) {
            const Page& page = Pages::At(batches[i].page);
            if (page.pixels) Raster::Draw(target, page, CornersOf(i), batches[i].blend);
        }
    }
};

Painter::Painter() : _work(std::make_unique<Work>()) {}
Painter::~Painter() = default;

// ---- the target

void Painter::Begin(const DrawTarget& target, int scale, const Colour* clear) {
    Sprites::Finish();
    _scale = scale;
    _size = Vec2{float(target.width), float(target.height)} / float(scale);
    _opacity = 1;
    _clips.clear();
    // The whole target lies at the bottom of the stack, so there is a clip to fall back on. _scale
    // and _size must be set by now, as the clip is worked out from them.
    PushClip({0, 0, _size.x, _size.y});
    _work->target = target;
    _work->quads = 0;
    _work->batches.clear();
    _work->clears = clear;
    // The colour is copied, so the pointer need not last until End.
    if (clear) _work->clear = *clear;
}

void Painter::End() {
    Work& work = *_work;
    if (SDL_Renderer* renderer = Pages::Renderer())
        work.HandOver(renderer);
    else if (work.target.pixels)
        work.DrawInMemory();
}

int Painter::Batches() const { return int(_work->batches.size()); }

// ---- clipping

void Painter::PushClip(const Rect& area) {
    // Cut with the clip in force, so an inner area can only narrow what is seen. The first one has
    // no clip of this frame to be cut with.
    _clips.push_back(_clips.empty() ? area : _clip.Intersection(area));
    UseLastClip();
}

// Must match a PushClip. The entry from Begin has to stay, because UseLastClip reads the last one.
void Painter::PopClip() {
    _clips.pop_back();
    UseLastClip();
}

void Painter::UseLastClip() {
    _clip = _clips.back();
    // The clip is kept twice: here in target pixels for cutting corners, and as _clip in the
    // caller's units for nesting and tiling.
    _work->clip = OnTarget(_clip, _scale);
}

int Painter::Drawn() const { return _work->quads; }

// Moves quads already gathered, from a count that Drawn gave in the same frame. They were cut at
// the clip when drawn and are not cut again at their new place.
void Painter::MoveSince(int drawn, const Transform& place) {
    const float scale = float(_scale);
    for (size_t i = size_t(drawn) * 4; i < size_t(_work->quads) * 4; ++i) {
        SDL_FPoint& corner = _work->corners[i].position;
        // Corners are stored in target pixels while the transform works in the caller's units, so
        // the scale is taken out and put back: at scale 2, a corner at 20 is moved as 10.
        const Vec2 at = place * (Vec2{corner.x, corner.y} / scale) * scale;
        corner = place.IsUpright() ? SDL_FPoint{Whole(at.x), Whole(at.y)} : SDL_FPoint{at.x, at.y};
    }
}

// ---- pictures

void Painter::Draw(const Sprite& sprite, Vec2 position, Colour tint, bool mirrored, Blend blend) {
    tint = tint.Faded(_opacity);
    if (tint.a == 0 || sprite.width == 0) return;
    const float scale = float(_scale);
    const float width = float(sprite.width) * scale, height = float(sprite.height) * scale;
    // Pivot and position are rounded separately, so the picture moves by whole pixels and keeps
    // its exact size.
    const float pivotX = Whole(sprite.pivot.x * scale), pivotY = Whole(sprite.pivot.y * scale);
    // Mirrored, the pivot is measured from the other side. A picture 10 wide with its pivot at 3,
    // drawn at 100, covers 97 to 107, or 93 to 103 mirrored; the pivot is at 100 both times.
    const float x = Whole(position.x * scale) - (mirrored ? width - pivotX : pivotX);
    const float y = Whole(position.y * scale) - pivotY;

    Edges from = OnPage(sprite);
    // The rectangle stays left to right, as AddUpright expects, and only the texture runs
    // backwards.
    if (mirrored) std::swap(from.left, from.right);
    _work->AddUpright(sprite.page, blend, {x, y, x + width, y + height}, from, ToSdl(tint));
}

void Painter::Draw(const Sprite& sprite, const Transform& place, Colour tint, Blend blend) {
    tint = tint.Faded(_opacity);
    if (tint.a == 0 || sprite.width == 0) return;
    const Vec2 first = -sprite.pivot, last = sprite.Size() - sprite.pivot;
    const float scale = float(_scale);
    Edges from = OnPage(sprite);

    if (place.IsUpright()) {
        Vec2 a = place * first * scale, b = place * last * scale;
        // A transform that flips the picture puts the corners in the wrong order. Exchanging the
        // texture's edges along with them keeps the flip visible.
        if (a.x > b.x) std::swap(a.x, b.x), std::swap(from.left, from.right);
        if (a.y > b.y) std::swap(a.y, b.y), std::swap(from.top, from.bottom);
        _work->AddUpright(sprite.page, blend, {Whole(a.x), Whole(a.y), Whole(b.x), Whole(b.y)}, from, ToSdl(tint));
        return;
    }
    auto corner = [&](float x, float y, float u, float v) {
        const Vec2 at = place * Vec2{x, y} * scale;
        return Corner{{at.x, at.y}, ToSdl(tint), {u, v}};
    };
    // Tilted corners stay unrounded, as rounding would bend the shape. They go round the outline
    // in order, which AddPolygon needs to find its edges.
    const Corner outline[4] = {
        corner(first.x, first.y, from.left, from.top), corner(last.x, first.y, from.right, from.top),
        corner(last.x, last.y, from.right, from.bottom), corner(first.x, last.y, from.left, from.bottom)};
    _work->AddPolygon(sprite.page, blend, outline);
}

// The part is in the sprite's own pixels and the area in the caller's units; where their sizes
// differ, the picture is stretched.
void Painter::DrawPart(const Sprite& sprite, const Rect& part, const Rect& area, Colour tint, Blend blend) {
    tint = tint.Faded(_opacity);
    if (tint.a == 0 || sprite.width == 0) return;
    _work->AddUpright(sprite.page, blend, OnTarget(area, _scale), OnPage(sprite, part), ToSdl(tint));
}

void Painter::DrawNineSlice(const Sprite& sprite, const Rect& area, Colour tint) {
    // An area smaller than the borders shows less of them: their inner part goes.
    auto cut = [](float size, float first, float last, float length, float(&on)[4], float(&from)[4]) {
        // Borders of 20 and 20 on a length of 30 give 0.75, so 15 is left for each. The middle
        // then has no length and is skipped below. The lower limit of 1 avoids dividing by zero
        // when there are no borders.
        const float room = std::min(1.0f, length / std::max(1.0f, first + last));
        const float before = std::floor(first * room + 0.5f), after = std::min(last, length - before);
        // `on` holds the four lines along the area and `from` those on the sprite. The borders are
        // equally long in both, so only the middle is stretched.
        on[0] = 0, on[1] = before, on[2] = length - after, on[3] = length;
        from[0] = 0, from[1] = before, from[2] = size - after, from[3] = size;
    };
    // Whole units, so that the lines between the nine parts fall on whole units as well when the
    // borders are whole.
    const Rect whole{Whole(area.x), Whole(area.y), Whole(area.Right()) - Whole(area.x),
                     Whole(area.Bottom()) - Whole(area.y)};
    float x[4], y[4], partX[4], partY[4];
    cut(float(sprite.width), sprite.border.left, sprite.border.right, whole.width, x, partX);
    cut(float(sprite.height), sprite.border.top, sprite.border.bottom, whole.height, y, partY);
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const Rect part{partX[column], partY[row], partX[column + 1] - partX[column], partY[row + 1] - partY[row]};
            const Rect place{whole.x + x[column], whole.y + y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            if (place.width > 0 && place.height > 0) DrawPart(sprite, part, place, tint);
        }
}

void Painter::DrawTiled(const Sprite& sprite, const Rect& area, Vec2 offset, Colour tint) {
    const Vec2 size = sprite.Size();
    // The first tile begins at or before the corner; tiles outside the clip are never looked at.
    auto first = [](float start, float shift, float step, float seen) {
        // fmod keeps the sign of its first number, hence the second round: a shift of -5 with step
        // 32 becomes 27, and the first tile starts 5 before the area.
        const float at = start - step + std::fmod(std::fmod(shift, step) + step, step);
        // Skips the whole steps before the clip: from -5 with the clip at 100, three steps lead to
        // 91, the tile that covers 100.
        return at + std::floor(std::max(0.0f, seen - at) / step) * step;
    };
    // Must come before the loops, which take their beginning and end from _clip.
    PushClip(area);
    // Draw takes the pivot off again, so adding it puts each tile's corner exactly at x and y.
    for (float y = first(area.y, offset.y, size.y, _clip.y); y < _clip.Bottom(); y += size.y)
        for (float x = first(area.x, offset.x, size.x, _clip.x); x < _clip.Right(); x += size.x)
            Draw(sprite, Vec2{x, y} + sprite.pivot, tint);
    PopClip();
}

// ---- plain shapes

void Painter::Fill(const Rect& area, Colour colour, Blend blend) {
    colour = colour.Faded(_opacity);
    if (colour.a == 0) return;
    const Sprite& texel = Sprites::WhiteTexel();
    const SDL_FPoint white = MiddleOf(texel);
    // All four corners share one texture coordinate, so each pixel reads the white texel and shows
    // the colour alone.
    _work->AddUpright(texel.page, blend, OnTarget(area, _scale), {white.x, white.y, white.x, white.y}, ToSdl(colour));
}

void Painter::Triangles(std::span<const Vec2> corners, Colour colour, Blend blend) {
    const SDL_Color tint = ToSdl(colour.Faded(_opacity));
    const Sprite& texel = Sprites::WhiteTexel();
    const SDL_FPoint white = MiddleOf(texel);
    // Corners are taken in threes and a rest of one or two is left out: seven make two triangles.
    for (size_t i = 0; i + 2 < corners.size(); i += 3) {
        Corner outline[3];
        for (size_t j = 0; j < 3; ++j) {
            const Vec2 at = corners[i + j] * float(_scale);
            outline[j] = {{at.x, at.y}, tint, white};
        }
        _work->AddPolygon(texel.page, blend, outline);
    }
}

void Painter::Line(std::span<const Vec2> points, bool closed, float width, Colour colour) {
    if (points.size() < 2) return;
    // Each point's two sides lie where the borders of its two stretches meet, no further out than a sharp
    // corner may reach.
    constexpr float Sharpest = 2.5f;
    const size_t count = points.size();
    auto normal = [&](size_t from) {
        const Vec2 way = (points[(from + 1) % count] - points[from]).Normalized();
        // The direction turned by a quarter, so it points to the side of the stretch with length
        // 1.
        return Vec2{-way.y, way.x};
    };
    auto side = [&](size_t i) {
        const bool first = !closed && i == 0, last = !closed && i == count - 1;
        // The ends of an open line have only one stretch and use its normal twice, which cuts them
        // off square. In a closed line the remainder wraps round to the neighbour at the other
        // end.
        const Vec2 before = normal(first ? 0 : (i + count - 1) % count), after = normal(last ? count - 2 : i);
        const Vec2 middle = (before + after).Normalized();
        const float narrowing = std::max(Dot(middle, after), 1 / Sharpest);
        return middle * (width / 2 / narrowing);
    };
    Vec2 previous = side(0);
    // A closed line of four points has four stretches, the last leading back to the first; an open
    // one has three.
    for (size_t i = 0; i + (closed ? 0 : 1) < count; ++i) {
        const size_t next = (i + 1) % count;
        const Vec2 sideThere = side(next), a = points[i], b = points[next];
        const Vec2 corners[6] = {a + previous, b + sideThere, b - sideThere, a + previous, b - sideThere, a - previous};
        Triangles(corners, colour);
        // The next stretch starts from the same two side points, so the joint has neither gap nor
        // overlap.
        previous = sideThere;
    }
}
