#pragma once
// What a player may ask for a thing on the market, in red diamonds, where the server has not said so itself.

#include "items/PriceTables.h"

struct MarketPriceRange {
    int MinPrice = 0, MaxPrice = 0;

    bool HasConfig() const { return MaxPrice > 0; }
};

class MarketPriceRegistry {
public:
    // For a listing as requests name it: "item", "mount" or "outfit".
    static MarketPriceRange GetPriceRange(std::string_view listingType, const std::vector<Stat>& stats);

    // ---- used nowhere else

    static MarketPriceRange GetPriceRange(PricedKind kind, std::string_view type, const std::vector<Stat>& stats);
    static std::string GetPriceRangeText(std::string_view listingType,
                                         const std::vector<Stat>& stats);  // "50 - 1000 RD"
};
