#pragma once
// A thin line round the visible shape of a picture: this tree is the one that will be struck.

#include "engine/Drawing.h"

class OutlineCreator {
public:
    static void Draw(const Sprite& sprite, Vec2 position, Painter& painter, const View& view);
};
