#pragma once
// Tells the log of a panel that has covered the HUD for long: perhaps it is none.

#include "engine/Node.h"

class MainHudAutoHide : public Component {
public:
    static constexpr float LONG_HIDE_LOG = 60;  // seconds

    void OnLateFrame() override;

private:
    float _hiddenFor = 0;
};
