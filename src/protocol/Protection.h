#pragma once
// What keeps a player from being attacked, and the zones where it holds.

#include "engine/Event.h"
#include "engine/Geometry.h"
#include "protocol/Stats.h"

struct ShieldStateMessage {
    std::string username;
    bool active = false;
    int64_t expireAt = 0;
    bool starter = false;  // lasts until the server ends it

    void Read(const Fields& in) {
        in("username", username)("active", active)("expireAt", expireAt)("starter", starter);
    }
};

struct ShieldExpiredMessage {
    std::string username, reason = "timeout";

    void Read(const Fields& in) { in("username", username)("reason", reason); }
};

struct SafeZoneStateMessage {
    std::string username;
    bool inside = false;
    std::string zoneName;

    void Read(const Fields& in) { in("username", username)("inside", inside)("zoneName", zoneName); }
};

struct SafeZoneEntry {
    std::string id, name;
    float xMin = 0, yMin = 0, xMax = 0, yMax = 0;

    float Width() const { return xMax - xMin; }
    float Height() const { return yMax - yMin; }
    Vec2 Center() const { return {(xMin + xMax) / 2, (yMin + yMax) / 2}; }

    void Read(const Fields& in) {
        in("id", id)("name", name).Place("xMin", xMin, "yMin", yMin).Place("xMax", xMax, "yMax", yMax);
    }
};

struct SafeZoneListMessage {
    std::string mapId;
    std::vector<SafeZoneEntry> zones;

    void Read(const Fields& in) { in("mapId", mapId)("zones", zones); }
};

// The ground where an invader died.
struct InvasionCorpseZone {
    std::string id;
    float x = 0, y = 0, radius = 0, remainMs = 0;

    void Read(const Fields& in) { in("id", id).Place("x", x, "y", y)("radius", radius)("remainMs", remainMs); }
};

// The answer to eating a soup, and the buff while it lasts.
struct EatSoupResultMessage {
    bool success = false;
    std::string message, soupId;
    int soupEvolved = -1;
    std::vector<Stat> buffStats;
    int durationSeconds = 0;
    int64_t expireAt = 0;

    void Read(const Fields& in) {
        success = in.OnlyTrue("success");
        in("message", message)("soupId", soupId)("soupEvolved", soupEvolved)("buffStats", buffStats);
        in("durationSeconds", durationSeconds)("expireAt", expireAt);
    }
};

// How the game hears of them.
namespace NetworkEvents {
inline constinit Event<const EatSoupResultMessage&> OnEatSoupResult;
inline constinit Event<> OnRespawnDenied;
inline constinit Event<const ShieldStateMessage&> OnShieldState;
inline constinit Event<const ShieldExpiredMessage&> OnShieldExpired;
inline constinit Event<const SafeZoneStateMessage&> OnSafeZoneState;
inline constinit Event<const SafeZoneListMessage&> OnSafeZoneList;
inline constinit Event<const std::string&, bool> OnInvasionZoneState;  // username, inside
inline constinit Event<const InvasionCorpseZone&> OnInvasionCorpseZone;
inline constinit Event<const std::string&, const std::string&> OnPlayerAuraUpdate;  // username, aura
inline constinit Event<const std::string&> OnPlayerNametagUpdate;  // username: the player's record has the new tiers
inline constinit Event<const std::string&> OnPlayerVfxAnimUpdate;  // likewise
}  // namespace NetworkEvents
