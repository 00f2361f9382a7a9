/*
 * Decides which configuration, size and season are drawn, and rebuilds ground, frame and music
 * only when one of these changes. ApplyServerMapInfo takes in size and season first and clears
 * `_isBuilt` if either differs; then ApplyMap finds the configuration and ApplyMapConfig compares
 * and builds. OnMapChanged follows last, so listeners find the new state in place. Until the
 * server speaks, OnStart lays the expected map or the default one.
 */
#include "world/MapManager.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Utf8.h"
#include "protocol/World.h"
#include "session/MapRules.h"
#include "session/MapSession.h"
#include "session/NetworkManager.h"
#include "ui/SoundManager.h"
#include "ui/YSorter.h"
#include "world/MapBackground.h"
#include "world/MapBorderRenderer.h"
#include "world/MapConfig.h"
#include "world/MapDesignRoot.h"
#include "world/MapHandler.h"

void MapManager::OnSingletonAwake() {
    _mapBackground = node.AddChild("MapBackground").Add<MapBackground>();
    MapBackground::Instance = _mapBackground;
    _mapBorder = node.AddChild("MapBorder").Add<MapBorderRenderer>();

    Listen(NetworkEvents::OnServerMapInfo, [this](auto& id, auto& name, auto&, float width, float height) {
        ApplyServerMapInfo(id, name, width, height, MapRules::Current().season);
    });
    // A hook without captures: it goes through Instance and reports not ready when there is none.
    // An empty id asks about whichever map is active.
    NetworkManager::IsMapReady = [](const std::string& mapId) {
        return Instance && Instance->IsBackgroundReady() &&
               (mapId.empty() || Utf8::EqualsIgnoringCase(mapId, Instance->_activeServerMapId)) &&
               (!MapHandler::Instance || MapHandler::Instance->HasLand());
    };
}

// Something lies there before the server has said a word.
void MapManager::OnStart() {
    if (_activeMap) return;
    const MapConfig* expected = MapRegistry::GetConfig(MapSession::CurrentMapId());
    ApplyMapConfig(expected ? *expected : MapRegistry::GetDefault());
}

void MapManager::OnDestroy() {
    // Another instance may have set the hook since, and must not lose it.
    if (Instance == this) NetworkManager::IsMapReady = nullptr;
}

// ---- what the server says

static bool IsApproximately(float a, float b) {
    // The tolerance is a millionth of the larger value, but at least 1e-6: at 200 it is 0.0002.
    return std::abs(a - b) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 1e-6f);
}

void MapManager::ApplyServerMapInfo(const std::string& mapId, const std::string& mapName, float width, float height,
                                    const std::string& season) {
    // The longer side counts, up to the limit: 5000 × 300 becomes 4000, 300 × 200 becomes 300. If
    // neither side is above 0, the size known so far stays.
    const float sent = std::max(width, height), size = std::min(sent, LargestMapSize);
    if (sent > size)
        Log::Warning(Filled("[MapManager] Map '{0}' is {1}×{2} large — shown as {3}", mapName, width, height, size));
    if (size > 0) {
        if (!IsApproximately(width, height))
            Log::Warning(
                Filled("[MapManager] Map '{0}' width={1} != height={2} — client hiện chỉ hỗ trợ map vuông, "
                       "dùng size={3}",
                       mapName, width, height, size));
        // Must be compared before the new size is stored, or no change would ever be noticed.
        if (!IsApproximately(size, _serverMapSize)) _isBuilt = false;
        _serverMapSize = size;
    }
    _activeMapName = mapName;
    if (!season.empty() && !Utf8::EqualsIgnoringCase(season, _activeSeason)) {
        _activeSeason = Utf8::LowerCase(season);  // as the registries write it
        _isBuilt = false;
    }
    // Comes last, because the rebuild reads the size and season set above.
    ApplyMap(mapId);
}

void MapManager::ApplyMap(const std::string& mapId) {
    const bool isOther = !mapId.empty() && !Utf8::EqualsIgnoringCase(mapId, _activeServerMapId);
    if (isOther) {
        _activeServerMapId = mapId;
        ApplyDesignRoots(mapId);
    }
    const MapConfig* config = MapRegistry::GetConfig(mapId);
    if (!config) {
        config = &MapRegistry::GetDefault();
        if (!mapId.empty())
            Log::Warning("[MapManager] MapConfig cho '" + mapId + "' không tồn tại — dùng fallback '" + config->mapId +
                         "'.");
    }
    const bool isRebuilt = ApplyMapConfig(*config);
    // Two server maps without rows share the default configuration. Going from one to the other
    // rebuilds nothing, yet listeners must hear of it.
    if (isOther || isRebuilt) OnMapChanged();
}

// ---- what is seen and heard of it

bool MapManager::ApplyMapConfig(const MapConfig& config) {
    // Has to be worked out before the next two lines overwrite what it compares. Configurations
    // are compared by address, so `config` must outlive this call.
    const bool isRebuilt = !_isBuilt || _activeMap != &config;
    _activeMap = &config;
    _isBuilt = true;
    // Without a size from the server this reads the active map's own, so `_activeMap` must be set
    // by now.
    const float size = EffectiveMapSize();
    YSorter::WorldHalfExtent = size / 2;
    if (isRebuilt) {
        const MapLook& look = config.LookIn(_activeSeason);
        _mapBackground->ApplyConfig(look, size);
        // The frame takes half a side, the ground the whole one.
        _mapBorder->ApplyConfig(look, size / 2);
        SoundManager::PlayMusic(look.music);
    }
    Log::Info(Filled("[MapManager] Map applied: id='{0}' size={1}×{2} (server={3}) rebuilt={4}", config.mapId, size,
                     size, _serverMapSize, isRebuilt ? "True" : "False"));
    return isRebuilt;
}

bool MapManager::IsBackgroundReady() const { return _mapBackground && _mapBackground->IsReady(); }

void MapManager::ApplyDesignRoots(const std::string& serverMapId) {
    int found = 0, matching = 0;
    Loop::Root().Each<MapDesignRoot>([&](MapDesignRoot& root) {
        const bool matches = root.MatchesMap(serverMapId);
        ++found;
        matching += matches;
        // Only matching roots are moved to their place; the others are just hidden.
        if (matches) root.node.SetPosition(root.spawnPosition);
        root.node.SetActive(matches);
    });
    if (found > 0)
        Log::Info(Filled("[MapManager] Design roots: {0}/{1} hiển thị cho map {2}", matching, found, serverMapId));
}

// ---- its size

float MapManager::EffectiveMapSize() const {
    // The server's size outranks the configured one; -1 means that none has come yet.
    if (_serverMapSize > 0) return _serverMapSize;
    return _activeMap ? _activeMap->mapSize : MapConfig().mapSize;
}

Vec2 MapManager::ClampPosition(Vec2 position) const {
    constexpr float Margin = 1;
    // Size 200 allows -99 to 99. On a map smaller than 2 the limit is 0, the centre; a negative
    // one would give std::clamp a lower bound above the upper.
    const float furthest = std::max(EffectiveMapSize() / 2 - Margin, 0.0f);
    const Vec2 inside{std::clamp(position.x, -furthest, furthest), std::clamp(position.y, -furthest, furthest)};
    // The arena corrects a position that is already within the map's edge, not the raw one.
    return _activeMap && _activeMap->arena ? _activeMap->arena->ClampPosition(inside) : inside;
}
