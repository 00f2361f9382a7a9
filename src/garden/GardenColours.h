/*
 * Gives fixed colours to thirst, growth, ripeness, withering and bonuses, and looks up the colour
 * of a seed tier.
 */
#pragma once
// What colours mean in the garden, wherever they appear.

#include "items/OutfitRarityColor.h"
#include "items/SeedItem.h"

namespace GardenColours {

constexpr Colour Thirst = Colour::Hex(0x8cd1ff);
constexpr Colour Growth = Colour::Hex(0x85eb6b);
constexpr Colour Ripe = Colour::Hex(0xffdb5c);
constexpr Colour Withered = Colour::Hex(0xc9a37a);
constexpr Colour TierBonus = Colour::Hex(0xff4038);
constexpr Colour TierSpark = Colour::Hex(0xffdb61);
constexpr Colour YieldSpark = Colour::Hex(0xd17aff);

// The tier is clamped first, so the lookup gets none out of range.
inline Colour OfTier(int tier) { return OutfitRarityColor::OnDark(SeedItem::ClampTier(tier)); }

}  // namespace GardenColours
