#pragma once
// The parent of things placed by hand, such as the people of a village: shown only while its map is.

#include <string>

#include "engine/Node.h"
#include "protocol/Fields.h"

class MapDesignRoot : public Component {
public:
    std::string mapId;  // the server's; empty: belongs to every map
    Vec2 spawnPosition;

    bool MatchesMap(const std::string& activeMapId) const {
        return mapId.empty() || EqualsIgnoringCase(mapId, activeMapId);
    }
};
