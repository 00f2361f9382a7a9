// The first opening of each panel makes all that is in it. None may hold up a frame for 50 ms.

#include <benchmark/benchmark.h>

#include "CrowdedScene.h"

static void SlowestFirstOpening(benchmark::State& state) {
    for (auto _ : state) {
        CrowdedScene scene(0, 0, 0);
        double slowest = 0;
        for (const std::string& name : PanelDirectory::Names()) {
            const double seconds = SecondsOf([&] {
                PanelDirectory::Open(name);
                scene.Frame();
            });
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
