#include "ui/CircleZone.h"

#include <numbers>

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
    return radius > y ? int(std::lround(std::sqrt(radius * radius - y * y))) : 0;
}

void CircleZone::SetDiameter(float diameter) {
    constexpr float Largest = 1000;  // servers name the size, and each row of pixels is worked out
    diameter = std::clamp(diameter, 0.01f, Largest);
    if (diameter == _diameter) return;
    _diameter = diameter;

    constexpr float Line = 2, Glow = 10, FaintGlow = 12;  // pixels
    const float radius = std::max(1.0f, diameter / 2 * PixelsPerUnit);
    const float rim = std::clamp(BORDER_WORLD / (diameter / 2), BORDER_FRAC_MIN, BORDER_FRAC_MAX);
    std::array<float, Bands> radii{radius, std::min(radius * (1 - rim), radius - 1)};
    radii[2] = radii[1] - Line;
    radii[3] = radii[2] - Glow;
    radii[4] = radii[3] - FaintGlow;
    _rows.clear();
    for (int y = 0; float(y) + 0.5f < radius; ++y) {
        Rows row{y, y + 1, {}};
        for (int band = 0; band < Bands; ++band) row.half[band] = HalfWidth(radii[band], float(y) + 0.5f);
        if (!_rows.empty() && _rows.back().half == row.half)
            _rows.back().to = y + 1;
        else
            _rows.push_back(row);
    }
}

void CircleZone::OnLateFrame() {
    if (_follow) node.SetPosition(_follow->Position());
}

Rect CircleZone::Bounds() const { return Rect::Around(node.Position(), {_diameter, _diameter}); }

// Each covers a good part of the screen. However many there are, a frame has time for some.
static bool HasFrameRoom() {
    constexpr int MostInAFrame = 16;
    static uint64_t frame = 0;
    static int drawn = 0;
    if (frame != Clock::Frame()) drawn = 0;
    frame = Clock::Frame();
    return drawn++ < MostInAFrame;
}

void CircleZone::Draw(Painter& painter, const View& view) {
    if (!HasFrameRoom()) return;
    constexpr float BeatSeconds = 1.4f, LineAlpha = 0.9f, GlowAlpha = 0.48f, FaintAlpha = 0.34f;
    const float beat = pulses ? 0.5f + 0.5f * std::sin(float(std::fmod(Clock::Time(), BeatSeconds)) / BeatSeconds * 2 *
                                                       std::numbers::pi_v<float>)
                              : 1;
    const auto glowing = [&](float alpha) { return Lerp(FILL_ALPHA, alpha, 0.25f + 0.75f * beat); };
    const auto darker = [](uint8_t part) { return uint8_t(float(part) * BORDER_DARKEN); };
    const Colour dark{darker(_colour.r), darker(_colour.g), darker(_colour.b)};
    const Colour colours[Bands] = {dark.WithAlpha(BORDER_ALPHA * _opacity), _colour.WithAlpha(LineAlpha * _opacity),
                                   _colour.WithAlpha(glowing(GlowAlpha) * _opacity),
                                   _colour.WithAlpha(glowing(FaintAlpha) * _opacity),
                                   _colour.WithAlpha(FILL_ALPHA * _opacity)};

    Vec2 centre = view.ToPixels(node.Position());
    centre = {std::round(centre.x), std::round(centre.y)};
    const Rect& seen = painter.Clip();
    const auto stripe = [&](int left, int right, int top, int bottom, Colour colour) {
        const Rect area{centre.x + float(left) * view.zoom, centre.y + float(top) * view.zoom,
                        float(right - left) * view.zoom, float(bottom - top) * view.zoom};
        if (left < right && area.Overlaps(seen)) painter.Fill(area, colour);
    };
    const auto draw = [&](const Rows& rows, int top, int bottom) {
        constexpr int Disc = Bands - 1;
        for (int band = 0; band < Disc; ++band) {
            const int outer = rows.half[band], inner = rows.half[band + 1];
            stripe(-outer, -inner, top, bottom, colours[band]);
            stripe(inner, outer, top, bottom, colours[band]);
        }
        stripe(-rows.half[Disc], rows.half[Disc], top, bottom, colours[Disc]);
    };
    for (const Rows& rows : _rows) {
        draw(rows, rows.from, rows.to);
        draw(rows, -rows.to, -rows.from);
    }
}

void CircleZone::PlayFadeOut(float duration, float growMultiplier) {
    StopFollow();
    Run(FadeOut(std::max(duration, 0.05f), growMultiplier));
}

Task<> CircleZone::FadeOut(float duration, float growMultiplier) {
    const float from = _diameter;
    co_await Animate(*this, duration,
                     [this, from, growMultiplier](float way) {
                         _opacity = 1 - way;
                         SetDiameter(from * Lerp(1, growMultiplier, way));
                     },
                     {.ease = Ease::Linear});
    Destroy(node);
}
