/*
 * Gives a unit a collider for its blows and passes on what enters, stays in or leaves it to the
 * PlayerBase found above the node; the box can change its shape and return to the one on foot.
 */
#include "actors/PlayerHitboxDetector.h"

#include "engine/Log.h"

void PlayerHitboxDetector::OnCreate() {
    _owner = node.GetAbove<PlayerBase>();
    if (!_owner) Log::Warning("[PlayerHitboxDetector] Không tìm thấy PlayerBase ở parent!");
    _hitboxCollider = node.Add<Collider>();
    _hitboxCollider->asks = true;
    // Needs the collider made above, since the shape is written straight into it.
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
