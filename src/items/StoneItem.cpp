/*
 * Holds the prices, rates and names of stones by tier, and decides which stones a bag view or the
 * market takes. The tables are indexed by tier, so each lookup clamps the tier or answers 0
 * outside the range, and a change of MaxTier needs new entries.
 */
#include "items/StoneItem.h"

#include <algorithm>

#include "engine/Utf8.h"
#include "items/InventoryController.h"
#include "items/OutfitRarityColor.h"
#include "ui/ItemTypes.h"
#include "ui/L10n.h"

int StoneItem::ClampTier(int tier) { return std::clamp(tier, 0, MaxTier); }

bool StoneItem::IsStone(std::string_view itemType) { return Utf8::EqualsIgnoringCase(itemType, ItemTypes::STONE); }

int StoneItem::MergeCostGold(int tier) {
    constexpr int MergeCostGoldByTier[] = {100, 300, 1000, 3000};
    // The top tier merges no further, so the last entry is for tier 3, and tier 4 would get the
    // same 3000.
    return MergeCostGoldByTier[std::clamp(tier, 0, MaxTier - 1)];
}

float StoneItem::MergeRate(int fromTier) {
    constexpr float MergeRatePercent[] = {80, 75, 65, 60};
    return fromTier >= 0 && fromTier < MaxTier ? MergeRatePercent[fromTier] : 0;
}

int StoneItem::SellPriceGold(int tier) {
    constexpr int SellPriceGoldByTier[] = {50, 250, 1250, 6250, 31250};
    return tier == ClampTier(tier) ? SellPriceGoldByTier[tier] : 0;
}

int StoneItem::MarketMaxPriceRd(int tier) { return tier == 2 ? 10 : tier == 3 ? 15 : 20; }

bool StoneItem::CanListOnMarket(const PlayerItem& item) {
    return IsStone(item) && item.evolved >= MarketMinTier && item.quantity > 0 && !item.isEquipped;
}

std::string StoneItem::NameKey(int tier) { return "item.stone.name." + std::to_string(ClampTier(tier)); }

std::string StoneItem::DisplayName(int tier, std::string_view fallback) {
    const std::string anyStone = L10n::GetOrFallback("item.stone.name", fallback);
    // A tier without a name of its own goes by the general stone name, and without that by the
    // fallback.
    return L10n::GetOrFallback(NameKey(tier), anyStone);
}

std::string StoneItem::ColoredName(int tier, std::string_view fallback) {
    return Coloured(DisplayName(tier, fallback), OutfitRarityColor::OnDark(ClampTier(tier)));
}

Colour StoneItem::TierColor(int tier) { return OutfitRarityColor::GetColorFromTier(ClampTier(tier)); }

bool StoneTierFilter::Accept(const BagEntry& entry) const {
    if (!entry.IsItemOf(ItemTypes::STONE) || entry.IsEquipped() || entry.IsSelected()) return false;
    const PlayerItem& stone = *entry.Item();
    if (stone.evolved < _minTier || stone.evolved > _maxTier) return false;
    const InventoryController* bag = InventoryController::Instance.Get();
    // Counts over all stacks of the tier: with _minQty 5, two stacks of 3 both pass, as they make
    // 6. Without a bag only this stack counts.
    return (bag ? bag->GetTotalQuantity(ItemTypes::STONE, stone.evolved) : stone.quantity) >= _minQty;
}
