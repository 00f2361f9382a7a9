/*
 * Holds the clan zones of one map, with their buildings, and answers questions about land, build
 * mode, shields and decay. RegisterMessages ties the server's messages to changes of that record:
 * whole zones go in through Put, single buildings are altered through Change or directly in their
 * zone's list. The event follows the change, and mostly goes out even if the clan or building is
 * unknown here. Which zone is the player's own isn't stored but found by clan name at each
 * question, so it follows the player object at once.
 */
#include "session/ClanZones.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "protocol/ClanTerritory.h"
#include "protocol/MessageTable.h"
#include "session/GameManager.h"
#include "session/MapSession.h"
#include "session/ServerClock.h"

namespace Events = NetworkEvents;

// ---- questions

ClanZoneData* ClanZones::Find(const std::string& clanId) {
    // The pointer leads into the map itself: handlers write through it, and it dangles once the
    // zone is erased or the map cleared.
    const auto zone = _zones->byClan.find(clanId);
    return zone == _zones->byClan.end() ? nullptr : &zone->second;
}

const ClanZoneData* ClanZones::TryGetZoneData(const std::string& clanId) { return Find(clanId); }

const ClanObjectData* ClanZones::FindBuilding(const std::string& objectId) {
    // A building's id doesn't tell its clan, so the zones are searched one after another.
    for (const auto& [clanId, zone] : All()) {
        const auto building = std::ranges::find(zone.objects, objectId, &ClanObjectData::id);
        if (building != zone.objects.end()) return &*building;
    }
    return nullptr;
}

bool ClanZones::IsClanBuildMode(const std::string& clanId) {
    const ClanZoneData* zone = Find(clanId);
    return zone && zone->buildMode;
}

int64_t ClanZones::GetBuildModeNextToggleAt(const std::string& clanId) {
    const ClanZoneData* zone = Find(clanId);
    return zone ? zone->buildModeNextToggleAt : 0;
}

bool ClanZones::IsClanRaidShielded(const std::string& clanId) {
    const ClanZoneData* zone = Find(clanId);
    // At the very millisecond of raidShieldUntil the shield is already over; 0 means none.
    return zone && ServerNowMs() < zone->raidShieldUntil;
}

int64_t ClanZones::GetUpkeepDecayAt(const std::string& clanId) {
    const ClanZoneData* zone = Find(clanId);
    return zone ? zone->upkeepDecayAt : 0;
}

bool ClanZones::IsLocalClan(const std::string& clanName) {
    const PlayerObject* player = GameManager::PlayerData();
    // Without the check for an empty name, a player without a clan would own any zone whose clan
    // name is empty.
    return player && !clanName.empty() && player->clanName == clanName;
}

const ClanZoneData* ClanZones::OwnZone() {
    for (const auto& [clanId, zone] : All())
        if (IsLocalClan(zone.clanName)) return &zone;
    return nullptr;
}

bool ClanZones::IsLocalClanBuildMode() {
    const ClanZoneData* zone = OwnZone();
    return zone && zone->buildMode;
}

// The zone is a square around its centre: with centre 100 and size 40 it reaches from 80 to 120 on
// either axis. Without a zone of one's own the answer is false.
bool ClanZones::IsInOwnZone(Vec2 position) {
    const ClanZoneData* zone = OwnZone();
    return zone && std::abs(position.x - zone->centerX) <= zone->size / 2 &&
           std::abs(position.y - zone->centerY) <= zone->size / 2;
}

// ---- changes

bool ClanZones::ForgetOtherMap() {
    // mapId is set by Put alone, so it tells where the stored zones came from; with no zones
    // stored it means nothing and isn't acted on.
    if (_zones->mapId == MapSession::CurrentMapId() || All().empty()) return false;
    _zones->byClan.clear();
    return true;
}

void ClanZones::Put(ClanZoneData zone) {
    _zones->mapId = MapSession::CurrentMapId();
    // std::move is a mere cast here: the key is read from zone before the assignment takes its
    // contents.
    _zones->byClan[zone.clanId] = std::move(zone);
}

// Stops at the first building with this id and does nothing when there is none. The change runs
// while the lists are being walked, so it must not add or remove buildings or zones.
void ClanZones::Change(const std::string& objectId, const std::function<void(ClanObjectData&)>& change) {
    for (auto& [clanId, zone] : _zones->byClan)
        for (ClanObjectData& building : zone.objects)
            if (building.id == objectId) return change(building);
}

