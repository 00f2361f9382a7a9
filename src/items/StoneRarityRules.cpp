/*
 * Turns stat lines into tiers and the best tiers into chances: both RecycleTiers collect a tier
 * for each line or slot, Best keeps the highest, and Percents adds up their shares.
 */
#include "items/StoneRarityRules.h"

#include <algorithm>

#include "items/OutfitRarityColor.h"
#include "items/StatRarity.h"

int StoneRarityRules::TierOfStatLine(std::string_view key, float value) {
    return int(StatRarityResolver::GetRarity(key, value));
}

static std::vector<int> Best(std::vector<int> tiers) {
    std::ranges::sort(tiers, std::greater());
    // Sorted downwards before, so what is cut off are the lowest tiers.
    if (tiers.size() > StoneItem::RecycleLines) tiers.resize(StoneItem::RecycleLines);
    return tiers;
}

std::vector<int> StoneRarityRules::RecycleTiers(const PlayerMount& mount) {
    std::vector<int> tiers;
    for (const Stat& line : mount.ext_effect)
        if (!line.key.empty()) tiers.push_back(TierOfStatLine(line.key, line.value));
    return Best(std::move(tiers));
}

std::vector<int> StoneRarityRules::RecycleTiers(const PlayerOutfitData& outfit) {
    std::vector<int> tiers;
    for (const OutfitSlotData& slot : outfit.slots)
        tiers.push_back(OutfitRarityColor::GetTierFromRarity(slot.bonusRarity));
    return Best(std::move(tiers));
}

std::array<float, StoneRarityRules::TierCount> StoneRarityRules::Percents(const std::vector<int>& tiers) {
    std::array<float, TierCount> percents{};
    // Each line is worth 20 percent: tiers 3, 3 and 1 give 40 for tier 3 and 20 for tier 1, and
    // fewer than five lines stay below 100 in sum.
    for (const int tier : tiers) percents[size_t(StoneItem::ClampTier(tier))] += 100.0f / StoneItem::RecycleLines;
    return percents;
}
