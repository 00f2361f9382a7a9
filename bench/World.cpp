// The world as it streams in: 2,000 farm tiles and as many decorations round the player, most of them in view. Beside a
// quiet frame it measures how long the server's messages take that bring them.

#include <benchmark/benchmark.h>

#include <random>

#include "engine/App.h"
#include "engine/Camera.h"
#include "protocol/NetworkEvents.h"
#include "protocol/World.h"
#include "session/GameManager.h"
#include "session/NetworkManager.h"
#include "world/WorldScene.h"

namespace {

// Puts all objects into a single chunk. Ids are the type and a number, such as "decoration0", so
// tiles and decorations never share one.
ChunkDataMessage Objects(int count, const char* type, const char* name) {
    // The seed is the same in each call, so the tile and the decoration with the same number get
    // the same place.
    std::mt19937 random{1};
    std::uniform_real_distribution<float> x(-4, 4), y(-9, 9);
    ChunkDataMessage message{.mapId = "map_meadow", .chunks = {{"0:0", {}}}};
    for (int i = 0; i < count; ++i)
        message.chunks[0].objects.push_back({.id = type + std::to_string(i),
                                             .mapId = message.mapId,
                                             .name = name,
                                             .type = type,
                                             .x = x(random),
                                             .y = y(random),
                                             .health = 6,
                                             .maxhealth = 6});
    return message;
}

// The whole world scene in an app of its own, fed through network events and drawn without a
// window's help in Frame().
struct World {
    App app;
    Node& scene = Loop::Root().AddChild("Game", false);
    Painter painter;

    World() {
        Sprites::Load("assets/sprites");
        BuildWorld(scene);
        // The scene was added switched off and wakes only when BuildWorld() has filled it.
        scene.SetActive(true);
        GameManager::SetPlayerData({});
    }
    ~World() {
        // Before the sprites are unloaded, as the scene still shows them.
        Destroy(scene);
        Sprites::Unload();
    }
    // The map is announced before its chunks, then come tiles and decorations. Both messages must
    // be for one map, because only the tiles' mapId is used.
    void Receive(const ChunkDataMessage& tiles, const ChunkDataMessage& decorations) {
        NetworkEvents::OnMapConfigLoaded(tiles.mapId);
        NetworkEvents::OnChunkDataReceived(tiles);
        NetworkEvents::OnStaticChunkDataReceived(decorations);
    }
    void Frame() {
        app.Turn();
        // Needs a main camera, whose background is read here, so the scene has to be built before
        // the first frame.
        painter.Begin(nullptr, 1080, 2400, 4, &Camera::Main()->background);
        Camera::DrawAll(painter);
    }
};

void QuietWorld(benchmark::State& state) {
    World world;
    const int count = int(state.range(0));
    // The count holds for each of the two messages, so 2000 means 4,000 objects and 8000 means
    // 16,000. They arrive before the loop and are not timed.
    world.Receive(Objects(count, "farmtile_wood", ""), Objects(count, "decoration", "grass_tuft"));
    NetworkManager::OnReveal();
    for (auto _ : state) world.Frame();
    state.counters["batches"] = world.painter.Batches();
}
BENCHMARK(QuietWorld)->Arg(2000)->Arg(4000)->Arg(8000)->Unit(benchmark::kMicrosecond);

// A join or a lost connection: everything comes again.
void ChunksAgain(benchmark::State& state) {
    World world;
    // Made once, outside the loop: each round brings the same ids to the same places, and building
    // the messages is not timed.
    const auto tiles = Objects(2000, "farmtile_wood", ""), decorations = Objects(2000, "decoration", "grass_tuft");
    world.Receive(tiles, decorations);
    NetworkManager::OnReveal();
    // No frame runs in between, so this is the time of the handlers alone.
    for (auto _ : state) world.Receive(tiles, decorations);
}
BENCHMARK(ChunksAgain)->Unit(benchmark::kMicrosecond);

}  // namespace
