/*
 * Push stamps samples with their arrival and learns the usual gap between them. Tick looks Delay()
 * seconds back, drops the samples which that moment has left behind, and sets the public fields
 * from one sample or from the two around it.
 */
#include "ui/SnapshotInterpolator.h"

#include "engine/Clock.h"

// Two samples of one frame are this far apart, which is no time to move in.
constexpr double SameMoment = 0.0001;

void SnapshotInterpolator::Push(Vec2 pos, std::string state, Vec2 dir) {
    const double now = Clock::Time();
    if (_lastArrival >= 0) {
        constexpr double Shortest = 0.001, Longest = 0.75;  // others say nothing about the rhythm
        const double gap = now - _lastArrival;
        // The first usable gap counts whole, later ones move the average by a quarter: 0.2 s and a
        // gap of 0.4 s give 0.25 s.
        if (gap > Shortest && gap < Longest)
            _avgInterval = _avgInterval > 0 ? _avgInterval + (gap - _avgInterval) * 0.25 : gap;
    }
    _lastArrival = now;

    // Times must rise strictly, so a second sample in one frame is set just after the last.
    const double time = HasData() && now <= _buf.back().T ? _buf.back().T + SameMoment : now;
    _buf.push_back({pos, std::move(state), dir, time});
    if (_buf.size() > MAX_BUFFER) _buf.erase(_buf.begin());
    if (_buf.size() > 1) return;
    Position = pos;
    State = _buf.front().State;
    Dir = dir;
}

double SnapshotInterpolator::Delay() const {
    // Samples every 0.2 s give a delay of 0.3 s.
    return _avgInterval > 0 ? std::clamp(DELAY_FACTOR * _avgInterval, MIN_DELAY, MAX_DELAY) : MIN_DELAY;
}

bool SnapshotInterpolator::Tick() {
    if (!HasData()) return false;
    const double renderTime = Clock::Time() - Delay();
    while (_buf.size() > 1 && renderTime >= _buf[1].T) _buf.erase(_buf.begin());

    const Sample& first = _buf.front();
    if (renderTime <= first.T) {
        Position = first.Pos;
        State = "idle";
    } else if (_buf.size() == 1) {
        // The samples have run out: the actor waits at the last one, and "move" becomes "idle" so
        // that it does not walk on the spot.
        Position = first.Pos;
        State = first.State == "attack" ? "attack" : "idle";
        Dir = first.Dir;
    } else {
        ShowBetween(first, _buf[1], renderTime);
    }
    return true;
}

// Whether it moves is seen from its positions; of what the server says only "attack" counts.
void SnapshotInterpolator::ShowBetween(const Sample& a, const Sample& b, double renderTime) {
    const double span = b.T - a.T;
    // Samples of one frame lie below this limit; the later position is then taken at once, with no
    // speed worked out from a tiny span.
    const bool hasSpan = span > SameMoment * 1.5;
    const Vec2 way = b.Pos - a.Pos;
    const bool moves = hasSpan && way.Length() / float(span) > MOVING_EPSILON;
    Position = a.Pos + way * (hasSpan ? Clamp01(float((renderTime - a.T) / span)) : 1);
    State = a.State == "attack" || b.State == "attack" ? "attack" : moves ? "move" : "idle";
    if (moves)
        Dir = way.Normalized();
    else if (b.Dir.LengthSquared() > 0.01f)
        Dir = b.Dir;
}

void SnapshotInterpolator::Reset(Vec2 pos) {
    _buf.clear();
    // Keeps the pause before the next sample out of the average, which itself survives the reset.
    _lastArrival = -1;
    Position = pos;
    State = "idle";
    Dir = {};
}
