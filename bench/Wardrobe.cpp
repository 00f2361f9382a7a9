// A wardrobe of 200 skins and 50 outfits: neither page may hold up a frame for 50 ms when it is opened first.

#include <benchmark/benchmark.h>

#include "CrowdedScene.h"
#include "engine/Button.h"

static void FullWardrobeOpens(benchmark::State& state) {
    const bool areOutfits = state.range(0);
    for (auto _ : state) {
        CrowdedScene scene(0, 0, 0);
        scene.FillWardrobe(200, 50);
        scene.Frame();
        if (areOutfits) {
            PanelDirectory::Open("wardrobe");
            scene.Frame();
        }
        state.SetIterationTime(SecondsOf([&] {
            if (areOutfits)
                Canvas::Find("outfits")->node.GetAbove<Button>()->Click();
            else
                PanelDirectory::Open("wardrobe");
            scene.Frame();
        }));
    }
}
BENCHMARK(FullWardrobeOpens)
    ->ArgName("outfits")
    ->Arg(0)
    ->Arg(1)
    ->Iterations(10)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);
