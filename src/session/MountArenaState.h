#pragma once
// What is known of the mount arena: fights to replay, the board, the schedule and the player's own entry.

#include <optional>
#include <string>

#include "engine/Event.h"
#include "engine/PerLogin.h"
#include "protocol/Arena.h"
#include "session/MountArenaSched.h"

class MountBattleState {
public:
    static const MountBattleSnapshot* Current() { return *_current ? &**_current : nullptr; }
    static constinit inline Event<> OnChanged;

    static void HandleMountBattleStateRaw(const Fields& in);

    // Where a fighter comes from: a server, or "_bot" for a mount of the house.
    static std::string ServerTag(std::string_view tenant);
    // "ann's Wolf", with its server if that isn't the one at home.
    static std::string OwnerMountLabel(std::string_view home, std::string_view tenant, std::string_view owner,
                                       std::string_view type);

    // ---- used nowhere else

    static void Clear();  // the arena is one without fighters

private:
    static inline PerLogin<std::optional<MountBattleSnapshot>> _current;
};

class MountArenaState {
public:
    static const MountArenaSched& Sched() { return _state->sched; }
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
