#pragma once
// Who makes things for players is asked by walking right up to him: the local player notices him, and the crafting
// panel opens, once each time.

#include "engine/Contacts.h"

// On the box of someone who can be asked.
class NPC : public Component {
public:
    bool isDoing = false;  // too busy
    bool CanInteract() const { return !isDoing; }

    // ---- used nowhere else

    void Interact() const;
};

// On the local player.
class InteractionDetector : public Component {
public:
    void OnCreate() override;

    // ---- used nowhere else

    void OnInteractButtonClicked();  // asks whoever is near

private:
    void HandleEnter(Collider& other);
    void HandleExit(Collider* other);

    Ref<Collider> _interactableRange;  // the player stands in it
};
