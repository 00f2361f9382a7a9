#pragma once
// A thing that stands on the map or lies on the ground: one picture and its shadow.

#include "engine/Drawing.h"

class Scenery : public Drawable {
public:
    // Where in the order of the world it is drawn.
    enum class Stands : uint8_t {
        Upright,  // behind what is lower on the screen
        Low,      // grass and flowers: the same, but behind every figure
        Flat,     // paths and ponds: on the ground, under the marks of danger
        Gate,     // a path that leads through the frame of a safe zone
    };

    void SetSprite(const Sprite* sprite);
    const Sprite* GetSprite() const { return _sprite; }
    void SetShadow(int width);  // in pixels, one of those that are drawn; 0 is none
    // A thing that stood elsewhere before gets a new place in the order, too. `from` is the point that positions are
    // counted from, for another map that lies far off.
    void Place(Vec2 position, Stands stands = Stands::Upright, Vec2 from = {});

    void Draw(Painter& painter, const View& view) override;
    Rect Bounds() const override { return _bounds; }

private:
    void Measure();

    const Sprite* _sprite = nullptr;
    const Sprite* _shadow = nullptr;
    Rect _bounds;
};
