/*
 * Reads the map rows, checks that their pictures exist and finds rows by id. Read completes each
 * season's look from the look of the year, so that LookIn can hand out either one whole, without
 * merging. The MapRegistry functions search the loaded rows in their file order.
 */
#include "world/MapConfig.h"

#include <algorithm>

#include "engine/Picture.h"
#include "engine/Utf8.h"

std::vector<const Sprite*> MapLook::GroundSprites() const { return Sprites::AllBelow("ground/" + ground + "/"); }

// Checks one picture of each set, "0" for the ground and "top" for the border. An empty border is
// allowed and not checked.
static void CheckPictures(const Row& in, const MapLook& look) {
    in.NeedsSprite("ground", "ground/" + look.ground + "/0");
    if (!look.border.empty()) in.NeedsSprite("border", "border/" + look.border + "/top");
}

void MapConfig::Read(const Row& in) {
    in("id", mapId)("size", mapSize)("preview", previewSprite)("seasons", seasonVariants);
    in("ground", look.ground)("border", look.border)("music", look.music).Optional("arena", arena);
    if (mapSize <= 0) in.Refuse("size", "must be above 0");
    in.NeedsSprite("preview", previewSprite);
    CheckPictures(in, look);
    for (MapSeasonVariant& variant : seasonVariants) {
        // Needs the year's look to be read already. An empty part means "as in the year", so a
        // season cannot take away a border or silence the music by leaving it empty.
        for (const auto part : {&MapLook::ground, &MapLook::border, &MapLook::music})
            if ((variant.look.*part).empty()) variant.look.*part = look.*part;
        CheckPictures(in, variant.look);
    }
}

const MapLook& MapConfig::LookIn(std::string_view season) const {
    for (const MapSeasonVariant& variant : seasonVariants)
        if (Utf8::EqualsIgnoringCase(variant.seasonKey, season)) return variant.look;
    return look;
}

const MapConfig* MapRegistry::GetConfig(std::string_view mapId) {
    const auto& maps = Registry<MapConfig>::Rows();
    // Searches from the back, which makes the later of two rows with the same id win.
    const auto found = std::find_if(maps.rbegin(), maps.rend(),
                                    [&](const MapConfig& map) { return Utf8::EqualsIgnoringCase(map.mapId, mapId); });
    return found == maps.rend() ? nullptr : &*found;
}

const MapConfig& MapRegistry::GetDefault() { return Registry<MapConfig>::Rows().front(); }

const MountBattleArena& MapRegistry::GetArena() {
    const MapConfig* map = GetConfig(MountBattleArena::MAP_ID);
    if (!map || !map->arena) throw BadRegistry("maps.json lacks the map of the mount arena");
    return *map->arena;
}

int MapRegistry::GetOrderIndex(std::string_view mapId) {
    const auto& maps = Registry<MapConfig>::Rows();
    // Searches from the front, unlike GetConfig: of two rows with the same id, the position of the
    // earlier one counts, from 0.
    const auto found =
        std::ranges::find_if(maps, [&](auto& map) { return Utf8::EqualsIgnoringCase(map.mapId, mapId); });
    return found == maps.end() ? Unknown : int(found - maps.begin());
}
