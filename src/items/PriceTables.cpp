#include "items/PriceTables.h"

#include <algorithm>

#include "engine/Assets.h"

int CalcSpecialPrice(const std::vector<Stat>& stats, const SpecialPriceTier& tier) {
    int price = 0;
    for (const Stat& line : stats) price += tier[size_t(StatRarityResolver::GetRarity(line.key, line.value))];
    return price;
}

// ---- reading

template <class Choice, size_t Count>
static void ReadChoice(const Row& in, const char* key, const char* const (&names)[Count], Choice& choice) {
    std::string name;
    in(key, name);
    const auto found = std::ranges::find(names, name);
    if (found == std::end(names)) in.Refuse(key, "can't be \"" + name + "\"");
    choice = Choice(found - names);
}

static constexpr const char* KindNames[] = {"Item", "Mount", "Outfit"};

void SellPriceEntry::Read(const Row& in) {
    ReadChoice(in, "kind", KindNames, kind);
    in("type", type);
    ReadChoice(in, "currency", {"gold", "green_diamond", "red_diamond", "token"}, currency);
    in.Optional("useSpecialPrice", useSpecialPrice);
    if (!useSpecialPrice) in("staticPrice", staticPrice);
}

void MarketPriceEntry::Read(const Row& in) {
    ReadChoice(in, "kind", KindNames, kind);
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
