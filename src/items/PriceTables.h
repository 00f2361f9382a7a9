#pragma once
// What things cost, from assets/data/prices.json: a row for a type, or for all that have none. A price is fixed, or the
// sum of what the thing's stat lines are worth by their rarity.

#include "engine/Registry.h"
#include "engine/Utf8.h"
#include "items/SellPriceResult.h"
#include "items/StatRarity.h"
#include "protocol/Stats.h"

enum class PricedKind : uint8_t { Item, Mount, Outfit };

using SpecialPriceTier = std::array<int, 5>;  // by StatRarity

int CalcSpecialPrice(const std::vector<Stat>& stats, const SpecialPriceTier& tier);

struct SellPriceEntry {
    PricedKind kind = PricedKind::Item;
    std::string type;
    SellCurrency currency = SellCurrency::Gold;
    bool useSpecialPrice = false;
    int staticPrice = 0;

    void Read(const Row& in);
};

struct MarketPriceEntry {
    PricedKind kind = PricedKind::Item;
    std::string type;
    bool useSpecialPrice = false;
    int staticMaxPrice = 0;  // also of what has no lines

    void Read(const Row& in);
};

// The row for this type, else the last one for "all"; null when there is none.
template <class Entry>
const Entry* FindEntry(const std::vector<Entry>& entries, PricedKind kind, std::string_view type) {
    const Entry* forAll = nullptr;
    for (const Entry& entry : entries) {
        if (entry.kind != kind) continue;
        if (Utf8::EqualsIgnoringCase(entry.type, type)) return &entry;
        if (entry.type == "all") forAll = &entry;
    }
    return forAll;
}

struct PriceTables {
    struct Sell {
        std::vector<SellPriceEntry> entries;
        SpecialPriceTier goldTier{}, greenDiamondTier{}, redDiamondTier{};

        void Read(const Row& in) {
            in("entries", entries)("goldTier", goldTier)("greenDiamondTier", greenDiamondTier);
            in("redDiamondTier", redDiamondTier);
        }
    } sell;
    struct Market {
        std::vector<MarketPriceEntry> entries;
        SpecialPriceTier redDiamondTier{};

        void Read(const Row& in) { in("entries", entries)("redDiamondTier", redDiamondTier); }
    } market;

    PriceTables();
    static const PriceTables& Get();
};
