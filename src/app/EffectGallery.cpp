/*
 * Builds one page that sets painted effects going over a meadow and lists the frames they consist
 * of. ShowEffects hangs Stage on the world that AddMeadow returns, where an endless task replays
 * the effects. On the screen lies a list with one FrameRow for each entry of VfxFrames::All, which
 * sets its pictures again every frame, and then rows of sprites found by folder.
 */
#include "app/EffectGallery.h"

#include "app/Gallery.h"
#include "effects/VfxClawSlash.h"
#include "effects/VfxGem.h"
#include "effects/VfxLightningStrike.h"
#include "effects/VfxSpike.h"
#include "effects/VfxStormZone.h"
#include "effects/VfxVoidRift.h"
#include "effects/VfxWaterPool.h"
#include "effects/VfxWaterRing.h"
#include "engine/Widgets.h"

namespace {

// Plays every effect, again and again.
class Stage : public Component {
public:
    void OnEnable() override { Run(Perform()); }

private:
    Task<> Perform() {
        while (true) {
            VfxWaterRing::Play(node, {2.4f, 5.7f}, 1.2f, 0.5f);
            VfxStormZone::Play(node, {2.7f, 1.4f}, 1.3f, 3.2f);
            VfxWaterPool::Play(node, {-2.7f, 1.4f}, 1.3f, 3.2f);
            // These are kept until the wait is over, since each still needs its Impact call. The
            // vector is made anew in each round of 2 + 1.5 = 3.5, so a round strikes only with its
            // own.
            const std::vector<Ref<IVfxTelegraph>> telegraphs{
                VfxVoidRift::Play(node, {-2.8f, 3}, 2), VfxSpike::Play(node, {0, 1.6f}),
                VfxLightningStrike::Play(node, {2.5f, 3.2f}), VfxGem::Play(node, {-2.3f, 5}, 3.5f)};
            co_await Wait(2);
            for (const auto& telegraph : telegraphs) telegraph->Impact();
            VfxClawSlash::Play(node, {-2.8f, 3}, 2);
            co_await Wait(1.5f);
        }
    }
};

// All frames of a set, as soon as they are painted.
class FrameRow : public Component {
public:
    explicit FrameRow(VfxFrames frames) : _frames(std::move(frames)) {}

    // One image per frame, in the same order: OnFrame pairs them by index.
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
    AddMeadow(screen).Add<Stage>();

    auto& list = screen.List({.frame = "ui/hud", .at = At::Bottom, .width = 1080, .height = 1000, .name = "frames"});
    for (const auto& [name, frames] : VfxFrames::All()) {
        list.Content().Text(Literal(name));
        list.Content().Grid({.gap = 8}).node.Add<FrameRow>(frames);
    }
    for (const char* drawn : {"fx/gem_grow/", "fx/gem_hold/", "fx/gem_shatter/"}) {
        list.Content().Text(Literal(drawn));
        auto& row = list.Content().Grid({.gap = 8});
        for (const Sprite* frame : Sprites::AllBelow(drawn)) row.Image(frame->name);
    }
}
