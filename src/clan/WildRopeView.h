#pragma once
// The rope from a player's hand to the wild pet that he holds. It hides while one of the two isn't here.
//
// It is painted pixel by pixel along its curve, so that it has the world's own grain however it hangs.

#include <array>
#include <string>

#include "engine/Drawing.h"

class WildRopeView : public Drawable {
public:
    static constexpr int ROPE_SORTING_ORDER = 40;  // above the ground, behind whatever stands on it
    static constexpr int CURVE_SAMPLES = 24;
    using Curve = std::array<Vec2, CURVE_SAMPLES>;

    WildRopeView(std::string petId, std::string holder) : _petId(std::move(petId)), _holder(std::move(holder)) {
        order = ROPE_SORTING_ORDER;
    }

    void OnLateFrame() override;
    void Draw(Painter& painter, const View& view) override;
    Rect Bounds() const override;

    // ---- used nowhere else

    static Curve BuildCurve(Vec2 from, Vec2 to);  // a short one hangs less

private:
    const std::string _petId, _holder;
    Vec2 _hand, _pet;
};
