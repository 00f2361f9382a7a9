#pragma once
// What taking a mount or an outfit apart may bring: each of its best stat lines stands for a chance of a stone of the
// line's tier.

#include "items/StoneItem.h"
#include "protocol/Cosmetics.h"

class StoneRarityRules {
public:
    static constexpr int TierCount = 5;

    static int TierOfStatLine(std::string_view key, float value);

    // The tiers of the lines that count, the highest first.
    static std::vector<int> RecycleTiers(const PlayerMount& mount);
    static std::vector<int> RecycleTiers(const PlayerOutfitData& outfit);

    // The chance of a stone of each tier.
    static std::array<float, TierCount> Percents(const std::vector<int>& tiers);
};
