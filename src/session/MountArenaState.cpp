/*
 * Takes in the arena's messages, keeps the latest of each kind and tells the listeners. The
 * handlers for the fights, the board and the NPC also pass their message to ApplyMountArenaSched,
 * so that the one shared schedule stays current whichever comes. Action results are only passed
 * on, not kept.
 */
#include "session/MountArenaState.h"

#include "ui/L10n.h"
#include "ui/Names.h"

// Each message may bring the schedule; one without an end is none.
void MountArenaState::ApplyMountArenaSched(const Fields& in) {
    std::optional<MountArenaSched> sched;
    in("sched", sched);
    // Without a usable schedule in the message, the one known before stays.
    if (sched && sched->Known()) _state->sched = *sched;
}

void MountBattleState::HandleMountBattleStateRaw(const Fields& in) {
    auto snapshot = in.As<MountBattleSnapshot>();
    MountArenaState::ApplyMountArenaSched(in);
    *_current = std::move(snapshot);
    // Snapshot and schedule are both in place by now, so a listener may read either.
    OnChanged();
}

void MountBattleState::Clear() {
    _current->reset();
    OnChanged();
}

std::string MountBattleState::ServerTag(std::string_view tenant) {
    if (tenant.empty()) return "?";
    if (tenant == "_bot") return "BOT";
    std::string tag(tenant);
    // Only a first letter from a to z is raised: "s1" becomes "S1".
    if (tag[0] >= 'a' && tag[0] <= 'z') tag[0] = char(tag[0] - 'a' + 'A');
    return tag;
}

std::string MountBattleState::OwnerMountLabel(std::string_view home, std::string_view tenant, std::string_view owner,
                                              std::string_view type) {
    // The arena's own mounts may belong to nobody.
    const std::string mount = Names::Thing("mount", type);
    const std::string label = owner.empty() ? mount : L10n::Format("mb.banner.owner_mount", owner, mount);
    // With home "s1" and tenant "s2", the label gets "[S2] " in front; an empty tenant counts as
    // home.
    return tenant.empty() || tenant == home ? label : "[" + ServerTag(tenant) + "] " + label;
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
    // A result without "ok" is passed on as a failure.
    OnActionResult(kind, in.Or("ok", false));
}
