#pragma once
// The price of something in a store, as this game can write it: the store's own text if every sign of it can be drawn,
// else the amount in the catalogue's form, else behind the currency's code. Empty without a price.

#include <cstdint>
#include <string>
#include <string_view>

class LocalizedPriceFormatter {
public:
    using CanRender = bool (*)(char32_t);  // null: only plain ASCII can be drawn

    static std::string Resolve(std::string_view storeString, int64_t millionths, std::string_view isoCurrencyCode,
                               CanRender canRender);

    // ---- used nowhere else

    // The steps of Resolve:

    // Without signs that nobody sees, and with plain spaces, digits and separators.
    static std::string Clean(std::string_view text);
    static bool IsInvisibleFormatChar(char32_t sign);
    static bool IsSpaceVariant(char32_t sign);
    // It runs from right to left, or its letters change with their neighbours.
    static bool NeedsShapingOrRtl(std::string_view text);
    static bool IsRenderable(std::string_view text, CanRender canRender);
};

class CurrencyFont {
public:
    static std::string FormatStorePrice(std::string_view storeString, int64_t millionths,
                                        std::string_view isoCurrencyCode) {
        return LocalizedPriceFormatter::Resolve(storeString, millionths, isoCurrencyCode, CanRender);
    }

    // ---- used nowhere else

    static bool CanRender(char32_t sign);
};
