/*
 * Routes server messages into two stores of streamed objects, farm tiles and decorations, and
 * decides how a stored object becomes a visible one. Messages change the stored records; the
 * stores call ShowFarmTile or ShowDecoration, which return null when the object must not be seen
 * now. OnFrame shows queued objects in small portions, ShowAllNow in one go. When MapManager
 * reports a change, objects of other maps are dropped if the land differs, and the rest is shown
 * again.
 */
#include "world/MapHandler.h"

#include <limits>

#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Utf8.h"
#include "protocol/ClanTerritory.h"
#include "protocol/NetworkEvents.h"
#include "protocol/World.h"
#include "session/GameManager.h"
#include "session/NetworkManager.h"
#include "world/DecoratorObjectManager.h"
#include "world/FarmTileManager.h"
#include "world/MapConfig.h"
#include "world/MapManager.h"
#include "world/SafeZoneManager.h"

// Each store gets a function that shows an object and one that gives its scenery back to the
// manager it came from. The casts rely on the show functions taking their scenery from that same
// manager. A manager may be gone already, hence the checks.
MapHandler::MapHandler()
    : _farmTiles(ShowFarmTile,
                 [](Scenery& tile) {
                     if (auto manager = FarmTileManager::Instance) manager->ReturnTile(static_cast<FarmTile&>(tile));
                 }),
      _decorations(ShowDecoration, [](Scenery& object) {
          if (auto manager = DecoratorObjectManager::Instance)
              manager->ReturnStaticObject(static_cast<StaticObject&>(object));
      }) {}

void MapHandler::OnSingletonAwake() {
    // ApplyMap may raise OnMapChanged, which leads back here into HandleMapChanged.
    Listen(NetworkEvents::OnMapConfigLoaded, [](const std::string& mapId) {
        if (const auto map = MapManager::Instance) map->ApplyMap(mapId);
    });
    Listen(MapManager::OnMapChanged, &MapHandler::HandleMapChanged);
    // It may look like the last one, but nothing of that stands here.
    Listen(NetworkEvents::OnServerMapInfo, [this](const std::string& mapId, auto&&...) {
        for (StreamedObjects* objects : {&_farmTiles, &_decorations})
            if (!mapId.empty()) objects->DropOtherMaps(mapId);
    });
    // Whether a flat decoration is a gate depends on the zones, so ShowDecoration has to decide it
    // again.
    Listen(SafeZoneManager::OnZonesChanged, [this] { _decorations.ShowAgain(); });
    Listen(NetworkEvents::OnChunkDataReceived, [this](auto& message) { _farmTiles.Receive(message); });
    Listen(NetworkEvents::OnStaticChunkDataReceived, [this](auto& message) { _decorations.Receive(message); });
    Listen(NetworkEvents::OnUpdateFarmTile, &MapHandler::UpdateFarmTile);
    Listen(NetworkEvents::OnDestroyFarmTile, &MapHandler::ReturnFarmTileToPool);
    Listen(NetworkEvents::OnRespawnFarmTile, &MapHandler::RespawnFarmTile);
    Listen(NetworkEvents::OnClanZoneHideObjects, &MapHandler::HideObjects);
    Listen(NetworkManager::OnReveal, &MapHandler::ShowAllNow);
    Listen(NetworkEvents::OnLoadComplete, &MapHandler::ShowAllNow);
}

void MapHandler::OnFrame() {
    if (!GameManager::PlayerData()) return;
    // The limit holds for each store: 25 waiting tiles take three frames (10, 10 and 5), however
    // many decorations wait beside them.
    _farmTiles.ShowQueued(ShownPerFrame);
    _decorations.ShowQueued(ShownPerFrame);
}

// Behind the loading screen nobody minds a long frame.
void MapHandler::ShowAllNow() {
    if (!GameManager::PlayerData()) return;
    _farmTiles.ShowQueued(std::numeric_limits<int>::max());
    _decorations.ShowQueued(std::numeric_limits<int>::max());
}

// Decorations alone tell that the land has come; farm tiles do not count. A map without
// decorations counts as complete once the waiting time set in HandleMapChanged is over, so loading
// cannot hang on it.
bool MapHandler::HasLand() const { return !_decorations.IsEmpty() || Clock::RealTime() >= _landAwaitedUntil; }

// ---- what the server says

void MapHandler::HandleMapChanged() {
    constexpr double LongestWait = 1;
    _landAwaitedUntil = Clock::RealTime() + LongestWait;
    // A map that the game does not know looks like another one. If that lies here already, everything on it stays: the
    // server would not send it again.
    const MapConfig* land = MapManager::Instance->ActiveMap();
    const bool isOther = std::exchange(_land, land) != land;
    for (StreamedObjects* objects : {&_farmTiles, &_decorations}) {
        if (isOther) objects->DropOtherMaps(land->mapId);
        objects->ShowAgain();
    }
}

