/*
 * Draws a sagging rope between a player and a pet, both of which are looked up by their ids every
 * late frame. OnLateFrame stores the two ends, or forces the rope off if either is lacking; Bounds
 * and Draw then work from the stored ends alone.
 */
#include "clan/WildRopeView.h"

#include <cmath>

#include "actors/GamePlayerManager.h"
#include "actors/PlayerBase.h"
#include "engine/Palette.h"
#include "monsters/ClanPetController.h"
#include "monsters/ClanPetManager.h"

constexpr float Sag = 0.55f;  // of a long one, in the middle

WildRopeView::Curve WildRopeView::BuildCurve(Vec2 from, Vec2 to) {
    // The dip grows with the length until it reaches Sag: at distance 2 it is 0.55 * 2 * 0.25 =
    // 0.275, from 4 on it is 0.55.
    const float dip = std::min(Sag, Sag * Distance(from, to) * 0.25f);
    Curve curve;
    for (int k = 0; k < CURVE_SAMPLES; ++k) {
        const float t = float(k) / (CURVE_SAMPLES - 1);
        // t * (1 - t) is 0 at both ends and 0.25 in the middle, so the factor 4 makes the greatest
        // drop equal to dip.
        curve[size_t(k)] = Lerp(from, to, t) - Vec2{0, 4 * dip * t * (1 - t)};
    }
    return curve;
}

void WildRopeView::OnLateFrame() {
    constexpr Vec2 HAND_HEIGHT{0, 0.75f};
    const PlayerBase* holder = GamePlayerManager::GetPlayer(_holder);
    const ClanPetController* pet = ClanPetManager::GetPet(_petId);
    forcedOff = !holder || !pet;
    if (forcedOff) return;
    _hand = holder->node.Position() + HAND_HEIGHT;
    _pet = pet->node.Position() + HAND_HEIGHT / 2;
}

static Rect AreaOf(Vec2 one, Vec2 other, float room) {
    const Vec2 corner{std::min(one.x, other.x) - room, std::min(one.y, other.y) - room};
    return {corner.x, corner.y, std::abs(one.x - other.x) + 2 * room, std::abs(one.y - other.y) + 2 * room};
}

// The curve hangs at most Sag below the straight line, so this margin takes in the whole of it.
Rect WildRopeView::Bounds() const { return AreaOf(_hand, _pet, Sag + 0.1f); }

// Two strands, twisted, with an outline of one pixel.
void WildRopeView::Draw(Painter& painter, const View& view) {
    constexpr int Thickness = 2, Twist = 3;  // in pixels
    const Curve curve = BuildCurve(_hand, _pet);
    const auto paint = [&](int rim, auto colourAt) {
        int along = 0;
        for (size_t k = 1; k < curve.size(); ++k) {
            const Vec2 from = curve[k - 1] * PixelsPerUnit, way = curve[k] * PixelsPerUnit - from;
            // One step for each pixel of the longer axis leaves no gaps: a way of (5, -3) takes 5.
            // The minimum of 1 keeps the division below from zero.
            const int steps = std::max(1, int(std::max(std::abs(way.x), std::abs(way.y))));
            const bool isSeen = AreaOf(curve[k - 1], curve[k], 0.1f).Overlaps(view.area);
            for (int step = 0; isSeen && step < steps; ++step) {
                const Vec2 at = from + way * (float(step) / float(steps));
                const Vec2 pixel = view.ToPixels(Vec2{std::round(at.x), std::round(at.y)} / PixelsPerUnit);
                const float size = float(Thickness + 2 * rim) * view.zoom, back = float(rim) * view.zoom;
                painter.Fill({pixel.x - back, pixel.y - back, size, size}, colourAt(along + step));
            }
            // Segments out of view count too, or the twist would shift along the rope as the view
            // moves.
            along += steps;
        }
    };
    // The rim is painted along the whole rope first; done segment by segment, it would cover
    // strands already painted.
    paint(1, [](int) { return Palette::DarkWood; });
    // Steps 0 to 2 are LightEarth, 3 to 5 LightWood, then it starts over.
    paint(0, [](int along) { return along / Twist % 2 == 0 ? Palette::LightEarth : Palette::LightWood; });
}
