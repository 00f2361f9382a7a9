#pragma once
// The map of the mount arena: two pits in a ring of stone, a bridge between them, and the ground round them where
// players walk.

#include <string_view>

#include "engine/Registry.h"
#include "engine/Utf8.h"

// Its numbers stand in the map's own row of assets/data/maps.json, in world units, those of a pit for the one in the
// west. The other mirrors it across x = 0.
struct MountBattleArena {
    static constexpr std::string_view MAP_ID = "7a3c5e21-9b4d-4f6a-8c2e-1d0f3b5a7c9e", MODE = "mount_battle";
    static constexpr std::string_view VIEW_WEST = "west", VIEW_EAST = "east";  // the pits

    static bool IsArenaMap(std::string_view mapId) { return Utf8::EqualsIgnoringCase(mapId, MAP_ID); }
    static bool IsArenaMode(std::string_view mode) { return Utf8::EqualsIgnoringCase(mode, MODE); }

    Vec2 startA, startB;  // where the fighters wait
    Vec2 viewCenter;      // what the camera looks at
    Vec2 basePillar;      // the pillar that tells every fighter's base stats
    float cageX = 0, cageNorthBottomY = 0, cageSouthBottomY = 0;
    float pitBlockRx = 0, pitBlockRy = 0;  // the ellipse round both pits
    float bridgeWalkHalf = 0;              // half the width of the bridge, which runs from south to north
    float walkRadius = 0, parapetRadius = 0;

    void Read(const Row& in);

    Vec2 StartOf(std::string_view pitKey, bool isA) const { return InPit(pitKey, isA ? startA : startB); }
    Vec2 ViewCenterOf(std::string_view pitKey) const { return InPit(pitKey, viewCenter); }
    // The nearest place to this one where a player may stand.
    Vec2 ClampPosition(Vec2 position) const;

private:
    static Vec2 InPit(std::string_view pitKey, Vec2 west) { return {pitKey == VIEW_EAST ? -west.x : west.x, west.y}; }
};
