#pragma once
// Stat lines: the common shape of stats, effects, buffs and bonuses everywhere in the protocol.

#include "protocol/Fields.h"

struct Stat {
    std::string key;
    float value = 0;

    void Read(const Fields& in) { in("key", key)("value", value); }
    bool operator==(const Stat&) const = default;
};

// Monsters, clan buildings and clan pets leave out lines without a key; everyone else keeps them.
inline std::vector<Stat> KeyedStats(const Fields& in, std::string_view key) {
    std::vector<Stat> stats;
    in(key, stats);
    std::erase_if(stats, [](const Stat& stat) { return stat.key.empty(); });
    return stats;
}
