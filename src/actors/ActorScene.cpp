#include "actors/ActorScene.h"

#include "actors/GamePlayerManager.h"
#include "actors/MountRegistry.h"
#include "actors/Player.h"
#include "world/CameraFollow.h"

void CheckActorData() { Registry<MountDefinition>::Rows(); }

Player& BuildPlayers(Node& scene, Joystick& joystick) {
    Player& player = scene.AddChild("Player").Add<Player>();
    player.SetJoystick(joystick);
    scene.AddChild("Players").Add<GamePlayerManager>().SetLocalPlayer(player);
    if (const auto camera = CameraFollow::Instance) camera->player = player.node;
    return player;
}
