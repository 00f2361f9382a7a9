/*
 * Puts the people into the scene in a fixed order: the local player, a node for what deals with
 * the other players, the NPCs, and last the camera's link to the player.
 */
#include "actors/ActorScene.h"

#include "actors/AutoFarmSession.h"
#include "actors/GamePlayerManager.h"
#include "actors/InteractionDetector.h"
#include "actors/MountRegistry.h"
#include "actors/NameTags.h"
#include "actors/Player.h"
#include "actors/PlayerShieldOverhead.h"
#include "actors/RemotePlayerClickDetector.h"
#include "actors/StaticNpcController.h"
#include "world/CameraFollow.h"

// The rows themselves are not used; they are asked for so that bad data shows up here.
void CheckActorData() {
    Registry<MountDefinition>::Rows();
    Registry<NpcConfig>::Rows();
}

Player& BuildPlayers(Node& scene, Joystick& joystick) {
    Player& player = scene.AddChild("Player").Add<Player>();
    player.SetJoystick(joystick);
    player.node.Add<PlayerShieldOverhead>(player);
    player.node.Add<InteractionDetector>();

    Node& players = scene.AddChild("Players");
    players.Add<GamePlayerManager>().SetLocalPlayer(player);
    players.Add<RemotePlayerClickDetector>();
    players.Add<AutoFarmSession>();
    players.Add<NameTags>();
    StaticNpcController::PlaceAll(scene);
    // Without a camera this is skipped and not made up for later, so the camera must exist before
    // this call if it is to follow the player.
    if (const auto camera = CameraFollow::Instance) camera->player = player.node;
    return player;
}
