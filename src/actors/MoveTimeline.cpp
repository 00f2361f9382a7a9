#include "actors/MoveTimeline.h"

constexpr float SNAP_DISTANCE = 3;  // further than this a figure is placed, not moved
constexpr float LeastSpeed = 0.5f;
constexpr int64_t LongestDelayMs = 5000;  // of a report on its way

static bool IsFar(Vec2 a, Vec2 b) { return (a - b).LengthSquared() > SNAP_DISTANCE * SNAP_DISTANCE; }

float MoveTimeline::InterpDelaySeconds() const {
    return std::clamp(float(_delayNeedMs * 0.001), interpDelayMin, interpDelayMax);
}

void MoveTimeline::ResetMoveTimeline(Vec2 position) {
    _moveBuf.clear();
    _renderMs = _lastRawSampleMs = Unset;
    _avgSegSpeed = -1;
    _figure.Place(position);
    _visSpeed = 0;
    _visMoving = false;
}

void MoveTimeline::Teleport(Vec2 position, double nowMs) {
    _lastAppliedMoveServerTime = int64_t(nowMs);
    ResetMoveTimeline(position);
}

void MoveTimeline::EndWalk() {
    if (!_moveBuf.empty()) _moveBuf.back().Moving = false;
}

// ---- from reports to samples

void MoveTimeline::PushMoveSample(const Report& report, double nowMs, float referenceSpeed) {
    if (report.serverTimeMs > 0) {
        // One from long ago says that the server's clock was set back.
        if (report.serverTimeMs < _lastAppliedMoveServerTime - LongestDelayMs)
            ResetMoveTimeline(Position());
        else if (report.serverTimeMs < _lastAppliedMoveServerTime)
            return;
        _lastAppliedMoveServerTime = report.serverTimeMs;
    }
    const float reference = std::max(referenceSpeed, LeastSpeed);
    const float speed = reference * (report.speedFactor > 0 ? std::min(report.speedFactor, 1.0f) : 1);
    const bool hasDirection = report.direction.LengthSquared() > 0.0001f;
    MoveSample sample{SampleTime(report, nowMs), report.position, report.direction, report.moving, {}};
    if (report.moving && hasDirection) sample.Vel = report.direction.Normalized() * (speed * 0.001f);

    const double rawTime = sample.T;
    if (_moveBuf.empty()) {
        Begin(sample, reference);
    } else if (IsTeleport(sample, reference)) {
        ResetMoveTimeline(sample.Pos);
        AppendSample({sample.T - 1, sample.Pos, sample.Dir, false, {}});
    } else {
        // A report that was held up on its way would be reached too fast: its moment was later.
        constexpr float SEGMENT_SPEED_CAP = 1.3f;
        const MoveSample& last = _moveBuf.back();
        const float fastest = std::max(std::max(speed, _avgSegSpeed) * SEGMENT_SPEED_CAP, LeastSpeed);
        const double earliest = sample.T > last.T ? sample.T : last.T + 1;
        sample.T = std::max(earliest, last.T + Distance(last.Pos, sample.Pos) / fastest * 1000);
        if (sample.Moving && !last.Moving)
            SetOff(sample, reference);
        else
            Learn(sample, nowMs);
    }
    AppendSample(sample);
    _lastRawSampleMs = rawTime;
}

// The player's own clock gives his even steps, without the unevenness of the way to the server. How far that clock is
// from the server's shows the report that took the shortest way; it may drift, so the estimate creeps upwards.
double MoveTimeline::SampleTime(const Report& report, double nowMs) {
    constexpr double SENDER_CLOCK_MAX_SLEW = 0.05, SENDER_CLOCK_FLOOR_RISE = 0.01;
    if (report.serverTimeMs <= 0) return nowMs;
    if (report.senderTimeMs <= 0) return double(report.serverTimeMs);

    const double offset = double(report.serverTimeMs - report.senderTimeMs);
    if (IsAnotherClock(offset, report.serverTimeMs)) {
        _senderClockOffsetMs = _senderClockFloorMs = offset;
    } else {
        const double elapsed = double(std::max<int64_t>(0, report.senderTimeMs - _lastSenderTimeMs));
        const double slew = SENDER_CLOCK_MAX_SLEW * elapsed;
        _senderClockFloorMs = std::min(offset, _senderClockFloorMs + SENDER_CLOCK_FLOOR_RISE * elapsed);
        _senderClockOffsetMs += std::clamp(_senderClockFloorMs - _senderClockOffsetMs, -slew, slew);
    }
    _lastSenderTimeMs = report.senderTimeMs;
    return double(report.senderTimeMs) + _senderClockOffsetMs;
}

// No report arrives before it is sent, so one that seems to proves the estimate wrong. One that seems very late may
// just be late; only when all of them are for a while, the clock has changed.
bool MoveTimeline::IsAnotherClock(double offset, int64_t serverTimeMs) {
    constexpr double SENDER_CLOCK_RESET_MS = 1000, Impossible = 200;
    const double late = offset - _senderClockOffsetMs;
    const bool isLate = late > SENDER_CLOCK_RESET_MS;
    if (!isLate) _lastInTimeMs = serverTimeMs;
    return late < -Impossible || (isLate && serverTimeMs - _lastInTimeMs > LongestDelayMs);
}

