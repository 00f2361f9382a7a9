/*
 * Paints the running crosses and the short bursts over the plots. Show replaces the whole list of
 * crosses and prepares their texts, Burst adds one explosion, and Draw paints both from what is
 * stored. Crosses stay until the next Show, whereas bursts end by their age, which Draw checks.
 * Positions are kept in art pixels relative to this element, and its corner is added only when
 * painting.
 */
#include "garden/GardenSparks.h"

#include <cmath>
#include <numbers>

#include "engine/Painter.h"
#include "engine/Palette.h"
#include "garden/GardenColours.h"
#include "garden/GardenMotion.h"

// Heights above a plot's upper edge, in art pixels.
constexpr float ArrowAt = 8, BonusAt = 22;

// ---- what there is to show

void GardenSparks::Show(const std::vector<GardenCross>& crosses, const std::function<Vec2(int place)>& topOf,
                        int64_t now) {
    // The list only grows, so text layouts are used again. After five crosses and then two, the
    // last three effects are stale, and `_shown` keeps them from being painted.
    if (_effects.size() < crosses.size()) _effects.resize(crosses.size());
    _shown = crosses.size();
    for (size_t i = 0; i < _shown; ++i) {
        const GardenCross& cross = crosses[i];
        Effect& effect = _effects[i];
        effect.from[0] = topOf(cross.a) / UnitsPerPixel, effect.from[1] = topOf(cross.b) / UnitsPerPixel;
        effect.top = topOf(cross.plot) / UnitsPerPixel;
        effect.isYield = cross.bonus.yld >= 0;
        // Only the cross just before is compared, so crosses of the same plot must follow each
        // other in the list; otherwise arrow and count are painted twice.
        effect.isSecond = i > 0 && crosses[i - 1].plot == cross.plot;
        effect.value.Set(Garden::Worth(cross.bonus),
                         {.size = TextSize::Heading, .bold = true, .markup = true, .wraps = false});
        // Rounded up: 2300 ms left give 3299 / 1000 = 3. A cross whose end has passed still shows
        // 1, never 0 or less.
        const int64_t seconds = std::max<int64_t>(1, (cross.endsAt - now + 999) / 1000);
        effect.count.Set(std::to_string(seconds), {.size = TextSize::Heading, .bold = true, .wraps = false});
        for (TextLayout* text : {&effect.value, &effect.count}) text->Break({});
    }
}

void GardenSparks::Burst(Vec2 top, Colour colour) {
    constexpr float IntoThePlot = 12;
    // Every other burst is turned by half the gap between two sparks, which is 10 of 20 degrees.
    const float turn = _bursts.size() % 2 == 0 ? 0 : 0.5f;
    _bursts.push_back({top / UnitsPerPixel + Vec2{0, IntoThePlot}, colour, Clock::RealTime(), turn});
}

// ---- how it looks

void GardenSparks::Draw(Painter& painter, const Rect& pixels) {
    const float time = GardenMotion::Now();
    for (size_t i = 0; i < _shown; ++i) DrawEffect(painter, pixels.Corner(), _effects[i], time);
    // The predicate also paints. That works because erase_if asks it exactly once for each burst;
    // one that is over paints nothing and is removed.
    std::erase_if(_bursts, [&](const Sparks& burst) { return !DrawBurst(painter, pixels.Corner(), burst); });
}

static void DrawSpark(Painter& painter, Vec2 at, float size, Colour colour) {
    at = {std::round(at.x), std::round(at.y)};
    // The size picks one of three shapes: a star above 3, a square of two by two above 2, else a
    // single pixel. A stream's sparks become stars after 0.4 of their way, where 2 + 2.5 * 0.4 =
    // 3.
    if (size > 3) {  // a little star
        painter.Fill({at.x - 1, at.y, 3, 1}, colour);
        painter.Fill({at.x, at.y - 1, 1, 3}, colour);
    } else {
        painter.Fill({at.x, at.y, size > 2 ? 2.0f : 1.0f, size > 2 ? 2.0f : 1.0f}, colour);
    }
}

