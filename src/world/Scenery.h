#pragma once
// A thing that stands on the map or lies on the ground: its picture, its shadow, and what moves or glows on it. All
// movement is a choice between whole pictures, made only for what is being drawn.

#include <memory>
#include <vector>

#include "engine/Drawing.h"

class Scenery : public Drawable {
public:
    // Where in the order of the world it is drawn.
    enum class Stands : uint8_t {
        Upright,  // behind what is lower on the screen
        Low,      // grass and flowers: the same, but behind every figure
        Flat,     // paths and ponds: on the ground, under the marks of danger
        Ground,   // a patch of other ground: under all of those
        Gate,     // a path that leads through the frame of a safe zone
    };

    void SetSprite(const Sprite* sprite);
    const Sprite* GetSprite() const { return _sprite; }
    void SetShadow(int width);  // in pixels, one of those that are drawn; 0 is none

    void SetSways(bool sways) { _sways = sways; }  // in the wind

    struct MovingPart {
        std::vector<const Sprite*> pictures;
        float perSecond = 1;
        Vec2 offset;  // of its pivot from the thing's, in pixels towards the right and up
    };
    // What few things have.
    struct Extras {
        std::vector<const Sprite*> light;  // rings of it on the ground
        std::vector<MovingPart> parts;
    };
    void SetExtras(Extras extras);
    // A thing that stood elsewhere before gets a new place in the order, too. `from` is the point that positions are
    // counted from, for another map that lies far off.
    void Place(Vec2 position, Stands stands = Stands::Upright, Vec2 from = {});

    // Where the local player's feet are: what is tall and stands in front of it turns transparent.
    static constexpr Vec2 Nobody{1e9f, 1e9f};
    static void KeepInSight(Vec2 feet) { _keptInSight = feet; }

    void Draw(Painter& painter, const View& view) override;
    Rect Bounds() const override { return _bounds; }

protected:
    Vec2 _shake;  // of the picture, in pixels

private:
    void Measure();
    bool HidesPlayer() const;
    bool IsInGust() const;
    void DrawBent(Painter& painter, const View& view, Colour tint) const;
    void DrawLight(Painter& painter, const View& view) const;
    void DrawMovingParts(Painter& painter, const View& view, Colour tint) const;

    static inline Vec2 _keptInSight = Nobody;

    const Sprite* _sprite = nullptr;
    const Sprite* _shadow = nullptr;
    Rect _bounds, _picture;
    float _opacity = 1;
    bool _sways = false;
    std::unique_ptr<Extras> _extras;
};
