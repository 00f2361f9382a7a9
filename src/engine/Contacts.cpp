#include "engine/Contacts.h"

#include <algorithm>

namespace {

struct Pair {
    Ref<Collider> asking, other;
    bool operator==(const Pair& o) const { return asking == o.asking && other == o.other; }
};

std::vector<Collider*> colliders;  // in the order in which they were switched on
std::vector<Pair> touching, before;
std::vector<Pair> ignored;

bool IsIgnored(Collider& a, Collider& b) {
    return std::any_of(ignored.begin(), ignored.end(), [&](const Pair& pair) {
        return (pair.asking == &a && pair.other == &b) || (pair.asking == &b && pair.other == &a);
    });
}

bool IsIn(const std::vector<Pair>& list, const Pair& pair) {
    return std::find(list.begin(), list.end(), pair) != list.end();
}

// A handler may destroy either one, so the second side is told only while both still stand.
void Tell(const Pair& pair, Event<Collider&> Collider::*event) {
    if (pair.asking && pair.other) (*pair.asking.*event)(*pair.other);
    if (pair.asking && pair.other) (*pair.other.*event)(*pair.asking);
}

}  // namespace

Rect Collider::Area() const {
    const Transform& world = node.World();
    const Vec2 centre = world * offset;
    return Rect::Around(centre, {size.x * std::abs(world.a), size.y * std::abs(world.d)});
}

bool Collider::Touches(const Collider& other) const {
    const Ref<Collider> self(const_cast<Collider*>(this)), that(const_cast<Collider*>(&other));
    return std::any_of(touching.begin(), touching.end(), [&](const Pair& pair) {
        return (pair.asking == self && pair.other == that) || (pair.asking == that && pair.other == self);
    });
}

void Collider::OnEnable() { colliders.push_back(this); }
void Collider::OnDisable() { std::erase(colliders, this); }

void Contacts::Step() {
    std::swap(touching, before);
    touching.clear();
    for (size_t i = 0; i < colliders.size(); ++i) {
        if (!colliders[i]->asks) continue;
        Collider& asking = *colliders[i];
        const Rect area = asking.Area();
        for (size_t j = 0; j < colliders.size(); ++j) {
            Collider& other = *colliders[j];
            if (&other.node == &asking.node || (other.asks && j < i)) continue;
            if (area.Overlaps(other.Area()) && !IsIgnored(asking, other)) touching.push_back({asking, other});
        }
    }
    for (const Pair& pair : before) {
        if (IsIn(touching, pair)) continue;
        if (pair.asking) pair.asking->OnExit(pair.other.Get());
        if (pair.other) pair.other->OnExit(pair.asking.Get());
    }
    for (const Pair& pair : touching)
        if (!IsIn(before, pair)) Tell(pair, &Collider::OnEnter);
    for (const Pair& pair : touching)
        if (IsIn(before, pair)) Tell(pair, &Collider::OnStay);
}

std::vector<Collider*> Contacts::Overlapping(const Rect& area) {
    std::vector<Collider*> found;
    for (Collider* box : colliders)
        if (area.Overlaps(box->Area())) found.push_back(box);
    return found;
}

void Contacts::IgnorePair(Collider& a, Collider& b, bool isIgnored) {
    std::erase_if(ignored, [&](const Pair& pair) {
        return !pair.asking || !pair.other || (pair.asking == &a && pair.other == &b) ||
               (pair.asking == &b && pair.other == &a);
    });
    if (isIgnored) ignored.push_back({a, b});
}

void Contacts::Clear() {
    colliders.clear();
    touching.clear();
    ignored.clear();
}
