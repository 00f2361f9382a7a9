/*
 * Turns a fight's list of blows and the time since its start into what has to be shown now.
 * Advance is called again and again with the same Progress, whose cursors remember what has been
 * reported, so each blow comes up once. Swings have cursors of their own, since they begin before
 * their blows land. PointOnPath keeps no state and gives a fighter's place for a distance walked.
 */
#include "mounts/MountBattleReplay.h"

#include <cmath>

#include "actors/Constant.h"
#include "engine/Numbers.h"

namespace MountBattleReplay {

// Uses up the distance leg by leg. On (0,0), (3,0), (3,4) a distance of 5 leaves 2 for the second
// leg: the place is (3,2), heading for (3,4). Beyond the end it is the last point, standing still.
Step PointOnPath(const std::vector<Vec2>& path, float distance) {
    for (size_t i = 0; i + 1 < path.size(); ++i) {
        const Vec2 from = path[i], to = path[i + 1];
        const float length = Distance(from, to);
        if (distance < length) return {Lerp(from, to, Clamp01(distance / length)), to, true};
        distance -= length;
    }
    return path.empty() ? Step() : Step{path.back(), path.back()};
}

// ---- the eight numbers of an event

static const float* EventAt(const MountBattlePit& pit, size_t index) {
    // The index has to be below EventCount.
    return &pit.ev[index * MountBattlePit::EVENT_STRIDE];
}
static float TimeOf(const float* event) { return event[0]; }
static bool IsByB(const float* event) { return std::abs(event[1]) >= 1; }

static Hit HitOf(const float* event, float elapsedMs) {
    return {.byB = IsByB(event),
            .damage = event[2],
            .isCritical = event[3] > 0.5f,
            .reflected = event[4],
            .healed = event[5],
            .healthA = event[6],
            .healthB = event[7],
            .isLive = elapsedMs - TimeOf(event) <= LIVE_WINDOW_MS};
}

// A swing begins so early that its blow lands in time. One that would be over by now is left out.
static bool BeginsSwing(const MountBattlePit& pit, bool isB, float elapsedMs, size_t& next) {
    const float cycleMs = isB ? pit.b.cycleMs : pit.a.cycleMs;
    bool begins = false;
    for (; next < pit.EventCount(); ++next) {
        const float* event = EventAt(pit, next);
        if (IsByB(event) != isB) continue;
        // With a ratio of 0.5 and a cycle of 640, a blow at 2000 begins its swing at 1680 and is
        // over at 2320. First looked at by 2400, it is passed over.
        const float start = TimeOf(event) - Constant::ATTACK_HIT_RATIO * cycleMs;
        if (start > elapsedMs) break;
        // Several swings may be passed in one call after a long frame, but they are reported as
        // one.
        begins = begins || elapsedMs - start < cycleMs;
    }
    return begins;
}

News Advance(const MountBattlePit& pit, float elapsedMs, Progress& progress) {
    News news;
    if (progress.isFinished) return news;
    for (const bool isB : {false, true}) news.swings[isB] = BeginsSwing(pit, isB, elapsedMs, progress.nextSwing[isB]);
    // Relies on the blows being in order of time: the first that is still to come ends the search.
    // The fight is therefore finished only when all blows have been handed out and endMs is
    // reached.
    for (; progress.nextEvent < pit.EventCount(); ++progress.nextEvent) {
        const float* event = EventAt(pit, progress.nextEvent);
        if (elapsedMs < TimeOf(event)) return news;
        news.hits.push_back(HitOf(event, elapsedMs));
    }
    progress.isFinished = elapsedMs >= pit.endMs;
    return news;
}

std::string Mmss(double ms) {
    // Rounded up, so 59001 ms gives "1:00", and "0:00" comes only when nothing is left; times
    // below 0 give that, too.
    const int seconds = std::max(0, Saturated<int>(std::ceil(ms / 1000)));
    return Filled("{0}:{1:00}", seconds / 60, seconds % 60);
}

}  // namespace MountBattleReplay
