#pragma once
// A coloured disc with a darker rim that lies on the ground: danger round a boss, the reach of a tower.
//
// It is painted pixel by pixel at its true size, so that every circle, also one that grows, has the world's own grain.

#include <string>

#include "engine/Drawing.h"

class CircleZone : public Drawable {
public:
    static constexpr int SORTING_ORDER = -6;  // above the ground, below the frames of zones
    static constexpr float BORDER_WORLD = 0.1f, BORDER_FRAC_MIN = 0.004f, BORDER_FRAC_MAX = 0.3f;
    static constexpr float FILL_ALPHA = 0.2f, BORDER_ALPHA = 0.95f, BORDER_DARKEN = 0.45f;

    static constexpr Colour Danger{230, 26, 26}, Warning{255, 128, 5}, Caution{255, 209, 13}, Safe{38, 140, 255};

    // A higher layer lies over a lower one.
    static CircleZone& Create(Node& parent, std::string name, Vec2 position, float diameter, Colour colour,
                              Node* follow = nullptr, int layer = 0);

    void SetDiameter(float diameter);
    void SetVisible(bool visible) { forcedOff = !visible; }
    void Follow(Node& node) { _follow = node; }
    void StopFollow() { _follow = nullptr; }
    void PlayFadeOut(float duration, float growMultiplier);  // and is gone

    void OnLateFrame() override;
    void Draw(Painter& painter, const View& view) override;
    Rect Bounds() const override;

    // ---- used nowhere else

    void SetColor(Colour colour) { _colour = colour; }

private:
    // Rows of pixels that are equally wide, from the middle upwards: half their width, with and without the rim.
    struct Rows {
        int from, to;
        int outer, inner;
    };

    Task<> FadeOut(float duration, float growMultiplier);

    Ref<Node> _follow;
    Colour _colour;
    float _diameter = 0, _opacity = 1;
    std::vector<Rows> _rows;
};
