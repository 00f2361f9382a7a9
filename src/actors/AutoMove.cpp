/*
 * Moves a target along the server's direction and lets a smoothed figure run after it. Apply takes
 * in each message and decides whether the figure jumps or has its target corrected gradually;
 * Follow then advances target and figure by one time step. Stop only clears the active flag, so
 * the next Apply places the figure anew.
 */
#include "actors/AutoMove.h"

#include "protocol/Players.h"

void AutoMove::Apply(const AutoMoveMessage& message, Vec2 position, float playerSpeed) {
    constexpr float AUTO_SNAP_DISTANCE = 3, SlowestPlayer = 0.1f;
    const Vec2 told{message.x, message.y};
    // Added to the flag rather than assigned: a second message before the next Follow must not
    // cancel a jump that is still due.
    _isToBePlaced |= !_autoMoveActive || Distance(position, told) > AUTO_SNAP_DISTANCE;
    // Messages come unevenly. Who walks on gives way to what they say by and by, or he would stumble.
    const bool walksOn = _autoMoving && message.moving && !_isToBePlaced;
    // Measured from the target as it is now, which already holds the corrected part, so it
    // replaces the rest of the older correction.
    _correction = walksOn ? told - _autoTarget : Vec2();
    if (!walksOn) _autoTarget = told;
    _autoMoveActive = true;
    _autoMoving = message.moving;
    // The last steps may lead back a little; it does not turn round for them.
    if (_autoMoving) _autoDir = {message.dirX, message.dirY};
    const float speedFactor = message.speedFactor > 0 ? std::min(message.speedFactor, 1.0f) : 1;
    _speed = speedFactor * std::max(playerSpeed, SlowestPlayer);
}

Vec2 AutoMove::Follow(Vec2 position, float seconds, int64_t roundTripMs) {
    constexpr float AUTO_SMOOTH_BASE = 0.08f, AUTO_SMOOTH_MIN = 0.04f, AUTO_SMOOTH_MAX = 0.18f;
    constexpr float AUTO_MAX_SPEED_HEADROOM = 1.1f, AUTO_SETTLE_DISTANCE = 0.12f, AUTO_SETTLE_SMOOTH = 0.04f;
    _figure.position = position;
    if (std::exchange(_isToBePlaced, false)) _figure.Place(_autoTarget);
    _hasArrived = !_autoMoving && Distance(_figure.position, _autoTarget) <= AUTO_SETTLE_DISTANCE;
    if (_hasArrived) {
        _figure.Place(_autoTarget);
        return _autoTarget;
    }
    if (_autoMoving) {
        constexpr float CorrectionSeconds = 0.2f;
        // The exponential makes the pace independent of the frame length: after 0.2 seconds about
        // 63 percent is worked in.
        const Vec2 corrected = _correction * (1 - std::exp(-seconds / CorrectionSeconds));
        _correction -= corrected;
        _autoTarget += corrected + _autoDir.Normalized() * (_speed * seconds);
    }
    // A round trip of 200 ms gives 0.08 + 0.05 = 0.13 seconds; from 400 ms on the upper limit of
    // 0.18 holds.
    const float softness = AUTO_SMOOTH_BASE + float(std::max<int64_t>(roundTripMs, 0)) / 4000;
    const float smoothTime = _autoMoving ? std::clamp(softness, AUTO_SMOOTH_MIN, AUTO_SMOOTH_MAX) : AUTO_SETTLE_SMOOTH;
    _figure.Follow(_autoTarget, smoothTime, seconds, _speed * AUTO_MAX_SPEED_HEADROOM);
    return _figure.position;
}
