#pragma once
// The kinds of farm tiles, and those that wait for their next place. Any tile can become any kind.

#include <optional>

#include "engine/Singleton.h"
#include "world/FarmTile.h"
#include "world/Pool.h"

class FarmTileManager : public MonoSingleton<FarmTileManager> {
public:
    static constexpr size_t initialPoolSize = 30, maxPoolSize = 192;

    // Letter case does not matter, and an unknown type is shown as the first one.
    static const FarmTileConfig& GetConfig(std::string_view typeKeyFromServer);

    FarmTile& GetTile() { return _pool->Take(); }  // shown with SetData
    void ReturnTile(FarmTile& tile);

protected:
    void OnSingletonAwake() override { _pool.emplace(node, initialPoolSize, maxPoolSize); }

private:
    std::optional<Pool<FarmTile>> _pool;
};
