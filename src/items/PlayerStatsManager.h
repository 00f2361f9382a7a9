#pragma once
// All stats of a player as the server last told them. Those that are zero give their room to the others. A tap says
// what a stat does.

#include <vector>

#include "items/PlayerStatsUI.h"
#include "items/StatRarity.h"

class Button;
struct PlayerObject;

class PlayerStatsManager : public Component {
public:
    static PlayerStatsManager& In(Box& box);

    void ApplySnapshot(const PlayerObject& player, bool byType = false);  // as ShowHiddenStats lists them
    void ShowHiddenStats();  // of a stranger: their names, not their values

    void OnFrame() override;
    void OnDisable() override { HideDescription(); }

    // ---- used nowhere else

    void ClearAllStats();

private:
    struct Row {
        Ref<Button> place;
        Ref<PlayerStatsUI> stat;
    };
    PlayerStatsUI& Use(size_t row, PlayerStatType type);
    void Describe(Button& row, PlayerStatType type);
    void HideDescription();

    std::vector<Row> _rows;
    Ref<Box> _description;  // hangs below its row
};