// Unknown ids are ignored. A drop in health on a visible tile, say from 5 to 3, also reports a
// strike. A tile that is not shown is queued only when its health rises from 0 or less to above 0.
void MapHandler::UpdateFarmTile(const FarmTileMessage& message) {
    StreamedObjects::Stored* stored = _farmTiles.Find(message.farmTileId);
    if (!stored) return;
    // The old health is kept aside because both the strike and the return are judged against it.
    const float before = std::exchange(stored->object.health, float(message.health));
    if (stored->shown) {
        FarmTile& tile = static_cast<FarmTile&>(*stored->shown);
        tile.UpdateHealth(stored->object.health);
        if (tile.Health() < before) FarmTile::OnStruck(tile);
    } else if (before <= 0 && message.health > 0)
        _farmTiles.ShowSoon(message.farmTileId);
}

// Its health has run out. What is known of it stays, for its return.
void MapHandler::ReturnFarmTileToPool(const std::string& id) {
    StreamedObjects::Stored* stored = _farmTiles.Find(id);
    if (!stored || !stored->shown) return;
    // Break comes first, as it needs the tile that TakeOff takes away.
    static_cast<FarmTile&>(*stored->shown).Break();
    _farmTiles.TakeOff(*stored);
}

// Replaces the whole record and shows the tile at once, without the queue. A tile that was never
// stored is ignored.
void MapHandler::RespawnFarmTile(const FarmObject& object) {
    StreamedObjects::Stored* stored = _farmTiles.Find(object.id);
    if (!stored) return;
    // Copied before the record is overwritten, since the message may lack the map, and without it
    // IsOfActiveMap would turn the tile down.
    const std::string mapId = stored->object.mapId;
    stored->object = object;
    if (object.mapId.empty()) stored->object.mapId = mapId;
    // With health 0 ShowFarmTile would show nothing. A maximum of 5 gives 5, a missing one (0)
    // gives 1.
    if (object.health <= 0)
        stored->object.health = std::max(object.maxhealth, 1.0f);  // it is back, whatever is left out
    stored->isSent = true;
    _farmTiles.ShowNow(*stored);
}

void MapHandler::HideObjects(const std::vector<std::string>& ids) {
    Log::Info("[ClanZone] ◄ clanzone_hide_objects: ẩn " + std::to_string(ids.size()) +
              " object (farmtile/decor) trong zone");
    // The ids do not tell which kind they belong to, so both stores are asked to forget each of
    // them.
    for (const std::string& id : ids) {
        _farmTiles.Forget(id);
        _decorations.Forget(id);
    }
}

// ---- what is seen of it

// A map without a configuration of its own is drawn like another one, but none of its objects is shown.
bool MapHandler::IsOfActiveMap(const FarmObject& object) {
    const auto map = MapManager::Instance;
    if (!map || !map->ActiveMap()) {
        Log::Warning("[MapHandler] _activeMapId not set.");
        return false;
    }
    // This only warns; the comparison below then fails, unless the active map's id is empty too.
    if (object.mapId.empty()) Log::Warning("[MapHandler] FarmObject id='" + object.id + "' has no mapId.");
    return Utf8::EqualsIgnoringCase(object.mapId, map->ActiveMap()->mapId);
}

Scenery* MapHandler::ShowFarmTile(const FarmObject& object, Scenery* shown) {
    const auto manager = FarmTileManager::Instance;
    if (!manager || object.health <= 0 || !IsOfActiveMap(object)) return nullptr;
    // Scenery that is already shown is filled anew, so showing again does not take a second tile
    // from the manager.
    FarmTile& tile = shown ? static_cast<FarmTile&>(*shown) : manager->GetTile();
    tile.SetData(object, FarmTileManager::GetConfig(object.type));
    return &tile;
}

Scenery* MapHandler::ShowDecoration(const FarmObject& object, Scenery* shown) {
    const auto manager = DecoratorObjectManager::Instance;
    const DecoratorTemplate* looks = DecoratorObjectManager::GetTemplate(object.name);
    if (!manager || !looks || !IsOfActiveMap(object)) return nullptr;
    Scenery& decoration = shown ? *shown : manager->GetStaticObject();
    decoration.node.name = object.id;
    // MapManager exists at this point, because IsOfActiveMap returned true.
    looks->ShowOn(decoration, MapManager::Instance->ActiveSeason());
    const auto zones = SafeZoneManager::Instance;
    // Only flat decorations on the border of a safe zone become gates; all others stand as their
    // template says.
    const bool isGate = looks->stands == Scenery::Stands::Flat && zones && zones->IsAtBorder(object.Position());
    decoration.Place(object.Position(), isGate ? Scenery::Stands::Gate : looks->stands);
    decoration.node.SetActive(true);
    return &decoration;
}
