#pragma once
// Looks after the HUD, whose parts give way to open panels by themselves (MainHudElement): gives it back its buttons
// when something left them hidden, and tells the log of a panel that has covered it for long.

#include "engine/Node.h"

class UIPanelBase;

class MainHudAutoHide : public Component {
public:
    static constexpr float HEAL_DELAY = 0.5f, LONG_HIDE_LOG = 60;  // seconds

    void OnLateFrame() override;

private:
    void HealButtons(bool isFree);
    void WatchLongHide(const UIPanelBase* blocker);

    float _brokenFor = 0, _hiddenFor = 0;
};
