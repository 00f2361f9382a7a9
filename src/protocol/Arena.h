#pragma once
// The mount arena: its schedule, its board, and the fights that the server computes and the client replays.

#include <algorithm>

#include "engine/Geometry.h"
#include "protocol/Fields.h"

struct MountBattleLine {
    std::string k;  // a stat key
    float v = 0;

    void Read(const Fields& in) { in("k", k)("v", v); }
};

struct MountBattleFighter {
    std::string entryId, tenant, server, owner, type;
    int tier = 0;
    float maxHp = 1, speed = 3, cycleMs = 640;
    std::vector<MountBattleLine> lines;
    std::string evoKey;
    float evoValue = 0;
    std::string evoRarity;
    int wins = 0, losses = 0;

    bool IsEmpty() const { return entryId.empty() && type.empty(); }

    void Read(const Fields& in);
};

struct MountBattlePit {
    static constexpr size_t EVENT_STRIDE = 8;

    std::string key, phase = "idle", fightId;  // "west" or "east"; or "fight"
    int64_t startAt = 0;
    MountBattleFighter a, b;
    // The fight, EVENT_STRIDE numbers a blow: milliseconds after the start, who strikes (0 is a), damage, critical
    // above 0.5, reflected damage, heal, and the health of a and of b after it.
    std::vector<float> ev;
    std::vector<Vec2> pathA, pathB;
    float contactMs = 0, endMs = 0;
    int winner = 0;  // 0 is a
    bool ko = false;

    bool IsFight() const { return phase == "fight"; }
    size_t EventCount() const { return ev.size() / EVENT_STRIDE; }

    void Read(const Fields& in);
};

struct MountBattleSnapshot {
    std::string home;  // the server that hosts the arena
    std::vector<MountBattlePit> pits;
    std::vector<MountBattleLine> baseStats;  // what every fighter has before its own lines

    static const std::vector<MountBattleLine> DefaultBaseStats;  // to be shown when there are none
    const MountBattlePit* Pit(std::string_view key) const;

    void Read(const Fields& in) { in("home", home)("pits", pits)("base", baseStats); }
};

struct MountArenaBoardEntry {
    std::string id, tenant, server, owner, type, status;
    int tier = 0, lines = 0, wins = 0, losses = 0;

    void Read(const Fields& in) {
        in("id", id)("tenant", tenant)("server", server)("owner", owner)("type", type)("status", status);
        in("tier", tier)("lines", lines)("wins", wins)("losses", losses);
    }
};

struct MountArenaBoardFight {
    std::string pit, a, b;  // a and b are entries
    int64_t startAt = 0, endAt = 0;

    void Read(const Fields& in) { in("pit", pit)("a", a)("b", b)("startAt", startAt)("endAt", endAt); }
};

struct MountArenaPairing {
    std::string a, b;

    void Read(const Fields& in) { in("a", a)("b", b); }
};

struct MountArenaBoard {
    std::string home;
    std::vector<MountArenaBoardEntry> entries;
    std::vector<MountArenaBoardFight> fights;
    std::vector<MountArenaPairing> upcoming;

    void Read(const Fields& in) { in("home", home)("entries", entries)("fights", fights)("upcoming", upcoming); }

    // ---- used nowhere else

    const MountArenaBoardEntry* Entry(std::string_view id) const {  // null when there is none
        const auto entry = std::ranges::find(entries, id, &MountArenaBoardEntry::id);
        return entry == entries.end() ? nullptr : &*entry;
    }
};

// How the player stands in the arena.
struct MountArenaNpcInfo {
    bool available = false, registered = false;
    std::string entryId, mountId, status;
    int wins = 0, losses = 0, ahead = 0, cap = 1, meritToWar = 5;
    std::vector<std::string> keys;  // stat lines that can be claimed

    void Read(const Fields& in) {
        in("available", available)("registered", registered)("entryId", entryId)("mountId", mountId);
        in("status", status)("wins", wins)("losses", losses)("ahead", ahead)("cap", cap)("meritToWar", meritToWar);
        keys = in.Texts("keys");
        if (cap < 1) cap = 1;
        if (meritToWar <= 0) meritToWar = 5;
    }
};
