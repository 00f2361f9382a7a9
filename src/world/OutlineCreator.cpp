#include "world/OutlineCreator.h"

#include <map>

#include "engine/PerLogin.h"

namespace {

// Looked for once for each picture: every pixel of it has to be asked.
PerRun<std::map<const Sprite*, std::vector<std::vector<Vec2>>>> outlines;

}  // namespace

void OutlineCreator::Draw(const Sprite& sprite, Vec2 position, Painter& painter, const View& view) {
    constexpr float Width = 1;  // a pixel of the art, around 0.03 units
    auto [found, isNew] = outlines->try_emplace(&sprite);
    if (isNew) found->second = Sprites::Outline(sprite);

    const Vec2 corner = view.ToPixels(position) - sprite.pivot;
    static std::vector<Vec2> line;  // keeps its memory from frame to frame
    for (const auto& loop : found->second) {
        line.clear();
        for (const Vec2 point : loop) line.push_back(corner + point);
        painter.Line(line, true, Width, White);
    }
}
