#pragma once
// A kind of building that clans have, from assets/data/clanBuildings.json. What it costs and can do, the server says.

#include <optional>
#include <string>
#include <string_view>

#include "engine/Registry.h"

struct Sprite;

// How a turret shoots.
struct ClanShot {
    float speed = 14;  // units a second, as the server reckons with
    float arc = 0;     // how high it flies; 0: straight, and on past its target
    Vec2 firesFrom;    // above the building's foot
    std::string sound;

    void Read(const Row& in);
};

struct BuildingKind {
    static constexpr const char* File = "clanBuildings";

    std::string type;  // "main", "storage" …
    int shadow = 0;
    Hitbox hitbox;
    float bar = 2;                 // height of its health bar
    bool isFlat = false;           // figures walk over it
    std::optional<ClanShot> shot;  // of a turret

    void Read(const Row& in);

    static const BuildingKind* Find(std::string_view type);  // null when there is no such kind

    // Without a part the building as it stands, else "broken" or "projectile/0". A skin may not have them.
    const Sprite* Picture(std::string_view part = "") const;
    const Sprite* SkinPicture(std::string_view skin, std::string_view part = "") const;
};
