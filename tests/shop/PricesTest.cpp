// Prices in the currencies of the world, in signs that the game can draw.

#include <gtest/gtest.h>

#include "engine/App.h"
#include "shop/CurrencyCatalog.h"
#include "shop/LocalizedPriceFormatter.h"

namespace {

// Turns amounts and store texts into prices and compares them with what a player should read.
// Amounts are in millionths of a currency unit and go through CurrencyCatalog. A store's own text
// goes through CurrencyFont or LocalizedPriceFormatter, which keep it where it can be drawn and
// otherwise write the amount.
TEST(Prices, AreWrittenAsTheirCurrencyIs) {
    const struct {
        int64_t millionths;
        std::string_view code, text;
    } table[] = {
        {26'000'000'000, "VND", "26.000 ₫"},
        {1'234'500'000, "USD", "$1,234.50"},
        {1'234'500'000, "EUR", "1.234,50 €"},
        {1'234'500'000, "CHF", "CHF 1'234.50"},
        {1'234'567'000'000, "SEK", "1 234 567,00 kr"},
        {49'000'000'000, "IDR", "Rp 49.000"},
        {2'500'000, "JPY", "¥3"},
        {995'000, "USD", "$1.00"},
        {12'500'000, "XOF", "13 F CFA"},
        {125'000, "KWD", "KWD 0.125"},
        {99'990'000, " usd ", "$99.99"},
        {99'990'000, "xyz", "XYZ 99.99"},
        {-5'000, "USD", "$-0.01"},
    };
    // Halves round away from zero at the currency's own decimals: 2'500'000 is 2.5 and gives ¥3,
    // 995'000 gives $1.00, -5'000 gives $-0.01. The code is trimmed and put in capitals, and an
    // unknown one stands before the number.
    for (auto& [millionths, code, text] : table) EXPECT_EQ(CurrencyCatalog::Format(millionths, code), text);
    EXPECT_EQ(CurrencyCatalog::Format(26'000'000'000, "VND", true), "VND 26.000");
    EXPECT_EQ(CurrencyCatalog::AtlasCharacters().size(), 447);
}

TEST(Prices, AreKnownByRegion) {
    const App app;
    std::map<std::string, std::string> currencies;
    for (const auto& region : CurrencyCatalog::Regions()) currencies[region.code] = region.currency;
    EXPECT_EQ(currencies.size(), 210u);
    for (const auto& [code, currency] : {std::pair("VN", "VND"), std::pair("XK", "EUR"), std::pair("CW", "XCG")})
        EXPECT_EQ(currencies[code], currency);
}

TEST(Prices, KeepTheStoresWordsWhereTheyCanBeDrawn) {
    const struct {
        std::string_view store;
        int64_t millionths;
        std::string_view code, text;
    } table[] = {
        {"26.000\u00a0₫", 26'000'000'000, "VND", "26.000 ₫"},
        {"\u200e\u00a0 ١٢٫٥\u202f$ ", 1, "USD", "12.5 $"},
        {"฿35", 1, "THB", "฿35"},
        {"\u200f٢٦٫٠٠ ر.س.", 26'000'000, "SAR", "SAR 26.00"},
        {"二十六円", 26'000'000, "JPY", "¥26"},
        {"\u200b\u00a0", 26'000'000, "USD", "$26.00"},
        {"", 0, "USD", ""},
        {"", 26'000'000, "", ""},
    };
    // The store's text wins over the amount: the second row shows 12.5 although the amount is 1
    // millionth. Without usable text the amount is written, unless it is 0 or has no code.
    for (auto& [store, millionths, code, text] : table)
        EXPECT_EQ(CurrencyFont::FormatStorePrice(store, millionths, code), text) << store;

    // Refuses all characters, so even the sign ₫ gives way to the code.
    const auto nothing = [](char32_t) { return false; };
    EXPECT_EQ(LocalizedPriceFormatter::Resolve("26.000 ₫", 26'000'000'000, "VND", nothing), "VND 26.000");
}

}  // namespace
