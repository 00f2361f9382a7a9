#pragma once
// The two circles that go with a boss: how far it reaches, and within that where it is deadly.

#include "ui/CircleZone.h"

class BossDangerZone : public Component {
public:
    // A deadly circle of no size is half as wide as the outer one.
    BossDangerZone(float bossRange, float bossDangerRange) : _range(bossRange), _dangerRange(bossDangerRange) {}

    void OnCreate() override;
    void OnDestroy() override;

private:
    const float _range, _dangerRange;
    Ref<CircleZone> _outer, _inner;
};
