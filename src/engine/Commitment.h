#pragma once
// On what commits the player: it pays, sells, sends, silences, changes a setting or closes. It takes no press before he
// can have seen it under his finger: see Pointer::IsMeant.

#include "engine/Clock.h"
#include "engine/Node.h"
#include "engine/Pointer.h"

class Commitment : public Component {
public:
    static constexpr double Moment = 0.5;  // seconds

    bool onlyCloses = false;  // which can be undone, and is often done to one thing after another

    double Since() const { return _since; }  // it has been there, in real seconds
    bool IsSeen() const { return Clock::RealTime() - _since >= Moment; }
    bool WasBroughtBy(const PressSeries& series) const {
        return !_isOther && series.began <= _since && _since - series.latest < Moment;
    }
    void StandForOther();  // than what a finger on its way there was meant for

    void OnEnable() override;
    void OnLateFrame() override;

private:
    std::optional<Vec2> _place;
    double _since = 0;
    bool _isOther = false;
};
