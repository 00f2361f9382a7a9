#pragma once
// Where the beds lie: a meadow with a fence, flowers along both edges, and who lives there. Nothing of it can be
// touched.

#include "engine/Element.h"

// Behind the plots.
class GardenMeadow : public Element {
public:
    // Canvas units from the safe area's upper and lower edge; plots lie between them.
    static constexpr float Top = 320, Bottom = 332;

    void OnCreate() override;

protected:
    void Draw(Painter& painter, const Rect& pixels) override;

private:
    void DrawGround(Painter& painter, const Rect& pixels) const;
    void DrawBorders(Painter& painter, const Rect& room) const;

    std::vector<const Sprite*> _ground, _flowers;
};

// In front of them: butterflies and their like, and motes of light.
class GardenCritters : public Element {
public:
    void OnCreate() override;

protected:
    void Draw(Painter& painter, const Rect& pixels) override;

private:
    struct Flyer {
        std::vector<const Sprite*> wings;
        Vec2 centre;        // its x from the middle in pixels, its y as a share of the height
        Vec2 reach;         // to both sides
        Vec2 speed;         // of the two swings
        float phase, flap;  // and how many pictures of its wings a second
        bool buzzes = false;
    };
    std::vector<Flyer> _flyers;
};
