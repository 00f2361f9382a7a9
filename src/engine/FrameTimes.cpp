/*
 * Cuts each frame into named stretches of time and keeps the slowest frames for a report. All
 * state sits in `measured`, whose part clock starts again whenever a stretch closes. `Begin` comes
 * first, since the other calls return at once before it. Then a frame is a row of `EndPart` calls
 * closed by `EndFrame`, which sums and files it, and `Print` tells the result at the end.
 */
#include "engine/FrameTimes.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <string>
#include <vector>

namespace {

using Moment = std::chrono::steady_clock::time_point;

double MsBetween(Moment from, Moment to) { return std::chrono::duration<double, std::milli>(to - from).count(); }

// Of this thread: less than what has passed when other programs had the processor.
double WorkedMs() {
    timespec worked{};
    // The clock belongs to the calling thread, so two readings can be subtracted only when both
    // were taken on the same one.
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &worked);
    return double(worked.tv_sec) * 1e3 + double(worked.tv_nsec) * 1e-6;
}

struct Frame {
    struct Part {
        const char* name;
        double ms;
    };
    double ms = 0, worked = 0, at = 0;  // its length, how much of it was work, and when it ended
    std::vector<Part> parts;
    std::string note;

    void Print() const {
        for (const Part& part : parts)
            if (part.ms >= 0.5) std::printf("  %s %.0f", part.name, part.ms);
        std::printf("\n");
    }
};

struct Measured {
    Moment begin, partBegin;
    double workedBefore = 0;  // the part that goes on
    Frame current;
    std::vector<Frame> longest;
    std::string note;
    uint64_t frames = 0;
    double sum = 0;

    void BeginPart(Moment now) {
        partBegin = now;
        workedBefore = WorkedMs();
    }
} measured;

constexpr size_t Told = 12;  // of the longest frames

}  // namespace

void FrameTimes::Begin() {
    _on = true;
    measured = {};
    measured.begin = std::chrono::steady_clock::now();
    measured.BeginPart(measured.begin);
}

void FrameTimes::EndPart(const char* name) {
    if (!_on) return;
    const Moment now = std::chrono::steady_clock::now();
    measured.current.parts.push_back({name, MsBetween(measured.partBegin, now)});
    measured.current.worked += WorkedMs() - measured.workedBefore;
    measured.BeginPart(now);
}

void FrameTimes::EndShowing() {
    if (!_on) return;
    // Only the first frame counts showing as a part. Later the clock is just restarted, which
    // throws that time away.
    if (measured.frames == 0) EndPart("shown");
    measured.BeginPart(std::chrono::steady_clock::now());
}

void FrameTimes::Note(std::string_view what) {
    if (_on) measured.note = what;
}

void FrameTimes::EndFrame() {
    if (!_on) return;
    Frame& frame = measured.current;
    const Moment now = std::chrono::steady_clock::now();
    frame.at = MsBetween(measured.begin, now) / 1000;
    // The length is the sum of the parts, so whatever ran since the last `EndPart` is left out.
    for (const Frame::Part& part : frame.parts) frame.ms += part.ms;
    if (measured.frames++ == 0) {
        std::printf("first picture after %.0f ms:", frame.ms);
        frame.Print();
        std::fflush(stdout);
    } else {
        measured.sum += frame.ms;
        auto& longest = measured.longest;
        // The list is sorted, longest first. With twelve kept and the shortest at 20 ms, a frame
        // of 25 ms pushes that one out, while one of exactly 20 ms is not kept.
        if (longest.size() < Told || frame.ms > longest.back().ms) {
            if (longest.size() == Told) longest.pop_back();
            frame.note = measured.note;
            const auto isLonger = [](const Frame& a, const Frame& b) { return a.ms > b.ms; };
            longest.insert(std::upper_bound(longest.begin(), longest.end(), frame, isLonger), frame);
        }
    }
    frame.parts.clear();
    frame.ms = frame.worked = 0;
    // Read afresh instead of using `now`, so that the sorting and printing above are not charged
    // to the next frame.
    measured.BeginPart(std::chrono::steady_clock::now());
}

void FrameTimes::Print() {
    // The first frame counts in `frames` but not in `sum`, hence the minus one below and the need
    // for two.
    if (!_on || measured.frames < 2) return;
    std::printf("%llu frames, %.2f ms on average, without showing the picture; the longest:\n",
                (unsigned long long)(measured.frames), measured.sum / double(measured.frames - 1));
    for (const Frame& frame : measured.longest) {
        std::printf("%5.1f ms (%.1f at work) at %.1f s, after '%s':", frame.ms, frame.worked, frame.at,
                    frame.note.c_str());
        frame.Print();
    }
}
