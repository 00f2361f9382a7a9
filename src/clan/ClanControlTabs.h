#pragma once
// What can be done with a building or a pet of the clan: the buttons at the foot of the control panel.

#include <functional>
#include <string>
#include <vector>

class ClanObjectBase;
class ClanPetController;

struct ClanControlTab {
    std::string label;
    bool isEnabled = true;
    std::function<void()> onClick;
    bool closes = false;    // the panel, whatever comes of it
    std::string name = {};  // for scripts
};

namespace ClanControlTabs {

std::vector<ClanControlTab> OfBuilding(const ClanObjectBase& building);
std::vector<ClanControlTab> OfPet(const ClanPetController& pet);

// ---- used nowhere else

std::string FormatCountdown(int64_t milliseconds);  // "01:35", "1:02:05"

}  // namespace ClanControlTabs
