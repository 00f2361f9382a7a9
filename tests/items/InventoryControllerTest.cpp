// The bag as lists, loot and results change it, and what is worn.

#include "items/InventoryController.h"

#include <gtest/gtest.h>

#include "Answering.h"
#include "engine/App.h"
#include "engine/Registry.h"
#include "items/EquipmentManager.h"
#include "items/ItemScene.h"
#include "items/ItemStackConfig.h"
#include "items/Orders.h"
#include "protocol/Breeding.h"
#include "protocol/Garden.h"
#include "protocol/Items.h"
#include "protocol/Market.h"
#include "protocol/Mounts.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Potions.h"

namespace {

// Fills the bag from item and mount lists, loot and results, and checks where each thing ends up.
// Small helpers make the rows: this one a plain item, the next two mark a copy as worn or at hand,
// and Mount makes a horse. The fixture builds the item scene, and All writes the four places of
// the bag as one line of ids, so a test can compare contents and order together. Most tests raise
// a network event and read the bag directly afterwards, without running a turn.
PlayerItem Item(std::string id, std::string type, int quantity = 1, int evolved = 0) {
    return {.id = std::move(id), .quantity = quantity, .itemType = std::move(type), .evolved = evolved};
}

// Takes the item by value, so the caller's row stays as it was; a flagged row goes to the worn
// slots.
PlayerItem Worn(PlayerItem item) {
    item.isEquipped = true;
    return item;
}

// The same for the quick bar.
PlayerItem AtHand(PlayerItem item) {
    item.isSelected = true;
    return item;
}

// The inner record is optional and is filled here; a row without it is a case of its own in a
// later test.
PlayerMount Mount(std::string id) {
    PlayerMount mount;
    mount.id = std::move(id);
    mount.mount.emplace().type = "horse";
    return mount;
}

struct Bag : testing::Test {
    App app;
    // Needs the app to exist already, so it must stay declared below it.
    InventoryController& bag = Build();

    static InventoryController& Build() {
        BuildItems(Loop::Root());
        Loop::Root().AddChild("AnswerWatch").Add<AnswerWatch>();
        return *InventoryController::Instance;
    }

