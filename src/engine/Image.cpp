/*
 * Keeps a sprite and draws it into the area it is given. Set swaps the sprite and marks the
 * element pending only when the size may differ. Draw stretches a sprite with borders over the
 * whole area as nine slices and places any other one in PictureArea. Without a sprite the natural
 * size is 0 and nothing is drawn.
 */
#include "engine/Image.h"

#include <algorithm>
#include <cmath>

#include "engine/Painter.h"

Image::Image(const Sprite* sprite, const ImageOptions& options)
    : tint(options.tint), _sprite(sprite), _fits(options.fits) {}

void Image::Set(std::string_view name) { Set(name.empty() ? nullptr : &Sprites::Get(name)); }

void Image::Set(const Sprite* sprite) {
    const bool isOtherSize = !sprite || !_sprite || sprite->Size() != _sprite->Size();
    _sprite = sprite;
    if (isOtherSize) MarkPending();
}

float Image::NaturalWidth() { return _sprite ? float(_sprite->width) * UnitsPerPixel : 0; }
float Image::NaturalHeight(float) { return _sprite ? float(_sprite->height) * UnitsPerPixel : 0; }

// Pictures are enlarged in whole steps only, or their pixels would differ in size.
Rect Image::PictureArea(const Rect& pixels) const {
    const Vec2 size = _sprite->Size();
    const float room = std::min(pixels.width / size.x, pixels.height / size.y);
    // A 16 by 16 sprite in 50 by 40 pixels has room 2.5 and is shown at 32 by 32; with room below
    // 1 it keeps its own size and sticks out.
    const Vec2 shown = size * (_fits ? std::max(1.0f, std::floor(room)) : 1);
    const Vec2 corner = pixels.Corner() + (pixels.Size() - shown) / 2;
    return {std::floor(corner.x), std::floor(corner.y), shown.x, shown.y};
}

void Image::Draw(Painter& painter, const Rect& pixels) {
    if (!_sprite) return;
    if (_sprite->border != Insets{}) {
        painter.DrawNineSlice(*_sprite, pixels, tint);
        return;
    }
    const Rect area = PictureArea(pixels);
    const float size = area.width / float(_sprite->width);
    const Vec2 pivot = _sprite->pivot * size;
    const float x = mirrored ? area.Right() - pivot.x : area.x + pivot.x;
    painter.Draw(*_sprite, Transform{mirrored ? -size : size, 0, x, 0, size, area.y + pivot.y}, tint);
}
