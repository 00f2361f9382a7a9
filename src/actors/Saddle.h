#pragma once
// On a mount's node: its rider sits where the mount's back is in each pose.

#include "engine/Figure.h"

class Saddle : public Component {
public:
    Saddle(Figure& mount, Figure& rider, Vec2 seat) : _mount(mount), _rider(rider), _seat(seat) {}

    void OnCreate() override { OnLateFrame(); }
    void OnLateFrame() override;

private:
    Ref<Figure> _mount, _rider;
    const Vec2 _seat;  // in pixels
};
