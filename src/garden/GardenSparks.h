#pragma once
// What shows crosses as they happen: sparks run from two ripe neighbours to the plot that they could better, an arrow
// points at it, and a number counts the seconds left. A plot that has won something bursts into sparks. All of it
// is painted by this one element, which lies over the plots.

#include <functional>

#include "engine/Element.h"
#include "engine/TextLayout.h"
#include "garden/Garden.h"

class GardenSparks : public Element {
public:
    // `topOf` says where in this element the middle of a plot's upper edge lies.
    void Show(const std::vector<GardenCross>& crosses, const std::function<Vec2(int place)>& topOf, int64_t now);
    void Burst(Vec2 top, Colour colour);

protected:
    void Draw(Painter& painter, const Rect& pixels) override;

private:
    struct Effect {
        Vec2 from[2], top;  // art pixels
        bool isYield = false;
        bool isSecond = false;  // of a plot that could win both: the first has arrow and count
        TextLayout value, count;
    };
    struct Sparks {
        Vec2 middle;
        Colour colour;
        double since = 0;
        float turn = 0;  // by a part of the way to the next spark: of two bursts at once both are seen
    };
    static void DrawStream(Painter& painter, Vec2 from, Vec2 to, Colour colour, float time);
    static void DrawEffect(Painter& painter, Vec2 corner, Effect& effect, float time);
    static bool DrawBurst(Painter& painter, Vec2 corner, const Sparks& burst);

    std::vector<Effect> _effects;  // only the first `_shown` of them
    size_t _shown = 0;
    std::vector<Sparks> _bursts;
};
