/*
 * Finds what one item or mount sells for. Stones, potions and seeds are priced by their own
 * classes; other items and mounts go to Resolve, which searches the price table and either takes
 * the entry's fixed price or works one out from the stat lines. A result that is not Found means
 * that there is no sale.
 */
#include "items/SellPriceRegistry.h"

#include "items/PotionItem.h"
#include "items/PriceTables.h"
#include "items/SeedItem.h"
#include "items/StoneItem.h"

static SellPriceResult Resolve(PricedKind kind, std::string_view type, const std::vector<Stat>& lines) {
    const PriceTables::Sell& table = PriceTables::Get().sell;
    const SellPriceEntry* entry = FindEntry(table.entries, kind, type);
    if (!entry) return {};
    if (!entry->useSpecialPrice) return {true, entry->staticPrice, entry->currency};
    // Gold and Token both use the gold tier, but the result still carries the entry's own
    // currency.
    const SpecialPriceTier& tier = entry->currency == SellCurrency::RedDiamond     ? table.redDiamondTier
                                   : entry->currency == SellCurrency::GreenDiamond ? table.greenDiamondTier
                                                                                   : table.goldTier;
    return {true, CalcSpecialPrice(lines, tier), entry->currency, true};
}

SellPriceResult SellPriceRegistry::GetSellPrice(const BagEntry& entry) {
    if (entry.Item()) return GetSellPrice(*entry.Item());
    return entry.Mount() ? GetSellPrice(*entry.Mount()) : SellPriceResult{};
}

// Some kinds have a price of their own, whatever the table says.
SellPriceResult SellPriceRegistry::GetSellPrice(const PlayerItem& item) {
    if (StoneItem::IsStone(item)) {
        const int price = StoneItem::SellPriceGold(item.evolved);
        // Returns even without a price, so a table entry cannot make a worthless stone sellable.
        return {price > 0, price};
    }
    // A price of 0 means that this rule does not apply, and the search goes on.
    if (const int price = PotionItem::SellPriceGold(item)) return {true, price};
    if (SeedItem::IsSeed(item)) return {true, SeedItem::SellPriceGold};
    return Resolve(PricedKind::Item, item.itemType, item.stats);
}

SellPriceResult SellPriceRegistry::GetSellPrice(const PlayerMount& mount) {
    return Resolve(PricedKind::Mount, mount.mount ? mount.mount->type : "", mount.ext_effect);
}
