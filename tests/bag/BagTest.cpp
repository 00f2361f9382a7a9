// The bag as a player uses it: taps on its pages, the quick bar and what is worn, picking for others, and selling.

#include <gtest/gtest.h>

#include "ReadsNotices.h"
#include "ScriptedRoom.h"
#include "bag/BagScene.h"
#include "bag/ItemSale.h"
#include "bag/LoadoutPreview.h"
#include "bag/UIInventoryDescription.h"
#include "bag/UIInventoryPage.h"
#include "engine/App.h"
#include "engine/Widgets.h"
#include "hud/HudScene.h"
#include "hud/UIManager.h"
#include "items/ItemScene.h"
#include "protocol/Breeding.h"
#include "protocol/Items.h"
#include "protocol/Mounts.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Sales.h"
#include "session/NetworkSender.h"
#include "ui/PanelDirectory.h"

namespace {

// Messages to the server carry the id, while cells on the screen are named after the type:
// Item("sword", "weapon") is tapped as "bag_weapon" and sent as "sword".
PlayerItem Item(std::string id, std::string type, int quantity = 1) {
    return {.id = std::move(id), .quantity = quantity, .itemType = std::move(type), .canSelected = true};
}

// The constructor gives NetworkSender its room, builds the scenes and adds both pages to
// PanelDirectory before Build is called. Tests then speak as the server through NetworkEvents and
// as the player through Tap, and read what was sent, what is shown and what notice holds.
struct BagUse : testing::Test, ReadsNotices {
    App app;
    ScriptedRoom server;

    BagUse() {
        NetworkSender::SetRoom(server.Join());
        PanelDirectory::Add<ItemPage>("inventory");
        PanelDirectory::Add<MountPage>("mounts");
        Node& scene = Loop::Root().AddChild("Scene");
        BuildItems(scene);
        BuildHud(scene);
        BuildBag(scene);
        PanelDirectory::Build(scene.AddChild("Panels").Add<Canvas>(100).node);
        app.Turn();
    }
    // NetworkSender keeps its room statically, so it is let go while server still exists: members
    // are destroyed only after this body.
    ~BagUse() override { NetworkSender::SetRoom(nullptr); }

