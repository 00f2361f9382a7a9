#pragma once
// A part of the HUD that fades away while a panel is open, and with `hideWithBag` also while only the bag is. What
// hides follows from what is open, so that the HUD comes back however a panel was closed.

#include "ui/UIPanelBase.h"

class MainHudElement : public Component {
public:
    static constexpr float fadeDuration = 0.12f;

    explicit MainHudElement(bool hideWithBag = true) : _hideWithBag(hideWithBag) {}
    bool HideWithBag() const { return _hideWithBag; }

    static bool IsHudSeen();  // whether it has the screen's corners

    void OnEnable() override { ++_there; }
    void OnDisable() override { --_there; }
    void OnFrame() override;

private:
    const bool _hideWithBag;
    static inline int _there = 0;
};
