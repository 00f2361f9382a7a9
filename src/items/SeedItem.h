#pragma once
// Seeds for the clan's garden. A seed has a tier, which says what its herbs are worth, and a yield; both are packed
// into the item's `evolved`.

#include "engine/Geometry.h"
#include "items/IInventoryFilter.h"

class SeedItem {
public:
    static constexpr int MaxTier = 4, MaxYield = 10;
    static constexpr int MaxEvolved = MaxTier + (MaxYield - 1) * (MaxTier + 1);
    static constexpr int SellPriceGold = 100;
    static constexpr int GrowMinutes = 20;

    static constexpr const char* TimeIconKey = "Time_Remaining";  // icons of the lines that describe a seed
    static constexpr const char* YieldIconKey = "herbYield";
    static constexpr Colour YieldColor{219, 140, 255};

    static bool IsSeed(const PlayerItem& item);

    static int ClampTier(int tier);
    static int Tier(int evolved);
    static int Yield(int evolved);
    static int Evolved(int tier, int yield);

    static int Value(int tier);  // the same as a herb of that tier heals
    static Colour TierColor(int tier);
    static std::string ColoredName(int evolved);  // for texts with markup, as the next one
    static std::string LogName(int evolved);
    static std::string GrowTimeText(int64_t ms);
};

// Seeds that lie in the bag.
class SeedFilter : public IInventoryFilter {
public:
    bool Accept(const BagEntry& entry) const override;
};
