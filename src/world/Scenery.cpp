#include "world/Scenery.h"

#include "engine/Clock.h"
#include "ui/YSorter.h"

namespace {

constexpr float ShadowOpacity = 0.3f;
constexpr Vec2 ShadowOffset{1, 0};  // light comes from the upper left
// With the ground and the frame of safe zones, but over them.
constexpr int FlatOrder = -7, GateOrder = -5;
constexpr float FlatDepth = -1;

int OrderOf(Scenery::Stands stands, Vec2 onMap) {
    constexpr float OrdersPerUnit = 10;
    switch (stands) {
        case Scenery::Stands::Flat: return FlatOrder;
        case Scenery::Stands::Gate: return GateOrder;
        case Scenery::Stands::Low: return YSorter::OrderAt(onMap.y, onMap.x, OrdersPerUnit, YSorter::BehindFigures);
        case Scenery::Stands::Upright: break;
    }
    return YSorter::OrderAt(onMap.y, onMap.x, OrdersPerUnit);
}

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
    order = OrderOf(stands, position - from);
    depth = order < 0 ? FlatDepth : 0;
    Measure();
}

void Scenery::Draw(Painter& painter, const View& view) {
    const Transform& place = node.World();
    if (_shadow) view.Draw(painter, *_shadow, place, White.WithAlpha(ShadowOpacity), Blend::Normal, ShadowOffset);
    if (!_sprite) return;
    constexpr float SeeThrough = 0.4f, FadesPerSecond = 4;
    const float goal = HidesPlayer() ? SeeThrough : 1, step = FadesPerSecond * Clock::Delta();
    _opacity = std::clamp(goal, _opacity - step, _opacity + step);
    view.Draw(painter, *_sprite, place, White.WithAlpha(_opacity), Blend::Normal, _shake);
}

bool Scenery::HidesPlayer() const {
    constexpr float Chest = 0.7f, Tall = 1.6f, Margin = 0.15f;  // a picture's corners are mostly empty
    if (_keptInSight.y <= node.Position().y || _picture.height < Tall) return false;
    return _picture.Grown(-Margin).Contains(_keptInSight + Vec2{0, Chest});
}

// Thousands of them are looked at in every frame, and none of them moves.
void Scenery::Measure() {
    const auto around = [this](const Sprite& sprite) {
        return BoundsInWorld({0, 0, float(sprite.width), float(sprite.height)}, sprite.pivot, node.World());
    };
    _bounds = _picture = _sprite ? around(*_sprite) : Rect{};
    if (_shadow) _bounds = _bounds.Union(around(*_shadow).Grown(ShadowOffset.x / PixelsPerUnit));
}
