#pragma once
// The box in which a unit strikes others: what touches it is told to the unit. The dead are told only of ends.

#include "actors/PlayerBase.h"

class PlayerHitboxDetector : public Component {
public:
    explicit PlayerHitboxDetector(const Hitbox& onFoot) : _onFoot(onFoot) {}

    void ApplyHitboxShape(const Hitbox& box);
    void RestoreHitboxShape() { ApplyHitboxShape(_onFoot); }
    void SetActive(bool active) { _hitboxCollider->SetEnabled(active); }

    void OnCreate() override;

private:
    const Hitbox _onFoot;
    Ref<PlayerBase> _owner;
    Ref<Collider> _hitboxCollider;
};
