#pragma once
// All stats of a player as the server last told them. Those that are zero give their room to the others.

#include <vector>

#include "items/PlayerStatsUI.h"

struct PlayerObject;

class PlayerStatsManager : public Component {
public:
    static PlayerStatsManager& In(Box& box);

    void ApplySnapshot(const PlayerObject& player);
    void ShowHiddenStats();  // of a stranger: their names, not their values

private:
    std::vector<Ref<PlayerStatsUI>> _rows;
};
