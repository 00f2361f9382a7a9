#pragma once
// The player's money on the HUD: a column of counters for what the player has any of, and for merit in war.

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
    void Show(Counter& counter, const std::string& name, double value, bool isShown);

    std::array<Counter, CurrencyNames.size() + 1> _counters;  // merit last
};
