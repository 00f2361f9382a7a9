#pragma once
// What the control panel says of a building or a pet of the clan: stat lines with an icon, and lines with a name.

#include <string>
#include <vector>

#include "protocol/ClanTerritory.h"

class ClanObjectBase;
class ClanPetController;

namespace ClanControlInfo {

struct StatRow {
    std::string iconKey, value;
    float raw = 0;                // by which it is coloured …
    std::string rarityName = {};  // … unless it is as rare as this
    bool operator==(const StatRow&) const = default;
};
struct SpecialRow {
    std::string name, value;
    std::string rarityName = {};
    bool operator==(const SpecialRow&) const = default;
};

std::vector<StatRow> BuildingStatRows(const ClanObjectBase& building);
std::vector<SpecialRow> BuildingSpecialRows(const ClanObjectBase& building);
std::vector<StatRow> PetStatRows(const ClanPetController& pet);
std::vector<SpecialRow> PetSpecialRows(const ClanPetController& pet);

// ---- used nowhere else

std::string FormatValue(float value);  // "12", "2.3"
std::string ClanLevelRarity(int level);
std::string FormatUpkeep(const ClanUpkeepStateMessage* state);  // how long the stock lasts

}  // namespace ClanControlInfo
