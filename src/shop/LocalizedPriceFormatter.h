#pragma once
// The price of something in a store, as this game can write it: the store's own text if every sign of it can be drawn,
// else the amount in the catalogue's form, else behind the currency's code. Empty without a price.

#include <cstdint>
#include <string>
#include <string_view>

class LocalizedPriceFormatter {
public:
    static std::string Resolve(std::string_view storeString, int64_t millionths, std::string_view isoCurrencyCode,
                               bool (*canRender)(char32_t));
};

class CurrencyFont {
public:
    static bool CanRender(char32_t sign);
    static std::string FormatStorePrice(std::string_view storeString, int64_t millionths,
                                        std::string_view isoCurrencyCode) {
        return LocalizedPriceFormatter::Resolve(storeString, millionths, isoCurrencyCode, CanRender);
    }
};
