#pragma once
// How the maps look: ground, frame, music and picture of each, and what a season changes. The rows of
// assets/data/maps.json, in the order in which players see them; the first one serves every map without a row.

#include <limits>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Registry.h"
#include "protocol/MountBattleArena.h"

struct Sprite;

// What is seen and heard of a map.
struct MapLook {
    std::string ground;  // "meadow/spring": the pictures below ground/meadow/spring/
    std::string border;  // "hedge": those below border/hedge/; empty: no frame
    std::string music;   // empty: silence

    std::vector<const Sprite*> GroundSprites() const;
};

struct MapSeasonVariant {
    std::string seasonKey;
    MapLook look;  // what the season does not name is as in the rest of the year

    void Read(const Row& in) {
        in("key", seasonKey).Optional("ground", look.ground).Optional("border", look.border);
        in.Optional("music", look.music);
    }
};

struct MapConfig {
    static constexpr const char* File = "maps";

    std::string mapId;
    float mapSize = 200;  // a side of the square, until the server says how large it is
    std::string previewSprite;
    MapLook look;
    std::vector<MapSeasonVariant> seasonVariants;
    std::optional<MountBattleArena> arena;  // only the map of the mount arena has one

    const MapLook& LookIn(std::string_view season) const;  // its own where the season has none

    void Read(const Row& in);
};

// Ids are compared without regard to letter case.
namespace MapRegistry {

constexpr int Unknown = std::numeric_limits<int>::max();  // comes after all others

const MapConfig* GetConfig(std::string_view mapId);  // null for a map without a row; of two the later counts
const MapConfig& GetDefault();
const MountBattleArena& GetArena();
int GetOrderIndex(std::string_view mapId);

}  // namespace MapRegistry
