#include "engine/Commitment.h"

#include "engine/Pointer.h"

void Commitment::OnEnable() {
    _place.reset();
    isUnasked = false;
    Renew();
}

// A jump, not scrolling or gliding into place, which can be followed.
void Commitment::OnLateFrame() {
    const Vec2 place = node.element->ScreenArea().Centre();
    if (_place && Distance(place, *_place) >= Pointer::SmallestTarget) Renew();
    _place = place;
}
