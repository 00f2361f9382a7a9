// The herb garden with 18 beds and crosses in full swing: a frame of it, refreshes included.

#include <benchmark/benchmark.h>

#include "CrowdedScene.h"
#include "app/PanelGallery.h"

static void FullGarden(benchmark::State& state) {
    CrowdedScene scene(0, 0, 0);
    ShowFullGarden();
    for (int i = 0; i < 60; ++i) scene.Frame();
    for (auto _ : state) scene.Frame();
    state.counters["batches"] = scene.Batches();
}
BENCHMARK(FullGarden)->Iterations(600)->Unit(benchmark::kMillisecond);
