/*
 * Packs a seed's tier and yield into one number and takes them out again, and makes the texts and
 * colours that show them. The tier is the remainder by the number of tiers, the yield the quotient
 * plus one. Values out of range are brought into range, not refused.
 */
#include "items/SeedItem.h"

#include <algorithm>

#include "engine/Numbers.h"
#include "engine/TextLayout.h"
#include "engine/Utf8.h"
#include "items/OutfitRarityColor.h"
#include "items/PotionItem.h"
#include "ui/ItemTypes.h"
#include "ui/L10n.h"

static constexpr int Tiers = SeedItem::MaxTier + 1;

bool SeedItem::IsSeed(const PlayerItem& item) { return Utf8::EqualsIgnoringCase(item.itemType, ItemTypes::SEED); }

int SeedItem::ClampTier(int tier) { return std::clamp(tier, 0, MaxTier); }
// With five tiers, 13 is tier 3 and yield 3, and Evolved(3, 3) gives 13 again. A negative number
// counts as 0: tier 0, yield 1. Above MaxEvolved, 49, the yield stays at 10 while the tier goes on
// cycling: 52 is tier 2.
int SeedItem::Tier(int evolved) { return std::max(evolved, 0) % Tiers; }
int SeedItem::Yield(int evolved) { return std::min(std::max(evolved, 0) / Tiers + 1, MaxYield); }
int SeedItem::Evolved(int tier, int yield) { return ClampTier(tier) + (std::clamp(yield, 1, MaxYield) - 1) * Tiers; }

int SeedItem::Value(int tier) { return PotionItem::HerbHp(tier); }
Colour SeedItem::TierColor(int tier) { return OutfitRarityColor::GetColorFromTier(ClampTier(tier)); }

std::string SeedItem::ColoredName(int evolved) {
    return Coloured(L10n::Get("item.seed.name"), OutfitRarityColor::OnDark(Tier(evolved)));
}

std::string SeedItem::LogName(int evolved) {
    return ColoredName(evolved) + " " + L10n::Format("item.seed.log_suffix", Value(Tier(evolved)), Yield(evolved));
}

std::string SeedItem::GrowTimeText(int64_t ms) {
    constexpr int64_t Minute = 60'000;
    // At least 1, so that the last moments do not read as zero seconds.
    if (ms < Minute) return L10n::Format("ui.garden.seconds", std::max(1, Rounded(double(ms) / 1000)));
    return L10n::Format("ui.garden.minutes", Rounded(double(ms) / Minute));
}

bool SeedFilter::Accept(const BagEntry& entry) const {
    return entry.IsItemOf(ItemTypes::SEED) && !entry.IsEquipped() && !entry.IsSelected() && entry.Item()->quantity > 0;
}