    // Every id is followed by a space, so an empty place gives an empty string.
    std::string In(BagPlace place) const {
        std::string ids;
        for (const BagEntry& entry : bag.In(place)) ids += entry.Id() + " ";
        return ids;
    }
    // "worn / at hand / items / mounts"
    std::string All() const {
        return In(BagPlace::Worn) + "/ " + In(BagPlace::QuickBar) + "/ " + In(BagPlace::ItemPage) + "/ " +
               In(BagPlace::MountPage);
    }
    static void Load(const std::vector<PlayerItem>& items) { NetworkEvents::OnLoadPlayerItem(items); }
};

TEST_F(Bag, KeepsEachThingInOnePlaceInTheOrderOfItsComing) {
    // The egg comes with the items but belongs on the page of the mounts.
    Load({Worn(Item("sword", "weapon")), Item("a", "rune"), AtHand(Item("soup", "soup")), Item("egg", "Egg"),
          Item("b", "rune")});
    NetworkEvents::OnLoadPlayerMount({Mount("horse")});
    EXPECT_EQ(All(), "sword / soup / a b / egg horse ");

    // Taken before the next list, to show that an entry held elsewhere follows the update.
    const BagEntry rune = bag.FindItem("a");
    PlayerItem refined = Item("a", "rune");
    refined.countRefine = 3;
    // Sword and soup come without their flags now, so they move to the item page behind the
    // newcomer. The runes a and b keep their places, although b is last in this list.
    Load({Item("sword", "weapon"), refined, Item("soup", "soup"), Item("new", "rune"), Item("b", "rune")});
    EXPECT_EQ(All(), "/ / a b new sword soup / horse ")
        << "newcomers last, the egg is gone, mounts have a list of their own";
    EXPECT_EQ(rune.Item()->countRefine, 3) << "whoever kept it sees what is new";
}

TEST_F(Bag, NothingIsLostBehindAWornPiece) {
    // The second round loads the same list into a bag that is already filled and must come to the
    // same result.
    for (int i = 0; i < 2; ++i) {
        // Two helmets claim one slot: the later one gets it and the earlier goes to the page
        // instead of vanishing.
        Load({Worn(Item("old", "helmet")), Worn(Item("new", "helmet")), Worn(Item("gloves", "gloves"))});
        EXPECT_EQ(All(), "new / / old gloves / ") << "each slot shows one, and gloves have none";
    }
}

TEST_F(Bag, ARowLeavesOutWhatItDoesNotChange) {
    PlayerItem rune = Item("a", "rune");
    rune.itemId = "fire";
    rune.itemName = "Fire", rune.itemDescription = "Burns";
    Load({rune});
    // This row has no texts; they are taken from the rune already in the bag with the same itemId.
    PlayerItem found = Item("b", "rune", 2);
    found.itemId = "fire";
    NetworkEvents::OnPlayerItemLoot({Worn(found), Item("a", "rune", 5)});
    EXPECT_EQ(bag.FindItem("b").Item()->itemDescription, "Burns");
    EXPECT_EQ(All(), "/ / a b / ") << "loot is never worn";
    // A loot row tells the new quantity, so it is 5 and not 1 + 5.
    EXPECT_EQ(bag.FindItem("a").Item()->quantity, 5);
    Load({Item("a", "rune")});
    EXPECT_EQ(bag.FindItem("a").Item()->itemName, "Fire");

    NetworkEvents::OnLoadPlayerMount({Mount("horse")});
    // A row with only an id must not wipe out what is known of the horse.
    PlayerMount row;
    row.id = "horse";
    NetworkEvents::OnLoadPlayerMount({row});
    EXPECT_EQ(bag.FindMount("horse").Mount()->mount->type, "horse");
}

TEST_F(Bag, CountsWhatLiesOnThePages) {
    // On the pages lie 30 of a and 5 of b. The 7 of c are at hand and don't count, and the
    // negative stack counts as nothing, so evolved 2 gives 5 and all together 35.
    Load({Item("a", "stone", 30, 1), Item("b", "Stone", 5, 2), AtHand(Item("c", "stone", 7, 2)),
          Item("d", "stone", -4, 2)});
    EXPECT_EQ(bag.GetTotalQuantity("STONE", 2), 5);
    EXPECT_EQ(bag.GetTotalQuantity("stone"), 35);
    EXPECT_EQ(bag.GetTotalQuantity(""), 0);
    // A quantity of 0 takes away the 30 of a, and the unknown e is added: 5 + 9 = 14. The market's
    // stack f is unknown, too, but isn't added, or it would be 18.
    bag.ApplyStackQuantity(Item("a", "stone", 0, 1));
    bag.ApplyStackQuantity(Item("e", "stone", 9, 2));
    NetworkEvents::OnMarketStoneStack(Item("f", "stone", 4, 2));  // what is left of stones that nobody knows of
    EXPECT_EQ(bag.GetTotalQuantity("stone"), 14);
}

TEST_F(Bag, ManyStacksAreOneChange) {
    Load({Item("a", "herb", 4), Item("b", "seed")});
    int changes = 0;
    const auto listener = InventoryController::OnInventoryChanged.Subscribe([&] { ++changes; });
    GardenResultMessage result;
    // One stack grows, one is used up and one is new, yet listeners are told once, after all of
    // them.
    result.stacks = {Item("a", "herb", 9), Item("b", "seed", 0), Item("c", "seed", 2, 3)};
    NetworkEvents::OnGardenResult(result);
    // The listener writes to a local variable, so it must end before the test returns.
    listener->End();
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(bag.GetTotalQuantity("herb"), 9);
    EXPECT_EQ(bag.GetTotalQuantity("seed"), 2);
}

TEST_F(Bag, SoupAndPotionsAreUsedUpOneByOne) {
    Load({AtHand(Item("soup", "soup", 2)), Item("potion", "potion", 2)});
    NetworkEvents::OnSoupEaten("soup");
    // The last soup takes the entry with it; until then only the quantity falls.
    EXPECT_EQ(bag.FindItem("soup").Item()->quantity, 1);
    NetworkEvents::OnSoupEaten("soup");
    EXPECT_FALSE(bag.FindItem("soup"));
    bag.RemovePotion("potion");
    EXPECT_EQ(bag.FindItem("potion").Item()->quantity, 1);
}

TEST_F(Bag, BabiesGrowOnlyWhenTheServerSaysSo) {
    PlayerMount baby = Mount("baby");
    baby.is_baby = true;
    baby.stage_index = 1, baby.stage_total = 3;
    baby.baby_effect = {{"Speed", -1}};
    NetworkEvents::OnLoadPlayerMount({baby});
    BabyStageUpdateMessage update;
    update.mountId = "baby";
    update.countdown_seconds = 9;
    NetworkEvents::OnBabyStageUpdate(update);
    // A failed update must change nothing, even though it claims that the baby has grown up.
    update.success = false, update.is_baby = false;
    NetworkEvents::OnBabyStageUpdate(update);
    // This reference is read again after further messages, so updates have to change the mount in
    // place.
    const PlayerMount& mount = *bag.FindMount("baby").Mount();
    EXPECT_TRUE(mount.is_baby);
    EXPECT_EQ(mount.stage_index, 1);
    EXPECT_EQ(mount.countdown_seconds, 9);
    BabyStageUpdateMessage hungry;
    hungry.mountId = "baby";
    hungry.phase = 1;
    hungry.baby_quest.emplace().fed = true;
    NetworkEvents::OnBabyStageUpdate(hungry);
    // The same phase without its quest; the quest told before, already fed, has to stay.
    hungry.baby_quest.reset();
    NetworkEvents::OnBabyStageUpdate(hungry);
    // Zero stages and no effects in a list mean that nothing was said about them, so the known
    // values stay.
    baby.stage_index = baby.stage_total = 0;
    baby.baby_effect.clear();
    NetworkEvents::OnLoadPlayerMount({baby});
    EXPECT_TRUE(mount.IsFeedWindowOpen() && mount.baby_quest->fed) << "nobody said that this has changed";
    EXPECT_EQ(mount.stage_total, 3);
    EXPECT_TRUE(mount.HasLockedStats());
    update.success = true;
    NetworkEvents::OnBabyStageUpdate(update);
    EXPECT_FALSE(mount.is_baby);
}

TEST_F(Bag, MarketAnswersBelongToWhatWasAskedFirst) {
    Load({Item("a", "rune"), Item("b", "rune")});
    const auto ask = [this](const char* request, const char* item) {
        // Notes the request as asked without sending anything, and locks the item for as long as
        // the order is open.
        Orders::Place([=] { LostAnswers::HandleRequest(request); }, {.used = {bag.FindItem(item)}});
    };
    ask("market_list", "a");
    ask("market_list", "b");
    // Answers are matched in the order of asking. The refusal belongs to a and unlocks it; the
    // success belongs to b, which stays locked.
    AnswerWith("market_list_result", NetworkEvents::OnMarketListResult, false, "");
    AnswerWith("market_list_result", NetworkEvents::OnMarketListResult, true, "");
    EXPECT_FALSE(bag.FindItem("a").IsLocked());
    EXPECT_TRUE(bag.FindItem("b").IsLocked());
    ask("market_delist", "b");
    // A new connection drops the open request, so the answer that follows finds nobody and b isn't
    // released.
    NetworkEvents::OnRoomReconnected();
    AnswerWith("market_cancel_result", NetworkEvents::OnMarketCancelResult, true, "");
    EXPECT_TRUE(bag.FindItem("b").IsLocked()) << "that answered somebody who isn't waiting any more";
}

TEST_F(Bag, WhatIsPutOnChangesPlacesWithWhatWasWorn) {
    Load({Worn(Item("old", "helmet")), AtHand(Item("new", "helmet")), Item("shield", "shield")});
    // The worn helmet takes the very place that the new one leaves, here on the quick bar.
    EquipmentManager::SendDataEquipment(bag.FindItem("new"));
    EXPECT_EQ(All(), "new / old / shield / ");
    EquipmentManager::SendDataEquipment(bag.FindItem("shield"));
    EXPECT_EQ(All(), "new / old / shield / ") << "there is no slot for it";
    // What is taken off goes to the quick bar, behind what is there.
    EquipmentManager::UnEquipItem(bag.FindItem("new"));
    EXPECT_EQ(All(), "/ old new / shield / ");

    std::vector<PlayerItem> full{Worn(Item("boots", "boots"))};
    // Fills each cell of the quick bar, so that the boots have nowhere to go.
    for (size_t i = 0; i < InventoryController::QuickBarCells; ++i)
        full.push_back(AtHand(Item(std::to_string(i), "rune")));
    Load(full);
    EquipmentManager::UnEquipItem(bag.FindItem("boots"));
    EXPECT_EQ(In(BagPlace::Worn), "boots ") << "nothing could take it";
}

TEST_F(Bag, AnOutfitWorksWhileEnoughOfItIsWorn) {
    std::vector<PlayerItem> pieces{Worn(Item("a", "helmet")), Worn(Item("b", "boots")), Item("c", "armor")};
    // Three worn pieces are needed. With c still in the bag there are two, and putting it on
    // completes the set.
    for (PlayerItem& piece : pieces) piece.outfitId = "fox", piece.activeSet = 3, piece.owned = true;
    Load(pieces);
    EXPECT_EQ(EquipmentManager::CountEquippedItemsWithOutfit("fox"), 2);
    EXPECT_FALSE(EquipmentManager::IsOutfitSetActivated(*bag.FindItem("a").Item()));
    EquipmentManager::SendDataEquipment(bag.FindItem("c"));
    EXPECT_TRUE(EquipmentManager::IsOutfitSetActivated(*bag.FindItem("a").Item()));
    // Asking by id depends on owning the outfit itself; the owned flag of the pieces doesn't count
    // for that.
    EXPECT_FALSE(EquipmentManager::IsOutfitSetActivated("fox", 3)) << "nobody has told of owning the outfit";
}

// Reads just the two columns of the items table that the next test compares.
struct ItemKind {
    static constexpr const char* File = "items";
    std::string type;
    bool stackable = false;
    void Read(const Row& in) { in("type", type)("stackable", stackable); }
};

TEST(ItemStackConfig, KnowsWhatTheServerStacks) {
    // Goes through the table itself, so a kind added there is checked without a change here.
    for (const ItemKind& kind : Registry<ItemKind>::Rows())
        EXPECT_EQ(ItemStackConfig::IsStackSplittable(kind.type), kind.stackable) << kind.type;
}

TEST(ItemStackConfig, SplitsTotalsIntoCells) {
    using Config = ItemStackConfig;
    EXPECT_TRUE(Config::IsStackSplittable("Wood") && Config::IsStackSplittable("STONE"));
    EXPECT_FALSE(Config::IsStackSplittable("soup") || Config::IsStackSplittable(""));
    const struct {
        // For example, 120 in cells of 50 gives 50, 50 and 20. A total of 0 still takes one cell,
        // and a cap of 0 means no splitting, so 7 stays whole.
        int total, cap, cells, last;
    } rows[] = {{120, 50, 3, 20}, {200, 200, 1, 200}, {201, 200, 2, 1}, {0, 50, 1, 0}, {7, 0, 1, 7}};
    for (const auto& [total, cap, cells, last] : rows) {
        EXPECT_EQ(Config::SlotCount(total, cap), cells) << total;
        EXPECT_EQ(Config::QuantityForSlot(total, cap, cells - 1), last) << total;
    }
    // Keys ignore upper and lower case. The evolved level separates stacks of stone but not of
    // wood.
    EXPECT_EQ(Config::KeyOf(Item("", "Wood", 1, 1)), Config::KeyOf(Item("", "wood", 1, 2)));
    EXPECT_NE(Config::KeyOf(Item("", "stone", 1, 1)), Config::KeyOf(Item("", "stone", 1, 2)));
}

}  // namespace
