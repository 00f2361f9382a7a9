#pragma once
// How many other players the local player has struck down in a row: a flash with the number in it, that jumps with each
// and is gone after some seconds. The streak itself lasts longer than it shows.

#include "engine/Box.h"
#include "engine/Clock.h"
#include "engine/Singleton.h"

struct PlayerDeathMessage;

class HitCounterUI : public MonoSingleton<HitCounterUI> {
public:
    void OnSingletonAwake() override;
    void OnFrame() override;

    // ---- used nowhere else

    static constinit inline Event<int> OnHit;    // one more; how many they are now
    static constinit inline Event<> OnHitReset;  // the streak is over: told at the next one, for nothing waits for it

    int Count() const { return SecondsLeft() > 0 ? _count : 0; }
    double SecondsLeft() const { return _count > 0 ? std::max(0.0, resetSeconds - SinceLastKill()) : 0; }
    double SinceLastKill() const { return Clock::RealTime() - _lastKill; }
    void ResetHits();

private:
    static constexpr double resetSeconds = 30;  // from one to the next

    void HandleRemoteDeath(const PlayerDeathMessage& death);
    void Show(float sinceLastKill);

    Ref<Box> _panel;
    Ref<Text> _countText;
    int _count = 0;
    double _lastKill = -9999;  // real time
    std::string _lastVictim;
    float _tilt = 1;  // the side to which it leans in its jump
};
