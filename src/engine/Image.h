#pragma once
// A picture on a canvas: a sprite, or what a camera or the program painted.

#include "engine/Options.h"

class Image : public Element {
public:
    explicit Image(const Sprite* sprite = nullptr, const ImageOptions& options = {});

    // By name, or a sprite that somebody else keeps: `Set(camera.Target())`. None: nothing is drawn.
    void Set(std::string_view name);
    void Set(const Sprite* sprite);
    const Sprite* Get() const { return _sprite; }

    Colour tint;
    bool mirrored = false;

protected:
    float NaturalWidth() override;
    float NaturalHeight(float width) override;
    void Draw(Painter& painter, const Rect& pixels) override;

private:
    Rect PictureArea(const Rect& pixels) const;

    const Sprite* _sprite;
    bool _fits;
};
