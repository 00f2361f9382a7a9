#pragma once
// What is known of the mount arena: fights to replay, the board, the schedule and the player's own entry.

#include <optional>
#include <string>

#include "engine/Event.h"
#include "engine/PerLogin.h"
#include "protocol/Arena.h"

class MountBattleState {
public:
    static const MountBattleSnapshot* Snapshot() { return *_snapshot ? &**_snapshot : nullptr; }
    static constinit inline Event<> OnChanged;

    static void HandleMountBattleStateRaw(const Fields& in);

private:
    static inline PerLogin<std::optional<MountBattleSnapshot>> _snapshot;
};

class MountArenaState {
public:
    static const MountArenaSched* Sched() { return _state->sched.endAt > 0 ? &_state->sched : nullptr; }
    static const MountArenaBoard* Board() { return _state->board ? &*_state->board : nullptr; }
    static const MountArenaNpcInfo* Npc() { return _state->npc ? &*_state->npc : nullptr; }
    static constinit inline Event<> OnBoardChanged;
    static constinit inline Event<> OnNpcChanged;
    static constinit inline Event<const std::string&, bool> OnActionResult;  // "register", "claim" …, success

    static void HandleMountArenaListRaw(const Fields& in);
    static void HandleMountArenaNpcRaw(const Fields& in);
    static void HandleActionResult(const std::string& kind, const Fields& in);
    static void ApplyMountArenaSched(const Fields& in);

private:
    struct State {
        MountArenaSched sched;
        std::optional<MountArenaBoard> board;
        std::optional<MountArenaNpcInfo> npc;
    };
    static inline PerLogin<State> _state;
};
