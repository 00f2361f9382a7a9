#pragma once
// What clans have laid up in their main buildings, as the server last told it: stones that raise the clan's level, and
// what their land consumes.

#include <array>
#include <map>
#include <string>
#include <vector>

#include "engine/PerLogin.h"
#include "protocol/ClanTerritory.h"

class ClanLevelCache {
public:
    static const ClanLevelStateMessage* Get(const std::string& clanId);  // null when the server told none
    static int Stones(const ClanLevelStateMessage& state, int row);      // 0 where there is no such row
    static int FullRows(const ClanLevelStateMessage& state);             // from the first one on
    static void HandleClanLevelStateRaw(const Fields& in);

private:
    static inline PerLogin<std::map<std::string, ClanLevelStateMessage>> _byClan;
};

class ClanUpkeepCache {
public:
    // What land consumes; below, a type is its number here.
    static constexpr std::array<const char*, 3> Types{"material", "wood", "iron"};
    struct Stack {
        std::string type;
        int quantity;
        bool operator==(const Stack&) const = default;
    };

    static const ClanUpkeepStateMessage* Get(const std::string& clanId);  // null when the server told none
    static int Stock(const ClanUpkeepStateMessage& state, int type);
    static int StackOf(const ClanUpkeepStateMessage& state, int type);     // what lies in one cell
    static int64_t RemainingMinutes(const ClanUpkeepStateMessage& state);  // −1: for ever
    static int64_t StackCount(const ClanUpkeepStateMessage& state);
    static std::vector<Stack> Slots(const ClanUpkeepStateMessage& state);  // at most MostSlots of them
    static constexpr int MostSlots = 200;                                  // however much the server names
    static void HandleClanUpkeepStateRaw(const Fields& in);

    // ---- used nowhere else

    static float Need(const ClanUpkeepStateMessage& state, int type);  // a day

private:
    static inline PerLogin<std::map<std::string, ClanUpkeepStateMessage>> _byClan;
};
