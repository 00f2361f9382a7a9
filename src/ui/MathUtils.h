#pragma once
// What a player sees of the map: a box of 24 by 30 units round the figure.

#include <cmath>

#include "engine/Geometry.h"

namespace MathUtils {

constexpr Vec2 WatchRange{12, 15};  // to each side

// ---- used nowhere else

inline bool IsApproximately(Vec2 a, Vec2 b, float delta) {
    return std::abs(a.x - b.x) < delta && std::abs(a.y - b.y) < delta;
}

inline bool IsInWatchRange(Vec2 a, Vec2 b, float weight = 0) {
    return std::abs(a.x - b.x) <= WatchRange.x + weight && std::abs(a.y - b.y) <= WatchRange.y + weight;
}

// It comes into sight with the way that the player is about to go.
inline bool IsObjectInPlayerDirection(Vec2 object, Vec2 player, Vec2 playerFuture) {
    const auto isSeenFrom = [object](Vec2 from) {
        return std::abs(object.x - from.x) < WatchRange.x && std::abs(object.y - from.y) < WatchRange.y;
    };
    return !isSeenFrom(player) && isSeenFrom(playerFuture);
}

}  // namespace MathUtils
