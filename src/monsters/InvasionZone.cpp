/*
 * Draws the circle round an invasion boss and keeps it for a time after his death. While he lives
 * the component holds it in _zone; DetachAndLinger hands it over to the shared list _lingering,
 * where Hold gives it a timer that takes it off the list and fades it. Linger starts at that
 * second stage, for a boss already dead.
 */
#include "monsters/InvasionZone.h"

constexpr float UsualRadius = 15;

static void FadeOut(CircleZone& zone) { zone.PlayFadeOut(0.5f, 1); }

void InvasionZone::OnCreate() {
    // Hung on the boss's parent so that it can outlive him. A radius of 0 or less becomes 15, a
    // width of 30.
    _zone = CircleZone::Create(*node.Parent(), "InvasionZone_" + node.name, node.Position(),
                               2 * (_radius > 0 ? _radius : UsualRadius), CircleZone::Safe, &node);
}

// Gone without dying.
void InvasionZone::OnDestroy() {
    if (_zone) FadeOut(*_zone);
}

void InvasionZone::DetachAndLinger(const std::string& bossId, float seconds) {
    // With _zone emptied, the later OnDestroy finds nothing to fade.
    const Ref<CircleZone> zone = std::exchange(_zone, nullptr);
    if (!zone) return;
    zone->StopFollow();
    if (seconds > 0)
        Hold(bossId, *zone, seconds);
    else
        FadeOut(*zone);
}

void InvasionZone::Linger(Node& parent, const std::string& bossId, Vec2 position, float radius, float seconds) {
    constexpr size_t MostZones = 50;  // whatever the server says
    if (radius <= 0 || seconds <= 0 || FindLingering(bossId) || _lingering->size() >= MostZones) return;
    Hold(bossId, CircleZone::Create(parent, "InvasionZone_dead_" + bossId, position, 2 * radius, CircleZone::Safe),
         seconds);
}

CircleZone* InvasionZone::FindLingering(const std::string& bossId) {
    const auto found = std::ranges::find(*_lingering, bossId, &Lingering::bossId);
    // An empty id finds nothing, so circles without one don't replace each other.
    return bossId.empty() || found == _lingering->end() ? nullptr : found->zone.Get();
}

void InvasionZone::Hold(const std::string& bossId, CircleZone& zone, float seconds) {
    if (CircleZone* other = FindLingering(bossId)) Destroy(other->node);
    std::erase_if(*_lingering, [](auto& one) { return !one.zone; });
    _lingering->push_back({bossId, zone});
    zone.Later("expire", seconds, [&zone] {
        // Off the list before it fades, so a fading circle no longer counts as the boss's.
        std::erase_if(*_lingering, [&](auto& one) { return one.zone == &zone; });
        FadeOut(zone);
    });
}

void InvasionZone::ClearLingering() {
    for (const Lingering& one : std::exchange(*_lingering, {}))
        if (one.zone) Destroy(one.zone->node);
}
