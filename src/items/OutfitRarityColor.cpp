/*
 * Brings a rarity, told as a tier number, a server's word or a bonus's worth, down to a tier from
 * 0 to 4, and a tier to a colour. The word and the worth are first turned into a tier;
 * GetColorFromTier then picks the colour from StatRarityResolver. Input that fits nothing ends in
 * the lowest tier.
 */
#include "items/OutfitRarityColor.h"

#include <algorithm>

#include "engine/Utf8.h"
#include "items/StatRarity.h"

int OutfitRarityColor::ClampTier(int tier) { return std::clamp(tier, 0, TierCount - 1); }

Colour OutfitRarityColor::GetColorFromTier(int tier) {
    return StatRarityResolver::GetColor(tier == ClampTier(tier) ? StatRarity(tier) : StatRarity::Common);
}

Colour OutfitRarityColor::OnDark(int tier) {
    const Colour colour = GetColorFromTier(tier);
    // Told by the colour and not by the tier, so a tier out of range, which has the Common colour,
    // stays as it is.
    const bool isTooDark = colour == StatRarityResolver::ColorRare || colour == StatRarityResolver::ColorEpic;
    return isTooDark ? Lerp(colour, White, 0.4f) : colour;
}

int OutfitRarityColor::GetTierFromRarity(std::string_view rarity) {
    constexpr const char* names[] = {"common", "rare", "epic", "legendary", "mystic"};
    if (Utf8::EqualsIgnoringCase(rarity, "mysthic")) return TierCount - 1;  // the server spells it both ways
    for (int tier = 0; tier < TierCount; ++tier)
        if (Utf8::EqualsIgnoringCase(rarity, names[tier])) return tier;
    return 0;
}

Colour OutfitRarityColor::GetColorFromRarity(std::string_view rarity) {
    return GetColorFromTier(GetTierFromRarity(rarity));
}

// The tier is the number of borders the value exceeds; a value on a border stays below it. For a
// set of 3, 4 gives tier 0, 5 gives 1 and 14 gives 4.
int OutfitRarityColor::GetTier(float bonusValue, int activeSet) {
    struct {
        int activeSet;
        float most[TierCount - 1];  // of each tier but the highest
    } constexpr borders[] = {{3, {4, 6, 9, 13}}, {4, {6, 9, 13, 18}}, {5, {8, 12, 17, 23}}, {0, {2, 3, 5, 8}}};

    // The row with 0 must stay last: it ends the search and serves set sizes that have no row.
    const auto* row = borders;
    while (row->activeSet && row->activeSet != activeSet) ++row;
    return int(std::ranges::count_if(row->most, [&](float most) { return !(bonusValue <= most); }));
}
