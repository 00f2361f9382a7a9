#include "world/OneShotEffect.h"

#include "engine/Clock.h"
#include "ui/YSorter.h"

void OneShotEffect::OnFrame() {
    constexpr float FramesPerSecond = 14;
    _played += Clock::Delta();
    const auto frame = size_t(_played * FramesPerSecond);
    if (frame >= _frames.size()) return Destroy(node);
    sprite = _frames[frame];
}

void PlayEffect(Node& parent, std::string_view name, Vec2 position) {
    auto frames = Sprites::AllBelow("fx/" + std::string(name) + "/");
    if (frames.empty()) return;
    Node& node = parent.AddChild("Effect");
    node.SetPosition(position);
    node.Add<OneShotEffect>(std::move(frames)).order = YSorter::ORDER_MAX;
}
