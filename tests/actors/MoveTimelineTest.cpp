// How other players are seen to walk, over good and bad lines.

#include "actors/MoveTimeline.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <deque>
#include <random>

#include "engine/App.h"
#include "session/ServerClock.h"

namespace {

constexpr float Speed = 3;

// Milliseconds that each message takes, half of it to the server. One that is held back holds up all behind it.
struct Line {
    const char* name;
    double least, most, heldBackShare, heldBackSeconds;
    double worstLag;        // what is allowed: seconds,
    float longestBackstep;  // units
    float fastest;          // and units a second
};

// What a watcher sees of a player who walks to the right, with rests.
struct Seen {
    std::vector<double> lags;        // seconds behind the player himself, while both walk
    float backwards = 0;             // the longest way back, in units
    float fastest = 0;               // units a second
    double moving = 0, tooFast = 0;  // seconds of walking, and of those more than a third too fast

    double Lag(double share) {
        std::ranges::sort(lags);
        return lags[size_t(double(lags.size() - 1) * share)];
    }
};

class Trace {
public:
    explicit Trace(const Line& line) : _line(line) { ServerClock::Seed(Clock::WallMs()); }

    Seen Watch(double seconds) {
        const double frame = 1 / 60.0, end = Clock::Time() + seconds;
        float furthest = 0;
        while (Clock::Time() < end) {
            _app.Turn(frame);
            Walk();
            Deliver();
            const float before = _motion.Position().x;
            _motion.TickMoveTimeline(double(ServerNowMs()), Clock::Delta());
            const float x = _motion.Position().x, speed = (x - before) / float(frame);
            furthest = std::max(furthest, x);
            _seen.backwards = std::max(_seen.backwards, furthest - x);
            _seen.fastest = std::max(_seen.fastest, std::abs(speed));
            if (speed < 0.1f) continue;
            _seen.moving += frame;
            if (speed > Speed * 4 / 3) _seen.tooFast += frame;
            if (speed > Speed / 2) MeasureLag(x);
        }
        return std::move(_seen);
    }

private:
    struct Report {
        double arrival;
        MoveTimeline::Report content;
    };

    // Twenty reports a second while he walks, one when he stops.
    void Walk() {
        const double now = Clock::Time();
        if (_walks) {
            _x = _setOffX + float(now - _setOff) * Speed;
            _path.push_back({now, _x});
        }
        if (now >= _turnAt) {
            const bool stops = _walks;
            _walks = !_walks;
            _turnAt = now + (_walks ? Between(1, 4) : Between(0.2, 3));
            _setOff = now;
            _setOffX = _x;
            _nextReport = now;
            if (stops) Send(false);
        }
        if (!_walks || now < _nextReport) return;
        _nextReport += 0.05;
        Send(true);
    }

    void Send(bool moving) {
        constexpr int64_t SendersClock = 777'000;
        _atServer = std::max(_atServer, Clock::Time() + OneWay());
        const double arrival = std::max(_waiting.empty() ? 0 : _waiting.back().arrival, _atServer + OneWay());
        const auto serverTime = Clock::WallMs() + int64_t((_atServer - Clock::Time()) * 1000);
        const int64_t senderTime = moving ? SendersClock + int64_t(Clock::Time() * 1000) : 0;
        _waiting.push_back({arrival, {serverTime, senderTime, {_x, 0}, {1, 0}, moving, 1}});
    }

    double OneWay() {
        const double way = Between(_line.least, _line.most) / 2000;
        return Between(0, 1) < _line.heldBackShare / 2 ? way + _line.heldBackSeconds : way;
    }

    void Deliver() {
        for (; !_waiting.empty() && _waiting.front().arrival <= Clock::Time(); _waiting.pop_front()) {
            ServerClock::UpdateServerTimeOffset(_waiting.front().content.serverTimeMs);
            _motion.PushMoveSample(_waiting.front().content, double(ServerNowMs()), Speed);
        }
    }

    void MeasureLag(float x) {
        while (_path.size() > 1 && _path.front().second < x) _path.pop_front();
        if (_walks && !_path.empty()) _seen.lags.push_back(Clock::Time() - _path.front().first);
    }

    double Between(double from, double to) { return std::uniform_real_distribution(from, to)(_chance); }

    App _app;
    const Line _line;
    std::mt19937 _chance{7};
    MoveTimeline _motion;
    Seen _seen;

    bool _walks = false;
    float _x = 0, _setOffX = 0;
    double _turnAt = 0.5, _setOff = 0, _nextReport = 0, _atServer = 0;
    std::deque<Report> _waiting;
    std::deque<std::pair<double, float>> _path;
};

TEST(MoveTimelineTest, OthersWalkSmoothlyOverAnyLine) {
    const Line lines[] = {{"good", 60, 60, 0, 0, 0.25, 0.01f, 3.3f},
                          {"jittery", 60, 250, 0, 0, 0.4, 0.15f, 4},
                          {"held back", 60, 250, 0.02, 0.3, 0.9, 0.15f, 4.5f},
                          {"dead spots", 60, 250, 0.002, 1.1, 1.5, 0.2f, 9}};
    for (const Line& line : lines) {
        Seen seen = Trace(line).Watch(300);
        std::printf(
            "%-10s  lag %.2f s (95 %%: %.2f, worst %.2f), back %.2f units, fastest %.1f units/s, too fast %.1f %%\n",
            line.name, seen.Lag(0.5), seen.Lag(0.95), seen.Lag(1), seen.backwards, seen.fastest,
            100 * seen.tooFast / seen.moving);
        EXPECT_LT(seen.Lag(1), line.worstLag) << line.name;
        EXPECT_LT(seen.backwards, line.longestBackstep) << line.name;
        EXPECT_LT(seen.fastest, line.fastest) << line.name;
        EXPECT_LT(seen.tooFast, 0.01 * seen.moving) << line.name;
    }
}

TEST(MoveTimelineTest, WalksWhereItCanAndJumpsWhereItMust) {
    const struct {
        float from, to;  // told half a second apart
        float shown;     // right after the second report
    } cases[] = {{0, 2, 0}, {0, 5, 5}, {20, 24, 20}, {20, 40, 40}};
    for (const auto& [from, to, shown] : cases) {
        MoveTimeline motion;
        double now = 1e7;
        const auto tell = [&](float x, int64_t time) {
            motion.PushMoveSample({.serverTimeMs = time, .position = {x, 0}, .direction = {1, 0}}, now, Speed);
            motion.TickMoveTimeline(now, 0.016f);
        };
        const auto pass = [&](double seconds) {
            for (double end = now + seconds * 1000; now < end; now += 16) motion.TickMoveTimeline(now, 0.016f);
        };
        if (from > 0) tell(from, int64_t(now));
        pass(0.5);
        tell(to, int64_t(now));
        EXPECT_NEAR(motion.Position().x, shown, 0.3f) << from << " to " << to;
        pass(3);
        EXPECT_NEAR(motion.Position().x, to, 0.001f);
        EXPECT_FALSE(motion.IsMoving());

        // What was sent before a teleport arrives after it.
        motion.Teleport({7, 0}, now);
        tell(to, int64_t(now) - 50);
        pass(1);
        EXPECT_EQ(motion.Position(), (Vec2{7, 0}));

        // The server's clock is set back by an hour.
        now -= 3.6e6;
        tell(9, int64_t(now));
        pass(1);
        EXPECT_NEAR(motion.Position().x, 9, 0.001f);
    }
}

}  // namespace
