/*
 * Turns a price table entry into the range a listing may ask: the highest price comes from the
 * table or from the thing's lines, and the lowest is derived from it.
 */
#include "items/MarketPriceRegistry.h"

#include "engine/Numbers.h"
#include "engine/Utf8.h"

static MarketPriceRange UpTo(int max) {
    constexpr int LowestShare = 20;  // the lowest price is a twentieth of the highest
    // Rounded up, so that no positive maximum gets a lowest price of 0: 1000 gives 50, 1010 gives
    // 51 and 5 gives 1. A maximum of 0 stays 0.
    return {(max + LowestShare - 1) / LowestShare, max};
}

MarketPriceRange MarketPriceRegistry::GetPriceRange(PricedKind kind, std::string_view type,
                                                    const std::vector<Stat>& stats) {
    const PriceTables::Market& table = PriceTables::Get().market;
    const MarketPriceEntry* entry = FindEntry(table.entries, kind, type);
    if (!entry) return {};
    const int byLines = entry->useSpecialPrice ? CalcSpecialPrice(stats, table.redDiamondTier) : 0;
    // A price worked out from the lines counts only when above 0; otherwise the fixed maximum
    // holds.
    return UpTo(byLines > 0 ? byLines : entry->staticMaxPrice);
}

MarketPriceRange MarketPriceRegistry::GetPriceRange(std::string_view listingType, const std::vector<Stat>& stats) {
    // Whatever is neither mount nor outfit counts as an item, unknown words too.
    const PricedKind kind = Utf8::EqualsIgnoringCase(listingType, "mount")    ? PricedKind::Mount
                            : Utf8::EqualsIgnoringCase(listingType, "outfit") ? PricedKind::Outfit
                                                                              : PricedKind::Item;
    return GetPriceRange(kind, "", stats);
}

std::string MarketPriceRegistry::GetPriceRangeText(std::string_view listingType, const std::vector<Stat>& stats) {
    const MarketPriceRange range = GetPriceRange(listingType, stats);
    return range.HasConfig() ? Filled("{0} - {1} RD", range.MinPrice, range.MaxPrice) : "";
}
