#pragma once
// What protects a player from others, as the server announced it: shields, safe zones, invasion zones. Entries
// outlive a return to the same seat; times are the server's and are checked when asked for.
// The local player's soup buff stands here too, for it runs out in the same way.

#include <map>
#include <set>
#include <string>

#include "engine/PerLogin.h"
#include "protocol/Protection.h"

class Protection {
public:
    static int64_t GetShieldExpireAt(const std::string& username);  // server milliseconds, 0 without a shield
    static bool IsUserInSafeZone(const std::string& username);
    static bool IsUserInInvasionZone(const std::string& username);
    static const EatSoupResultMessage* GetActiveSoup();  // null without one

    static void ClearStaleSoupState();
    // For a figure that leaves the map.
    static void ClearRemoteStateCache(const std::string& username);
    // For the local player who does, or may have: what protects only him stays.
    static void ForgetMap();

    // As messages and as "info" tell it.
    static void Apply(const ShieldStateMessage& state);
    static void Apply(const SafeZoneStateMessage& state);
    static void Apply(const EatSoupResultMessage& result);

    static void HandleShieldStateRaw(const Fields& in);
    static void HandleShieldExpiredRaw(const Fields& in);
    static void HandleSafeZoneStateRaw(const Fields& in);
    static void HandleInvasionZoneStateRaw(const Fields& in);
    static void HandleInvasionZoneSnapshotRaw(const Fields& in);
    static void HandleEatSoupResultRaw(const Fields& in);

    // ---- used nowhere else

    static std::string GetSafeZoneNameForUser(const std::string& username);

private:
    struct State {
        std::map<std::string, int64_t> shieldExpireByUser;
        std::map<std::string, std::string> safeZoneNameByUser;
        std::set<std::string> inInvasionZoneUsers;
        std::optional<EatSoupResultMessage> activeSoup;
    };
    static inline PerLogin<State> _state;
};
