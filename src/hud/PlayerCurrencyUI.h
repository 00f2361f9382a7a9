#pragma once
// The player's money on the HUD: a column of counters for what the player has any of.

#include <array>

#include "engine/Box.h"
#include "items/PlayerCurrencyManager.h"

class PlayerCurrencyUI : public Component {
public:
    void OnCreate() override;
    void OnEnable() override;

private:
    struct Counter {
        Ref<Element> row;
        Ref<Text> valueText;
    };

    void ShowAll();

    std::array<Counter, CurrencyNames.size()> _counters;
};
