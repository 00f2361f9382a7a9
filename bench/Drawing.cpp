// A full scene, from the figures' next frame up to the finished batches: 100 players, 150 monsters and 2,000 tiles in
// view, and how that grows. The budget is 1 ms and 100 batches; four times as much may take 2.5 times as long as twice.

#include <benchmark/benchmark.h>

#include <fstream>
#include <nlohmann/json.hpp>
#include <random>

#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Loop.h"

namespace {

// Turns the registry's JSON into a FigureKind; of each clip's row the first two entries are taken.
// The path is relative, so the benchmark has to run from the folder that holds assets/.
FigureKind PlayerKind() {
    const auto registry = nlohmann::json::parse(std::ifstream("assets/data/figure.json"));
    FigureKind kind{.set = "figure/tan_black", .parts = registry["parts"]};
    for (auto& [pose, order] : registry["order"].items()) kind.order[pose] = order;
    for (auto& [clip, row] : registry["clips"].items()) kind.clips.push_back({clip, row[0], row[1]});
    return kind;
}

// Hangs all it makes under one node of its own, so that destroying this node clears the whole
// scene away and the next size starts from nothing.
class Scene {
public:
    Scene(int times) : _root(Loop::Root().AddChild("Scene")) {
        // Frame() turns the clock itself, a sixtieth of a second each time, so the animations do
        // not depend on how fast the machine is.
        Clock::HoldForTest();
        // 24 pieces of ground, 4 units apart: x runs from -8 to 4 and y from -12 to 8.
        for (int y = -3; y < 3; ++y)
            for (int x = -2; x < 2; ++x) {
                auto& ground = Place("Ground", {float(x) * 4, float(y) * 4}).Add<SpriteView>();
                // Adding 8 keeps the remainder from going negative: at x = -2 and y = -3 the sum
                // is -5, and (-5 + 8) % 8 gives 3.
                ground.sprite = &Sprites::Get("ground/meadow/spring/" + std::to_string((x + y + 8) % 8));
                ground.order = -10;
            }
        const char* const tiles[] = {"tile/oak/0", "tile/pine/0", "tile/rock/0", "tile/iron/2"};
        for (int i = 0; i < 2000 * times; ++i) {
            Node& node = Place("Tile", Somewhere());
            auto& tile = node.Add<SpriteView>(&Sprites::Get(tiles[i % 4]));
            tile.depth = node.Position().y;
        }
        const FigureKind monster{.set = "monster/slime", .clips = {{"move", {"move_0", "move_1", "move_2"}}}};
        for (int i = 0; i < 150 * times; ++i) AddWalker(monster);
        const FigureKind player = PlayerKind();
        for (int i = 0; i < 100 * times; ++i) {
            Figure& figure = AddWalker(player);
            figure.SetPart("helmet", "ItemTexture/helmet/helmet_3");
            figure.SetPart("ClothBody", "ItemTexture/armor/armor_3");
            figure.SetPart("R_Weapon", "ItemTexture/weapon/weapon_3");
            figure.SetPart("cloak", "ItemTexture/cloak/cloak_3");
        }
        _camera = &Place("Camera", {}).Add<Camera>();
    }
    ~Scene() { Destroy(_root); }

    void Frame() {
        Clock::Turn(1.0 / 60);
        _loop.BeginFrame();
        for (Figure* walker : _walkers) {
            // Each walker goes 0.01 to the right in one frame and back in the next. Positions
            // change in every frame, yet nobody drifts away however long the benchmark runs.
            walker->node.SetPosition(walker->node.Position() + Vec2{_step, 0});
            walker->depth = walker->node.Position().y;
        }
        _step = -_step;
        _loop.RunFrame();
        _painter.Begin(nullptr, 1080, 2400, 4, &_camera->background);
        Camera::DrawAll(_painter);
        _loop.FreeMemory();
    }
    int Batches() const { return _painter.Batches(); }

private:
    Node& Place(const char* name, Vec2 position) {
        Node& node = _root.AddChild(name);
        node.SetPosition(position);
        return node;
    }
    Vec2 Somewhere() {
        // Braces evaluate x before y and the generator's seed is fixed, so each run puts
        // everything in the same places and results can be compared.
        std::uniform_real_distribution<float> x(-4, 4), y(-9, 9);
        return {x(_random), y(_random)};
    }
    Figure& AddWalker(const FigureKind& kind) {
        auto& figure = Place("Walker", Somewhere()).Add<Figure>();
        figure.SetKind(kind);
        figure.shadow = &Sprites::Get("shadow/24");
        figure.Play("move");
        _walkers.push_back(&figure);
        return figure;
    }

    Loop _loop;
    Node& _root;
    std::mt19937 _random{1};
    // Not owned: the figures belong to nodes under _root and are gone when it is destroyed.
    std::vector<Figure*> _walkers;
    Camera* _camera = nullptr;
    Painter _painter;
    float _step = 0.01f;
};

void FullScene(benchmark::State& state) {
    Sprites::Load("assets/sprites");
    {
        // The inner block ends the scene before Unload() runs, because its views hold pointers to
        // the loaded sprites until then.
        Scene scene(int(state.range(0)));
        for (int i = 0; i < 10; ++i) scene.Frame();
        for (auto _ : state) scene.Frame();
        state.counters["batches"] = scene.Batches();
    }
    Sprites::Unload();
}
BENCHMARK(FullScene)->Arg(1)->Arg(2)->Arg(4)->Unit(benchmark::kMicrosecond);

}  // namespace
