// What the player gains is shown once, in the right number.

#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/Text.h"
#include "items/InventoryController.h"
#include "items/ItemScene.h"
#include "items/LootDispatcher.h"
#include "protocol/Breeding.h"
#include "protocol/Cosmetics.h"
#include "protocol/Items.h"
#include "protocol/Monsters.h"
#include "protocol/Mounts.h"
#include "protocol/Workshops.h"

namespace {

// Raises the network events by which a player gains things and counts the icons and labels that
// fly as a result. Each test first sends a list or a find, then calls Shown, which runs frames
// until the flights are over and returns the number of icons followed by the label texts.
// LootDispatcher remembers what it has seen, so the order of events within a test matters: a first
// list is only a baseline, and the same gain told by two messages must show once. Quantities,
// mounts and outfits each have their own rule for what counts as new.
struct Loot : testing::Test {
    Loot() {
        Sprites::Load("assets/sprites");
        LootDispatcher::SetDefaultTarget(canvas.Column());
        BuildItems(Loop::Root());
    }
    // Runs before the members are destroyed, so the sprites are unloaded while the App still
    // exists.
    ~Loot() override { Sprites::Unload(); }

    // Everything that flies until it has arrived: "3 +3".
    std::string Shown() {
        // Refs rather than bare pointers: a Ref turns empty when its node is destroyed, so a later
        // icon at the same address is still counted as a new one.
        std::vector<Ref<Node>> flying;
        int icons = 0;
        std::string labels;
        // 600 frames of 0.02 s make 12 s, which has to outlast the longest flight.
        for (int frame = 0; frame < 600; ++frame) {
            app.Turn(0.02);
            for (const auto& shown : loot->node.Children()) {
                if (shown->name == "LootIcon" &&
                    std::ranges::find(flying, shown.get(), &Ref<Node>::Get) == flying.end()) {
                    flying.push_back(shown.get());
                    ++icons;
                }
                if (shown->name != "LootLabel") continue;
                const std::string label = " " + shown->Get<Text>()->ShownText();
                // A label lives for many frames and is noted once. Two equal labels in a row would
                // therefore also read as one.
                if (!labels.ends_with(label)) labels += label;
            }
        }
        EXPECT_TRUE(loot->node.Children().empty()) << "everything has flown";
        return std::to_string(icons) + labels;
    }
    static PlayerItem Row(std::string id, std::string type, int quantity) {
        PlayerItem item;
        item.id = std::move(id);
        item.itemType = std::move(type);
        item.quantity = quantity;
        return item;
    }
    static PlayerMount Horse(std::string id) {
        PlayerMount horse;
        horse.id = std::move(id);
        // The kind is optional and has to be created before its type can be set.
        horse.mount.emplace().type = "horse";
        return horse;
    }

