/*
 * Turns each chunk message about another map into scenery below one node that lies at
 * REMOTE_WORLD_OFFSET. HandleChunk throws away the objects of the last snapshot and spawns the new
 * ones, but the background is rebuilt only when the map id changes. The layer set on the node is
 * the one that BindPetCamera adds to a camera's mask.
 */
#include "world/RemoteMapView.h"

#include "engine/Camera.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "protocol/NetworkEvents.h"
#include "protocol/World.h"
#include "world/DecoratorObjectManager.h"
#include "world/FarmTileManager.h"
#include "world/MapBackground.h"
#include "world/MapConfig.h"
#include "world/MapManager.h"

void RemoteMapView::OnSingletonAwake() {
    node.SetPosition(REMOTE_WORLD_OFFSET);
    node.layer = Layer::RemoteMap;  // and with it everything that is put below
    Listen(NetworkEvents::OnRemoteMapChunk, &RemoteMapView::HandleChunk);
    Listen(NetworkEvents::OnRoomReconnected, &RemoteMapView::Clear);
}

void RemoteMapView::BindPetCamera(Camera& camera) { camera.layers |= 1u << unsigned(Layer::RemoteMap); }

void RemoteMapView::Clear() {
    for (Ref<Node>* part : {&_objects, &_background})
        if (*part) Destroy(**part);
    // Without this, the next message for the same map would find its id unchanged and leave the
    // background missing.
    _mapId.clear();
}

// Each snapshot takes the place of the one before.
void RemoteMapView::HandleChunk(const RemoteMapChunkMessage& message) {
    if (_objects) Destroy(*_objects);
    _objects = node.AddChild("RemoteMapObjects");
    if (message.mapId != _mapId) {
        _mapId = message.mapId;
        RebuildBackground();
    }
    const int farm = SpawnGroup(message.farm, true), decorations = SpawnGroup(message.stat, false);
    Log::Info(Filled("[RemoteMapView] Chiếu map '{0}': {1} farmtile + {2} decor", _mapId, farm, decorations));
}

static std::string Season() { return MapManager::Instance ? MapManager::Instance->ActiveSeason() : ""; }

void RemoteMapView::RebuildBackground() {
    if (_background) Destroy(*_background);
    // The old background is gone by now, so an unknown map shows none instead of the last map's.
    // As _mapId is already set, the warning comes once for each change of map and not with every
    // chunk.
    const MapConfig* config = MapRegistry::GetConfig(_mapId);
    if (!config) {
        Log::Warning("[RemoteMapView] Không có MapConfig cho mapId='" + _mapId +
                     "' — khung camera pet sẽ không có nền. Thêm map này vào MapRegistry.");
        return;
    }
    _background = node.AddChild("RemoteMapBackground");
    _background->Add<MapBackground>().ApplyConfig(config->LookIn(Season()), config->mapSize);
}

// Returns how many were built; decorations without a template are left out of the count. An object
// at (3, 2) is put at (4003, 4002), but Place takes the offset off again for the order, so it
// ranks by (3, 2).
int RemoteMapView::SpawnGroup(const std::vector<Chunk>& chunks, bool isFarm) {
    int count = 0;
    for (const Chunk& chunk : chunks)
        for (const FarmObject& object : chunk.objects) {
            const DecoratorTemplate* looks = isFarm ? nullptr : DecoratorObjectManager::GetTemplate(object.name);
            if (!isFarm && !looks) continue;
            auto& copy = _objects->AddChild("Remote_" + object.name).Add<Scenery>();
            if (isFarm) {
                FarmTileManager::GetConfig(object.type).ShowOn(copy, object.Position(), Season());
            } else {
                looks->ShowOn(copy, Season());
            }
            // Its order is that of its own map, as if that lay where the player is.
            copy.Place(REMOTE_WORLD_OFFSET + object.Position(), looks ? looks->stands : Scenery::Stands::Upright,
                       REMOTE_WORLD_OFFSET);
            ++count;
        }
    return count;
}