// The first report: the figure walks there from where it stands, unless that is far.
void MoveTimeline::Begin(const MoveSample& sample, float referenceSpeed) {
    if (IsFar(Position(), sample.Pos)) _figure.Place(sample.Pos);
    const double way = std::clamp(Distance(Position(), sample.Pos) / referenceSpeed * 1000, 1.0f, 1000.0f);
    AppendSample({sample.T - way, Position(), sample.Dir, false, {}});
}

// Further than anybody walks in that time.
bool MoveTimeline::IsTeleport(const MoveSample& sample, float referenceSpeed) const {
    constexpr float DISCONTINUITY_MIN = 8;
    const float gap = std::max(0.05f, float((sample.T - _lastRawSampleMs) * 0.001));
    return Distance(_moveBuf.back().Pos, sample.Pos) >
           std::max(DISCONTINUITY_MIN, 1.6f * referenceSpeed * (gap + 1) + 2);
}

// Who stood still left just in time to be there now. Nobody sees the clock go back to that moment.
void MoveTimeline::SetOff(const MoveSample& sample, float referenceSpeed) {
    const MoveSample last = _moveBuf.back();
    const double departure = sample.T - Distance(last.Pos, sample.Pos) / referenceSpeed * 1000;
    if (departure > last.T + 1) AppendSample({departure, last.Pos, last.Dir, false, {}});
    if (_renderMs > _moveBuf.back().T) _renderMs = _moveBuf.back().T;
}

// How fast the player is, and how late a report may come without being missed: more at once, less by and by.
void MoveTimeline::Learn(const MoveSample& sample, double nowMs) {
    constexpr double Outlier = 1000, Rise = 0.3, Decay = 0.02;
    const MoveSample& last = _moveBuf.back();
    if (sample.Moving) {
        const float milliseconds = std::max(1.0f, float(sample.T - last.T));
        const float speed = Distance(last.Pos, sample.Pos) / milliseconds * 1000;
        const float weight = std::min(1.0f, milliseconds / 1000);
        _avgSegSpeed = _avgSegSpeed < 0 ? speed : Lerp(_avgSegSpeed, speed, weight);
    }
    const double need = sample.T - last.T + std::max(0.0, nowMs - sample.T);
    if (need < Outlier) _delayNeedMs += (need - _delayNeedMs) * (need > _delayNeedMs ? Rise : Decay);
}

void MoveTimeline::AppendSample(const MoveSample& sample) {
    _moveBuf.push_back(sample);
    if (_moveBuf.size() > MOVE_BUFFER_MAX) _moveBuf.erase(_moveBuf.begin());
}

// ---- from samples to the screen

void MoveTimeline::TickMoveTimeline(double nowMs, float seconds) {
    if (_moveBuf.empty()) return UpdateVisualSpeed({}, seconds);
    AdvanceRenderClock(nowMs - InterpDelaySeconds() * 1000, seconds);

    const Vec2 before = Position(), next = SampleRenderPosition(_renderMs);
    if (IsFar(before, next)) {
        _figure.Place(next);
        return UpdateVisualSpeed({}, seconds);
    }
    _figure.Follow(next, visualSmoothTime, seconds);
    UpdateVisualSpeed(Position() - before, seconds);
}

void MoveTimeline::AdvanceRenderClock(double target, float seconds) {
    constexpr double RENDER_CLOCK_SNAP_MS = 1000, RENDER_CLOCK_SLEW_UP = 0.25, RENDER_CLOCK_SLEW_DOWN = 0.1;
    const MoveSample& last = _moveBuf.back();
    // While the figure stands the clock goes on, so that it sets off in time.
    if (!last.Moving && _renderMs >= last.T) {
        _renderMs = std::max(_renderMs, target);
        return;
    }
    const double before = _renderMs;
    if (std::isnan(_renderMs) || std::abs(target - _renderMs) > RENDER_CLOCK_SNAP_MS) {
        _renderMs = target;
    } else {
        const double frame = double(seconds) * 1000;
        _renderMs += frame + std::clamp(2 * (target - _renderMs) * double(seconds), -RENDER_CLOCK_SLEW_DOWN * frame,
                                        RENDER_CLOCK_SLEW_UP * frame);
    }
    const double latest = last.T + (last.Moving ? double(maxExtrapolation) * 1000 : 0);
    if (_renderMs > latest) _renderMs = before > latest ? before : latest;
}

Vec2 MoveTimeline::SampleRenderPosition(double r) {
    const auto next = std::find_if(_moveBuf.begin() + 1, _moveBuf.end(), [r](auto& sample) { return sample.T > r; });
    _moveBuf.erase(_moveBuf.begin(), next - 1);

    const MoveSample& from = _moveBuf.front();
    if (_moveBuf.size() > 1 && r > from.T) {
        const MoveSample& to = _moveBuf[1];
        _renderDir = to.Dir;
        return Lerp(from.Pos, to.Pos, float((r - from.T) / (to.T - from.T)));
    }
    _renderDir = from.Dir;
    if (!from.Moving || r <= from.T) return from.Pos;
    return from.Pos + from.Vel * float(std::min(r - from.T, double(maxExtrapolation) * 1000));
}

void MoveTimeline::UpdateVisualSpeed(Vec2 moved, float seconds) {
    constexpr float VIS_SPEED_TAU = 0.06f, VIS_MOVE_START = 0.45f, VIS_MOVE_STOP = 0.2f;
    if (seconds <= 0) return;
    _visSpeed += (moved.Length() / seconds - _visSpeed) * (1 - std::exp(-seconds / VIS_SPEED_TAU));
    _visMoving = _visSpeed > (_visMoving ? VIS_MOVE_STOP : VIS_MOVE_START);
}
