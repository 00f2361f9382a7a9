#include "ui/MainHudElement.h"

#include "engine/Clock.h"

bool MainHudElement::IsHudSeen() { return _there > 0 && !UIPanelBase::AnyOpen(Covers::WholeHud); }

void MainHudElement::OnFrame() {
    const bool hides = UIPanelBase::AnyOpen(_until);
    const float step = Clock::RealDelta() / fadeDuration;
    Element& element = *node.element;
    element.opacity = Clamp01(element.opacity + (hides ? -step : step));
    // A thumb that is on the joystick already may go on.
    element.catches = !hides;
}
