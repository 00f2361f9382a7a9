#pragma once
// A tree in the world, as a chunk of the map would bring it.

#include "engine/Loop.h"
#include "world/FarmTile.h"

inline FarmTile& AddTile(std::string id, Vec2 position) {
    FarmObject object;
    object.id = std::move(id);
    object.x = position.x;
    object.y = position.y;
    object.health = object.maxhealth = 100;
    FarmTile& tile = Loop::Root().AddChild("tile", false).Add<FarmTile>();
    tile.SetData(object, Registry<FarmTileConfig>::Rows().front());
    return tile;
}
