#pragma once
// One safe zone as it lies on the map: ground of its own and a frame round it.

#include <string>
#include <string_view>

#include "engine/Node.h"
#include "engine/Registry.h"

struct SafeZoneEntry;

// How a zone looks. The rows of assets/data/safezones.json; the first one serves every zone without a row.
struct SafeZoneSkinConfig {
    static constexpr const char* File = "safezones";

    std::string skin;                         // "paving": the pictures below safezone/paving/
    std::string mapId, safeZoneId, zoneName;  // an empty one fits any
    float backgroundTileSize = 4;
    float backgroundMargin = 0;  // how far the ground runs on below the frame

    void Read(const Row& in);
};

namespace SafeZoneSkinRegistry {

// By the zone's id, else by its name, for a zone that was deleted and made again.
const SafeZoneSkinConfig& Get(std::string_view mapId, std::string_view zoneId, std::string_view zoneName);

}  // namespace SafeZoneSkinRegistry

class SafeZoneView : public Component {
public:
    std::string ZoneId;

    void Apply(const SafeZoneEntry& data, const SafeZoneSkinConfig& skin);
};
