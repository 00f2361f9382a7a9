#pragma once
// Colliders are boxes in the world; Contacts says who touches whom. Nothing bounces: they only notice.
//
// Those that ask (the local player's few) are tested against all others after every step: exits first, then
// enters, then stays, the oldest first, both sides told. One that is switched off or destroyed gives its exit in
// the next step.

#include <vector>

#include "engine/Node.h"

class Collider : public Component {
public:
    Vec2 size{1, 1};
    Vec2 offset;
    bool asks = false;

    // Called on this one with the other.
    Event<Collider&> OnEnter, OnStay;
    Event<Collider*> OnExit;  // null when the other has been destroyed

    Rect Area() const;  // in the world
    bool Contains(Vec2 point) const { return Area().Contains(point); }

    void OnEnable() override;
    void OnDisable() override;
};

class Contacts {
public:
    static void Step();
    // Everything that overlaps the area, oldest first.
    static std::vector<Collider*> Overlapping(const Rect& area);
    static void IgnorePair(Collider& a, Collider& b, bool ignored = true);
    static void Clear();
};
