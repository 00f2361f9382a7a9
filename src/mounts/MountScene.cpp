/*
 * Puts the arena together when the scene is built. The ground and the fights hang below a node
 * with the arena's map id, while the buttons go into the HUD's place near the player. Standing
 * apart from the map's node, they have to listen to the map rules themselves to appear only there.
 */
#include "mounts/MountScene.h"

#include "engine/Widgets.h"
#include "hud/HudPlaces.h"
#include "mounts/MountBattleArenaView.h"
#include "mounts/MountBattleGround.h"
#include "mounts/MountBattleViewButton.h"
#include "session/MapRules.h"
#include "ui/PanelDirectory.h"
#include "world/MapDesignRoot.h"

// Where other maps have what is near the player.
static void AddViewButtons(Box& place) {
    const auto round = [](At at, const char* name = "") {
        return ButtonOptions{.frame = "ui/round", .at = at, .width = 136, .height = 136, .name = name};
    };
    Box& buttons = place.Layers({.at = At::Everywhere});
    MountBattleViewButton::In(buttons, MountBattleArena::VIEW_WEST, round(At::BottomLeft));
    MountBattleViewButton::In(buttons, MountBattleArena::VIEW_EAST, round(At::BottomRight));
    buttons.Button([] { PanelDirectory::Open("arenaList"); }, round(At::Top, "arenaList"))
        .Image("Icons/Menu/leaderboard");
    // Holds the box by reference; that works because the box itself is the listener.
    const auto showInArena = [&buttons] { buttons.Show(MountBattleArena::IsArenaMap(MapRules::Current().mapId)); };
    buttons.Listen(MapRules::OnChanged, showInArena);
    // The event tells only of later changes, so the first state has to be set by hand.
    showInArena();
}

void BuildArena(Node& scene) {
    Node& arena = scene.AddChild("Arena", false);
    arena.Add<MapDesignRoot>().mapId = MountBattleArena::MAP_ID;
    arena.AddChild("Ground").Add<MountBattleGround>();
    arena.AddChild("Fights").Add<MountBattleArenaView>();
    AddViewButtons(HudPlaces::In(HudPlace::Near));
}
