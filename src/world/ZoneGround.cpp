/*
 * Covers a rectangle round a node with stretched ground tiles, frames it, and tells which pictures
 * were found.
 */
#include "world/ZoneGround.h"

#include <algorithm>

#include "engine/Numbers.h"
#include "world/FrameView.h"
#include "world/GroundGrid.h"

ZoneGround ZoneGround::LayOn(Node& node, Vec2 size, const ZoneLook& look) {
    const Vec2 ground = size + Vec2{1, 1} * (2 * look.margin);
    const int columns = std::max(1, Rounded(ground.x / look.tileSize));
    const int rows = std::max(1, Rounded(ground.y / look.tileSize));
    // A ground 9 wide with tiles of 4 gets Rounded(2.25) = 2 columns of 4.5, the first centred at
    // (4.5 - 9) / 2 = -2.25.
    const Vec2 cell = ground / Vec2{float(columns), float(rows)};
    auto& background = node.AddChild("ZoneBg").Add<GroundGrid>();
    background.order = BG_ORDER;
    const auto sprites = Sprites::AllBelow(look.ground);
    background.Lay(sprites, cell, (cell - ground) / 2, {0, columns - 1, 0, rows - 1});

    auto& border = node.AddChild("ZoneBorder").Add<FrameView>();
    border.order = BORDER_ORDER;
    border.Build(FrameSprites::Below(look.border), Rect::Around({}, size));
    return {sprites.size(), !border.Pieces().empty()};
}
