#include "actors/AutoMove.h"

#include "engine/SmoothDamp.h"
#include "protocol/Players.h"

void AutoMove::Apply(const AutoMoveMessage& message, Vec2 position, float playerSpeed) {
    constexpr float AUTO_SNAP_DISTANCE = 3, SlowestPlayer = 0.1f;
    _autoTarget = {message.x, message.y};
    _isToBePlaced |= !_autoMoveActive || Distance(position, _autoTarget) > AUTO_SNAP_DISTANCE;
    _autoMoveActive = true;
    _autoDir = {message.dirX, message.dirY};
    _autoMoving = message.moving;
    const float speedFactor = message.speedFactor > 0 ? std::min(message.speedFactor, 1.0f) : 1;
    _speed = speedFactor * std::max(playerSpeed, SlowestPlayer);
}

Vec2 AutoMove::Follow(Vec2 position, float seconds, int64_t roundTripMs) {
    constexpr float AUTO_SMOOTH_BASE = 0.08f, AUTO_SMOOTH_MIN = 0.04f, AUTO_SMOOTH_MAX = 0.18f;
    constexpr float AUTO_MAX_SPEED_HEADROOM = 1.1f, AUTO_SETTLE_DISTANCE = 0.12f, AUTO_SETTLE_SMOOTH = 0.04f;
    if (_isToBePlaced) {
        _isToBePlaced = false;
        _autoSmoothVel = {};
        return _autoTarget;
    }
    const float fastest = _speed * AUTO_MAX_SPEED_HEADROOM;
    if (_autoMoving) {
        _autoTarget += _autoDir.Normalized() * (_speed * seconds);
        const float smoothTime = AUTO_SMOOTH_BASE + float(std::max<int64_t>(roundTripMs, 0)) / 4000;
        return SmoothDamp(position, _autoTarget, _autoSmoothVel,
                          std::clamp(smoothTime, AUTO_SMOOTH_MIN, AUTO_SMOOTH_MAX), seconds, fastest);
    }
    if (Distance(position, _autoTarget) > AUTO_SETTLE_DISTANCE)
        return SmoothDamp(position, _autoTarget, _autoSmoothVel, AUTO_SETTLE_SMOOTH, seconds, fastest);
    _autoSmoothVel = {};
    return _autoTarget;
}
