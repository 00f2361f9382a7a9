#pragma once
// When another player's swings are played: as late as his motion is shown, so that he strikes where he is seen. He
// tells of each swing, but the line is uneven, so the figure swings on by itself and only leans towards what it hears.

#include <deque>

class AttackReplay {
public:
    enum class Cue { None, Swing, End };

    void Start(double due, float cycleSeconds) { _attackEvents.push_back({due, true, cycleSeconds}); }
    void Stop(double due) { _attackEvents.push_back({due, false, 0}); }
    void Clear();

    // What to play now. A player who tells no cycle swings as fast as he can: `usualCycle`.
    Cue Tick(double now, float usualCycle);

    bool IsActive() const { return _atkLoopActive; }
    float Cycle() const { return _atkCycle; }  // seconds from one swing to the next

private:
    struct AttackEvent {
        double Due;
        bool Start;
        float Cycle;
    };

    Cue OnAttackSignal(double now, float cycleSeconds);
    Cue PlaySwing(double now);
    Cue EndAttackLoop();

    std::deque<AttackEvent> _attackEvents;
    bool _atkLoopActive = false;
    float _atkCycle = 1;
    double _atkNextSwingAt = 0, _atkLastSwingAt = 0, _atkAliveUntil = 0;
};
