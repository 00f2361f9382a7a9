/*
 * Watches for presses that begin outside a node and then closes its target, after a fade if there
 * is one. Enabled instances stand in the shared ActiveStack, and only the top-most acts on a
 * press. The time of that press goes into the shared _clickConsumedAt, which holds back the other
 * instances and lets TookPress recognise the touch.
 */
#include "ui/CloseOnOutsideClick.h"

#include "engine/Canvas.h"
#include "engine/Pointer.h"
#include "engine/Tween.h"
#include "ui/UIPanelBase.h"

void CloseOnOutsideClick::OnEnable() {
    _enabledOnFrame = Clock::Frame();
    if (node.element) FadeTo(*node.element, 1, 0);  // a fade that is under way ends, too
    ActiveStack.push_back(this);
}

void CloseOnOutsideClick::OnDisable() { std::erase(ActiveStack, this); }

bool CloseOnOutsideClick::TookPress(const Touch& touch) { return touch.startTime == _clickConsumedAt; }

void CloseOnOutsideClick::OnFrame() {
    // The press that opened this may still count as new in the same frame, and must not close it
    // again.
    if (_enabledOnFrame == Clock::Frame()) return;
    // Once the top one has closed, the next is top-most within the same frame; the time check
    // keeps it from taking the same press.
    if (!Pointer::BeganThisFrame() || _clickConsumedAt == Clock::RealTime() || !IsTopMost()) return;
    for (const Element* hit : Canvas::HitsAt(Pointer::Position()))
        if (hit->node.IsBelow(node)) return;
    const Element* hit = Pointer::LastHit();
    if (node.Get<UIPanelBase>() && hit && hit->node.GetAbove<UIPanelBase>())
        return;  // it is for the window over this one
    _clickConsumedAt = Clock::RealTime();
    if (node.element && fadeOutDuration > 0)
        Run(FadeAndClose());
    else
        CloseTarget();
}

// Of the highest order, and of these the latest.
bool CloseOnOutsideClick::IsTopMost() const {
    const auto order = [](const CloseOnOutsideClick* one) {
        return one->node.element ? one->node.element->Order() : 0;
    };
    const CloseOnOutsideClick* top = this;
    // An equal order replaces the earlier find, so the later entry wins: of orders 10, 20, 20 it
    // is the third.
    for (const CloseOnOutsideClick* other : ActiveStack)
        if (order(other) >= order(top)) top = other;
    return top == this;
}

Task<> CloseOnOutsideClick::FadeAndClose() {
    // Closing waits for a fade that reports true; after any other the target stays open.
    if (!co_await FadeTo(*node.element, 0, fadeOutDuration, {.realTime = true})) co_return;
    node.element->opacity = 1;  // it may lie outside what is closed
    CloseTarget();
}

void CloseOnOutsideClick::CloseTarget() {
    Node& target = targetToClose ? *targetToClose : node;
    if (auto* panel = target.Get<UIPanelBase>())
        panel->Close();
    else
        target.SetActive(false);
}
