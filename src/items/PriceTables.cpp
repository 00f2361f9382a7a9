/*
 * Reads the price tables from JSON and adds up the worth of stat lines. Each entry reads its own
 * row, and Get hands out the one set that callers share.
 */
#include "items/PriceTables.h"

#include <algorithm>

#include "engine/Assets.h"

int CalcSpecialPrice(const std::vector<Stat>& stats, const SpecialPriceTier& tier) {
    int price = 0;
    // With a tier table of {10, 20, 30, 40, 50}, lines of rarity 0 and 2 make 40; no lines make 0.
    for (const Stat& line : stats) price += tier[size_t(StatRarityResolver::GetRarity(line.key, line.value))];
    return price;
}

// ---- reading

static constexpr const char* KindNames[] = {"Item", "Mount", "Outfit"};

void SellPriceEntry::Read(const Row& in) {
    in.OneOf("kind", KindNames, kind);
    in("type", type);
    in.OneOf("currency", {"gold", "green_diamond", "red_diamond", "token"}, currency);
    in.Optional("useSpecialPrice", useSpecialPrice);
    // useSpecialPrice has to be read before this, as it decides whether the row must bring a fixed
    // price. A market row brings its staticMaxPrice either way.
    if (!useSpecialPrice) in("staticPrice", staticPrice);
}

void MarketPriceEntry::Read(const Row& in) {
    in.OneOf("kind", KindNames, kind);
    in("type", type).Optional("useSpecialPrice", useSpecialPrice)("staticMaxPrice", staticMaxPrice);
}

PriceTables::PriceTables() {
    constexpr const char* File = "data/prices.json";
    const Value all = Json::Read(Assets::Read(File).value());
    Row(all, std::string("assets/") + File)("sell", sell)("market", market);
}

const PriceTables& PriceTables::Get() {
    static PerRun<PriceTables> tables;
    return *tables;
}
