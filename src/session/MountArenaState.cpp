#include "session/MountArenaState.h"

// Each message may bring the schedule; one without an end is none.
void MountArenaState::ApplyMountArenaSched(const Fields& in) {
    std::optional<MountArenaSched> sched;
    in("sched", sched);
    if (sched && sched->endAt > 0) _state->sched = *sched;
}

void MountBattleState::HandleMountBattleStateRaw(const Fields& in) {
    auto snapshot = in.As<MountBattleSnapshot>();
    MountArenaState::ApplyMountArenaSched(in);
    *_snapshot = std::move(snapshot);
    OnChanged();
}

void MountArenaState::HandleMountArenaListRaw(const Fields& in) {
    auto board = in.As<MountArenaBoard>();
    ApplyMountArenaSched(in);
    _state->board = std::move(board);
    OnBoardChanged();
}

void MountArenaState::HandleMountArenaNpcRaw(const Fields& in) {
    auto npc = in.As<MountArenaNpcInfo>();
    ApplyMountArenaSched(in);
    _state->npc = std::move(npc);
    OnNpcChanged();
}

void MountArenaState::HandleActionResult(const std::string& kind, const Fields& in) {
    OnActionResult(kind, in.Or("ok", false));
}
