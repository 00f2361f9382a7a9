#pragma once
// The land of one clan as it lies on the map: its ground, its fence and its buildings.

#include "engine/Node.h"
#include "engine/Registry.h"
#include "protocol/ClanTerritory.h"

// How land looks, from assets/data/clanZones.json; the first row serves every rank without one.
struct ClanZoneSkinConfig {
    static constexpr const char* File = "clanZones";

    int skinEvolved = 0;
    std::string look;
    float backgroundTileSize = 4;
    float backgroundMargin = 0;

    void Read(const Row& in);
    static const ClanZoneSkinConfig& Get(int evolved);
};

class ClanZoneView : public Component {
public:
    void Apply(const ClanZoneData& data);  // anew, its buildings as well
    void AddObject(const ClanObjectData& data);

private:
    std::string _clanId, _clanName;
};