    // A list is the whole bag, not an addition: what the next one leaves out is gone.
    void Load(const std::vector<PlayerItem>& items) {
        NetworkEvents::OnLoadPlayerItem(items);
        app.Turn();
    }
    // Presses the middle of the named element with pointer samples, one frame for each press and
    // each release. The place is worked out once, so the finger stays there even if cells move,
    // and meanwhile runs while it is down. A name that isn't shown fails the test, but ends only
    // this helper.
    void Tap(std::string_view name, int times = 1, std::function<void()> meanwhile = {}) {
        const Element* target = Canvas::Find(name);
        ASSERT_TRUE(target) << name;
        const Vec2 middle = target->ScreenArea().Centre(), place = middle / UnitsPerPixel;
        while (!Pointer::IsMeant(middle)) app.Turn();
        for (int i = 0; i < times; ++i) {
            Pointer::Handle({{1, PointerSample::Phase::Down, place}});
            app.Turn();
            if (meanwhile) meanwhile();
            Pointer::Handle({{1, PointerSample::Phase::Up, place}});
            app.Turn();
        }
    }
    static InventoryController& Bag() { return *InventoryController::Instance; }
    static int CountShown(std::string_view name) {
        int count = 0;
        // The space after the name keeps longer names out: "bag_wood " isn't found in "bag_wooden
        // ". Each search starts one character behind the last hit.
        for (size_t at = 0, end; (at = Canvas::Describe().find(std::string(name) + " ", at)) != std::string::npos;
             at = end)
            end = at + 1, ++count;
        return count;
    }
};

// What two taps on the quick bar do depends on the page: while it is open the thing goes back
// there, while it is closed the thing is put on.
TEST_F(BagUse, ThingsGoFromThePageToTheQuickBarAndOntoThePlayer) {
    PlayerItem rope = Item("rope", "rope");
    rope.canSelected = false;
    Load({Item("sword", "weapon"), Item("herb", "herb", 3), rope});
    PanelDirectory::Open("inventory");
    app.TurnFor(0.3);
    // The rope is turned away with canSelected cleared, the herb although it is set. Emptying
    // notice each time makes each of them account for itself.
    for (const char* thing : {"bag_herb", "bag_rope"}) {
        notice.clear();
        Tap(thing, 2);
        EXPECT_FALSE(notice.empty()) << "why it can't go there isn't to be seen";
    }
    Tap("bag_weapon", 2);
    EXPECT_EQ(server.Sent("select_item")["id"], Value("sword"));
    Tap("quick_weapon", 2);
    EXPECT_EQ(server.Sent("unselect_item")["id"], Value("sword")) << "an open page takes things back";
    Tap("bag_weapon", 2);
    Bag().HideInventoryUI();
    app.TurnFor(0.3);
    Tap("quick_weapon", 2);
    EXPECT_EQ(server.Sent("equip_item")["equipItemId"], Value("sword"));
    EXPECT_EQ(Bag().In(BagPlace::Worn).size(), 1u);
    PanelDirectory::Open("inventory");
    app.TurnFor(0.3);
    // A single tap shows the description only after a wait, since a second tap might follow.
    Tap("bag_herb");
    app.TurnFor(0.3);
    EXPECT_TRUE(Canvas::Find("itemInfo")) << "a page works when it is opened again, too";
    Bag().HideInventoryUI();
    app.TurnFor(0.3);
    Tap("worn_weapon", 2);
    EXPECT_EQ(server.Sent("unequip_item")["id"], Value("sword"));
    EXPECT_EQ(Bag().In(BagPlace::QuickBar).size(), 1u);
}

TEST_F(BagUse, StacksLieBehindAllElseInAsManyCellsAsTheyTake) {
    Load({Item("a", "wood", 150), Item("b", "wood", 180), Item("rune", "rune")});
    PanelDirectory::Open("inventory");
    app.TurnFor(0.3);
    EXPECT_EQ(CountShown("bag_wood"), 2);
    EXPECT_LT(Canvas::Find("bag_rune")->ScreenArea().x, Canvas::Find("bag_wood")->ScreenArea().x);
}

TEST_F(BagUse, APickerOffersOnlyWhatFits) {
    Load({Item("sword", "weapon"), Item("food", "food", 120)});
    int picked = 0;
    // A picker hands the chosen thing to its callback instead of moving it to the quick bar, and
    // closes itself. The mode that hides the quick bar is looked at again once closing has had its
    // time.
    Bag().ShowInventoryUIOnly({.filter = Filter<ItemTypeFilter>("food"),
                               .onItemSelectedQty = [&](const BagEntry&, int quantity) { picked = quantity; }});
    app.TurnFor(0.3);
    EXPECT_TRUE(UIManager::Instance->IsUIOnlyMode());
    EXPECT_FALSE(Canvas::Find("bag_weapon"));
    EXPECT_FALSE(Canvas::Find("quick"));
    Tap("bag_food", 2);
    // The 120 food lie in stacks of 50, 50 and 20, and Tap takes whichever cell Find gives, so
    // either size is right.
    EXPECT_TRUE(picked == 50 || picked == 20) << picked;
    EXPECT_FALSE(Bag().IsOpenInventory());
    app.TurnFor(0.3);
    EXPECT_FALSE(UIManager::Instance->IsUIOnlyMode());
    EXPECT_TRUE(Canvas::Find("quick"));

    PlayerItem worn = Item("helmet", "helmet"), atHand = Item("boots", "boots");
    worn.isEquipped = atHand.isSelected = true;
    Load({worn, atHand, Item("sword", "weapon")});
    std::string enhanced;
    Bag().ShowInventoryUIOnly({.filter = Filter<ItemTypeFilter>(std::vector<std::string>{"helmet", "boots"}),
                               .onItemSelected = [&](const BagEntry& entry) { enhanced = entry.Id(); },
                               .offersInUse = true});
    app.TurnFor(0.3);
    EXPECT_TRUE(Canvas::Find("bag_boots"));
    Tap("bag_helmet", 2);
    EXPECT_EQ(enhanced, "helmet") << "what is worn stays there";
    EXPECT_EQ(server.CountSent("unequip_item"), 0);
}

TEST_F(BagUse, APickerClosesWithThePanelThatItIsFor) {
    struct Asker : UIPanelBase {
        void OnBuild() override {}
    };
    auto& asker = Loop::Root().AddChild("Askers").Add<Canvas>().node.AddChild("asker", false).Add<Asker>();
    asker.Open();
    // The call names no asker, yet closing the panel that is open at that moment closes the
    // picker, too. A bag opened through PanelDirectory outlasts the panel.
    Bag().ShowInventoryUIOnly({});
    EXPECT_TRUE(Bag().IsOpenInventory());
    asker.Close();
    EXPECT_FALSE(Bag().IsOpenInventory());
    asker.Open();
    PanelDirectory::Open("inventory");
    asker.Close();
    EXPECT_TRUE(Bag().IsOpenInventory()) << "nobody asked for it";
}

TEST_F(BagUse, SellsAsManyAsThePlayerChooses) {
    Load({Item("wood", "wood", 10), Item("sword", "weapon")});
    UIInventoryDescription::Show(Bag().FindItem("wood"), {.isFromInventory = true, .stackQuantity = 10});
    app.TurnFor(0.3);
    Tap("sell");
    Canvas::Find("quantitySlider")->node.GetAbove<Slider>()->Set(3);
    Tap("confirmSale");
    EXPECT_EQ(server.Sent("sell_item")["quantity"], Value(3));
    // The 3 are taken off at once, 10 - 3 = 7, before any answer has come.
    EXPECT_EQ(Bag().FindItem("wood").Item()->quantity, 7);
    EXPECT_FALSE(Canvas::Find("itemInfo"));

    int reloads = 0;
    const auto reload = NetworkEvents::OnRequestReloadItems.Subscribe([&] { ++reloads; });
    // A message left at its defaults counts as a refusal. The bag then asks for a fresh list.
    SellItemResultMessage refusal;
    NetworkEvents::OnSellItemResult(refusal);
    EXPECT_EQ(reloads, 1) << "what was taken away already comes back with the next list";
    EXPECT_FALSE(notice.empty());
    reload->End();
}

TEST_F(BagUse, AWornMountThatNobodyBuysIsOnThePageAgain) {
    PlayerMount horse;
    horse.id = "horse";
    horse.isEquipped = true;
    NetworkEvents::OnLoadPlayerMount({horse});
    // Selling a worn mount sends two messages, one to take it off and one to sell it. A refusal
    // doesn't put it on again.
    ItemSale::Sell(Bag().FindMount("horse"), 1);
    EXPECT_EQ(server.Sent("unequip_mount")["id"], Value("horse"));
    EXPECT_EQ(server.Sent("sell_item")["isMount"], Value(true));
    NetworkEvents::OnSellItemResult({});
    EXPECT_TRUE(Bag().In(BagPlace::Worn).empty());
    EXPECT_EQ(Bag().In(BagPlace::MountPage).size(), 1u);
}

TEST_F(BagUse, AYoungMountIsAskedAfterUntilItHasGrown) {
    PlayerMount foal;
    foal.id = "foal";
    foal.is_baby = true;
    foal.stage_index = foal.stage_total = 3;
    foal.countdown_seconds = 2;
    NetworkEvents::OnLoadPlayerMount({foal});
    UIInventoryDescription::Show(Bag().FindMount("foal"), {.isFromInventory = true});
    app.TurnFor(3.5);
    int asked = server.CountSent("baby_stage_checkupdate");
    EXPECT_GE(asked, 2) << "once at first, and again when its time was over";

    BabyStageUpdateMessage grown;
    grown.mountId = "foal";
    grown.phase = 1;
    // The list names the same phase with 0 seconds left. If it overrode the update, feed would
    // stop reacting in the round with 9 seconds.
    foal.phase = 1, foal.countdown_seconds = 0;
    for (const int seconds : {9, 0}) {
        grown.countdown_seconds = seconds;
        NetworkEvents::OnBabyStageUpdate(grown);
        NetworkEvents::OnLoadPlayerMount({foal});  // a list that doesn't know the time
        app.TurnFor(1.1);
        EXPECT_EQ(Canvas::Find("feed")->Reacts(), seconds > 0);
    }
    asked = server.CountSent("baby_stage_checkupdate");
    grown.is_baby = false;
    NetworkEvents::OnBabyStageUpdate(grown);
    app.TurnFor(3);
    EXPECT_FALSE(Canvas::Find("feed"));
    EXPECT_EQ(server.CountSent("baby_stage_checkupdate"), asked);
}

TEST_F(BagUse, AFullQuickBarSaysWhyNothingComesOff) {
    std::vector<PlayerItem> items{Item("sword", "weapon")};
    items[0].isEquipped = true;
    // A worn thing comes off onto the quick bar, so a potion in each of its cells leaves the sword
    // no place.
    for (size_t i = 0; i < InventoryController::QuickBarCells; ++i) {
        items.push_back(Item("potion" + std::to_string(i), "potion"));
        items.back().isSelected = true;
    }
    Load(items);
    Tap("worn_weapon", 2);
    EXPECT_FALSE(notice.empty());
    EXPECT_EQ(Bag().In(BagPlace::Worn).size(), 1u);
}

TEST_F(BagUse, AFullPageTakesNothingBackFromTheQuickBar) {
    std::vector<PlayerItem> items{Item("sword", "weapon")};
    items[0].isSelected = true;
    // Each rune takes a cell, so inventorySize of them fill the page, while the sword lies in the
    // quick bar. With one rune fewer the same taps go through.
    for (int i = 0; i < UIInventoryPage::inventorySize; ++i) items.push_back(Item("rune" + std::to_string(i), "rune"));
    Load(items);
    PanelDirectory::Open("inventory");
    app.TurnFor(0.3);
    Tap("quick_weapon", 2);
    EXPECT_EQ(server.CountSent("unselect_item"), 0) << "it would be seen nowhere";
    EXPECT_FALSE(notice.empty());
    items.pop_back();
    Load(items);
    app.TurnFor(0.3);
    Tap("quick_weapon", 2);
    EXPECT_EQ(server.CountSent("unselect_item"), 1);
}

TEST_F(BagUse, AMountThatIsLockedWhileItIsRiddenComesOff) {
    PlayerMount horse;
    horse.id = "horse";
    horse.mount.emplace().type = "horse";
    horse.isEquipped = true;
    // The arenaEntryId is what locks a mount. It can't be put on or picked then, but a worn one
    // can still be taken off.
    horse.arenaEntryId = "entry";
    NetworkEvents::OnLoadPlayerMount({horse});
    app.Turn();
    Tap("worn_mount", 2);
    EXPECT_EQ(server.Sent("unequip_mount")["id"], Value("horse"));
}

TEST_F(BagUse, ALockedMountLeavesTheQuickBarButCarriesNobody) {
    PlayerMount horse;
    horse.id = "horse";
    horse.mount.emplace().type = "horse";
    horse.isSelected = true;
    horse.arenaEntryId = "entry";
    NetworkEvents::OnLoadPlayerMount({horse});
    app.Turn();
    Tap("quick_mount", 2);
    EXPECT_EQ(server.CountSent("equip_mount"), 0);
    EXPECT_FALSE(std::exchange(notice, "").empty());
    PanelDirectory::Open("mounts");
    // With the page open, two taps on the quick bar mean going back to the page, which the lock
    // allows. The way from there to the quick bar is barred.
    app.TurnFor(0.3);
    Tap("quick_mount", 2);
    EXPECT_EQ(server.Sent("unselect_mount")["id"], Value("horse"));
    Tap("bag_mount", 2);
    EXPECT_EQ(server.CountSent("select_mount"), 0);
    EXPECT_FALSE(notice.empty());
}

TEST_F(BagUse, ASlowFingerTapsTwice) {
    Load({Item("sword", "weapon")});
    PanelDirectory::Open("inventory");
    app.TurnFor(0.3);
    Tap("bag_weapon");
    app.TurnFor(0.15);
    // From the first release to the second about 0.3 s pass, 0.15 of waiting and 0.15 of holding,
    // as long as other tests wait for a single tap's description. It still has to count as two
    // taps.
    Tap("bag_weapon", 1, [&] { app.TurnFor(0.15); });
    EXPECT_EQ(server.CountSent("select_item"), 1);
    app.TurnFor(0.3);
    EXPECT_FALSE(Canvas::Find("itemInfo"));
}

TEST_F(BagUse, LootThatComesInLeavesTheFingerOnWhatItTouched) {
    Load({Item("sword", "weapon"), Item("wood", "wood", 10)});
    PanelDirectory::Open("inventory");
    app.TurnFor(0.3);
    Tap("bag_wood", 1);
    // This list comes before the tap has shown anything. Stacks lie behind all else, so the helmet
    // takes the wood's cell, but the description has to follow what was touched.
    Load({Item("sword", "weapon"), Item("helmet", "helmet"), Item("wood", "wood", 12)});
    app.TurnFor(0.3);
    ASSERT_TRUE(Canvas::Find("itemInfo"));
    EXPECT_EQ(Canvas::Find("itemName")->ShownText(), "Wood") << "a helmet lies in that cell now";
    Tap("sell", 1, [&] { Load({Item("sword", "weapon"), Item("wood", "wood", 13)}); });
    EXPECT_TRUE(Canvas::Find("confirmSale"));
    Load({Item("sword", "weapon")});
    app.TurnFor(0.1);
    EXPECT_FALSE(Canvas::Find("confirmSale")) << "there is none left to sell";
}

TEST_F(BagUse, APressEndsWhenAnotherThingComesUnderTheFinger) {
    Load({Item("sword", "weapon"), Item("wood", "wood", 10)});
    PanelDirectory::Open("inventory");
    app.TurnFor(0.3);
    // The helmet comes under the finger between press and release, so the release may mean neither
    // thing. A new tap on the wood works.
    Tap("bag_wood", 1, [&] { Load({Item("sword", "weapon"), Item("helmet", "helmet"), Item("wood", "wood", 10)}); });
    app.TurnFor(0.3);
    EXPECT_FALSE(Canvas::Find("itemInfo"));
    Tap("bag_wood");
    app.TurnFor(0.3);
    EXPECT_TRUE(Canvas::Find("itemInfo"));
}

TEST(LoadoutPreview, TakesTheWornPiecesOutAndPutsTheChosenIn) {
    PlayerObject player;
    player.atk = 130;
    player.armor = 5;
    const Outfitting worn{.lines = {{"Damage", 20}, {"damage", 5}}, .shares = {{"Damage", 10}}};
    const Outfitting draft{.lines = {{"Damage", 30}, {"Damage", 5}, {"Nonsense", 9}}, .shares = {{"Damage", 10}}};
    // The worn share is divided out, the worn lines are exchanged for the draft's, and the draft's
    // share is put on: (130 / 1.1 - 25 + 35) * 1.1 = 141. "damage" counts like "Damage", and
    // "Nonsense" adds nothing to it.
    const PlayerObject preview = StatsWith(player, worn, draft);
    EXPECT_NEAR(preview.atk, 141, 0.01);
    EXPECT_EQ(preview.armor, 5);
    // Shares are added up before they multiply: 130 * 1.2 = 156, where one after the other would
    // give 157.3.
    EXPECT_EQ(StatsWith(player, {}, {.shares = {{"Damage", 10}, {"Damage", 10}}}).atk, 156) << "a fifth more";
    // A share of -100 makes the factor 0, which can't be divided out, so the armor stays at 5.
    EXPECT_NEAR(StatsWith(player, {.shares = {{"Armor", -100}}}, {}).armor, 5, 0.01) << "nothing divides by zero";

    // 12.6 / 1.05 - 12 is 0 on paper, but floating point may leave a tiny rest. The check wants
    // exactly 0.
    player.critical = 12.6f;
    const Outfitting allOfIt{.lines = {{"Critical", 12}}, .shares = {{"Critical", 5}}};
    EXPECT_EQ(StatsWith(player, allOfIt, {}).critical, 0) << "a crumb would show as a stat of 0";
}

}  // namespace