    // Must stay the first member: the two below it already hang their nodes under Loop::Root()
    // when they are initialised, before the constructor's body runs.
    App app;
    Canvas& canvas = Loop::Root().AddChild("Canvas").Add<Canvas>();
    Ref<LootDispatcher> loot = Loop::Root().AddChild("Loot").Add<LootDispatcher>();
};

TEST_F(Loot, ShowsByHowMuchARowHasGrown) {
    // The starting amounts. They fly nowhere, and growth is measured from them.
    NetworkEvents::OnLoadPlayerItem({Row("a", "wood", 5), Row("b", "wood", 200)});
    // Row a goes from 5 to 7 and shows 2, then to 10 and shows 3. Sent again unchanged it still
    // shows 1, but emptied it shows nothing. The icons stop at 20 while the label keeps the full
    // 40, and an unknown type shows nothing at all.
    const struct {
        PlayerItem row;
        const char* shown;
    } finds[] = {{Row("a", "wood", 7), "2 +2"},      {Row("a", "wood", 10), "3 +3"},   {Row("c", "wood", 1), "1 +1"},
                 {Row("a", "wood", 10), "1 +1"},     {Row("d", "iron", 40), "20 +40"}, {Row("a", "wood", 0), "0"},
                 {Row("e", "no_such_thing", 4), "0"}};
    for (const auto& [row, shown] : finds) {
        // For items this message must add nothing, or each find would be shown twice.
        NetworkEvents::OnPlayerItemLootAnimation(row.itemType, row.quantity, 0);  // it comes with each row
        NetworkEvents::OnPlayerItemLoot({row});
        EXPECT_EQ(Shown(), shown) << row.itemType << row.quantity;
    }
}

TEST_F(Loot, ShowsAllOfACurrency) {
    // A currency comes as the gain itself, not as a new total, so nothing is compared. The label
    // has the whole amount while gold is bundled: 25 fly as 3 icons, 900 as 20. Names are accepted
    // in either spelling.
    for (const auto& [currency, quantity, shown] :
         {std::tuple("gold", 25, "3 +25"), std::tuple("gold", 900, "20 +900"), std::tuple("red_diamond", 2, "2 +2"),
          std::tuple("gold", 0, "0"), std::tuple("Gold", 25, "3 +25"), std::tuple("GreenDiamond", 2, "2 +2")}) {
        NetworkEvents::OnPlayerItemLootAnimation(currency, quantity, 0);
        EXPECT_EQ(Shown(), shown);
    }
}

TEST_F(Loot, ShowsWhatWasMadeUnlessItWasJustFound) {
    CraftingResult crafted;
    crafted.item = Row("sword", "weapon", 1);
    // The sword arrives as a find first, so the craft result that follows directly adds nothing.
    NetworkEvents::OnPlayerItemLoot({*crafted.item});
    NetworkEvents::OnReturnCraftItem(crafted);
    EXPECT_EQ(Shown(), "1 +1");
    // By now that find has been shown, so the same result counts by itself: one icon, without a
    // label.
    NetworkEvents::OnReturnCraftItem(crafted);
    EXPECT_EQ(Shown(), "1");

    StoneOpResultMessage split;
    split.success = true;
    // One gain of three stones gives three icons, unlike the twins below, who share one.
    split.gained = {{.tier = 1, .count = 3}};
    NetworkEvents::OnStoneResult(split);
    EXPECT_EQ(Shown(), "3 +3");

    const PlayerSkinData skin{.skinType = "helmet"};
    NetworkEvents::OnOpenSkinBoxResult(true, "", &skin);
    EXPECT_EQ(Shown(), "1 +1");
    NetworkEvents::OnOpenSkinBoxResult(true, "", nullptr);
    EXPECT_EQ(Shown(), "0") << "it held the look of a building";
}

TEST_F(Loot, ShowsEachNewMountOnce) {
    // Mounts that are there with the first list aren't gains.
    NetworkEvents::OnLoadPlayerMount({Horse("old")});
    EXPECT_EQ(Shown(), "0");
    NetworkEvents::OnLoadPlayerMount({Horse("old"), Horse("new")});
    EXPECT_EQ(Shown(), "1 +1");

    BreedingResultMessage bred;
    bred.success = true;
    bred.babyMount = Horse("baby");
    bred.babyMountTwin = Horse("twin");
    NetworkEvents::OnBreedingResult(bred);
    // Two foals fly as a single icon labelled +2.
    EXPECT_EQ(Shown(), "1 +2");
    // The list that follows holds the same two ids, which the result has already shown.
    NetworkEvents::OnLoadPlayerMount({Horse("baby"), Horse("twin")});
    EXPECT_EQ(Shown(), "0");
    NetworkEvents::OnBreedingResult(bred);
    EXPECT_EQ(Shown(), "0") << "its list came first";

    BossRewardMessage reward;
    // A reward names only the type of a mount, without an id, so it can't be matched to the list
    // by id. Both orders of arrival have to come out as one mount.
    reward.mounts = {{.mountType = "horse"}};
    const std::vector<PlayerMount> all{Horse("baby"), Horse("won"), Horse("won too")};
    NetworkEvents::OnBossReward(reward);
    NetworkEvents::OnLoadPlayerMount({all[0], all[1]});
    EXPECT_EQ(Shown(), "1 +1") << "the reward came first";
    // Here the list brings "won too" before its reward. No frame runs between the two events.
    NetworkEvents::OnLoadPlayerMount(all);
    NetworkEvents::OnBossReward(reward);
    EXPECT_EQ(Shown(), "1 +1") << "the list came first";
}

TEST_F(Loot, ShowsANewOutfitAsOne) {
    const PlayerOutfitData old{.id = "old", .slots = {{.slotType = "helmet"}}};
    const PlayerOutfitData made{.id = "made", .slots = {{.slotType = "helmet"}, {.slotType = "boots"}}};
    NetworkEvents::OnPlayerOutfitsLoaded({old});
    EXPECT_EQ(Shown(), "0") << "it was there before";
    NetworkEvents::OnPlayerOutfitsLoaded({old, made});
    // One icon for the outfit and not one for each of its two slots, and no label.
    EXPECT_EQ(Shown(), "1");
    // A list that only gets shorter shows nothing.
    NetworkEvents::OnPlayerOutfitsLoaded({made});
    EXPECT_EQ(Shown(), "0");
}

TEST_F(Loot, FliesToAPanelsOwnCounterWhileThatIsOpen) {
    Element& hud = canvas.Column({.width = 100, .height = 100});
    Element& panel = canvas.Column({.width = 100, .height = 100});
    LootDispatcher::RegisterDynamicTarget("gold", hud);
    // Both counters stay registered for gold. The later one is used while it is shown; once it is
    // hidden, the flight falls back to the earlier one.
    LootDispatcher::RegisterDynamicTarget("gold", panel);
    for (const bool isOpen : {true, false}) {
        panel.Show(isOpen);
        bool hasReached = false;
        NetworkEvents::OnPlayerItemLootAnimation("gold", 5, 0);
        for (int frame = 0; frame < 200; ++frame) {
            app.Turn(0.02);
            hasReached |= (isOpen ? panel : hud).scale.x > 1;  // it starts when something arrives
            // Checked in each frame, so that a short pulse of the wrong counter can't slip by.
            EXPECT_EQ((isOpen ? hud : panel).scale.x, 1);
        }
        EXPECT_TRUE(hasReached);
    }
    // Both registered counters are gone now, yet the dispatcher must still show the gain.
    Destroy(hud.node);
    Destroy(panel.node);
    NetworkEvents::OnPlayerItemLootAnimation("gold", 5, 0);
    EXPECT_EQ(Shown(), "1 +5") << "who had none has no counter yet";
}

}  // namespace
