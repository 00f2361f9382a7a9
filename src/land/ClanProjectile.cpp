/*
 * Moves one shot in a straight line over the ground and adds its height only when drawing. Spawn
 * fixes the path, the flight time and the pictures once; from then on OnFrame alone advances the
 * time that Height and Draw work from. When the time is up the shot destroys its own node, and
 * OnDestroy takes along the warning circle, which hangs on the parent.
 */
#include "land/ClanProjectile.h"

#include <cmath>
#include <numbers>

#include "engine/Clock.h"
#include "land/BuildingKind.h"
#include "ui/CircleZone.h"
#include "ui/YSorter.h"
#include "world/OneShotEffect.h"

static const Sprite* PictureOf(const ClanProjectile::Options& options, size_t direction) {
    const std::string part = "projectile/" + std::to_string(direction);
    const Sprite* worn = options.type->SkinPicture(options.skin, part);
    return worn ? worn : options.type->Picture(part);
}

ClanProjectile& ClanProjectile::Spawn(Node& parent, Vec2 from, Vec2 to, Vec2 end, float seconds,
                                      const Options& options) {
    Node& place = parent.AddChild("ClanProjectile");
    place.SetPosition(from);
    auto& shot = place.Add<ClanProjectile>();
    shot.order = YSorter::ORDER_MAX;
    shot._from = from;
    shot._end = end;
    const float toTarget = Distance(from, to), whole = Distance(from, end);
    // The given time is for the way to the target, so it is stretched for the whole way: 0.5 s for
    // 10 units becomes 1 s if the end lies 20 away. The floor of 0.02 keeps later divisions by
    // _seconds from dividing by zero.
    shot._seconds = std::max(seconds, 0.02f) * (toTarget > 0 ? std::max(whole / toTarget, 1.0f) : 1);
    shot._arcHeight = options.arcHeight;
    // An arcing shot gets picture 0 in all sixteen places, so Draw can pick by direction for both
    // kinds.
    for (size_t i = 0; i < Directions; ++i) shot._pictures[i] = PictureOf(options, options.arcHeight > 0 ? 0 : i);
    if (options.dangerDiameter > 0) {
        constexpr Colour dangerCircleColor{255, 128, 5};
        shot._danger = CircleZone::Create(parent, "CannonImpactZone", end, options.dangerDiameter, dangerCircleColor);
    }
    return shot;
}

// Half a sine wave: 0 at the start, the full arc height at half time, 0 again on landing.
float ClanProjectile::Height() const { return _arcHeight * std::sin(_elapsed / _seconds * std::numbers::pi_v<float>); }

void ClanProjectile::OnFrame() {
    _elapsed = std::min(_elapsed + Clock::Delta(), _seconds);
    node.SetPosition(Lerp(_from, _end, _elapsed / _seconds));
    if (_elapsed < _seconds) return;
    if (_arcHeight > 0) PlayEffect(*node.Parent(), "cannon_blast", _end);
    Destroy(node);
}

void ClanProjectile::OnDestroy() {
    if (_danger) Destroy(_danger->node);
}

void ClanProjectile::Draw(Painter& painter, const View& view) {
    constexpr float ShadowOpacity = 0.3f;
    const Vec2 way = _end - _from, foot = node.Position();
    if (_arcHeight > 0)
        view.Draw(painter, Sprites::Get("shadow/8"), Transform::Of(foot, 0, {1, 1}), White.WithAlpha(ShadowOpacity));
    const float turns = std::atan2(way.y, way.x) / (2 * std::numbers::pi_v<float>);
    // atan2 gives negative turns for ways that point down, so 16 is added before the remainder: a
    // way of (0, -1) is -0.25 turns, thus -4, thus picture 12.
    const auto direction = size_t(std::lround(turns * Directions) + int(Directions)) % Directions;
    if (const Sprite* picture = _pictures[direction])
        view.Draw(painter, *picture, Transform::Of(foot + Vec2{0, Height()}, 0, {1, 1}));
}

Rect ClanProjectile::Bounds() const { return Rect::Around(node.Position(), {2, 2 + 2 * _arcHeight}); }
