#pragma once
// A short sequence of pictures in the world that ends by itself.
//
//     PlayEffect(*node.Parent(), "hit", node.Position());

#include "engine/Drawing.h"

class OneShotEffect : public SpriteView {
public:
    explicit OneShotEffect(std::vector<const Sprite*> frames) : _frames(std::move(frames)) {}

    void OnCreate() override { sprite = _frames.front(); }
    void OnFrame() override;

private:
    const std::vector<const Sprite*> _frames;
    float _played = 0;
};

// "fx/<name>/0" and so on, over everything that stands in the world.
void PlayEffect(Node& parent, std::string_view name, Vec2 position);
