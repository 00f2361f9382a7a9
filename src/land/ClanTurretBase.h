#pragma once
// A ballista or a cannon. The server aims, fires and reckons; here its shots fly. Who is no friend of its clan sees how
// far it reaches as soon as he is within that.

#include "land/ClanObjectBase.h"

class CircleZone;

class ClanTurretBase : public ClanObjectBase {
public:
    using ClanObjectBase::ClanObjectBase;

    void HandleFire(const ClanTurretFireMessage& message);

    void OnFrame() override;
    void OnDestroy() override;

    // ---- used nowhere else

    // Its own speed decides, so that bolts look alike; the server's numbers are meant to come when they land.
    static float FlightSeconds(float flightMs, float distance, float speed);

protected:
    void OnCollapsedChanged(bool collapsed) override;

private:
    bool IsLocalPlayerInRange() const;
    void ShowRange(bool shown);
    void WarnOfOtherSpeed(float flightMs, float distance);

    Ref<CircleZone> _rangeZone;
    double _nextRangeCheckAt = 0;
    bool _localInRange = false;
    bool _speedWarned = false;
};
