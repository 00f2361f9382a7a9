/*
 * Plays the effects of casts as child nodes and keeps two lists beside them: blows that wait for
 * their time, and zones that follow a monster. HandleCast sends pools and storms to Linger and the
 * rest to Await, from where they reach Impact at once, in OnFrame, or early when the list is full.
 * OnLateFrame moves the zones. From HandleRoomReconnected to HandleLoadComplete the flag
 * _awaitsMonsters keeps zones whose monster is missing; after that they end.
 */
#include "monsters/VfxDirector.h"

#include "actors/DamagePopupSpawner.h"
#include "actors/GamePlayerManager.h"
#include "effects/VfxClawSlash.h"
#include "effects/VfxGem.h"
#include "effects/VfxLightningStrike.h"
#include "effects/VfxSpike.h"
#include "effects/VfxStormZone.h"
#include "effects/VfxVoidRift.h"
#include "effects/VfxWaterPool.h"
#include "effects/VfxWaterRing.h"
#include "engine/Clock.h"
#include "monsters/MonsterController.h"
#include "monsters/MonsterSpawnManager.h"
#include "protocol/Effects.h"
#include "protocol/NetworkEvents.h"
#include "world/MapManager.h"

void VfxDirector::OnCreate() {
    Listen(NetworkEvents::OnVfxCast, &VfxDirector::HandleCast);
    Listen(NetworkEvents::OnVfxHit, &VfxDirector::HandleHit);
    Listen(NetworkEvents::OnRoomReconnected, &VfxDirector::HandleRoomReconnected);
    Listen(NetworkEvents::OnLoadComplete, &VfxDirector::HandleLoadComplete);
    Listen(MapManager::OnMapChanged, &VfxDirector::HandleMapChanged);
    VfxFixedFrames::PaintAll();
}

// ---- what each cast looks like

void VfxDirector::HandleCast(const VfxCastMessage& cast) {
    constexpr float Smallest = 0.1f, Largest = 1000;  // world units
    // The limit is 2 * 8 * 64 + 64 = 1088 children. A cast that comes when it is reached is
    // dropped whole.
    if (!HasRoom()) return;
    const Vec2 centre{cast.x, cast.y};
    const float lifetime = cast.durationMs / 1000;
    // Pools and storms have no blow to wait for, so they leave here and don't enter _active.
    if (cast.shape == "pool") return Linger(VfxWaterPool::Play(node, centre, cast.poolRadius, lifetime), cast.anchorId);
    if (cast.shape == "storm")
        return Linger(VfxStormZone::Play(node, centre, cast.poolRadius, lifetime), cast.anchorId);

    // A telegraphMs of 2000 puts the impact two seconds from now. A zoneRadius of 3 gives a
    // diameter of 6, and one of 0 is raised to 0.1.
    ActiveCast active{.impactAt = Clock::Time() + cast.telegraphMs / 1000,
                      .visual = cast.visual,
                      .diameter = std::clamp(2 * cast.zoneRadius, Smallest, Largest)};
    // Ring and strike add a telegraph but no zones, so Impact has no place for claws in them,
    // whatever their visual.
    if (cast.shape == "ring")
        active.telegraphs.push_back(VfxWaterRing::Play(node, centre, cast.ringRadius, cast.ringBand));
    else if (cast.shape == "strike")
        active.telegraphs.push_back(VfxLightningStrike::Play(node, cast.zones.front()));
    else
        MarkZones(active, cast.zones);
    Await(std::move(active));
}

void VfxDirector::MarkZones(ActiveCast& cast, const std::vector<Vec2>& zones) {
    for (const Vec2 zone : zones) {
        // Asked again for each zone, as each mark takes up room. At a limit the remaining zones
        // are left out, and the cast goes on with those it has.
        if (cast.zones.size() == MAX_ZONES_PER_CAST || !HasRoom()) return;
        cast.zones.push_back(zone);
        cast.telegraphs.push_back(Mark(cast, zone));
    }
}

// How a zone is marked until the blow lands.
IVfxTelegraph& VfxDirector::Mark(const ActiveCast& cast, Vec2 zone) {
    if (cast.visual == "spike") return VfxSpike::Play(node, zone);
    if (cast.visual == "gem") return VfxGem::Play(node, zone, cast.diameter);
    return VfxVoidRift::Play(node, zone, cast.diameter);
}

// ---- when it lands

