#pragma once
// What the arena's board says, line by line from its top: how the player stands, who fights, who is next and who waits.

#include <string>
#include <vector>

#include "protocol/Arena.h"
#include "session/MountArenaSched.h"

struct MountArenaLine {
    enum class Kind : uint8_t { Header, Words, Sched, Pair, Entry };

    Kind kind;
    std::string text = {};                        // of headers and words
    bool mine = false;                            // it is about the player's own mount
    const MountArenaBoardEntry* a = nullptr;      // null: not on the board
    const MountArenaBoardEntry* b = nullptr;      // of a pair
    const MountArenaBoardFight* fight = nullptr;  // of a pair that fights
    int number = 0;                               // of an entry that waits, from 1
};

// They point into the board, which may be null: none has come yet.
std::vector<MountArenaLine> MountArenaLines(const MountArenaBoard* board, const MountArenaSched& sched,
                                            const std::string& mine);

// Whether it has begun, what is left of it, or that it is over.
std::string FightClock(const MountArenaBoardFight& fight, int64_t now);
