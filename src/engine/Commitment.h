#pragma once
// On what commits the player: it pays, sells, sends, silences or closes. It takes no press in the first moments after
// it came under the finger, whoever brought it there, as nobody can have meant it: see Pointer::IsMeant.

#include "engine/Clock.h"
#include "engine/Node.h"

class Commitment : public Component {
public:
    static constexpr double Moment = 0.5;  // seconds; slow double taps take nearly as long

    double Since() const { return _since; }  // it has been there, in real seconds
    bool IsNew() const { return Clock::RealTime() - _since < Moment; }
    void Renew() { _since = Clock::RealTime(); }  // it stands elsewhere now, or for something else

    void OnEnable() override;
    void OnLateFrame() override;

private:
    std::optional<Vec2> _place;
    double _since = 0;
};
