#pragma once
// The map on the screen. It turns what the server says of a map (id, size, season) into ground, frame, music and
// everything else that depends on where the player is. What is allowed there is in MapRules, what stands there is
// MapHandler's.
//
//     if (const auto map = MapManager::Instance) position = map->ClampPosition(position);

#include <string>

#include "engine/Singleton.h"

class MapBackground;
class MapBorderRenderer;
struct MapConfig;

class MapManager : public MonoSingleton<MapManager> {
public:
    static constexpr float LargestMapSize = 4000;  // whatever the server says

    static constinit inline Event<> OnMapChanged;  // another map, or another size or season of it

    void ApplyMap(const std::string& mapId);

    const MapConfig* ActiveMap() const { return _activeMap; }  // that of another map when the server's has none
    const std::string& ActiveServerMapId() const { return _activeServerMapId; }
    const std::string& ActiveSeason() const { return _activeSeason; }

    Vec2 ClampPosition(Vec2 position) const;  // a step inside the edge, and out of the arena's pits

    void OnStart() override;
    void OnDestroy() override;

    // ---- used nowhere else

    // Whatever is empty or 0 stays as it was.
    void ApplyServerMapInfo(const std::string& mapId, const std::string& mapName, float width, float height,
                            const std::string& season);
    bool ApplyMapConfig(const MapConfig& config);  // false: it lay there already, in this size and season
    bool IsBackgroundReady() const;
    const std::string& ActiveMapName() const { return _activeMapName; }
    float EffectiveMapSize() const;

protected:
    void OnSingletonAwake() override;

private:
    void ApplyDesignRoots(const std::string& serverMapId);

    const MapConfig* _activeMap = nullptr;
    std::string _activeServerMapId, _activeMapName, _activeSeason;
    float _serverMapSize = -1;
    bool _isBuilt = false;  // ground and frame are those of the active map, its size and its season
    Ref<MapBackground> _mapBackground;
    Ref<MapBorderRenderer> _mapBorder;
};
