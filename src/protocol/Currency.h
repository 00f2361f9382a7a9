#pragma once
// The kinds of money, and what the server calls them.

#include <array>
#include <cstdint>

#include "engine/Utf8.h"

enum class CurrencyType : uint8_t { gold, red_diamond, green_diamond };
constexpr std::array<const char*, 3> CurrencyNames{"gold", "red_diamond", "green_diamond"};  // on the wire, of icons

// The name above for what loot may call "Gold" or "greendiamond"; null for all that is no money.
inline const char* CurrencyNameOf(std::string_view itemType) {
    for (const char* currency : CurrencyNames) {
        std::string joined = currency;
        std::erase(joined, '_');
        if (Utf8::EqualsIgnoringCase(itemType, currency) || Utf8::EqualsIgnoringCase(itemType, joined)) return currency;
    }
    return nullptr;
}
