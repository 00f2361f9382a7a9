/*
 * Puts the arena's pillar together on one node: a sprite with its shadow, a button, and a collider
 * that shows the button while a Player is near.
 */
#include "mounts/MountArenaBasePillar.h"

#include "actors/Player.h"
#include "actors/ProximityButtons.h"
#include "world/MapConfig.h"
#include "world/Scenery.h"

void MountArenaBasePillar::OnCreate() {
    Scenery& stone = node.Add<Scenery>();
    stone.SetSprite(&Sprites::Get("decor/standing_stone"));
    stone.SetShadow(24);
    stone.Place(MapRegistry::GetArena().basePillar);

    ProximityButtons& buttons = node.Add<ProximityButtons>(std::vector<std::string>{"arenaBase"});
    Collider& near = node.Add<Collider>();
    near.size = {3.2f, 2.8f};
    Listen(near.OnEnter, [&buttons](Collider& other) {
        if (other.node.Get<Player>()) buttons.Show();
    });
    // Unlike OnEnter this hands over a pointer, which is tested for null before its node is read.
    Listen(near.OnExit, [&buttons](Collider* other) {
        if (other && other->node.Get<Player>()) buttons.Show(false);
    });
}
