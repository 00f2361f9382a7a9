// What the server tells at a join or after a lost connection, until it stands on the map: a frame must bear it.

#include <benchmark/benchmark.h>

#include "CrowdedScene.h"
#include "protocol/NetworkEvents.h"
#include "protocol/World.h"

static void TilesComeAgain(benchmark::State& state) {
    CrowdedScene scene(0, 0, 4000);
    const auto tiles = scene.Tiles("farmtile_wood", 2000);
    for (auto _ : state) NetworkEvents::OnChunkDataReceived(tiles);
}
BENCHMARK(TilesComeAgain)->Unit(benchmark::kMicrosecond);

static void MonstersComeAgain(benchmark::State& state) {
    CrowdedScene scene(0, 0, 0);
    for (auto _ : state) {
        NetworkEvents::OnRoomReconnected();
        for (int i = 0; i < 150; ++i) scene.AddMonster(i);
        scene.Frame();
    }
}
BENCHMARK(MonstersComeAgain)->Unit(benchmark::kMicrosecond);
