#include "world/CameraFollow.h"

#include <cmath>

#include "engine/Clock.h"
#include "engine/Device.h"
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
    node.SetPosition(_view.position);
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
    node.SetPosition(target + _lag / pixelsPerUnit);
}
