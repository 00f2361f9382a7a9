#pragma once
// The parent of things placed by hand, such as the people of a village: shown only while its map is.

#include <string>

#include "engine/Node.h"
#include "engine/Utf8.h"

class MapDesignRoot : public Component {
public:
    std::string mapId;  // the server's; empty: belongs to every map
    Vec2 spawnPosition;

    bool MatchesMap(const std::string& activeMapId) const {
        return mapId.empty() || Utf8::EqualsIgnoringCase(mapId, activeMapId);
    }
};
