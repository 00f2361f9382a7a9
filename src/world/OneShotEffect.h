#pragma once
// A short sequence of pictures in the world that ends by itself.
//
//     PlayEffect(*node.Parent(), "hit", node.Position());

#include "engine/Drawing.h"

class OneShotEffect : public SpriteView {
public:
    OneShotEffect(std::vector<const Sprite*> frames, float framesPerSecond)
        : _frames(std::move(frames)), _framesPerSecond(framesPerSecond) {}

    void Delay(float seconds);  // it begins so much later

    void OnCreate() override { Delay(0); }
    void OnFrame() override;

private:
    const std::vector<const Sprite*> _frames;
    const float _framesPerSecond;
    float _played = 0;
};

// "fx/<name>/0" and so on, over everything that stands in the world unless it gets another order.
OneShotEffect& PlayEffect(Node& parent, std::string_view name, Vec2 position, float framesPerSecond = 14);
