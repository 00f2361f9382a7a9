#include "world/FarmTileManager.h"

const FarmTileConfig& FarmTileManager::GetConfig(std::string_view typeKeyFromServer) {
    const auto& configs = Registry<FarmTileConfig>::Rows();
    for (const FarmTileConfig& config : configs)
        if (EqualsIgnoringCase(config.tileKey, typeKeyFromServer)) return config;
    return configs.front();
}

void FarmTileManager::ReturnTile(FarmTile& tile) {
    tile.ResetForPool();
    _pool->Return(tile);
}
