#pragma once
// The mounts that can be ridden, from assets/data/mounts.json.

#include "engine/Figure.h"
#include "engine/Registry.h"

struct MountDefinition {
    static constexpr const char* File = "mounts";

    std::string mountType;    // as the server names it: "horse"
    int tier = 0;             // how far it has evolved
    std::string displayName;  // a localisation key
    FigureKind figure;
    Vec2 seat;                          // where its rider sits, in pixels from its feet
    float sortingYOffset = 0;           // from its rider's place to where its feet touch the ground
    Hitbox hitbox;                      // its rider's, while mounted
    float moveAnimSpeedMultiplier = 1;  // large mounts move their legs more slowly
    float healthbarY = 0;               // the overhead's height above the ground

    void Read(const Row& in);
};

class MountRegistry {
public:
    // Null, with a warning, when there is no such mount.
    static const MountDefinition* GetDefinition(std::string_view mountType, int tier);
    // A tier that nobody drew looks like the highest one below it, as its icon does.
    static const MountDefinition* GetHighestDefinition(std::string_view mountType, int tier);
};
