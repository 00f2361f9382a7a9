#pragma once
// How many other players the local player has struck down in a row: a flash with the number in it, that jumps with each
// and is gone after some seconds. The streak itself lasts longer than it shows.

#include "engine/Box.h"

struct PlayerDeathMessage;

class HitCounterUI : public Component {
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    void HandleRemoteDeath(const PlayerDeathMessage& death);
    void Show(float sinceLastKill);

    Ref<Box> _panel;
    Ref<Text> _countText;
    int _count = 0;
    double _lastKill = 0;  // real time
    std::string _lastVictim;
    float _tilt = 1;  // the side to which it leans in its jump
};
