/*
 * Draws one thing of the map and settles its rank among the others. Place and the setters that
 * change pictures call Measure, which stores the bounds so that they need not be worked out for
 * each frame. Draw goes from the bottom up: light, shadow, picture, moving parts. On the way
 * HidesPlayer sets the opacity to fade towards, and IsInGust chooses between the whole picture and
 * the bent one. The point kept in sight is shared by all scenery.
 */
#include "world/Scenery.h"

#include "engine/Clock.h"
#include "ui/YSorter.h"

namespace {

constexpr float ShadowOpacity = 0.3f;
constexpr Vec2 ShadowOffset{1, 0};  // light comes from the upper left
// With the ground and the frame of safe zones, but over them.
constexpr int FlatOrder = -7, GateOrder = -5;
constexpr float FlatDepth = -1;
// With the frame of the map, but under it.
constexpr int GroundOrder = -8;
constexpr float GroundDepth = 1;

int OrderOf(Scenery::Stands stands, Vec2 onMap) {
    constexpr float OrdersPerUnit = 10;
    switch (stands) {
        case Scenery::Stands::Ground: return GroundOrder;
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

void Scenery::SetExtras(Extras extras) {
    // Extras without light or parts are stored as null, so the other methods have a single pointer
    // to test.
    const bool hasAny = !extras.light.empty() || !extras.parts.empty();
    if (!hasAny && !_extras) return;
    _extras = hasAny ? std::make_unique<Extras>(std::move(extras)) : nullptr;
    Measure();
}

void Scenery::Place(Vec2 position, Stands stands, Vec2 from) {
    node.SetPosition(position);
    order = OrderOf(stands, position - from);
    // Ground is asked for first: its order of -8 is below 0 as well and would otherwise give it
    // FlatDepth.
    depth = stands == Stands::Ground ? GroundDepth : order < 0 ? FlatDepth : 0;
    // The bounds are in world units, so a move makes the old ones wrong.
    Measure();
}

void Scenery::Draw(Painter& painter, const View& view) {
    const Transform& place = node.World();
    if (_extras) DrawLight(painter, view);
    if (_shadow) view.Draw(painter, *_shadow, place, White.WithAlpha(ShadowOpacity), Blend::Normal, ShadowOffset);
    // Without a picture, light and shadow still appear, but the moving parts do not.
    if (!_sprite) return;
    constexpr float SeeThrough = 0.4f, FadesPerSecond = 4;
    const float goal = HidesPlayer() ? SeeThrough : 1, step = FadesPerSecond * Clock::Delta();
    // Moves towards the goal by one step at most. With frames of 0.05 s the step is 0.2, so the
    // opacity goes from 1 to 0.8, 0.6 and 0.4, and stays there.
    _opacity = std::clamp(goal, _opacity - step, _opacity + step);
    const Colour tint = White.WithAlpha(_opacity);
    if (_sways && IsInGust())
        DrawBent(painter, view, tint);
    else
        view.Draw(painter, *_sprite, place, tint, Blend::Normal, _shake);
    if (_extras) DrawMovingParts(painter, view, tint);
}

// The flame wavers, and with it all but the outermost ring.
void Scenery::DrawLight(Painter& painter, const View& view) const {
    constexpr float Opacity = 0.25f, Low = 0.19f;
    // Adding x keeps lights at different places from wavering in step.
    const double time = Clock::Time() + double(node.Position().x);
    // The sum lies between -2 and 2, and as the two waves differ in speed it passes 0.7 at uneven
    // moments.
    const bool isLow = std::sin(time * 7) + std::sin(time * 11) > 0.7;
    for (const Sprite* ring : _extras->light) {
        const bool wavers = isLow && ring != _extras->light.front();
        view.Draw(painter, *ring, node.World(), White.WithAlpha(wavers ? Low : Opacity));
    }
}

void Scenery::DrawMovingParts(Painter& painter, const View& view, Colour tint) const {
    for (const MovingPart& part : _extras->parts) {
        // With three pictures at 4 a second, time 2.6 gives 10, and 10 % 3 is picture 1. A part
        // needs at least one picture, as a remainder by 0 is undefined.
        const size_t picture = size_t(Clock::Time() * part.perSecond) % part.pictures.size();
        view.Draw(painter, *part.pictures[picture], node.World(), tint, Blend::Normal, part.offset);
    }
}

// Gusts cross the land from the left; each place has its own moment.
bool Scenery::IsInGust() const {
    constexpr double GustsPerSecond = 0.3;
    constexpr Vec2 Later{0.37f, 0.23f};  // for each unit, in gusts
    constexpr double Share = 0.25;
    const Vec2 delay = node.Position() * Later;
    const double gusts = Clock::Time() * GustsPerSecond - double(delay.x + delay.y);
    // The fraction tells how far this place is into its cycle of about 3.3 s, so it leans for
    // about 0.8 s of each. std::floor keeps the fraction from falling below 0 where the delay
    // makes gusts negative; a cast would not.
    return gusts - std::floor(gusts) < Share;
}

// The upper part leans over by a pixel.
void Scenery::DrawBent(Painter& painter, const View& view, Colour tint) const {
    Sprite top, foot;
    for (Sprite* part : {&top, &foot}) {
        part->page = _sprite->page;
        part->x = _sprite->x;
        part->width = _sprite->width;
        part->pivot = _sprite->pivot;
    }
    top.y = _sprite->y;
    top.height = _sprite->height / 2;
    foot.y = top.y + top.height;
    // Subtracting keeps the odd row: a height of 33 becomes 16 above and 17 below.
    foot.height = _sprite->height - top.height;
    // The pivot is counted from the top of the piece, and the foot begins that many rows lower.
    // Without this the foot would be drawn over the top half.
    foot.pivot.y -= float(top.height);
    view.Draw(painter, top, node.World(), tint, Blend::Normal, _shake + Vec2{1, 0});
    view.Draw(painter, foot, node.World(), tint, Blend::Normal, _shake);
}

bool Scenery::HidesPlayer() const {
    constexpr float Chest = 0.7f, Tall = 1.6f, Margin = 0.15f;  // a picture's corners are mostly empty
    // Only a tall thing whose base is lower than the player's feet can hide them. Nobody passes
    // the test of height on the map, but no picture reaches out to 1e9, so the next line says no.
    if (order < 0 || _keptInSight.y <= node.Position().y || _picture.height < Tall) return false;
    return _picture.Grown(-Margin).Contains(_keptInSight + Vec2{0, Chest});
}

// Thousands of them are looked at in every frame, and none of them moves.
void Scenery::Measure() {
    const auto around = [this](const Sprite& sprite) {
        return BoundsInWorld({0, 0, float(sprite.width), float(sprite.height)}, sprite.pivot, node.World());
    };
    // _picture stays the sprite alone, for HidesPlayer, while _bounds grows below to take in the
    // rest.
    _bounds = _picture = _sprite ? around(*_sprite) : Rect{};
    if (_shadow) _bounds = _bounds.Union(around(*_shadow).Grown(ShadowOffset.x / PixelsPerUnit));
    if (!_extras) return;
    for (const Sprite* ring : _extras->light) _bounds = _bounds.Union(around(*ring));
    for (const MovingPart& part : _extras->parts)
        for (const Sprite* picture : part.pictures) {
            // Every picture of a part is included, so the bounds hold whichever one is showing.
            // The offset is in pixels and has to be turned into world units first.
            const Rect still = around(*picture);
            const Vec2 moved = part.offset / PixelsPerUnit;
            _bounds = _bounds.Union({still.x + moved.x, still.y + moved.y, still.width, still.height});
        }
}
