#include "ui/GlobalUIClickSound.h"

#include "engine/Button.h"
#include "ui/SoundManager.h"
#include "ui/UIPanelBase.h"

void GlobalUIClickSound::OnFrame() {
    const double now = Clock::RealTime();
    if (!Pointer::BeganThisFrame() || now - _lastPlayTime < cooldown || !IsClickable(Pointer::LastHit())) return;
    SoundManager::PlaySound("Click");
    _lastPlayTime = now;
}

// What is only dragged (a slider, the joystick) is silent, and so is a panel that closes when it is pressed beside its
// box.
bool GlobalUIClickSound::IsClickable(const Element* pressed) {
    if (!pressed || !pressed->Reacts()) return false;
    for (const Node* at = &pressed->node; at; at = at->Parent()) {
        if (at->Get<Button>()) return true;
        if (at->Get<PressHandler>()) return !at->Get<DragHandler>() && !at->Get<UIPanelBase>();
    }
    return false;
}
