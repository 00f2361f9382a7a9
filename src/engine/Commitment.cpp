#include "engine/Commitment.h"

#include "engine/Pointer.h"

void Commitment::OnEnable() {
    _place.reset();
    _since = Clock::RealTime();
    _isOther = false;
}

void Commitment::StandForOther() {
    _since = Clock::RealTime();
    // What his own press changes elsewhere, the player expects.
    _isOther = !Pointer::IsClicking() || Pointer::IsClicking(node);
}

// A jump, not scrolling or gliding into place, which can be followed. A wheel scrolls in jumps.
void Commitment::OnLateFrame() {
    const Vec2 place = node.element->ScreenArea().Centre();
    if (_place && Distance(place, *_place) >= Pointer::SmallestTarget && !Pointer::WheelTurned())
        _since = Clock::RealTime();
    _place = place;
}
