#pragma once
// The clans' land on the map where the player is, as the server tells of it: whose ground it is, what stands there, and
// what may be done now. land/ClanZoneManager draws it.
//
//     if (ClanZones::IsInOwnZone(player.Position()) && !ClanZones::IsLocalClanBuildMode()) …

#include <functional>
#include <map>
#include <string>

#include "engine/Geometry.h"
#include "engine/PerLogin.h"
#include "protocol/ClanTerritory.h"

class MessageTable;

class ClanZones {
public:
    static const std::map<std::string, ClanZoneData>& All() { return _zones->byClan; }  // by the clan's id
    static const ClanZoneData* TryGetZoneData(const std::string& clanId);               // null when it has no land here
    // Null when no such building stands here. Its health is as last told whole: blows change only the building itself.
    static const ClanObjectData* FindBuilding(const std::string& objectId);

    static bool IsClanBuildMode(const std::string& clanId);
    static int64_t GetBuildModeNextToggleAt(const std::string& clanId);  // 0: none, like all that is asked of a clan
    static bool IsClanRaidShielded(const std::string& clanId);
    static int64_t GetUpkeepDecayAt(const std::string& clanId);

    // ---- the local player's clan. Clans are the same when their names are.

    static bool IsLocalClan(const std::string& clanName);
    static const ClanZoneData* OwnZone();
    static bool IsLocalClanBuildMode();
    static bool IsInOwnZone(Vec2 position);  // its edge counts

    // What the server says of them changes the records first; then everybody hears of it.
    static void RegisterMessages(const MessageTable& on);

    // The land of a map that the player has left is not that of the next one. True when there was any.
    static bool ForgetOtherMap();

private:
    struct Zones {
        std::string mapId;  // that they lie on
        std::map<std::string, ClanZoneData> byClan;
    };
    static void Put(ClanZoneData zone);
    static ClanZoneData* Find(const std::string& clanId);
    static void Change(const std::string& objectId, const std::function<void(ClanObjectData&)>& change);

    static inline PerLogin<Zones> _zones;
};
