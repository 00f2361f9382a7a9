/*
 * Reads the kinds of buildings and the shots of turrets from their data rows, and finds their
 * pictures by sprite path, plain or skinned.
 */
#include "land/BuildingKind.h"

#include "engine/Picture.h"

void ClanShot::Read(const Row& in) {
    in("speed", speed).Optional("arc", arc)("firesFrom", firesFrom)("sound", sound);
    if (speed <= 0) in.Refuse("speed", "must be above 0");
}

void BuildingKind::Read(const Row& in) {
    in("type", type)("shadow", shadow)("hitbox", hitbox)("bar", bar).Optional("flat", isFlat).Optional("shot", shot);
    // The intact and the broken picture are both demanded on reading, so whoever finds no skin for
    // one can fall back on them.
    for (const char* part : {"", "_broken"}) in.NeedsSprite("type", "clanzone/clanobjects/" + type + part);
}

const BuildingKind* BuildingKind::Find(std::string_view type) {
    return Registry<BuildingKind>::Find(&BuildingKind::type, type);
}

static std::string Named(std::string_view type, std::string_view part) {
    // "main" with the part "broken" gives "main_broken", without a part just "main".
    return std::string(type) + (part.empty() ? "" : "_") + std::string(part);
}

const Sprite* BuildingKind::Picture(std::string_view part) const {
    return Sprites::Find("clanzone/clanobjects/" + Named(type, part));
}

const Sprite* BuildingKind::SkinPicture(std::string_view skin, std::string_view part) const {
    return skin.empty() ? nullptr : Sprites::FindIfAny("clanzone/skins/" + std::string(skin) + "/" + Named(type, part));
}
