#pragma once
// One stat of a player: icon, name and value, and what the value means as a chance.

#include "engine/Box.h"

class PlayerStatsUI : public Component {
public:
    static PlayerStatsUI& In(Box& box, const BoxOptions& options = {});

    // By the names of PlayerStatType; another key shows without an icon, by its own name.
    void UpdateStat(std::string_view key, float value);
    void UpdateStat(std::string_view key, float current, float max);
    void ShowAsHidden(std::string_view key);  // "???"
    void ShowText(std::string_view key, const std::string& text, Colour colour);

    void SetRowColor(Colour colour);  // of the value; a stat's tier, for instance

    bool showProbability = false;  // what the value means as a chance: of a total, not of one thing's part in it

    // ---- used nowhere else

    void ClearStat();  // icon and name stay
    static std::string FormatStat(float value);

private:
    void Show(std::string_view key, const std::string& value);

    Ref<::Image> _statIcon;
    Ref<::Text> _nameText, _valueText;
};
