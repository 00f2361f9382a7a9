#include "ui/MainHudElement.h"

#include "engine/Clock.h"

void MainHudElement::OnFrame() {
    using Covers = UIPanelBase::Covers;
    const bool hides =
        UIPanelBase::IsAnyOpen(Covers::WholeHud) || (_hideWithBag && UIPanelBase::IsAnyOpen(Covers::BagButtons));
    const float step = Clock::RealDelta() / fadeDuration;
    Element& element = *node.element;
    element.opacity = Clamp01(element.opacity + (hides ? -step : step));
    // A thumb that is on the joystick already may go on.
    element.catches = !hides;
}
