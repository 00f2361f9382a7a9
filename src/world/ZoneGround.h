#pragma once
// Ground of its own and a frame round it: how safe zones and the land of clans lie on the map.

#include <string>

#include "engine/Node.h"

struct ZoneLook {
    std::string ground, border;  // the folders of its pictures: "safezone/paving/ground/"
    float tileSize = 4;          // as many cells as fit are stretched a little
    float margin = 0;            // how far the ground runs on below the frame
};

struct ZoneGround {
    static constexpr int BG_ORDER = -7, BORDER_ORDER = -5;  // between them the marks of danger

    size_t sprites = 0;
    bool hasBorder = false;

    static ZoneGround LayOn(Node& node, Vec2 size, const ZoneLook& look);  // the node is its middle
};