void ClanZones::RegisterMessages(const MessageTable& on) {
    // ---- whole zones
    on.Always("clanzone_list", [](const Fields& in) {
        const auto list = in.As<ClanZoneListMessage>();
        // The list is complete in itself: zones that it doesn't name must go, which Put alone
        // wouldn't do.
        _zones->byClan.clear();
        for (const ClanZoneData& zone : list.zones) Put(zone);
        Events::OnClanZoneList(list);
    });
    on.Map("clanzone_upsert", [](const Fields& in) {
        const auto zone = in.As<ClanZoneData>();
        if (zone.clanId.empty()) return;
        // Put takes its own copy, as the event below still needs the zone. The stored zone is
        // replaced whole, buildings included.
        Put(zone);
        Events::OnClanZoneUpsert(zone);
    });
    on.Map("clanzone_removed", [](const Fields& in) {
        const std::string clanId = in.Required("clanId");
        _zones->byClan.erase(clanId);
        Events::OnClanZoneRemoved(clanId);
    });
    on.Map("clan_build_mode", [](const Fields& in) {
        const auto message = in.As<ClanBuildModeMessage>();
        if (ClanZoneData* zone = Find(message.clanId)) {
            zone->buildMode = message.buildMode;
            zone->buildModeNextToggleAt = message.nextToggleAt;
            // Switching the mode in either direction ends the "just built" state of what stands
            // there.
            for (ClanObjectData& building : zone->objects) building.justBuilt = false;
        }
        Events::OnClanBuildMode(message);
    });
    on.Map("clan_zone_shield", [](const Fields& in) {
        const std::string clanId = in.Or("clanId", "");
        const int64_t until = in.Or("until", int64_t(0));
        // Taken as it comes, so an earlier time shortens the shield and the default 0 ends it.
        if (ClanZoneData* zone = Find(clanId)) zone->raidShieldUntil = until;
        Events::OnClanZoneShield(clanId, until);
    });
    on.Map("clan_zone_upkeep", [](const Fields& in) {
        const std::string clanId = in.Or("clanId", "");
        const int64_t decayAt = in.Or("decayAt", int64_t(0));
        if (ClanZoneData* zone = Find(clanId)) zone->upkeepDecayAt = decayAt;
        Events::OnClanZoneUpkeep(clanId, decayAt);
    });

    // ---- single buildings
    on.Map("clan_object_added", [](const Fields& in) {
        const std::string clanId = in.Required("clanId");
        std::optional<ClanObjectData> building;
        in("object", building);
        if (!building) return;
        if (ClanZoneData* zone = Find(clanId)) {
            // A building told twice must not stand in the list twice; the newer record replaces
            // the older one and goes to the end.
            std::erase_if(zone->objects, [&](const ClanObjectData& known) { return known.id == building->id; });
            zone->objects.push_back(*building);
        }
        Events::OnClanObjectAdded(clanId, *building);
    });
    on.Map("clan_object_upgraded", [](const Fields& in) {
        std::optional<ClanObjectData> building;
        in("object", building);
        if (!building || building->id.empty()) return;
        // The record is overwritten in place, so fields that the message lacks don't keep their
        // old values.
        Change(building->id, [&](ClanObjectData& known) { known = *building; });
        Events::OnClanObjectUpgraded(*building);
    });
    on.Map("clan_object_skin", [](const Fields& in) {
        const std::string id = in.Required("id"), skin = in.Or("skin", "");
        Change(id, [&](ClanObjectData& building) { building.skin = skin; });
        Events::OnClanObjectSkin(id, skin);
    });
    on.Map("clan_object_destroyed", [](const Fields& in) {
        const std::string id = in.Required("id");
        // The message names no clan, so the building is taken out of whichever zone has it.
        for (auto& [clanId, zone] : _zones->byClan)
            std::erase_if(zone.objects, [&](const ClanObjectData& building) { return building.id == id; });
        Events::OnClanObjectDestroyed(id);
    });
    on.Map("clan_object_collapsed", [](const Fields& in) {
        const auto message = in.As<ClanObjectCollapsedMessage>();
        // A collapsed building stays in its zone, where FindBuilding still finds it, until a
        // message removes or restores it. The new decayAt is kept with it; restoring sets that
        // back to 0.
        Change(message.id, [&](ClanObjectData& building) {
            building.state = "collapsed";
            building.health = 0;
            building.decayAt = message.decayAt;
        });
        Events::OnClanObjectCollapsed(message);
    });
    on.Map("clan_object_restored", [](const Fields& in) {
        const auto message = in.As<ClanObjectRestoredMessage>();
        Change(message.id, [&](ClanObjectData& building) {
            building.state = "alive";
            building.health = Rounded(message.health);
            building.decayAt = 0;
        });
        Events::OnClanObjectRestored(message);
    });
}
