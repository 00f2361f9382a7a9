/*
 * Looks up tile kinds by the server's key and puts used tiles back for reuse.
 */
#include "world/FarmTileManager.h"

#include "engine/Utf8.h"

const FarmTileConfig& FarmTileManager::GetConfig(std::string_view typeKeyFromServer) {
    const auto& configs = Registry<FarmTileConfig>::Rows();
    for (const FarmTileConfig& config : configs)
        if (Utf8::EqualsIgnoringCase(config.tileKey, typeKeyFromServer)) return config;
    return configs.front();
}

void FarmTileManager::ReturnTile(FarmTile& tile) {
    // Reset first: once returned, the tile may be taken again.
    tile.ResetForPool();
    _pool->Return(tile);
}
