#pragma once
// What the game pays for one piece of something.

#include <cstddef>
#include <cstdint>

enum class SellCurrency : uint8_t { Gold, GreenDiamond, RedDiamond, Token };  // not in CurrencyType's order

struct SellPriceResult {
    bool Found = false;  // it can be sold
    int Price = 0;
    SellCurrency Currency = SellCurrency::Gold;
    bool IsSpecial = false;

    const char* CurrencyLabel() const {  // as on the wire, and as its picture is called
        constexpr const char* labels[] = {"gold", "green_diamond", "red_diamond", "token"};
        return labels[size_t(Currency)];
    }
};
