#pragma once
// Power stones: stacks of five tiers. Five of one tier merge into one of the next, and a stone raises a stat line that
// is one tier below it. The server decides each outcome; these rules say what is offered and what it costs.

#include "engine/Geometry.h"
#include "items/IInventoryFilter.h"

class StoneItem {
public:
    static constexpr int MaxTier = 4;

    static constexpr int OperationCostGold = 3000;  // of everything at the workshop but merging
    static constexpr int MergeInput = 5;            // stones of one tier that become one
    static constexpr int SplitOutput = 3;           // stones that one becomes
    static constexpr int RecycleLines = 5;          // stat lines that count when a mount or an outfit is taken apart

    static constexpr int MarketMinTier = 2;
    static constexpr int MarketListingFeeRd = 1, MarketMinPriceRd = 1;  // in red diamonds

    static int ClampTier(int tier);
    static bool IsStone(const PlayerItem& item) { return IsStone(item.itemType); }

    static int MergeCostGold(int tier);
    static float MergeRate(int fromTier);  // in percent; 0 where nothing merges
    static int SellPriceGold(int tier);    // 0: nobody buys it
    static int MarketMaxPriceRd(int tier);
    static bool CanListOnMarket(const PlayerItem& item);
    static bool CanStoreInClan(int tier, int clanLevel) { return tier >= 0 && tier < clanLevel; }

    static std::string DisplayName(int tier, std::string_view fallback = {});
    static std::string ColoredName(int tier, std::string_view fallback = {});  // for texts with markup, on dark

    // ---- used nowhere else

    static bool IsStone(std::string_view itemType);
    static std::string NameKey(int tier);
    static Colour TierColor(int tier);
};

// Stones of some tiers that lie in the bag, where there are enough of them over all stacks.
class StoneTierFilter : public IInventoryFilter {
public:
    StoneTierFilter(int minTier, int maxTier, int minQty) : _minTier(minTier), _maxTier(maxTier), _minQty(minQty) {}
    bool Accept(const BagEntry& entry) const override;

private:
    int _minTier, _maxTier, _minQty;
};
