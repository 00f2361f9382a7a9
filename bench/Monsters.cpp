// Monsters in view: all of them walk, the server tells each one's place ten times a second, and everyone wears a name.

#include <benchmark/benchmark.h>

#include <random>

#include "engine/App.h"
#include "engine/Camera.h"
#include "monsters/MonsterSpawnManager.h"
#include "protocol/Monsters.h"
#include "protocol/NetworkEvents.h"

namespace {

// A scene with nothing but a camera and the spawn manager. The monsters come in through the same
// network events that a server's messages raise, so their handling is measured along with the
// drawing.
struct Pack {
    App app;
    Node& scene = Loop::Root().AddChild("Game", false);
    Painter painter;
    std::vector<MonsterSpawnedBroadcastMessage> spawns;
    int frames = 0;

    explicit Pack(int count) {
        Sprites::Load("assets/sprites");
        scene.AddChild("Camera").Add<Camera>();
        scene.AddChild("Monsters").Add<MonsterSpawnManager>();
        // Switched on only now, when the camera and the spawn manager are both in place.
        scene.SetActive(true);
        const char* const kinds[] = {"slime", "mushroom", "boar", "bat", "spider", "golem"};
        std::mt19937 random{1};
        std::uniform_real_distribution<float> x(-4, 4), y(-9, 9);
        for (int i = 0; i < count; ++i) {
            MonsterSpawnedBroadcastMessage spawn;
            spawn.instanceId = std::to_string(i);
            spawn.monsterId = kinds[i % 6];
            spawn.health = spawn.maxHealth = 100;
            spawn.x = x(random), spawn.y = y(random);
            spawns.push_back(spawn);
        }
    }
    ~Pack() {
        // The scene goes first, while the sprites that its monsters show are still loaded.
        Destroy(scene);
        Sprites::Unload();
    }
    // Tells of a reconnection, then of every monster again under the same ids. It serves for the
    // first arrival as well as for repeated ones.
    void Arrive() {
        NetworkEvents::OnRoomReconnected();
        for (const auto& spawn : spawns) NetworkEvents::OnMonsterSpawned(spawn);
    }
    void Frame() {
        constexpr int FramesPerSample = 6;
        // Moves on by 0.2 every six frames: 0 in frames 0 to 5, 0.2 in frames 6 to 11, up to 1.4
        // in frames 42 to 47, then back to 0.
        const float way = float(frames++ / FramesPerSample % 8) * 0.2f;
        // The counter has already gone up by one, so this holds in frames 0, 6, 12 and so on, just
        // when the way changes.
        if (frames % FramesPerSample == 1)
            for (const auto& spawn : spawns)
                NetworkEvents::OnMonsterPositionUpdate(spawn.instanceId, {spawn.x + way, spawn.y}, "move", {1, 0});
        app.Turn();
        painter.Begin(nullptr, 1080, 2400, 4, &Camera::Main()->background);
        Camera::DrawAll(painter);
    }
};

void WalkingMonsters(benchmark::State& state) {
    Pack pack(int(state.range(0)));
    pack.Arrive();
    for (int i = 0; i < 60; ++i) pack.Frame();
    for (auto _ : state) pack.Frame();
    state.counters["batches"] = pack.painter.Batches();
}
BENCHMARK(WalkingMonsters)->Arg(150)->Arg(300)->Arg(600)->Unit(benchmark::kMicrosecond);

void MonstersArrive(benchmark::State& state) {
    Pack pack(150);
    for (auto _ : state) {
        // Both the messages and the turn that follows them are timed; nothing is drawn.
        pack.Arrive();
        pack.app.Turn();
    }
}
BENCHMARK(MonstersArrive)->Unit(benchmark::kMicrosecond);

}  // namespace
