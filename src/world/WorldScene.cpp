#include "world/WorldScene.h"

#include "engine/Camera.h"
#include "world/CameraFollow.h"
#include "world/DecoratorObjectManager.h"
#include "world/FarmTileManager.h"
#include "world/MapConfig.h"
#include "world/MapHandler.h"
#include "world/MapManager.h"

void CheckWorldData() {
    Registry<MapConfig>::Rows();
    Registry<FarmTileConfig>::Rows();
    Registry<DecoratorTemplate>::Rows();
}

void BuildWorld(Node& scene) {
    Node& camera = scene.AddChild("Main Camera");
    camera.Add<Camera>();
    camera.Add<CameraFollow>();
    scene.AddChild("Map").Add<MapManager>();
    scene.AddChild("FarmTiles").Add<FarmTileManager>();
    scene.AddChild("Decorations").Add<DecoratorObjectManager>();
    scene.AddChild("MapHandler").Add<MapHandler>();
}
