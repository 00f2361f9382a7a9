/*
 * Reads the tables the world relies on, and hangs its nodes with their components below a scene's
 * root.
 */
#include "world/WorldScene.h"

#include "engine/Camera.h"
#include "world/CameraFollow.h"
#include "world/DecoratorObjectManager.h"
#include "world/FarmTileManager.h"
#include "world/MapConfig.h"
#include "world/MapHandler.h"
#include "world/MapManager.h"
#include "world/RemoteMapView.h"
#include "world/SafeZoneManager.h"
#include "world/SafeZoneView.h"

void CheckWorldData() {
    // The rows are dropped here: the calls are made for the reading alone, so a bad row shows
    // before anything is built from it.
    Registry<MapConfig>::Rows();
    Registry<FarmTileConfig>::Rows();
    Registry<DecoratorTemplate>::Rows();
    Registry<SafeZoneSkinConfig>::Rows();
}

void BuildWorld(Node& scene) {
    Node& camera = scene.AddChild("Main Camera");
    camera.Add<Camera>();
    camera.Add<CameraFollow>();
    scene.AddChild("Map").Add<MapManager>();
    scene.AddChild("SafeZones").Add<SafeZoneManager>();
    scene.AddChild("FarmTiles").Add<FarmTileManager>();
    scene.AddChild("Decorations").Add<DecoratorObjectManager>();
    scene.AddChild("MapHandler").Add<MapHandler>();
    scene.AddChild("RemoteMapView").Add<RemoteMapView>();
}
