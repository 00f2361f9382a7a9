// What things cost, by the tables that the game comes with and by others.

#include <gtest/gtest.h>

#include "engine/App.h"
#include "items/MarketPriceRegistry.h"
#include "items/SellPriceRegistry.h"

namespace {

// Checks how prices are put together and where they are looked up. CalcSpecialPrice adds up one
// price per stat line by the line's rarity, and FindEntry picks the row of a table; both are tried
// with small tables written here. The two registries are then asked with the game's own tables,
// for what a thing sells for and for the range the market allows.
constexpr SpecialPriceTier Tier{50, 100, 200, 400, 800};
// 41 damage is just above the Rare border of 40 and so Epic. With Tier this gives 3 * 50 + 200 =
// 350.
const std::vector<Stat> ThreeCommonAndAnEpic{{"Damage", 1}, {"Damage", 2}, {"Health", 1}, {"Damage", 41}};

TEST(Prices, AreTheSumOfTheLines) {
    App app;
    EXPECT_EQ(CalcSpecialPrice(ThreeCommonAndAnEpic, Tier), 350);
    EXPECT_EQ(CalcSpecialPrice({}, Tier), 0);
}

TEST(Prices, ComeFromTheRowOfATypeOrTheLastForAll) {
    const std::vector<SellPriceEntry> entries{{.type = "all", .staticPrice = 1},
                                              {.type = "rope", .staticPrice = 2},
                                              {.type = "all", .staticPrice = 3},
                                              {.kind = PricedKind::Mount, .type = "horse", .staticPrice = 4}};
    // The type matches in any case, and its own row goes before both "all" rows, wherever they
    // stand.
    EXPECT_EQ(FindEntry(entries, PricedKind::Item, "Rope")->staticPrice, 2);
    // The horse row is for mounts, so an item of that name falls to the last "all" row, 3, not to
    // the first, 1.
    EXPECT_EQ(FindEntry(entries, PricedKind::Item, "horse")->staticPrice, 3);
    // "all" covers only its own kind. No such row exists for mounts, so callers have to expect
    // null.
    EXPECT_EQ(FindEntry(entries, PricedKind::Mount, "wolf"), nullptr);
}

TEST(SellPriceRegistry, KnowsWhatEachThingBrings) {
    App app;
    const auto price = [](const char* type, int evolved, std::vector<Stat> stats = {}) {
        PlayerItem item;
        item.itemType = type;
        item.evolved = evolved;
        item.stats = std::move(stats);
        return SellPriceRegistry::GetSellPrice(item);
    };
    EXPECT_EQ(price("Potion", 0).Price, 1000);
    EXPECT_EQ(price("herb", 3).Price, 100);
    EXPECT_EQ(price("seed", 12).Price, 100);
    // The stone's own price rule applies: 50 * 5 * 5 for tier 2. Tier 7 has no price and is
    // reported as not found.
    EXPECT_EQ(price("stone", 2).Price, 1250);
    EXPECT_FALSE(price("stone", 7).Found);

    // The expected sum is taken from the loaded table, so other prices in it don't break this
    // test.
    const PriceTables::Sell& table = PriceTables::Get().sell;
    const SellPriceResult sword = price("weapon", 0, ThreeCommonAndAnEpic);
    EXPECT_TRUE(sword.IsSpecial);
    EXPECT_EQ(sword.Price, 3 * table.goldTier[0] + table.goldTier[2]);

    PlayerMount horse;
    horse.ext_effect = {{"Speed", 1}};
    EXPECT_GT(SellPriceRegistry::GetSellPrice(horse).Price, 0) << "also without a kind";
    EXPECT_FALSE(SellPriceRegistry::GetSellPrice(BagEntry()).Found);
}

TEST(SellPriceRegistry, BuysEverythingThatAPlayerCanOwn) {
    App app;
    for (const auto& [row, place] : ReadRows("items")) {
        PlayerItem item;
        item.itemType = row["type"].Text();
        // One common line, so that types priced by their lines have something to add up.
        item.stats = {{"Damage", 1}};
        // A type added to the items table without a price fails here, and the message tells its
        // place.
        EXPECT_GT(SellPriceRegistry::GetSellPrice(item).Price, 0) << place;
    }
}

TEST(MarketPriceRegistry, AllowsFromATwentiethUp) {
    App app;
    const auto range = [](const char* type, const std::vector<Stat>& stats) {
        const MarketPriceRange prices = MarketPriceRegistry::GetPriceRange(type, stats);
        return std::pair(prices.MinPrice, prices.MaxPrice);
    };
    // The lowest price is a twentieth of the highest, rounded up: 350 / 20 = 17.5 becomes 18.
    // Without lines the range is a fixed 50 to 1000.
    EXPECT_EQ(range("Mount", ThreeCommonAndAnEpic), std::pair(18, 350));
    EXPECT_EQ(range("mount", {}), std::pair(50, 1000));
    EXPECT_EQ(range("", {}), std::pair(50, 1000));
}

}  // namespace
