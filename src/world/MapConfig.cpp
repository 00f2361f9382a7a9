#include "world/MapConfig.h"

#include <algorithm>

#include "engine/Picture.h"
#include "protocol/Fields.h"

void MapLook::Read(const Row& in) {
    in("ground", ground)("border", border)("music", music);
    in.NeedsSprite("ground", "ground/" + ground + "/0");
    in.NeedsSprite("border", "border/" + border + "/top");
}

std::vector<const Sprite*> MapLook::GroundSprites() const { return Sprites::AllBelow("ground/" + ground + "/"); }

const MapLook& MapConfig::LookIn(std::string_view season) const {
    for (const MapSeasonVariant& variant : seasonVariants)
        if (EqualsIgnoringCase(variant.seasonKey, season)) return variant.look;
    return look;
}

const MapConfig* MapRegistry::GetConfig(std::string_view mapId) {
    const int index = GetOrderIndex(mapId);
    return index == Unknown ? nullptr : &Registry<MapConfig>::Rows()[size_t(index)];
}

const MapConfig& MapRegistry::GetDefault() { return Registry<MapConfig>::Rows().front(); }

int MapRegistry::GetOrderIndex(std::string_view mapId) {
    const auto& maps = Registry<MapConfig>::Rows();
    const auto found = std::ranges::find_if(maps, [&](auto& map) { return EqualsIgnoringCase(map.mapId, mapId); });
    return found == maps.end() ? Unknown : int(found - maps.begin());
}
