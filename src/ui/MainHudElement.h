#pragma once
// A part of the HUD that fades away while a panel is open that covers it. What hides follows from what is open, so that
// the HUD comes back however a panel was closed.

#include "ui/UIPanelBase.h"

class MainHudElement : public Component {
public:
    static constexpr float fadeDuration = 0.12f;

    using Covers = UIPanelBase::Covers;
    explicit MainHudElement(Covers until = Covers::BagPage) : _until(until) {}

    static bool IsHudSeen();  // whether it has the screen's corners

    void OnEnable() override { ++_there; }
    void OnDisable() override { --_there; }
    void OnFrame() override;

    // ---- used nowhere else

    bool HideWithBag() const { return _until == Covers::BagPage; }

private:
    const Covers _until;  // the first that it gives way to
    static inline int _there = 0;
};
