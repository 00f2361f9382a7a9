#include "actors/InteractionDetector.h"

#include "actors/AutoFarmSession.h"
#include "actors/Player.h"
#include "engine/Log.h"
#include "ui/LoadingPopup.h"
#include "ui/PanelDirectory.h"

void InteractionDetector::OnCreate() {
    Collider& body = *node.Get<Collider>();
    Listen(body.OnEnter, &InteractionDetector::HandleEnter);
    Listen(body.OnExit, &InteractionDetector::HandleExit);
}

void InteractionDetector::HandleEnter(Collider& other) {
    const NPC* npc = other.node.Get<NPC>();
    if (!npc || !npc->CanInteract()) return;
    const bool isOpen = bool(_interactableRange);
    _interactableRange = other;
    // Who arrives there sees the map first, not a panel, and whom the auto-farm leads past wants nothing.
    if (isOpen || LoadingPopup::IsShown() || AutoFarmSession::Active() || !PanelDirectory::Has("crafting")) return;
    PanelDirectory::Open("crafting");
    node.Get<Player>()->LetGoOfJoystick();  // else he would walk on behind the panel
}

void InteractionDetector::HandleExit(Collider* other) {
    if (_interactableRange == other) _interactableRange = nullptr;
}

void InteractionDetector::OnInteractButtonClicked() {
    Log::Info("interact");
    const NPC* npc = _interactableRange ? _interactableRange->node.Get<NPC>() : nullptr;
    if (npc && npc->CanInteract()) npc->Interact();
}

void NPC::Interact() const { Log::Info("npc interact"); }
