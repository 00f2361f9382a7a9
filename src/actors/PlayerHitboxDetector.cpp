#include "actors/PlayerHitboxDetector.h"

void PlayerHitboxDetector::OnCreate() {
    _owner = node.GetAbove<PlayerBase>();
    _hitboxCollider = node.Add<Collider>();
    _hitboxCollider->asks = true;
    RestoreHitboxShape();
    Listen(_hitboxCollider->OnEnter, [this](Collider& other) {
        if (_owner && !_owner->IsDead()) _owner->OnHitboxEnter(other);
    });
    Listen(_hitboxCollider->OnStay, [this](Collider& other) {
        if (_owner && !_owner->IsDead()) _owner->OnHitboxStay(other);
    });
    Listen(_hitboxCollider->OnExit, [this](Collider* other) {
        if (_owner) _owner->OnHitboxExit(other);
    });
}

void PlayerHitboxDetector::ApplyHitboxShape(const Hitbox& box) {
    _hitboxCollider->size = box.size;
    _hitboxCollider->offset = box.offset;
}
