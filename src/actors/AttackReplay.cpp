/*
 * Turns attack signals, which wait in a queue until they are due, into a steady run of swings. A
 * start signal begins the loop or prolongs it and nudges its rhythm; an end signal or a long
 * silence stops it. The caller has to call Tick() regularly, as each call returns at most one cue.
 */
#include "actors/AttackReplay.h"

#include <algorithm>

void AttackReplay::Clear() {
    _attackEvents.clear();
    _atkLoopActive = false;
}

AttackReplay::Cue AttackReplay::Tick(double now, float usualCycle) {
    constexpr float NoCycle = 0.01f;
    Cue cue = Cue::None;
    // Only the front is looked at, so an event that is not yet due holds back those behind it.
    while (!_attackEvents.empty() && _attackEvents.front().Due <= now) {
        const AttackEvent event = _attackEvents.front();
        _attackEvents.pop_front();
        const Cue heard =
            event.Start ? OnAttackSignal(now, event.Cycle > NoCycle ? event.Cycle : usualCycle) : EndAttackLoop();
        // Of several cues the last one counts, but a None does not wipe out an earlier End.
        if (heard != Cue::None) cue = heard;
    }
    if (!_atkLoopActive) return cue;
    if (now >= _atkAliveUntil) return EndAttackLoop();
    return now >= _atkNextSwingAt ? PlaySwing(now) : cue;
}

AttackReplay::Cue AttackReplay::OnAttackSignal(double now, float cycleSeconds) {
    constexpr float ATTACK_GRACE = 0.3f, ATTACK_PHASE_CORRECTION = 0.3f, ShortestCycle = 0.1f;
    _atkCycle = std::max(ShortestCycle, cycleSeconds);
    // Each signal buys one cycle and the grace: with a cycle of 1 s, the loop ends 1.3 s after the
    // last signal.
    _atkAliveUntil = now + _atkCycle + ATTACK_GRACE;
    if (!_atkLoopActive) {
        _atkLoopActive = true;
        _atkNextSwingAt = now;
        return PlaySwing(now);
    }
    // Heard just after a swing, the next one comes a little later; heard just before one, it comes sooner.
    double error = now - _atkLastSwingAt;
    // With a cycle of 1 s and a swing at 10, a signal at 10.2 moves the next swing from 11 to
    // 11.06. One at 10.9 counts as 0.1 early and moves it to 10.97.
    if (error > _atkCycle / 2) error -= _atkCycle;
    _atkNextSwingAt = std::max(now, _atkNextSwingAt + ATTACK_PHASE_CORRECTION * error);
    return Cue::None;
}

AttackReplay::Cue AttackReplay::PlaySwing(double now) {
    _atkLastSwingAt = now;
    // Counted from the planned time, not from now, so that late frames do not add up.
    _atkNextSwingAt += _atkCycle;
    if (_atkNextSwingAt <= now) _atkNextSwingAt = now + _atkCycle;  // what was missed is not made up for
    return Cue::Swing;
}

AttackReplay::Cue AttackReplay::EndAttackLoop() {
    const bool wasActive = _atkLoopActive;
    _atkLoopActive = false;
    // End is told once; ending a loop that does not run gives None.
    return wasActive ? Cue::End : Cue::None;
}