// They run in an arch, one after the other, appear and fade.
void GardenSparks::DrawStream(Painter& painter, Vec2 from, Vec2 to, Colour colour, float time) {
    constexpr int Dots = 14;
    // The bend of a quadratic curve, which rises only half as high as this point. Over a level
    // distance of 40 the point lies 27 + 10 = 37 above the middle, and the arch peaks at 18.5.
    const Vec2 over = (from + to) / 2 - Vec2{0, 27 + Distance(from, to) / 4};
    for (int dot = 0; dot < Dots; ++dot) {
        // The dots are spaced evenly over the way and start again at its end; one trip takes 1 /
        // 0.9, about 1.1 seconds.
        const float way = std::fmod(0.9f * time + float(dot) / Dots, 1.0f);
        const Vec2 at = Lerp(Lerp(from, over, way), Lerp(over, to, way), way);
        DrawSpark(painter, at, 2 + 2.5f * way,
                  colour.WithAlpha(0.1f + 0.9f * std::sin(way * std::numbers::pi_v<float>)));
    }
}

static void DrawCentred(Painter& painter, TextLayout& text, Vec2 middle) {
    const Vec2 size = Vec2{text.NaturalWidth(), text.Height()} / UnitsPerPixel;
    text.Draw(painter, {std::round(middle.x - size.x / 2), std::round(middle.y - size.y / 2)},
              {.outline = Palette::Ink});
}

void GardenSparks::DrawEffect(Painter& painter, Vec2 corner, Effect& effect, float time) {
    const Colour colour = effect.isYield ? GardenColours::YieldSpark : GardenColours::TierSpark;
    const Vec2 top = corner + effect.top;
    constexpr Vec2 IntoThePlot{0, 9}, Beside{24, 0};
    for (const Vec2 from : effect.from)
        DrawStream(painter, corner + from + IntoThePlot, top - Vec2{0, ArrowAt}, colour, time);
    if (!effect.isSecond) {
        const float hop = std::round(2 * std::abs(std::sin(5 * time)));
        painter.Draw(Sprites::Get(effect.isYield ? "garden/arrow_yield" : "garden/arrow_tier"),
                     top - Vec2{8, ArrowAt + hop});
        DrawCentred(painter, effect.count, top + Vec2{7, -ArrowAt});
    }
    const Vec2 bonus = top - Vec2{0, BonusAt + std::round(std::sin(4 * time))};
    // The second bonus of a plot moves 24 pixels to the right, as both would otherwise lie on each
    // other.
    DrawCentred(painter, effect.value, effect.isSecond ? bonus + Beside : bonus);
}

// Sparks fly apart, slower and slower. False when they are gone.
bool GardenSparks::DrawBurst(Painter& painter, Vec2 corner, const Sparks& burst) {
    constexpr float Seconds = 0.8f;
    constexpr int Parts = 18;
    // Subtracted as doubles and only then narrowed, so that a large clock value costs no
    // precision.
    const float age = float(Clock::RealTime() - burst.since);
    if (age >= Seconds) return false;
    // The speed falls evenly to zero at the end. After 0.8 seconds this is 0.8 - 0.64 / 1.6 = 0.4,
    // so the slowest spark gets 40 * 0.4 = 16 pixels far.
    const float way = age - age * age / (2 * Seconds);
    for (int part = 0; part < Parts; ++part) {
        const float angle = 2 * std::numbers::pi_v<float> * (float(part) + burst.turn) / Parts;
        const float speed = 40 + 30 * std::fmod(float(part) * 0.618f, 1.0f);  // no two equally fast
        const Vec2 at = burst.middle + Vec2{std::cos(angle), std::sin(angle)} * speed * way;
        DrawSpark(painter, corner + at, 4, burst.colour.WithAlpha(1 - age / Seconds));
    }
    return true;
}
