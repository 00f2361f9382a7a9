#include "app/EffectGallery.h"

#include "effects/VfxVoidRift.h"
#include "effects/VfxWaterPool.h"
#include "engine/Camera.h"
#include "engine/Widgets.h"

namespace {

// Plays every effect, again and again.
class Stage : public Component {
public:
    void OnEnable() override { Run(Perform()); }

private:
    Task<> Perform() {
        while (true) {
            const std::vector<Ref<IVfxTelegraph>> telegraphs{VfxVoidRift::Play(node, {-2.8f, 4}, 2)};
            VfxWaterPool::Play(node, {0.6f, 4}, 1.5f, 2.7f);
            co_await Wait(2);
            for (const auto& telegraph : telegraphs) telegraph->Impact();
            co_await Wait(1);
        }
    }
};

// All frames of a set, as soon as they are painted.
class FrameRow : public Component {
public:
    explicit FrameRow(VfxFrames frames) : _frames(std::move(frames)) {}

    void OnCreate() override {
        for (int i = 0; i < _frames.Count(); ++i) _images.push_back(node.Get<Box>()->Image(""));
    }
    void OnFrame() override {
        for (int i = 0; i < _frames.Count(); ++i) _images[size_t(i)]->Set(_frames.At(i));
    }

private:
    const VfxFrames _frames;
    std::vector<Ref<Image>> _images;
};

}  // namespace

void ShowEffects(Box& screen) {
    Node& world = screen.node.AddChild("World");
    world.Add<Camera>();
    auto& ground = world.AddChild("Ground").Add<SpriteView>(&Sprites::Get("ground/meadow/spring/0"));
    ground.mode = SpriteView::Mode::Tiled;
    ground.size = {16, 24};
    ground.order = -10;
    world.Add<Stage>();

    auto& list = screen.List({.frame = "ui/hud", .at = At::Bottom, .width = 1080, .height = 1000, .name = "frames"});
    for (const auto& [name, frames] : VfxFrames::All()) {
        list.Content().Text(Literal(name));
        list.Content().Grid({.gap = 8}).node.Add<FrameRow>(frames);
    }
}
