/*
 * Paints discs on the ground as stacks of horizontal pixel stripes. SetDiameter works out the
 * upper half of the rows and keeps them in _rows; Draw mirrors them and scales them by the zoom,
 * so painting takes no roots. OnLateFrame moves the node to the one it follows. PlayFadeOut ends
 * that, lets the disc change size and pale, then destroys the node. A count shared by all zones
 * limits how many are painted in a frame.
 */
#include "ui/CircleZone.h"

#include "engine/Clock.h"
#include "engine/Tween.h"

CircleZone& CircleZone::Create(Node& parent, std::string name, Vec2 position, float diameter, Colour colour,
                               Node* follow, int layer) {
    Node& node = parent.AddChild(name.empty() ? "CircleZone" : std::move(name));
    node.SetPosition(position);
    CircleZone& zone = node.Add<CircleZone>();
    zone.order = SORTING_ORDER;
    zone.depth = -0.001f * float(layer);
    zone._follow = follow;
    zone.SetColor(colour);
    zone.SetDiameter(diameter);
    return zone;
}

static int HalfWidth(float radius, float y) {
    // Half the width of a circle at height y: for radius 5 and y 4.5 the root of 4.75 rounds to 2.
    // From the radius upwards the width is 0, which also keeps negative numbers out of the root.
    return radius > y ? int(std::lround(std::sqrt(radius * radius - y * y))) : 0;
}

void CircleZone::SetDiameter(float diameter) {
    constexpr float Largest = 1000;  // servers name the size, and each row of pixels is worked out
    diameter = std::clamp(diameter, 0.01f, Largest);
    // A new zone starts with a diameter of 0, below the smallest allowed, so its first call gets
    // past this and builds the rows.
    if (diameter == _diameter) return;
    _diameter = diameter;

    const float radius = std::max(1.0f, diameter / 2 * PixelsPerUnit);
    // The rim's share of the radius: a diameter of 4 gives 0.1 / 2 = 0.05, while 0.2 gives 1 and
    // is cut to 0.3.
    const float rim = std::clamp(BORDER_WORLD / (diameter / 2), BORDER_FRAC_MIN, BORDER_FRAC_MAX);
    // However small that share, the rim takes at least one pixel of the radius.
    const float innerRadius = std::min(radius * (1 - rim), radius - 1);
    _rows.clear();
    // Rows are measured at their middle, hence the half. The radius is at least 1, so there is at
    // least one row.
    for (int y = 0; float(y) + 0.5f < radius; ++y) {
        const int outer = HalfWidth(radius, float(y) + 0.5f), inner = HalfWidth(innerRadius, float(y) + 0.5f);
        // Neighbours of equal widths share one entry, which saves stripes: with radii 5 and 4,
        // rows 0 and 1 both measure 5 and 4.
        if (!_rows.empty() && _rows.back().outer == outer && _rows.back().inner == inner)
            _rows.back().to = y + 1;
        else
            _rows.push_back({y, y + 1, outer, inner});
    }
}

void CircleZone::OnLateFrame() {
    if (_follow) node.SetPosition(_follow->Position());
}

Rect CircleZone::Bounds() const { return Rect::Around(node.Position(), {_diameter, _diameter}); }

// Each covers a good part of the screen. However many there are, a frame has time for some.
static bool HasFrameRoom() {
    constexpr int MostInAFrame = 40;
    static uint64_t frame = 0;
    static int drawn = 0;
    if (frame != Clock::Frame()) drawn = 0;
    frame = Clock::Frame();
    // The count before the increment is compared, so the first 40 calls of a frame pass and the
    // 41st does not.
    return drawn++ < MostInAFrame;
}

void CircleZone::Draw(Painter& painter, const View& view) {
    if (!HasFrameRoom()) return;
    const Colour fill = _colour.WithAlpha(FILL_ALPHA * _opacity);
    const auto darker = [](uint8_t part) { return uint8_t(float(part) * BORDER_DARKEN); };
    const Colour rim =
        Colour{darker(_colour.r), darker(_colour.g), darker(_colour.b)}.WithAlpha(BORDER_ALPHA * _opacity);

    Vec2 centre = view.ToPixels(node.Position());
    centre = {std::round(centre.x), std::round(centre.y)};
    const Rect& seen = painter.Clip();
    const auto stripe = [&](int left, int right, int top, int bottom, Colour colour) {
        const Rect area{centre.x + float(left) * view.zoom, centre.y + float(top) * view.zoom,
                        float(right - left) * view.zoom, float(bottom - top) * view.zoom};
        // An inner half width of 0 makes the fill stripe empty, and it is skipped.
        if (left < right && area.Overlaps(seen)) painter.Fill(area, colour);
    };
    const auto band = [&](const Rows& rows, int top, int bottom) {
        stripe(-rows.outer, -rows.inner, top, bottom, rim);
        stripe(-rows.inner, rows.inner, top, bottom, fill);
        stripe(rows.inner, rows.outer, top, bottom, rim);
    };
    for (const Rows& rows : _rows) {
        band(rows, rows.from, rows.to);
        // The mirrored half: an entry from 0 to 2 is painted again from -2 to 0.
        band(rows, -rows.to, -rows.from);
    }
}

void CircleZone::PlayFadeOut(float duration, float growMultiplier) {
    // Otherwise OnLateFrame would go on moving the disc while it fades.
    StopFollow();
    Run(FadeOut(std::max(duration, 0.05f), growMultiplier));
}

Task<> CircleZone::FadeOut(float duration, float growMultiplier) {
    const float from = _diameter;
    co_await Animate(*this, duration,
                     [this, from, growMultiplier](float way) {
                         _opacity = 1 - way;
                         // Scales the diameter at the start, as scaling the current one would
                         // compound. From 4 with a multiplier of 1.5, halfway gives 5 at half
                         // opacity.
                         SetDiameter(from * Lerp(1, growMultiplier, way));
                     },
                     {.ease = Ease::Linear});
    Destroy(node);
}
