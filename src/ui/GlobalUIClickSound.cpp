#include "ui/GlobalUIClickSound.h"

#include "engine/Pointer.h"
#include "ui/SoundManager.h"
#include "ui/UIPanelBase.h"

void GlobalUIClickSound::OnFrame() {
    const double now = Clock::RealTime();
    if (!Pointer::BeganThisFrame() || now - _lastPlayTime < cooldown || !IsClickable(Pointer::LastHit())) return;
    SoundManager::PlaySound("Click");
    _lastPlayTime = now;
}

// What is dragged (a slider, the joystick) is silent, and so is a panel that closes when it is pressed beside its box.
bool GlobalUIClickSound::IsClickable(const Element* pressed) {
    if (!pressed || !pressed->Reacts()) return false;
    for (const Node* at = &pressed->node; at; at = at->Parent()) {
        const bool isPressed = at->Get<PressHandler>();
        if (isPressed) return !at->Get<DragHandler>() && !at->Get<UIPanelBase>();
    }
    return false;
}