void VfxDirector::Await(ActiveCast cast) {
    constexpr double AtOnce = 0.001;
    // Room is made before the new cast is looked at, so the front one lands even if the new one is
    // due at once. Front means the first to arrive, not the next to land.
    if (_active.size() == MAX_ACTIVE_CASTS) {
        Impact(_active.front());
        _active.erase(_active.begin());
    }
    // What is due within a millisecond skips the list rather than wait for the next OnFrame.
    if (cast.impactAt <= Clock::Time() + AtOnce)
        Impact(cast);
    else
        _active.push_back(std::move(cast));
}

void VfxDirector::Impact(const ActiveCast& cast) {
    for (const auto& telegraph : cast.telegraphs)
        if (telegraph) telegraph->Impact();
    if (cast.visual != "mantis_skill") return;
    for (const Vec2 zone : cast.zones)
        if (HasRoom()) VfxClawSlash::Play(node, zone, cast.diameter);
}

void VfxDirector::OnFrame() {
    std::erase_if(_active, [this](const ActiveCast& cast) {
        // The predicate runs once for each cast, so a due one lands once and is removed in the
        // same pass. Impact can be called from here because it leaves _active alone.
        if (cast.impactAt > Clock::Time()) return false;
        Impact(cast);
        return true;
    });
}

// ---- what lies under a monster

void VfxDirector::Linger(Component* zone, const std::string& anchorId) {
    MonsterController* anchor = MonsterSpawnManager::GetActiveMonster(anchorId);
    // After a reconnect the monster may not be known yet, so its id is kept for HandleLoadComplete
    // to look up. A zone that isn't listed plays on where it lies.
    const bool isYetToCome = _awaitsMonsters && !anchorId.empty();
    if (zone && (anchor || isYetToCome)) _anchored.push_back({zone, anchorId, anchor});
}

// After all monsters have moved. Whatever has lost its monster ends.
void VfxDirector::OnLateFrame() {
    std::erase_if(_anchored, [this](const AnchoredZone& anchored) {
        if (!anchored.zone) return true;
        Node& place = anchored.zone->node;
        // With a monster the zone follows it. Without one it stays put while monsters are awaited,
        // and ends otherwise. The entry goes once its reference is empty.
        if (anchored.anchor)
            place.SetPosition(VfxPixels::Snap(anchored.anchor->node.Position()));
        else if (!_awaitsMonsters)
            Destroy(place);
        return !anchored.zone;
    });
}

// ---- who was hit

void VfxDirector::HandleHit(const VfxHitMessage& hit) {
    // The source serves only ShowReflect. Damage over the victims is shown whoever struck.
    MonsterController* source =
        hit.sourceKind == "monster" ? MonsterSpawnManager::GetActiveMonster(hit.sourceId) : nullptr;
    for (const VfxVictim& victim : hit.victims) {
        DamagePopupSpawner::ShowDamage(GamePlayerManager::GetPlayer(victim.username), victim.damage, victim.isCrit);
        DamagePopupSpawner::ShowReflect(source, victim.reflect);
    }
}

// ---- other rooms, other maps

// Nobody knows whether the waiting blows still land. What lingers does so, and waits for its monster to come again.
void VfxDirector::HandleRoomReconnected() {
    // The exchange empties _active first, so OnFrame finds no blow left to land.
    for (const ActiveCast& cast : std::exchange(_active, {}))
        for (const auto& telegraph : cast.telegraphs)
            if (telegraph) Destroy(telegraph->node);
    _awaitsMonsters = true;
}

void VfxDirector::HandleLoadComplete() {
    // With the flag down, zones that find no monster below end in the next OnLateFrame.
    _awaitsMonsters = false;
    for (AnchoredZone& anchored : _anchored)
        if (!anchored.anchor) anchored.anchor = MonsterSpawnManager::GetActiveMonster(anchored.anchorId);
}

void VfxDirector::HandleMapChanged() {
    const std::string& mapId = MapManager::Instance->ActiveServerMapId();
    // Stores the new id and compares the old one in one step. When the map is the same, the
    // effects play on.
    if (mapId == std::exchange(_mapId, mapId)) return;
    // The waiting blows are dropped without landing. The loop below relies on Destroy taking a
    // child off the list at once. Entries of _anchored go later, when OnLateFrame finds their
    // zones gone.
    _active.clear();
    while (!node.Children().empty()) Destroy(*node.Children().back());
}
