/*
 * Turns the server's messages about clan land into what stands on the map. OnSingletonAwake
 * subscribes to them all; those about whole zones create, redraw or destroy one ClanZoneView per
 * clan in _views, while those about existing buildings find their target by id through
 * ClanObjectBase::Find. Where OnChanged is raised, it comes after the change, so that listeners
 * who look again by id find the new state. OnFrame adds the one thing that no message brings, the
 * end of a raid shield.
 */
#include "land/ClanZoneManager.h"

#include "actors/GamePlayerManager.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "land/ClanTurretBase.h"
#include "land/ClanZoneView.h"
#include "protocol/Clan.h"
#include "protocol/ClanTerritory.h"
#include "protocol/NetworkEvents.h"
#include "session/ClanZones.h"
#include "world/MapManager.h"

namespace Events = NetworkEvents;

namespace {

// Walks the registry itself and not a copy, so the call must not take buildings out of it. Entries
// with an empty Ref are passed over.
template <class Call>
void EachBuildingOf(const std::string& clanId, Call call) {
    for (const auto& [id, building] : ClanObjectBase::AllObjects())
        if (building && building->OwnerClanId() == clanId) call(*building);
}

// Who is a friend, and may do something about their countdowns, follows from the local player's clan.
void RefreshAllOwners() {
    for (const auto& [id, building] : ClanObjectBase::AllObjects()) {
        if (!building) continue;
        building->RefreshHealthBarColor();
        building->RefreshUpkeepDecay();
    }
}

// Far beyond any map neighbouring places are the same number.
bool CanLieOnAMap(const ClanZoneData& zone) {
    constexpr float Furthest = MapManager::LargestMapSize / 2;
    // The outer edges count, not the centre: if Furthest were 500, land of size 40 could have its
    // centre no more than 480 out on either axis. A centre or size that is not a number fails the
    // comparison and is refused too.
    return std::abs(zone.centerX) + zone.size / 2 <= Furthest && std::abs(zone.centerY) + zone.size / 2 <= Furthest;
}

}  // namespace

void ClanZoneManager::OnSingletonAwake() {
    Log::Info("[ClanZone] Manager bootstrap OK");
    Log::Info(Filled("[ClanZone] Registry loaded: {0} skin", Registry<ClanZoneSkinConfig>::Rows().size()));
    Log::Info(Filled("[ClanZone] ObjectRegistry loaded: {0} type", Registry<BuildingKind>::Rows().size()));
    Listen(Events::OnClanZoneList, &ClanZoneManager::HandleList);
    Listen(Events::OnClanZoneUpsert, &ClanZoneManager::HandleUpsert);
    Listen(Events::OnClanZoneRemoved, &ClanZoneManager::HandleRemoved);
    Listen(Events::OnRoomReconnected, &ClanZoneManager::HandleRoomReconnected);
    Listen(Events::OnClanBuildMode, &ClanZoneManager::HandleBuildMode);
    Listen(Events::OnClanZoneShield, [](const std::string& clanId, int64_t) {
        EachBuildingOf(clanId, [](ClanObjectBase& building) { building.RefreshRaidShield(); });
    });
    Listen(Events::OnClanZoneUpkeep, [](const std::string& clanId, int64_t) {
        EachBuildingOf(clanId, [](ClanObjectBase& building) { building.RefreshUpkeepDecay(); });
    });
    Listen(Events::OnClanInfo, [](auto&) { RefreshAllOwners(); });
    Listen(Events::OnPlayerDataLoaded, RefreshAllOwners);
    Listen(Events::OnClanKicked, [](auto&) {
        RefreshAllOwners();
        OnChanged("", "");
    });

    // Single buildings. Blows and heals change no more than a bar; all others a whole panel.
    Listen(Events::OnClanObjectDamaged, &ClanZoneManager::HandleObjectDamaged);
    Listen(Events::OnClanObjectHealed, [](const std::string& id, float newHealth, float heal) {
        if (ClanObjectBase* building = ClanObjectBase::Find(id)) building->OnHealed(newHealth, heal);
    });
    Listen(Events::OnClanTurretFire, &ClanZoneManager::HandleTurretFire);
    Listen(Events::OnClanObjectDestroyed, &ClanZoneManager::HandleObjectDestroyed);
    Listen(Events::OnClanObjectAdded, [this](const std::string& clanId, const ClanObjectData& data) {
        const auto view = _views.find(clanId);
        // A building for a clan whose land is not shown is dropped: no view is made for it and
        // nobody is told.
        if (view == _views.end()) return;
        view->second->AddObject(data);
        OnChanged(clanId, data.id);
    });
    // The shared path for changes to one building: find it, change it, then tell the listeners. An
    // unknown id ends it silently. The owner is read after the call, so the call must leave the
    // building alive.
    const auto change = [](const std::string& id, const std::function<void(ClanObjectBase&)>& call) {
        ClanObjectBase* building = ClanObjectBase::Find(id);
        if (!building) return;
        call(*building);
        OnChanged(building->OwnerClanId(), id);
    };
    // The listeners below copy `change`, because they live on after this function has returned.
    // The inner lambdas may capture by reference, as they are run before `change` returns.
    Listen(Events::OnClanObjectUpgraded, [change](const ClanObjectData& data) {
        change(data.id, [&](ClanObjectBase& building) { building.ApplyServerUpdate(data); });
    });
    Listen(Events::OnClanObjectSkin, [change](const std::string& id, const std::string& skin) {
        change(id, [&](ClanObjectBase& building) { building.ApplySkin(skin); });
    });
    Listen(Events::OnClanObjectCollapsed, [change](const ClanObjectCollapsedMessage& message) {
        change(message.id, [&](ClanObjectBase& building) { building.SetCollapsed(true, message.decayAt); });
    });
    Listen(Events::OnClanObjectRestored, [change](const ClanObjectRestoredMessage& message) {
        change(message.id, [&](ClanObjectBase& building) { building.OnRestored(message.health, message.maxHealth); });
    });
}

