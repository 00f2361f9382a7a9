#pragma once
// Smooth motion out of the server's irregular positions: shows an actor a short time in the past, between the two
// samples round that moment. The delay follows how often samples come.
//
//     _motion.Push(position, state, direction);      // for every sample
//     if (_motion.Tick()) Show(_motion.Position, _motion.State, _motion.Dir);   // in every frame

#include <string>
#include <vector>

#include "engine/Geometry.h"

class SnapshotInterpolator {
public:
    static constexpr size_t MAX_BUFFER = 12;
    static constexpr double DELAY_FACTOR = 1.5, MIN_DELAY = 0.1, MAX_DELAY = 0.5;
    static constexpr float MOVING_EPSILON = 0.05f;  // units a second

    SnapshotInterpolator() { _buf.reserve(MAX_BUFFER + 1); }

    void Push(Vec2 pos, std::string state, Vec2 dir);
    bool Tick();           // false before the first sample
    void Reset(Vec2 pos);  // the actor was put somewhere else

    Vec2 Position;
    std::string State;  // "idle", "move" or "attack"
    Vec2 Dir;

    // ---- used nowhere else

    bool HasData() const { return !_buf.empty(); }
    double Delay() const;  // seconds

private:
    struct Sample {
        Vec2 Pos;
        std::string State;
        Vec2 Dir;
        double T;  // game time of its arrival, each later than the one before
    };

    void ShowBetween(const Sample& a, const Sample& b, double renderTime);

    std::vector<Sample> _buf;  // oldest first
    double _avgInterval = 0;   // between arrivals; 0: not known yet
    double _lastArrival = -1;
};
