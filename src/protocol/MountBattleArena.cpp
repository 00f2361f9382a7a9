/*
 * Loads the measures of the arena and moves positions back onto walkable ground. Read has to come
 * first, for ClampPosition divides by the radii of the pits.
 */
#include "protocol/MountBattleArena.h"

#include <algorithm>
#include <cmath>

void MountBattleArena::Read(const Row& in) {
    in("startA", startA)("startB", startB)("viewCenter", viewCenter)("basePillar", basePillar);
    in("cageX", cageX)("cageNorthBottomY", cageNorthBottomY)("cageSouthBottomY", cageSouthBottomY);
    in("pitBlockRx", pitBlockRx)("pitBlockRy", pitBlockRy)("bridgeWalkHalf", bridgeWalkHalf);
    in("walkRadius", walkRadius)("parapetRadius", parapetRadius);
}

Vec2 MountBattleArena::ClampPosition(Vec2 position) const {
    const float away = std::hypot(position.x, position.y);
    if (away > walkRadius) return position * (walkRadius / away);
    const float intoPits = std::hypot(position.x / pitBlockRx, position.y / pitBlockRy);
    // Also catches the centre, where intoPits is 0 and the next line would divide by it.
    if (intoPits >= 1 || std::abs(position.x) <= bridgeWalkHalf) return position;
    // Stretches the position to the ellipse: at intoPits 0.5 it doubles.
    const Vec2 rim = position * (1 / intoPits);
    const Vec2 bridge{std::copysign(bridgeWalkHalf, position.x), position.y};
    return Distance(position, bridge) < Distance(position, rim) ? bridge : rim;
}