// ---- whole zones

void ClanZoneManager::ClearAll() {
    // The map is emptied before the first view is destroyed, so whatever runs during the
    // destruction finds no half-cleared _views. The loop keeps the old map alive until it is done.
    for (auto& [clanId, view] : std::exchange(_views, {}))
        if (view) Destroy(view->node);
}

void ClanZoneManager::Show(const ClanZoneData& zone) {
    if (!CanLieOnAMap(zone)) return Log::Warning("[ClanZone] the land of '" + zone.clanName + "' lies on no map");
    Ref<ClanZoneView>& view = _views[zone.clanId];
    // The line above has already entered the clan, so the count includes it: with 100 lands shown,
    // a new clan makes 101 and is taken out again, while a clan already shown can still be
    // redrawn. The erase also ends the reference `view`, hence the return.
    if (!view && _views.size() > MostZones) {
        _views.erase(zone.clanId);
        return;
    }
    if (!view) view = node.AddChild("ClanZone_" + zone.clanName).Add<ClanZoneView>();
    view->Apply(zone);
}

void ClanZoneManager::HandleList(const ClanZoneListMessage& message) {
    Log::Info(Filled("[ClanZone] ◄ clanzone_list: {0} zone", message.zones.size()));
    // Clearing first removes clans that the new list no longer names, and lets MostZones count the
    // new ones alone.
    ClearAll();
    for (const ClanZoneData& zone : message.zones) Show(zone);
    OnChanged("", "");
}

void ClanZoneManager::HandleUpsert(const ClanZoneData& zone) {
    Log::Info(Filled("[ClanZone] ◄ clanzone_upsert: clan={0} size={1} evolved={2}", zone.clanId, zone.size,
                     zone.skinEvolved));
    Show(zone);
    OnChanged(zone.clanId, "");
}

void ClanZoneManager::HandleRemoved(const std::string& clanId) {
    Log::Info("[ClanZone] ◄ clanzone_removed: clan=" + clanId);
    const auto view = _views.find(clanId);
    // A clan without a view needs no redraw elsewhere either, so OnChanged is not raised.
    if (view == _views.end()) return;
    if (view->second) Destroy(view->second->node);
    _views.erase(view);
    OnChanged(clanId, "");
}

void ClanZoneManager::HandleRoomReconnected() {
    // A reconnection alone does not clear the land: if ForgetOtherMap answers false, the views
    // stay as they are.
    if (!ClanZones::ForgetOtherMap()) return;
    ClearAll();
    OnChanged("", "");
}

void ClanZoneManager::HandleBuildMode(const ClanBuildModeMessage& message) {
    // Runs whether build mode goes on or off; the flag in the message is only logged.
    EachBuildingOf(message.clanId, [](ClanObjectBase& building) { building.ClearJustBuilt(); });
    Log::Info(Filled("[ClanZone] ◄ clan_build_mode: clan={0} buildMode={1}", message.clanId,
                     message.buildMode ? "True" : "False"));
    OnChanged(message.clanId, "");
}

// ---- single buildings

void ClanZoneManager::HandleObjectDamaged(const ClanObjectDamagedMessage& message) {
    ClanObjectBase* building = ClanObjectBase::Find(message.id);
    if (!building) return;
    // When the message brings no health, it is reckoned from the last known one: 80 less a damage
    // of 30 gives 50.
    const float newHealth = message.newHealth.value_or(float(building->Health()) - message.damage);
    building->OnDamaged(newHealth, message.damage, message.isCrit);
    GamePlayerManager::OnRemoteHit(message.attackerUsername, building->node);
}

void ClanZoneManager::HandleObjectDestroyed(const std::string& objectId) {
    ClanObjectBase* building = ClanObjectBase::Find(objectId);
    if (!building) return;
    // A copy, not a reference: the string belongs to the building, which is destroyed before
    // OnChanged needs it.
    const std::string clanId = building->OwnerClanId();
    Destroy(building->node);
    OnChanged(clanId, objectId);
}

void ClanZoneManager::HandleTurretFire(const ClanTurretFireMessage& message) {
    // The cast gives null both for an unknown id and for a building of another class, so both end
    // in the warning below.
    if (auto* turret = dynamic_cast<ClanTurretBase*>(ClanObjectBase::Find(message.id)))
        return turret->HandleFire(message);
    Log::Warning(
        Filled("[ClanZone] clan_turret_fire: the building '{0}' ({1}) is no turret", message.id, message.type));
}

// A shield ends without a word.
void ClanZoneManager::OnFrame() {
    // Once a second is enough for an icon, and it spares a walk through all buildings in each
    // frame.
    if (Clock::RealTime() < _nextShieldCheckAt) return;
    _nextShieldCheckAt = Clock::RealTime() + 1;
    // Asks only whether a shield has an end time, not whether that still lies ahead: it is the
    // refresh after that time that lets a building notice that its shield is over.
    for (const auto& [clanId, zone] : ClanZones::All())
        if (zone.raidShieldUntil > 0)
            EachBuildingOf(clanId, [](ClanObjectBase& building) { building.RefreshRaidShield(); });
}
