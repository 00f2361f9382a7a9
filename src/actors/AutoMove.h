#pragma once
// How the local player's figure follows the server, which walks it while the auto-farm runs. The server tells now and
// then where the figure is and where it is going; in between it goes on by itself.

#include "engine/SmoothDamp.h"

struct AutoMoveMessage;

class AutoMove {
public:
    bool IsActive() const { return _autoMoveActive; }
    Vec2 Direction() const { return _hasArrived ? Vec2() : _autoDir; }  // where it walks; zero when it stands
    float Speed() const { return _speed; }                              // units a second

    void Apply(const AutoMoveMessage& message, Vec2 position, float playerSpeed);
    // Where the figure is after so many seconds. The slower the line, the more softly it follows.
    Vec2 Follow(Vec2 position, float seconds, int64_t roundTripMs);
    void Stop() { _autoMoveActive = false; }

private:
    bool _autoMoveActive = false;
    bool _autoMoving = false;  // as the server says; the figure may still have a little way to go
    bool _hasArrived = false;
    float _speed = 0;
    Vec2 _autoDir;
    Vec2 _autoTarget;  // where it should be now …
    Vec2 _correction;  // … and how far from there the last message has it
    SoftFollower _figure;
    bool _isToBePlaced = false;
};
