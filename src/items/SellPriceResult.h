#pragma once
// What the game pays for one piece of something.

#include <cstdint>

enum class SellCurrency : uint8_t { Gold, GreenDiamond, RedDiamond, Token };  // not in CurrencyType's order

struct SellPriceResult {
    bool Found = false;  // it can be sold
    int Price = 0;
    SellCurrency Currency = SellCurrency::Gold;
    bool IsSpecial = false;
};
