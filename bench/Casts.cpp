// Announced blows: the most that can wait at a time, among players with auras and plates, and effects that have to be
// painted first. Those must never hold up a frame, however large they are; the budget is 50 ms.

#include <benchmark/benchmark.h>

#include "AwaitPainting.h"
#include "CrowdedScene.h"
#include "protocol/Effects.h"

static void WaitingCasts(benchmark::State& state) {
    CrowdedScene scene(20, 0, 0);
    scene.WearFinery();
    for (int i = 0; i < 8; ++i) scene.Cast(64);
    AwaitPainting(scene.app);
    for (auto _ : state) scene.Frame();
    state.counters["batches"] = scene.Batches();
}
BENCHMARK(WaitingCasts)->Unit(benchmark::kMicrosecond);

// Each pool has a size that nobody has seen yet.
static void FirstCasts(benchmark::State& state) {
    CrowdedScene scene(20, 0, 0);
    VfxCastMessage cast{.shape = "pool", .poolRadius = 15, .durationMs = 500};
    double longest = 0;
    for (auto _ : state) {
        NetworkEvents::OnVfxCast(cast);
        cast.poolRadius -= 0.25f;
        for (int i = 0; i < 60; ++i) {
            longest = std::max(longest, SecondsOf([&] { scene.Frame(); }));
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
    }
    state.counters["longest_frame_ms"] = longest * 1000;
}
BENCHMARK(FirstCasts)->Iterations(30)->Unit(benchmark::kMillisecond);
