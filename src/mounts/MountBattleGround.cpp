/*
 * Builds the arena out of single sprites once a map is there: the two halves with their strips and
 * cages, then the pillar, the bridge and the ring of wall. LayOut works out the positions from the
 * arena's measures, and Put makes a node of scenery for each sprite.
 */
#include "mounts/MountBattleGround.h"

#include <cmath>

#include "mounts/MountArenaBasePillar.h"
#include "world/MapConfig.h"
#include "world/MapManager.h"

// The map's size decides what stands in front of what, and it is known only now.
void MountBattleGround::OnEnable() {
    Listen(MapManager::OnMapChanged, [this] {
        // Laid out only while there are no children, so later changes of map do not put a second
        // arena on top of the first.
        if (node.Children().empty()) LayOut();
    });
}

void MountBattleGround::LayOut() {
    using enum Scenery::Stands;
    const MountBattleArena& arena = MapRegistry::GetArena();
    for (const bool isEast : {false, true}) {
        const float cageX = isEast ? arena.cageX : -arena.cageX;
        // All strips stand at the origin, and the eastern half is the same pictures mirrored.
        for (const Sprite* strip : Sprites::AllBelow("arena/pit/")) Put(*strip, {}, Flat, isEast);
        Put(Sprites::Get("decor/cage"), {cageX, arena.cageNorthBottomY}, Upright);
        Put(Sprites::Get("decor/cage"), {cageX, arena.cageSouthBottomY}, Upright);
    }
    node.AddChild("BasePillar").Add<MountArenaBasePillar>();
    constexpr float BridgePiece = 2;
    // The y is a piece's centre, hence the half piece at the start. With a pitBlockRy of 5 the
    // centres are -4, -2, 0, 2 and 4, which covers -5 to 5.
    for (float y = BridgePiece / 2 - arena.pitBlockRy; y < arena.pitBlockRy; y += BridgePiece)
        Put(Sprites::Get("arena/bridge"), {0, y}, Flat);

    // Each piece of the wall is a little beside the one before, or a little below it.
    constexpr float Wide = 1.5f, High = 0.6f, Round = 2 * 3.14159265f;
    for (float angle = 0; angle < Round;) {
        const Vec2 way{std::cos(angle), std::sin(angle)};
        Put(Sprites::Get("decor/parapet"), way * arena.parapetRadius, Upright);
        // The shorter of the two steps wins, and the radius turns its length into an angle. At the
        // ring's side way.y is 0, the first quotient is infinite and 0.6 counts; near the top it
        // is 1.5. With a radius of 10 these are steps of 0.06 and 0.15.
        angle += std::min(Wide / std::abs(way.y), High / std::abs(way.x)) / arena.parapetRadius;
    }
}

void MountBattleGround::Put(const Sprite& sprite, Vec2 position, Scenery::Stands stands, bool mirrored) {
    Node& place = node.AddChild(sprite.name);
    place.SetMirrored(mirrored);
    Scenery& thing = place.Add<Scenery>();
    thing.SetSprite(&sprite);
    thing.Place(position, stands);
}
