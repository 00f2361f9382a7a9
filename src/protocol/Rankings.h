/*
 * Holds the server's answers about rankings, scheduled events, gift codes, the golden hour and a
 * starter's progress, with small helpers that spare the game from interpreting them. The structs
 * fill themselves by Read, nested records included, and go out through the events at the end.
 * Lists and avatars are read in place by the same chained calls as plain fields.
 */
#pragma once
// Leaderboards, timed events and gifts, the golden hour and the starter period.

#include "engine/Event.h"
#include "protocol/Cosmetics.h"

struct LeaderboardPlayerEntry {
    int rank = 0;
    std::string username, displayName;
    int warMerit = 0;
    std::optional<AvatarData> avatar;

    // Returns a reference into this entry, so it must not outlive it. If both names are empty, so
    // is the result.
    const std::string& DisplayNameOrUsername() const { return displayName.empty() ? username : displayName; }

    void Read(const Fields& in) {
        in("rank", rank)("username", username)("displayName", displayName)("warMerit", warMerit)("avatar", avatar);
    }
};

struct LeaderboardClanEntry {
    int rank = 0;
    std::string clanName;
    int clanWarMerit = 0;
    // Optional, as are the other avatars here: check that it is set before using it.
    std::optional<AvatarData> avatar;

    void Read(const Fields& in) {
        in("rank", rank)("clanName", clanName)("clanWarMerit", clanWarMerit)("avatar", avatar);
    }
};

// One struct answers for both boards. `type` tells which was asked for, while Read looks for both
// lists whatever it says.
struct LeaderboardResultMessage {
    std::string type;  // the board asked for: "player" or "clan"
    std::vector<LeaderboardPlayerEntry> players;
    std::vector<LeaderboardClanEntry> clans;
    int myRank = 0, myMerit = 0;
    std::optional<AvatarData> myClanAvatar;

    void Read(const Fields& in) {
        in("type", type)("players", players)("clans", clans)("myRank", myRank)("myMerit", myMerit);
        in("myClanAvatar", myClanAvatar);
    }
};

// One flat struct for events of all kinds; `kind` decides which of the later fields mean
// something. Those of other kinds are read just the same, so ask the Is methods before using them.
struct EventScheduleEntry {
    std::string kind, key, name, mapId;
    bool active = false;
    int64_t startAt = 0, endAt = 0;
    float multiplier = 0;
    int alive = 0, total = 0;  // what remains of an invasion, and what it started with
    std::string stage;
    int64_t regEndAt = 0;  // end of a mount arena's registration

    // The kinds are compared exactly, capitals included. A kind unknown here answers false to all
    // three, and the entry is still kept with its name and times.
    bool IsGoldenHour() const { return kind == "golden_hour"; }
    bool IsInvasion() const { return kind == "invasion"; }
    bool IsMountArena() const { return kind == "mount_arena"; }

    void Read(const Fields& in) {
        in("kind", kind)("key", key)("name", name)("mapId", mapId)("active", active)("startAt", startAt);
        in("endAt", endAt)("multiplier", multiplier)("alive", alive)("total", total)("stage", stage);
        in("regEndAt", regEndAt);
    }
};

struct EventScheduleMessage {
    int64_t serverTime = 0;
    std::vector<EventScheduleEntry> entries;

    void Read(const Fields& in) { in("serverTime", serverTime)("entries", entries); }
};

// `kind` says what sort of reward this is and `key` which one.
struct GiftcodeRewardLine {
    std::string kind, key;
    int quantity = 0, evolved = 0;

    void Read(const Fields& in) { in("kind", kind)("key", key)("quantity", quantity)("evolved", evolved); }
};

struct GiftcodeResultMessage {
    bool success = false;
    std::string message, code;
    std::vector<GiftcodeRewardLine> rewards;

    void Read(const Fields& in) { in("success", success)("message", message)("code", code)("rewards", rewards); }
};

struct GoldenHourStateMessage {
    bool active = false;
    float multiplier = 0;
    bool resource = false, gold = false, greenDiamond = false;  // what it multiplies
    int64_t endAt = 0;

    // Computed from `multiplier` at each call, whether or not the golden hour is active.
    std::string MultiplierLabel() const;  // "x2", "x1.5"

    void Read(const Fields& in) {
        in("active", active)("multiplier", multiplier)("resource", resource)("gold", gold);
        in("greenDiamond", greenDiamond)("endAt", endAt);
    }
};

// A new key needs a count below, a line in Read and a case in GetValue; if it has a target, also a
// target field and a case in GetMilestone.
enum class StarterStatKey {
    KillMonster,
    KillBoss,
    KillPlayer,
    KillPet,
    KillBuilding,
    BreakTileMaterial,
    BreakTileWood,
    BreakTileIron
};

// Counts and targets lie in separate fields, and only four of the eight counts have a target. Go
// through the two getters to pair them by key.
struct StarterStatsMessage {
    bool isStarter = false;
    int killMonster = 0, killBoss = 0, killPlayer = 0, killPet = 0, killBuilding = 0;
    int breakTileMaterial = 0, breakTileWood = 0, breakTileIron = 0;
    int msKillMonster = 0, msBreakTileMaterial = 0, msBreakTileWood = 0, msBreakTileIron = 0;  // targets

    int GetValue(StarterStatKey key) const;
    // Check for 0 before dividing by it to show progress.
    int GetMilestone(StarterStatKey key) const;  // 0 where there is no target

    void Read(const Fields& in);
};

// How the game hears of them.
namespace NetworkEvents {
// Listeners get a reference to the message and must copy what they need later.
inline constinit Event<const StarterStatsMessage&> OnStarterStats;
inline constinit Event<const GoldenHourStateMessage&> OnGoldenHourState;
inline constinit Event<const LeaderboardResultMessage&> OnLeaderboardResult;
inline constinit Event<const GiftcodeResultMessage&> OnGiftcodeResult;
inline constinit Event<const EventScheduleMessage&> OnEventSchedule;
}  // namespace NetworkEvents
