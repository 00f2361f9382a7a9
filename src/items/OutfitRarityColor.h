#pragma once
// How rare an outfit's bonuses are, and the colours of the five tiers. Stones, herbs and seeds have the same tiers.

#include <string_view>

#include "engine/Geometry.h"

class OutfitRarityColor {
public:
    static constexpr int TierCount = 5;

    static int ClampTier(int tier);

    static Colour GetColorFromTier(int tier);  // the lowest tier's where there is no such tier
    static Colour OnDark(int tier);            // the same for texts on a dark ground

    // As the server names a bonus's rarity.
    static int GetTierFromRarity(std::string_view rarity);
    static Colour GetColorFromRarity(std::string_view rarity);

    // By what a bonus is worth, given how many pieces must be worn for it.
    static Colour GetColor(float bonusValue, int activeSet) { return GetColorFromTier(GetTier(bonusValue, activeSet)); }

    // ---- used nowhere else

    static int GetTier(float bonusValue, int activeSet);
};
