// What stones, herbs, potions and seeds are worth and good for, and the tiers that they share with outfits.

#include <gtest/gtest.h>

#include "engine/App.h"
#include "items/InventoryController.h"
#include "items/ItemScene.h"
#include "items/OutfitRarityColor.h"
#include "items/PotionItem.h"
#include "items/SeedItem.h"
#include "items/StatRarity.h"
#include "items/StoneEnhanceRules.h"
#include "items/StoneRarityRules.h"
#include "protocol/Items.h"
#include "protocol/Workshops.h"
#include "ui/L10n.h"

namespace {

// Holds the rules for stones, seeds, potions and rarity tiers to values worked out by hand. Plain
// rules are static functions called on a number or on a row made by Stack. Filters and stone
// enhancing look at a bag, so those tests start an App, call BuildItems, raise the network event
// that fills the bag, and only then ask. Tiers run from 0 to 4, and many cases lie on a border or
// just outside that range, to pin down how each rule clamps.
PlayerItem Stack(std::string id, std::string type, int evolved, int quantity) {
    return {.id = std::move(id), .quantity = quantity, .itemType = std::move(type), .evolved = evolved};
}

TEST(StoneItem, HasItsPricesByTier) {
    struct Row {
        int tier, mergeCost, sellPrice;
        float mergeRate;
    };
    // Tiers -1 and 5 lie outside the range: merging then costs what the nearest tier costs, but
    // price and rate are 0. The price grows fivefold with each tier, so tier 3 brings 50 * 5 * 5 *
    // 5 = 6250. Tier 4 is the highest, hence its rate of 0.
    for (const auto& [tier, mergeCost, sellPrice, mergeRate] :
         {Row{-1, 100, 0, 0}, Row{0, 100, 50, 80}, Row{3, 3000, 6250, 60}, Row{4, 3000, 31250, 0},
          Row{5, 3000, 0, 0}}) {
        EXPECT_EQ(StoneItem::MergeCostGold(tier), mergeCost) << tier;
        EXPECT_EQ(StoneItem::SellPriceGold(tier), sellPrice) << tier;
        EXPECT_EQ(StoneItem::MergeRate(tier), mergeRate) << tier;
    }
    // Listing needs tier 2 or more and at least one piece. The type is compared without regard to
    // case.
    EXPECT_FALSE(StoneItem::CanListOnMarket(Stack("", "stone", 1, 5)));
    EXPECT_TRUE(StoneItem::CanListOnMarket(Stack("", "Stone", 2, 5)));
    EXPECT_FALSE(StoneItem::CanListOnMarket(Stack("", "stone", 2, 0)));
}

TEST(StoneItem, IsNamedInItsTiersColour) {
    App app;
    L10n::LoadLanguage("en");
    EXPECT_EQ(StoneItem::ColoredName(3), "<color=#FFD600>Legendary power stone</color>");
    // A tier above 4 takes the name of tier 4.
    EXPECT_EQ(StoneItem::DisplayName(7), StoneItem::DisplayName(4));
    // The colour must come from the tier inside the packed number, 3 here, and not from the packed
    // number itself, which is 8.
    EXPECT_EQ(SeedItem::ColoredName(SeedItem::Evolved(3, 2)), "<color=#FFD600>Seed</color>");
}

TEST(StoneFilters, TakeWhatLiesInTheBag) {
    App app;
    BuildItems(Loop::Root());
    auto& bag = *InventoryController::Instance;
    // Of tier 1 and numerous enough for both stone filters below, so only being selected can keep
    // it out of them.
    PlayerItem atHand = Stack("c", "stone", 1, 5);
    atHand.isSelected = true;
    NetworkEvents::OnLoadPlayerItem({Stack("a", "stone", 2, 2), Stack("b", "stone", 2, 3), atHand,
                                     Stack("d", "stone", 3, 4), Stack("e", "wood", 2, 9), Stack("f", "stone", 0, 9)});
    // Joins the accepted ids in the order of the bag's own list, so the expected strings also fix
    // that order: the selected row c comes first, although it was sent third.
    const auto accepted = [&](const IInventoryFilter& filter) {
        std::string ids;
        for (const BagEntry& entry : bag.playerInventoryItemList())
            if (filter.Accept(entry)) ids += entry.Id();
        return ids;
    };
    // Amounts are summed over a tier: a and b hold 2 + 3 = 5 of tier 2 and pass together, while d
    // has only 4 of tier 3.
    EXPECT_EQ(accepted(StoneTierFilter(1, 3, 5)), "ab");  // five of them, though in two rows
    EXPECT_EQ(accepted(StoneTierFilter(0, 3, 1)), "abdf");
    // Here the selected c does pass, and types match in any case. Only d, the stone of tier 3, is
    // left out.
    EXPECT_EQ(accepted(ClanStorageItemFilter(3, {"wood", "STONE"})), "cabef");
    // An empty list of types lets nothing through, rather than everything.
    EXPECT_EQ(accepted(ClanStorageItemFilter(3, {})), "");
}

TEST(StoneEnhanceRules, NumberLinesOfTheSameKey) {
    App app;
    BuildItems(Loop::Root());
    auto& bag = *InventoryController::Instance;
    PlayerItem sword = Stack("sword", "weapon", 0, 1);
    // Two lines share the key "Damage", one differs from it only in case, and count_refine is a
    // counter that must not show up as a line.
    sword.stats = {{"Damage", 10}, {"count_refine", 3}, {"Health", 150}, {"damage", 1}, {"Damage", 50}};
    NetworkEvents::OnLoadPlayerItem({sword});

    const auto shown = [&] {
        std::string lines;
        for (const StoneEnhanceLine& line : StoneEnhanceRules::Lines(*bag.FindItem("sword").Item()))
            lines += Filled("{0}[{1}]={2} ", line.key, line.index, line.value) + std::to_string(line.StoneTier()) + " ";
        return lines;
    };
    // The index counts earlier lines with exactly the same spelling, so "damage" starts again at
    // 0. The stone needed is one tier above the line's own: 50 damage is Epic, tier 2, and asks
    // for tier 3.
    EXPECT_EQ(shown(), "Damage[0]=10 1 Health[0]=150 1 damage[0]=1 1 Damage[1]=50 3 ");

    StoneOpResultMessage result;
    result.success = true;
    result.enhancedItemId = "sword";
    result.statKey = "Damage";
    // Index 1 means the second "Damage" line, the one of 50, wherever it stands among the other
    // stats.
    result.statIndex = 1;
    result.newValue = 111;
    // The handler changes the item in the bag, not the local sword, which is why shown() looks the
    // item up afresh.
    NetworkEvents::OnStoneResult(result);
    EXPECT_EQ(shown(), "Damage[0]=10 1 Health[0]=150 1 damage[0]=1 1 Damage[1]=111 4 ");
    // 111 damage is already Mystic, tier 4. No stone is higher, so the tier asked for stays at 4
    // and the line is at its maximum.
    EXPECT_TRUE(StoneEnhanceRules::Lines(*bag.FindItem("sword").Item()).back().IsMax());
    // Only indices 0 and 1 exist for this spelling; a miss returns false.
    EXPECT_FALSE(StoneEnhanceRules::ApplyNewValue(sword, "Damage", 2, 1));
}

TEST(StoneRarityRules, CountTheBestFiveLines) {
    App app;
    PlayerMount mount;
    // Seven lines of tiers 4, 2, 2, 0, 0, 0 and 1. Sorted from the best down and cut to five, they
    // leave 4, 2, 2, 1, 0.
    for (const float damage : {111.0f, 50.0f, 60.0f, 1.0f, 2.0f, 3.0f, 30.0f})
        mount.ext_effect.push_back({"Damage", damage});
    const std::vector<int> tiers = StoneRarityRules::RecycleTiers(mount);
    EXPECT_EQ(tiers, (std::vector{4, 2, 2, 1, 0}));
    // Slot n of the array is the share of tier n, and each line is worth 100 / 5 = 20.
    EXPECT_EQ(StoneRarityRules::Percents(tiers), (std::array<float, 5>{20, 20, 40, 0, 20}));

    PlayerOutfitData outfit;
    for (const char* rarity : {"Mystic", "mysthic", "legendary", "Legend"})
        outfit.slots.push_back({.bonusRarity = rarity});
    // A line stays worth 20 with only four slots, so the sum is 80. Both spellings of mystic reach
    // tier 4, but just one of "legendary" and "Legend" reaches tier 3; the other counts as tier 0.
    EXPECT_EQ(StoneRarityRules::Percents(StoneRarityRules::RecycleTiers(outfit)),
              (std::array<float, 5>{20, 0, 0, 20, 40}));
}

TEST(PotionItem, HealsWhatItsLineSays) {
    const auto heals = [](std::vector<Stat> stats, std::vector<Stat> effects) {
        PlayerItem potion = Stack("", "potion", 0, 1);
        potion.stats = std::move(stats);
        potion.extEffects = std::move(effects);
        return PotionItem::HealHp(potion);
    };
    // A HealHp stat goes before the effect of the same name, and its fraction is dropped.
    EXPECT_EQ(heals({{"HealHp", 120.5f}}, {{"HealHp", 7}}), 120);
    // This key is matched by its exact case, so "healhp" is passed over and the effect counts.
    EXPECT_EQ(heals({{"healhp", 120}}, {{"HealHp", 7}}), 7);
    EXPECT_EQ(heals({{"HealHp", -5}}, {}), 0);
    EXPECT_EQ(PotionItem::HerbHp(-1), 10);
    EXPECT_EQ(PotionItem::HerbHp(7), 50);
}

TEST(SeedItem, PacksTierAndYield) {
    struct Row {
        int tier, yield, evolved;
    };
    // Packed as tier + 5 * (yield - 1): tier 2 with yield 3 gives 2 + 5 * 2 = 12, and 49 is the
    // largest value.
    for (const auto& [tier, yield, evolved] : {Row{2, 3, 12}, Row{0, 1, 0}, Row{4, 10, 49}}) {
        EXPECT_EQ(SeedItem::Evolved(tier, yield), evolved);
        EXPECT_EQ(SeedItem::Tier(evolved), tier);
        EXPECT_EQ(SeedItem::Yield(evolved), yield);
    }
    // Both parts are clamped before packing, tier to 0..4 and yield to 1..10. So (7, 0) packs as
    // (4, 1), and (-3, 15) as (0, 10), which is 5 * 9 = 45.
    EXPECT_EQ(SeedItem::Evolved(7, 0), 4);
    EXPECT_EQ(SeedItem::Evolved(-3, 15), 45);
    // Unpacking clamps as well: 60 would mean a yield of 60 / 5 + 1 = 13.
    EXPECT_EQ(SeedItem::Yield(60), 10);
    EXPECT_EQ(SeedItem::Yield(-5), 1);
}

TEST(SeedItem, SaysHowLongItGrows) {
    App app;
    L10n::LoadLanguage("en");
    // Never less than a second. Below a minute the text stays in seconds, even where it reads 60,
    // and two and a half minutes read as 2.
    EXPECT_EQ(SeedItem::GrowTimeText(0), "1 s");
    EXPECT_EQ(SeedItem::GrowTimeText(59'999), "60 s");
    EXPECT_EQ(SeedItem::GrowTimeText(150'000), "2 min");
}

TEST(OutfitRarityColor, FollowsTheBordersOfTheSet) {
    struct Row {
        float bonus;
        int activeSet, tier;
    };
    // A border belongs to the lower tier: 4 of set 3 is still tier 0, and 4.01 is tier 1. Borders
    // differ by set, as 9 is tier 4 for set 2 while 13 is only tier 3 for set 3. NAN fails every
    // comparison and so ends in the top tier.
    for (const auto& [bonus, activeSet, tier] : {Row{4, 3, 0}, Row{4.01f, 3, 1}, Row{13, 3, 3}, Row{13.5f, 3, 4},
                                                 Row{2, 7, 0}, Row{9, 2, 4}, Row{23, 5, 3}, Row{NAN, 3, 4}})
        EXPECT_EQ(OutfitRarityColor::GetTier(bonus, activeSet), tier) << bonus << " of " << activeSet;
    EXPECT_EQ(OutfitRarityColor::GetColorFromRarity("Mysthic"), StatRarityResolver::ColorMystic);
    // One past the last tier gives plain white instead of failing.
    EXPECT_EQ(OutfitRarityColor::GetColorFromTier(5), White);
}

}  // namespace
