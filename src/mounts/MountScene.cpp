#include "mounts/MountScene.h"

#include "hud/HudPlaces.h"
#include "mounts/MountBattleArenaView.h"
#include "mounts/MountBattleGround.h"
#include "mounts/MountBattleViewButton.h"
#include "world/MapDesignRoot.h"

void BuildArena(Node& scene) {
    Node& arena = scene.AddChild("Arena", false);
    arena.Add<MapDesignRoot>().mapId = MountBattleArena::MAP_ID;
    arena.AddChild("Ground").Add<MountBattleGround>();
    arena.AddChild("Fights").Add<MountBattleArenaView>();
    HudPlaces::In(HudPlace::Near).node.Add<MountBattleViewButtons>();
}
