/*
 * Turns the board, the schedule and the player's own id into a flat list of lines. MountArenaLines
 * writes the schedule and the cases without entries itself and leaves the rest to Lines, which
 * sorts the mounts into fighting, next and waiting. The result points into the board, so the board
 * must outlive it unchanged. FightClock stands apart, since its text changes with time while the
 * lines stay as they are.
 */
#include "mounts/MountArenaLines.h"

#include <algorithm>
#include <unordered_map>
#include <unordered_set>

#include "mounts/MountBattleReplay.h"
#include "ui/L10n.h"

namespace {

using Kind = MountArenaLine::Kind;

// Sorts the mounts first and then writes the lines from top to bottom. The order in the
// constructor matters: _waiting needs the pairs, and MyStatus needs _entries, _upcoming and
// _waiting.
class Lines {
public:
    Lines(const MountArenaBoard& board, bool isLive, const std::string& mine) : _board(board), _mine(mine) {
        for (const MountArenaBoardEntry& entry : board.entries) _entries.try_emplace(entry.id, &entry);
        // While the fights aren't on, the next pairs are ignored, and their mounts count as
        // waiting unless they stand in a fight.
        if (isLive) _upcoming = board.upcoming;
        std::unordered_set<std::string_view> paired;
        for (const auto& fight : board.fights) paired.insert({fight.a, fight.b});
        for (const auto& pair : _upcoming) paired.insert({pair.a, pair.b});
        for (const MountArenaBoardEntry& entry : board.entries)
            if (!paired.contains(entry.id)) _waiting.push_back(&entry);

        const std::string status = MyStatus(isLive);
        if (!status.empty()) _lines.push_back({.kind = Kind::Words, .text = status, .mine = true});
        AddPairs(board.fights, "ui.mb.list.live");
        AddPairs(_upcoming, "ui.mb.list.next");
        AddWaiting();
    }
    // Moves the lines out, so it can give them once.
    std::vector<MountArenaLine> Take() { return std::move(_lines); }

private:
    // An empty _mine matches nothing, not even an empty id.
    bool IsMine(const std::string& id) const { return !_mine.empty() && id == _mine; }
    const MountArenaBoardEntry* Entry(const std::string& id) const {
        const auto found = _entries.find(id);
        return found == _entries.end() ? nullptr : found->second;
    }

    std::string MyStatus(bool isLive) const {
        if (_mine.empty() || !Entry(_mine)) return "";
        const auto isIn = [this](const auto& pair) { return IsMine(pair.a) || IsMine(pair.b); };
        // The nearest state wins: fighting, then next, then registered or waiting.
        const auto fight = std::ranges::find_if(_board.fights, isIn);
        if (fight != _board.fights.end())
            return L10n::Format("ui.mb.list.me_live",
                                L10n::Get(fight->pit == "east" ? "ui.mb.pit.east" : "ui.mb.pit.west"));
        const auto next = std::ranges::find_if(_upcoming, isIn);
        // Counted from 1, so the first pair to come gives 1.
        if (next != _upcoming.end()) return L10n::Format("ui.mb.list.me_next", next - _upcoming.begin() + 1);
        if (!isLive) return L10n::Get("ui.mb.list.me_registered");
        const auto waits = std::ranges::find(_waiting, _mine, &MountArenaBoardEntry::id);
        if (waits == _waiting.end()) return "";
        // Counts the mounts ahead: the third that waits, with two pairs before it, gets 2 + 2 * 2
        // = 6. Those that fight now aren't counted.
        return L10n::Format("ui.mb.list.me_waiting", size_t(waits - _waiting.begin()) + 2 * _upcoming.size());
    }

    void AddHeader(std::string text) { _lines.push_back({.kind = Kind::Header, .text = std::move(text)}); }

    template <class Pair>
    void AddPairs(const std::vector<Pair>& pairs, const char* title) {
        if (!pairs.empty()) AddHeader(L10n::Get(title));
        for (const Pair& pair : pairs) {
            MountArenaLine line{.kind = Kind::Pair, .mine = IsMine(pair.a) || IsMine(pair.b)};
            // Null when the id isn't on the board. The pair gets its line nevertheless.
            line.a = Entry(pair.a);
            line.b = Entry(pair.b);
            // Other pairs leave fight null and so have no clock. The pointer outlives this object
            // because board.fights comes in by reference; one into _upcoming would die with it.
            if constexpr (std::is_same_v<Pair, MountArenaBoardFight>) line.fight = &pair;
            _lines.push_back(line);
        }
    }

    void AddWaiting() {
        if (!_waiting.empty()) AddHeader(L10n::Format("ui.mb.list.waiting", _waiting.size()));
        int number = 0;
        for (const MountArenaBoardEntry* entry : _waiting)
            _lines.push_back({.kind = Kind::Entry, .mine = IsMine(entry->id), .a = entry, .number = ++number});
    }

    const MountArenaBoard& _board;
    const std::string& _mine;
    std::unordered_map<std::string_view, const MountArenaBoardEntry*> _entries;  // the first of each id
    std::vector<MountArenaPairing> _upcoming;                                    // only while the fights go on
    std::vector<const MountArenaBoardEntry*> _waiting;
    std::vector<MountArenaLine> _lines;
};

}  // namespace

std::vector<MountArenaLine> MountArenaLines(const MountArenaBoard* board, const MountArenaSched& sched,
                                            const std::string& mine) {
    std::vector<MountArenaLine> lines;
    const std::string phase = sched.Phase();
    const bool isLive = phase == "live";
    if (!isLive && sched.Known()) {
        // A phase other than register and closed gets the last title.
        const char* title = phase == "register" ? "ui.mb.list.reg_open"
                            : phase == "closed" ? "ui.mb.list.reg_closed"
                                                : "ui.mb.list.closed";
        lines.push_back({.kind = Kind::Header, .text = L10n::Get(title)});
        lines.push_back({.kind = Kind::Sched});
    }
    // No board yet reads as loading, a board without entries as empty. The schedule lines above
    // stay in both cases.
    if (!board || board->entries.empty()) {
        lines.push_back({.kind = Kind::Words, .text = L10n::Get(board ? "ui.mb.list.empty" : "ui.mb.list.loading")});
        return lines;
    }
    // The Lines object dies with this statement, but what it gives points into the board and not
    // into it.
    std::ranges::move(Lines(*board, isLive, mine).Take(), std::back_inserter(lines));
    return lines;
}

std::string FightClock(const MountArenaBoardFight& fight, int64_t now) {
    if (now < fight.startAt) return L10n::Get("ui.mb.list.starting");
    if (now >= fight.endAt) return L10n::Get("ui.mb.list.done");
    // Counts down from MAX_FIGHT_MS: 30000 ms after the start, 30 seconds less than the maximum
    // are left. endAt has no part in it, so a fight that ends early turns to done with time still
    // on its clock.
    return MountBattleReplay::Mmss(MountBattleReplay::MAX_FIGHT_MS - (double(now) - double(fight.startAt)));
}
