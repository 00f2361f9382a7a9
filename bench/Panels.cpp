// The first opening of each panel makes all that is in it. None may hold up a frame for 50 ms.

#include <benchmark/benchmark.h>

#include <chrono>

#include "CrowdedScene.h"

static void SlowestFirstOpening(benchmark::State& state) {
    for (auto _ : state) {
        CrowdedScene scene(0, 0, 0);
        double slowest = 0;
        for (const std::string& name : PanelDirectory::Names()) {
            const auto begin = std::chrono::steady_clock::now();
            PanelDirectory::Open(name);
            scene.Frame();
            const double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
            if (seconds > slowest) slowest = seconds, state.SetLabel(name);
            while (UIPanelBase* open = UIPanelBase::Front()) {
                open->Close();
                scene.Frame();
            }
        }
        state.SetIterationTime(slowest);
    }
}
BENCHMARK(SlowestFirstOpening)->Iterations(5)->UseManualTime()->Unit(benchmark::kMillisecond);
