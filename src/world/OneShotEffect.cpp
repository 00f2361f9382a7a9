/*
 * Steps through a list of pictures by the clock and destroys its own node after the last one;
 * PlayEffect builds that node and starts it.
 */
#include "world/OneShotEffect.h"

#include "engine/Clock.h"
#include "ui/YSorter.h"

void OneShotEffect::Delay(float seconds) {
    // Waiting counts as negative time: after Delay(0.5) the deltas must bring -0.5 up to 0 before
    // a picture shows.
    _played = -seconds;
    sprite = seconds > 0 || _frames.empty() ? nullptr : _frames.front();
}

void OneShotEffect::OnFrame() {
    _played += Clock::Delta();
    if (_played < 0) return;
    // At 14 pictures a second, 0.5 s gives picture 7. An empty list ends here at once, since 0 >=
    // 0.
    const auto frame = size_t(_played * _framesPerSecond);
    if (frame >= _frames.size()) return Destroy(node);
    sprite = _frames[frame];
}

OneShotEffect& PlayEffect(Node& parent, std::string_view name, Vec2 position, float framesPerSecond) {
    Node& node = parent.AddChild("Effect");
    node.SetPosition(position);
    const std::string pictures = "fx/" + std::string(name) + "/";
    Sprites::Find(pictures + "0");  // the log tells when there are none
    auto& effect = node.Add<OneShotEffect>(Sprites::AllBelow(pictures), framesPerSecond);
    effect.order = YSorter::ORDER_MAX;
    return effect;
}
