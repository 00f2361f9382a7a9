/*
 * Late in each frame this fits the rider's offset to the mount's current pose.
 */
#include "actors/Saddle.h"

#include "actors/FigureKinds.h"

void Saddle::OnLateFrame() {
    if (!_mount || !_rider) return;
    // The dead have fallen off.
    const bool sits = _rider->Playing() != "death";
    _rider->offset = sits ? _seat + Vec2{0, FigureKinds::SaddleRise(_mount->Pose())} : Vec2{};
}
