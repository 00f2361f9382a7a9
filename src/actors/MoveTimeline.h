#pragma once
// How the reports of another player become a smooth walk.
//
// Reports come late, in bunches, and now and then not at all. Each becomes a sample at the moment when the player was
// there; the figure is shown a short time ago, where as a rule two samples lie round that moment. How short follows
// from how late reports come. All times are milliseconds of the server's clock unless they say otherwise.
//
//     _motion.PushMoveSample(report, now, speed);      // for every report
//     _motion.TickMoveTimeline(now, Clock::Delta());   // in every frame
//     node.SetPosition(_motion.Position());

#include <limits>
#include <vector>

#include "engine/SmoothDamp.h"

class MoveTimeline {
public:
    static constexpr float interpDelayMin = 0.08f;    // seconds; a figure is shown so late at least …
    static constexpr float interpDelayMax = 0.3f;     // … and at most, however bad the network
    static constexpr float maxExtrapolation = 0.06f;  // seconds that a walk goes on without a new report
    static constexpr float visualSmoothTime = 0.05f;  // seconds in which small jumps are swallowed
    static constexpr size_t MOVE_BUFFER_MAX = 24;

    struct Report {
        int64_t serverTimeMs = 0;  // 0: unknown, as below
        int64_t senderTimeMs = 0;  // by the player's own clock
        Vec2 position, direction;
        bool moving = false;
        float speedFactor = 1;  // of full speed; 0 counts as full
    };

    MoveTimeline() { _moveBuf.reserve(MOVE_BUFFER_MAX + 2); }

    // `referenceSpeed`: units a second at which this player walks.
    void PushMoveSample(const Report& report, double nowMs, float referenceSpeed);
    void TickMoveTimeline(double nowMs, float seconds);

    // The figure stands here now, and all reports so far are forgotten.
    void ResetMoveTimeline(Vec2 position);
    // As above; reports from before this moment that are still on their way do not count either.
    void Teleport(Vec2 position, double nowMs);
    // It goes no further than it was reported.
    void EndWalk();

    Vec2 Position() const { return _figure.position; }
    Vec2 RenderDir() const { return _renderDir; }  // where the player was heading then
    bool IsMoving() const { return _visMoving; }   // fast enough to be seen walking
    float VisSpeed() const { return _visSpeed; }   // on the screen, in units a second

    // How long ago what is seen of the figure happened. What must fit its motion waits as long.
    float RenderDelaySeconds() const { return InterpDelaySeconds() + visualSmoothTime; }

    // ---- used nowhere else

    float InterpDelaySeconds() const;

private:
    static constexpr double Unset = std::numeric_limits<double>::quiet_NaN();

    struct MoveSample {
        double T;
        Vec2 Pos, Dir;
        bool Moving;
        Vec2 Vel;  // units a millisecond
    };

    double SampleTime(const Report& report, double nowMs);
    bool IsAnotherClock(double offset, int64_t serverTimeMs);
    void Begin(const MoveSample& sample, float referenceSpeed);
    bool IsTeleport(const MoveSample& sample, float referenceSpeed) const;
    void SetOff(const MoveSample& sample, float referenceSpeed);
    void Learn(const MoveSample& sample, double nowMs);
    void AppendSample(const MoveSample& sample);

    void AdvanceRenderClock(double target, float seconds);
    Vec2 SampleRenderPosition(double r);
    void UpdateVisualSpeed(Vec2 moved, float seconds);

    std::vector<MoveSample> _moveBuf;  // oldest first
    int64_t _lastAppliedMoveServerTime = 0;
    double _lastRawSampleMs = Unset;  // of the last report, before it was moved to a later time
    double _delayNeedMs = 120;
    float _avgSegSpeed = -1;  // of late, in units a second; −1 unknown

    // From the player's clock to the server's: the shortest way that a report took lately.
    double _senderClockOffsetMs = std::numeric_limits<double>::infinity(), _senderClockFloorMs = 0;
    int64_t _lastSenderTimeMs = 0;
    int64_t _lastInTimeMs = 0;  // the server's time of the last report that was not very late

    double _renderMs = Unset;  // the moment that is shown
    SoftFollower _figure;
    Vec2 _renderDir;
    float _visSpeed = 0;
    bool _visMoving = false;
};
