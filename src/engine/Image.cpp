#include "engine/Image.h"

#include <algorithm>
#include <cmath>

#include "engine/Painter.h"
#include "engine/Palette.h"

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
    const Vec2 shown = size * (_fits ? std::max(1.0f, std::floor(room)) : 1);
    const Vec2 corner = pixels.Corner() + (pixels.Size() - shown) / 2;
    return {std::floor(corner.x), std::floor(corner.y), shown.x, shown.y};
}

// A dark veil over the part of a circle that is still missing, clockwise from the top.
static void DrawMissing(Painter& painter, const Rect& area, float fill) {
    constexpr int Steps = 24;
    constexpr float Turn = 2 * 3.14159265f;
    const Vec2 centre = area.Centre();
    const float radius = std::min(area.width, area.height) / 2 - 1;
    auto rim = [&](float part) { return centre + Vec2{std::sin(part * Turn), -std::cos(part * Turn)} * radius; };
    for (int step = int(fill * Steps); step < Steps; ++step) {
        const float from = std::max(fill, float(step) / Steps);
        const Vec2 corners[3] = {centre, rim(from), rim(float(step + 1) / Steps)};
        painter.Triangles(corners, Palette::Ink.WithAlpha(0.6f));
    }
}

void Image::Draw(Painter& painter, const Rect& pixels) {
    if (!_sprite) return;
    if (_sprite->border != Insets{}) {
        painter.DrawNineSlice(*_sprite, pixels, tint);
        return;
    }
    const Rect area = PictureArea(pixels);
    const float part = Clamp01(fill);
    Rect shown = area;
    switch (filling) {
        case Filling::Whole:
        case Filling::Clockwise: break;
        case Filling::FromLeft: shown.width = std::round(area.width * part); break;
        case Filling::FromTop: shown.height = std::round(area.height * part); break;
        case Filling::FromRight:
            shown.width = std::round(area.width * part);
            shown.x = area.Right() - shown.width;
            break;
        case Filling::FromBottom:
            shown.height = std::round(area.height * part);
            shown.y = area.Bottom() - shown.height;
            break;
    }
    const bool clips = shown != area;
    if (clips) painter.PushClip(shown);
    const float size = area.width / float(_sprite->width);
    const Vec2 pivot = _sprite->pivot;
    if (size == 1)
        painter.Draw(*_sprite, area.Corner() + (mirrored ? Vec2{area.width - pivot.x, pivot.y} : pivot), tint,
                     mirrored);
    else
        painter.Draw(
            *_sprite,
            Transform{mirrored ? -size : size, 0, mirrored ? area.Right() - pivot.x * size : area.x + pivot.x * size, 0,
                      size, area.y + pivot.y * size},
            tint);
    if (clips) painter.PopClip();
    if (filling == Filling::Clockwise && part < 1) DrawMissing(painter, area, part);
}
