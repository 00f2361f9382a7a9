#include "world/CameraFollow.h"

#include <cmath>

#include "engine/Camera.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "world/MapManager.h"
#include "world/Scenery.h"

// What lies still and the player are each drawn on whole pixels. If the camera had its own fractions, the player would
// tremble by a pixel while walking; so it stays whole pixels away, and only a real change of that distance counts.
static float Steady(float lag, float before) {
    constexpr float Tolerance = 0.75f;
    return std::abs(lag - before) < Tolerance ? before : std::round(lag);
}

void CameraFollow::JumpToPlayer() {
    _view.Place(player ? player->Position() + offset : node.Position());
    _lag = {};
    node.SetPosition(KeptOnMap(_view.position));
}

// Comes back from wherever it was put meanwhile.
void CameraFollow::OnEnable() { _view.Place(node.Position()); }

void CameraFollow::OnDisable() { Scenery::KeepInSight(Scenery::Nobody); }

void CameraFollow::OnLateFrame() {
    if (!player) return;
    Scenery::KeepInSight(player->Position());
    const Vec2 target = player->Position() + offset;
    _view.Follow(target, smoothTime, Clock::Delta());
    const float pixelsPerUnit = PixelsPerUnit * float(Device::Scale());
    const Vec2 lag = (_view.position - target) * pixelsPerUnit;
    _lag = {Steady(lag.x, _lag.x), Steady(lag.y, _lag.y)};
    node.SetPosition(KeptOnMap(target + _lag / pixelsPerUnit));
}

// Near an edge the view stops a little beyond it, where the map's frame can be seen.
Vec2 CameraFollow::KeptOnMap(Vec2 position) const {
    constexpr float Beyond = 3;
    const Camera* camera = node.Get<Camera>();
    if (!camera || !MapManager::Instance) return position;
    const float half = MapManager::Instance->EffectiveMapSize() / 2 + Beyond;
    const Vec2 seen = camera->HalfSize();
    const auto kept = [half](float at, float halfView) {
        const float furthest = std::max(half - halfView, 0.0f);
        return std::clamp(at, -furthest, furthest);
    };
    return {kept(position.x, seen.x), kept(position.y, seen.y)};
}
