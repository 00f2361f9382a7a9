#pragma once
// Herbs, of five tiers, and the potions that are made of them. A potion is drunk over a while: the more it heals, the
// longer.

#include "engine/Geometry.h"
#include "items/IInventoryFilter.h"

class PotionItem {
public:
    static constexpr int MaxHerbTier = 4;
    static constexpr int ExtractCostGold = 3000;
    static constexpr int MaxHerbsPerExtract = 100;
    static constexpr const char* HealKey = "HealHp";  // the stat line that holds what a potion heals
    static constexpr Colour HealColor{115, 235, 115};

    static bool IsHerb(const PlayerItem& item);
    static bool IsPotion(const PlayerItem& item);

    static int ClampHerbTier(int tier);
    static int HerbHp(int tier);  // what one herb adds to a potion
    static std::string HerbName(int tier);
    static Colour HerbColor(int tier);

    static int HealHp(const PlayerItem& item);

    static int SellPriceGold(const PlayerItem& item);  // 0 for anything else

    // ---- used nowhere else

    static float UseSeconds(int hp);  // that it takes to drink so much
};

// Herbs that lie in the bag.
class HerbFilter : public IInventoryFilter {
public:
    bool Accept(const BagEntry& entry) const override;
};
