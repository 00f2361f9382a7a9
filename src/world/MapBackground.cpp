#include "world/MapBackground.h"

#include "engine/Log.h"
#include "world/MapConfig.h"

void MapBackground::ApplyConfig(const MapLook& look, float mapSize) {
    auto sprites = look.GroundSprites();
    if (sprites.empty()) {
        Log::Warning("[MapBackground] there are no pictures of the ground " + look.ground);
        return;
    }
    const int last = int(std::ceil((mapSize / 2 + edgeMarginWorld) / tileWorldSize));
    Lay(std::move(sprites), {tileWorldSize, tileWorldSize}, {}, {-last, last, -last, last});
}
