#include "world/MapBackground.h"

#include "world/MapConfig.h"

void MapBackground::ApplyConfig(const MapLook& look, float mapSize) {
    auto sprites = look.GroundSprites();
    if (sprites.empty()) return;
    const int last = int(std::ceil((mapSize / 2 + edgeMarginWorld) / tileWorldSize));
    Lay(std::move(sprites), {tileWorldSize, tileWorldSize}, {}, {-last, last, -last, last});
}
