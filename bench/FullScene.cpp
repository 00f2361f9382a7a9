// A full scene as it is played, from the clock's turn up to the finished batches: players and monsters who all walk,
// tiles, HUD and what the server tells of it. The budget for 100 players, 150 monsters and 2,000 tiles is 1 ms and 100
// batches; four times as much may take 2.5 times as long as twice.

#include <benchmark/benchmark.h>

#include "CrowdedScene.h"

static void MeasureWalking(CrowdedScene& scene, benchmark::State& state) {
    scene.SetWalking(true);
    for (int i = 0; i < 60; ++i) scene.Frame();
    for (auto _ : state) scene.Frame();
    state.counters["batches"] = scene.Batches();
}

static void FullScene(benchmark::State& state) {
    const int times = int(state.range(0));
    CrowdedScene scene(100 * times, 150 * times, 2000 * times);
    MeasureWalking(scene, state);
}
BENCHMARK(FullScene)->Arg(1)->Arg(2)->Arg(4)->Unit(benchmark::kMicrosecond);

// The same on a clan's land, with 40 buildings and 20 pets more.
static void FullClanLand(benchmark::State& state) {
    CrowdedScene scene(100, 150, 2000);
    scene.AddClanLand(40, 20);
    MeasureWalking(scene, state);
}
BENCHMARK(FullClanLand)->Unit(benchmark::kMicrosecond);

// 200 players and nothing else: a market day.
static void ManyPlayers(benchmark::State& state) {
    CrowdedScene scene(200, 0, 0);
    MeasureWalking(scene, state);
}
BENCHMARK(ManyPlayers)->Unit(benchmark::kMicrosecond);
