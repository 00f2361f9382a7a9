#pragma once
// The maps of the chosen server, and the one where the player is. Only the server's word changes it: the list of maps,
// "info", or a switch that it has confirmed.

#include <optional>
#include <string>
#include <vector>

#include "engine/Event.h"
#include "engine/PerLogin.h"
#include "engine/Task.h"
#include "protocol/Fields.h"

struct MapInfoDto {
    std::string id, name, description;
    float width = 0, height = 0;
    std::string mode;
    float spawnX = 0, spawnY = 0;
    bool pvpEnabled = false;
    std::string lootMode;  // "brutal" or "casual"
    bool allowShield = false, allowCatch = false, clanBuild = false;

    void Read(const Fields& in) {
        in("id", id)("name", name)("description", description)("width", width)("height", height)("mode", mode);
        in("spawnX", spawnX)("spawnY", spawnY)("pvpEnabled", pvpEnabled)("lootMode", lootMode);
        in("allowShield", allowShield)("allowCatch", allowCatch)("clanBuild", clanBuild);
    }
};

struct MapsResponse {
    std::vector<MapInfoDto> maps;
    std::string currentMapId;

    void Read(const Fields& in) { in("maps", maps)("currentMapId", currentMapId); }
};

class MapSession {
public:
    static const std::vector<MapInfoDto>& Maps() { return _answer->maps; }
    static const std::string& CurrentMapId() { return _answer->currentMapId; }  // empty when not known
    static constinit inline Event<> OnMapsLoaded;

    static void Apply(MapsResponse answer);
    static void SetCurrentMap(const std::string& mapId);  // an empty one changes nothing
    static void Clear() { *_answer = {}; }

    // ---- used nowhere else

    static const MapInfoDto* GetMap(const std::string& mapId);  // in any letter case; null when there is none

private:
    static inline PerLogin<MapsResponse> _answer;
};

class MapApiClient {
public:
    // Asks the server and tells MapSession; nothing when there is no usable answer.
    static Task<std::optional<MapsResponse>> FetchMaps();
};
