#pragma once
// How prices are written in the world's currencies:
//
//     CurrencyCatalog::Format(26'000'000'000, "VND")  // "26.000 ₫"
//
// Amounts are whole millionths, as stores count them, and halves are rounded away from zero.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Registry.h"

class CurrencyCatalog {
public:
    enum Placement : uint8_t { Prefix, PrefixSpace, SuffixSpace };  // of the symbol

    struct Separators {
        char group, decimal;
    };
    static constexpr Separators CommaDot{',', '.'}, DotComma{'.', ','}, SpaceComma{' ', ','}, ApostropheDot{'\'', '.'};

    struct CurrencyFormat {
        std::string code, symbol;
        int decimals = 2;
        Placement placement = PrefixSpace;
        Separators separators = CommaDot;
    };

    // With the code in place of the symbol: "VND 26.000".
    static std::string Format(int64_t millionths, std::string_view isoCode, bool useCode = false);

    static const std::vector<CurrencyFormat>& AllFormats();  // by their codes

    // Every sign that a price may need, in their order.
    static const std::u32string& AtlasCharacters();

    // ---- used nowhere else

    static std::string FormatNumber(int64_t millionths, int decimals, Separators separators);
    static const CurrencyFormat* TryGet(std::string_view isoCode);  // null when it isn't in the catalogue

    struct Region {
        static constexpr const char* File = "regions";
        std::string code, name;  // "VN", "Vietnam"
        std::string currency;    // "VND"
        void Read(const Row& in) { in("code", code)("name", name)("currency", currency); }
    };
    // Where people pay with what, by continent and name.
    static const std::vector<Region>& Regions() { return Registry<Region>::Rows(); }
};
