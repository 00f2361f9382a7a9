#pragma once
// Presses that are meant for the map and what stands on it.

#include "engine/Joystick.h"
#include "engine/Pointer.h"

// The last press began on a button or a panel. The joystick is no such thing: it lies over the map, and a press on it
// may still be meant for whoever stands below.
inline bool IsPointerOverRealUI() {
    const Element* hit = Pointer::LastHit();
    return !Pointer::LastHitWorld() && !(hit && hit->node.GetAbove<Joystick>());
}
