#pragma once
// On what commits the player: it pays, sells, sends, silences, changes a setting or closes. It takes no press before he
// can have seen it under his finger, whoever brought it there, nor any that goes on from before: see Pointer::IsMeant.

#include "engine/Clock.h"
#include "engine/Node.h"

class Commitment : public Component {
public:
    static constexpr double Moment = 0.5;  // seconds; slow double taps take nearly as long

    double Since() const { return _since; }  // it has been there, in real seconds
    bool IsSeen() const { return Clock::RealTime() - _since >= Moment; }
    bool WasBroughtBy(double pressTime) const { return !_isOther && _since - pressTime < Moment; }
    void StandForOther();  // than what a finger on its way there was meant for

    void OnEnable() override;
    void OnLateFrame() override;

private:
    std::optional<Vec2> _place;
    double _since = 0;
    bool _isOther = false;
};
