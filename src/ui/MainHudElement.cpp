#include "ui/MainHudElement.h"

#include "engine/Clock.h"

bool MainHudElement::IsHudSeen() { return _there > 0 && !UIPanelBase::AnyOpen(UIPanelBase::Covers::WholeHud); }

void MainHudElement::OnFrame() {
    using Covers = UIPanelBase::Covers;
    const bool hides =
        UIPanelBase::AnyOpen(Covers::WholeHud) || (_hideWithBag && UIPanelBase::AnyOpen(Covers::BagButtons));
    const float step = Clock::RealDelta() / fadeDuration;
    Element& element = *node.element;
    element.opacity = Clamp01(element.opacity + (hides ? -step : step));
    // A thumb that is on the joystick already may go on.
    element.catches = !hides;
}
