// A full bag: its first opening makes all cells, the next ones fill them. Neither may hold up a frame for 50 ms.

#include <benchmark/benchmark.h>

#include "CrowdedScene.h"
#include "items/InventoryController.h"

static void FullBagOpens(benchmark::State& state) {
    const bool isFirst = state.range(0);
    for (auto _ : state) {
        CrowdedScene scene(0, 0, 0);
        scene.FillBag(300);
        scene.Frame();
        if (!isFirst) {
            InventoryController::Instance->ShowInventoryUI();
            scene.Frame();
            InventoryController::Instance->HideInventoryUI();
            scene.Frame();
        }
        state.SetIterationTime(SecondsOf([&] {
            InventoryController::Instance->ShowInventoryUI();
            scene.Frame();
        }));
    }
}
BENCHMARK(FullBagOpens)
    ->ArgName("first")
    ->Arg(1)
    ->Arg(0)
    ->Iterations(10)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);
