/*
 * Lays a square of ground cells centred on the node, sized from the map and its margin.
 */
#include "world/MapBackground.h"

#include "engine/Log.h"
#include "world/MapConfig.h"

void MapBackground::ApplyConfig(const MapLook& look, float mapSize) {
    _isReady = true;
    auto sprites = look.GroundSprites();
    if (sprites.empty()) return Log::Warning("[MapBackground] backgroundSprites trong MapConfig đang rỗng.");
    // Size 200 gives (100 + 50) / 4 = 37.5, so cells -38 to 38.
    const int last = int(std::ceil((mapSize / 2 + edgeMarginWorld) / tileWorldSize));
    Lay(std::move(sprites), {tileWorldSize, tileWorldSize}, {}, {-last, last, -last, last});
}
