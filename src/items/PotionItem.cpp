/*
 * Tells herbs and potions by their item type, whatever its case, and works out what they heal,
 * cost and look like. Herb tiers are brought into 0 to 4 before use, so HerbHp, HerbName and
 * HerbColor agree on a tier out of range.
 */
#include "items/PotionItem.h"

#include <algorithm>

#include "engine/Numbers.h"
#include "engine/Utf8.h"
#include "items/OutfitRarityColor.h"
#include "ui/ItemTypes.h"
#include "ui/L10n.h"

bool PotionItem::IsHerb(const PlayerItem& item) { return Utf8::EqualsIgnoringCase(item.itemType, ItemTypes::HERB); }
bool PotionItem::IsPotion(const PlayerItem& item) { return Utf8::EqualsIgnoringCase(item.itemType, ItemTypes::POTION); }

int PotionItem::ClampHerbTier(int tier) { return std::clamp(tier, 0, MaxHerbTier); }

int PotionItem::HerbHp(int tier) {
    constexpr int HpPerHerbTier = 10;
    // Tier 0 gives 10, tier 4 gives 50, and so does tier 7.
    return HpPerHerbTier * (1 + ClampHerbTier(tier));
}

std::string PotionItem::HerbName(int tier) { return L10n::Format("item.herb.name_hp", HerbHp(tier)); }
// Without the clamp, a tier above the highest would get the lowest tier's colour.
Colour PotionItem::HerbColor(int tier) { return OutfitRarityColor::GetColorFromTier(ClampHerbTier(tier)); }

int PotionItem::HealHp(const PlayerItem& item) {
    // The first line with the key counts, and stats go before extEffects; further ones are not
    // added up.
    for (const auto* lines : {&item.stats, &item.extEffects})
        for (const Stat& line : *lines)
            if (line.key == HealKey) return std::max(0, Rounded(line.value));
    return 0;
}

float PotionItem::UseSeconds(int hp) {
    constexpr float HpPerSecond = 100;
    // 250 points take 2.5 seconds; a negative number takes none.
    return float(std::max(hp, 0)) / HpPerSecond;
}

int PotionItem::SellPriceGold(const PlayerItem& item) { return IsPotion(item) ? 1000 : IsHerb(item) ? 100 : 0; }

bool HerbFilter::Accept(const BagEntry& entry) const {
    return entry.IsItemOf(ItemTypes::HERB) && !entry.IsEquipped() && !entry.IsSelected() && entry.Item()->quantity > 0;
}
