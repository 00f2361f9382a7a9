#pragma once
// Keeps what stands on the map in step with what the server sends: farm tiles, which break and grow back, and
// decorations. Nothing appears before the local player is known.

#include "engine/Singleton.h"
#include "world/StreamedObjects.h"

struct MapConfig;

class MapHandler : public MonoSingleton<MapHandler> {
public:
    static constexpr int ShownPerFrame = 10;  // of each kind

    MapHandler();

    bool HasLand() const;  // what stands on this map has come, or the server has nothing to send

    void OnFrame() override;

protected:
    void OnSingletonAwake() override;

private:
    void ShowAllNow();
    void HandleMapChanged();
    void UpdateFarmTile(const FarmTileMessage& message);
    void ReturnFarmTileToPool(const std::string& id);
    void RespawnFarmTile(const FarmObject& object);
    void HideObjects(const std::vector<std::string>& ids);

    static bool IsOfActiveMap(const FarmObject& object);
    static Scenery* ShowFarmTile(const FarmObject& object, Scenery* shown);
    static Scenery* ShowDecoration(const FarmObject& object, Scenery* shown);

    StreamedObjects _farmTiles, _decorations;
    const MapConfig* _land = nullptr;  // the map whose objects these are
    double _landAwaitedUntil = 0;      // real time
};
