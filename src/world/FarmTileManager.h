#pragma once
// Makes farm tiles and keeps those that left the map for the next ones of their kind.

#include <vector>

#include "engine/Singleton.h"

class FarmTile;
struct FarmObject;
struct FarmTileConfig;

class FarmTileManager : public MonoSingleton<FarmTileManager> {
public:
    static constexpr size_t initialPoolSize = 10, maxPoolSize = 64;  // of each kind

    // Letter case does not matter, and an unknown type is shown as the first one.
    static const FarmTileConfig& GetConfig(std::string_view typeKeyFromServer);

    FarmTile& GetTile(const FarmObject& object);  // on the map
    void ReturnTile(FarmTile& tile);

protected:
    void OnSingletonAwake() override;

private:
    struct Pool {
        const FarmTileConfig* config;
        std::vector<Ref<FarmTile>> idle;
    };

    Pool& PoolOf(const FarmTileConfig& config);
    FarmTile& CreateTile();

    std::vector<Pool> _tilePools;
};
