/*
 * Finds overlapping boxes and turns the difference between two steps into exit, enter and stay
 * events. Enabled colliders register themselves in one shared list; Step compares those that ask
 * with the rest, then sets the pairs found against those of the step before. Pairs hold Refs,
 * because a handler may destroy a collider while events are still being given out.
 */
#include "engine/Contacts.h"

#include <algorithm>

#include "engine/FetchEarly.h"

namespace {

struct Pair {
    Ref<Collider> asking, other;
    bool isNew = false, isMissed = false;
    bool operator==(const Pair& o) const { return asking == o.asking && other == o.other; }
    // Matches in either order, while operator== also wants the same one asking.
    bool Joins(const Collider& a, const Collider& b) const {
        return (asking == &a && other == &b) || (asking == &b && other == &a);
    }
};

std::vector<Collider*> colliders;  // in the order in which they were switched on
std::vector<Pair> touching, before;
std::vector<Pair> ignored;

bool AreIn(const std::vector<Pair>& list, const Collider& a, const Collider& b) {
    return std::any_of(list.begin(), list.end(), [&](const Pair& pair) { return pair.Joins(a, b); });
}

bool IsIn(const std::vector<Pair>& list, const Pair& pair) {
    return std::find(list.begin(), list.end(), pair) != list.end();
}

// A handler may destroy either one, so each side is told only while both still stand. False if neither was.
bool Tell(const Pair& pair, Event<Collider&> Collider::* event) {
    if (!pair.asking || !pair.other) return false;
    (*pair.asking.*event)(*pair.other);
    if (pair.asking && pair.other) (*pair.other.*event)(*pair.asking);
    return true;
}

}  // namespace

Rect Collider::Area() const {
    const Transform& world = node.World();
    const Vec2 centre = world * offset;
    // The absolute values keep the sides positive on a mirrored node: a width of 2 times -1.5
    // gives 3.
    return Rect::Around(centre, {size.x * std::abs(world.a), size.y * std::abs(world.d)});
}

void Collider::OnEnable() { colliders.push_back(this); }
// Once off the list it is found in no new pair, which is what brings about its exit.
void Collider::OnDisable() { std::erase(colliders, this); }

void Contacts::Step() {
    std::swap(touching, before);
    touching.clear();
    for (size_t i = 0; i < colliders.size(); ++i) {
        if (!colliders[i]->asks) continue;
        Collider& asking = *colliders[i];
        const Rect area = asking.Area();
        for (size_t j = 0; j < colliders.size(); ++j) {
            // The collider is fetched first and its transform half that distance later, since
            // reaching the transform means reading the collider.
            if (j + 2 * PlacesAhead < colliders.size()) FetchEarly(colliders[j + 2 * PlacesAhead]);
            if (j + PlacesAhead < colliders.size()) FetchEarly(&colliders[j + PlacesAhead]->node.World());
            Collider& other = *colliders[j];
            // Nothing meets itself, and two that both ask are tested once, from the older one's
            // side.
            if (&other.node == &asking.node || (other.asks && j < i)) continue;
            if (area.Overlaps(other.Area()) && !AreIn(ignored, asking, other)) touching.push_back({asking, other});
        }
    }
    // Who has come and who has gone is settled before anybody is told, for those who are told may destroy others.
    for (Pair& pair : touching) pair.isNew = !IsIn(before, pair);
    // Leaves only the ended pairs in before, so isNew must be settled first. If coin and door were
    // touched and now door and wall are, wall is new and coin exits.
    std::erase_if(before, [](const Pair& pair) { return IsIn(touching, pair); });
    for (const Pair& pair : before) {
        if (pair.asking) pair.asking->OnExit(pair.other.Get());
        if (pair.other) pair.other->OnExit(pair.asking.Get());
    }
    // The handlers must not call Step or Clear, which would change the list being walked here.
    for (Pair& pair : touching)
        if (pair.isNew) pair.isMissed = !Tell(pair, &Collider::OnEnter);
    for (const Pair& pair : touching)
        if (!pair.isNew) Tell(pair, &Collider::OnStay);
    std::erase_if(touching, [](const Pair& pair) { return pair.isMissed; });  // who never came cannot go
}

std::vector<Collider*> Contacts::Overlapping(const Rect& area) {
    std::vector<Collider*> found;
    for (Collider* box : colliders)
        if (area.Overlaps(box->Area())) found.push_back(box);
    return found;
}

void Contacts::IgnorePair(Collider& a, Collider& b, bool isIgnored) {
    // Drops an earlier entry in either order, so a pair is listed once at most, and clears out
    // destroyed colliders on the way.
    std::erase_if(ignored, [&](const Pair& pair) { return !pair.asking || !pair.other || pair.Joins(a, b); });
    if (isIgnored) ignored.push_back({a, b});
}

// The list before needs no clearing: the next Step swaps the empty touching into it and clears
// what it held.
void Contacts::Clear() {
    colliders.clear();
    touching.clear();
    ignored.clear();
}
