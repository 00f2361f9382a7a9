#include "world/Scenery.h"

#include "ui/YSorter.h"

namespace {

constexpr float ShadowOpacity = 0.3f;
constexpr Vec2 ShadowOffset{1, 0};  // light comes from the upper left
constexpr int LowBias = -200;
constexpr int FlatOrder = -7;    // with the ground of safe zones …
constexpr float FlatDepth = -1;  // … but over it

}  // namespace

void Scenery::SetSprite(const Sprite* sprite) {
    if (sprite == _sprite) return;
    _sprite = sprite;
    Measure();
}

void Scenery::SetShadow(int width) {
    _shadow = width > 0 ? Sprites::Find("shadow/" + std::to_string(width)) : nullptr;
    Measure();
}

void Scenery::Place(Vec2 position, Stands stands, Vec2 from) {
    node.SetPosition(position);
    const Vec2 onMap = position - from;
    order = stands == Stands::Flat ? FlatOrder
                                   : YSorter::OrderAt(onMap.y, onMap.x, 10, stands == Stands::Low ? LowBias : 0);
    depth = stands == Stands::Flat ? FlatDepth : 0;
    Measure();
}

void Scenery::Draw(Painter& painter, const View& view) {
    const Transform& place = node.World();
    if (_shadow) painter.Draw(*_shadow, view.ToPixels(place.Position()) + ShadowOffset, White.WithAlpha(ShadowOpacity));
    if (_sprite) view.Draw(painter, *_sprite, place);
}

// Thousands of them are looked at in every frame, and none of them moves.
void Scenery::Measure() {
    const auto around = [this](const Sprite& sprite) {
        return BoundsInWorld({0, 0, float(sprite.width), float(sprite.height)}, sprite.pivot, node.World());
    };
    _bounds = _sprite ? around(*_sprite) : Rect{};
    if (_shadow) _bounds = _bounds.Union(around(*_shadow).Grown(ShadowOffset.x / PixelsPerUnit));
}
