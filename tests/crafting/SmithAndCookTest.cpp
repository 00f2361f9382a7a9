// The smith and the cook: each press costs what it showed and uses up what was picked, once, whatever happens
// meanwhile.

#include "PanelTest.h"
#include "bag/UIInventoryItem.h"
#include "crafting/CookingController.h"
#include "crafting/CraftController.h"
#include "crafting/ItemCraftReturnView.h"
#include "items/PlayerCurrencyManager.h"
#include "protocol/Items.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Workshops.h"

namespace {

// Plays whole rounds at the smith and the cook: load items, pick them into slots, press, send the
// server's answer, then compare bag, purse and buttons. The shared fixture handles gold, picking
// and reading the bag, and each derived one loads its items, opens its panel and builds answers.
// Between press and answer the tests close the panel, change the purse or reload the list, because
// the booking must follow what the press sent and not what the panel holds by then.
PlayerItem Thing(const char* id, const char* type, int evolved = 0, int quantity = 1) {
    PlayerItem item;
    item.id = id, item.itemType = type, item.evolved = evolved, item.quantity = quantity;
    item.canCraftEquipment = true;
    return item;
}

struct SmithAndCook : PanelTest {
    SmithAndCook() {
        Sprites::Load("assets/sprites");
        SetGold(5000);
    }
    ~SmithAndCook() override { Sprites::Unload(); }

    static double Gold() { return GameManager::PlayerData()->gold; }
    // The purse is written first, since the currency manager then refreshes itself from the player
    // data.
    static void SetGold(double gold) {
        SetPurse(gold);
        PlayerCurrencyManager::RefreshFromPlayerData();
    }
    static bool Reacts(const char* button) { return Canvas::Find(button)->Reacts(); }
    void Pick(const char* slot, const char* id) {
        page.wanted = id;
        Canvas::Find(slot)->node.Get<UIInventoryItem>()->OnClick({});
        app.TurnFor(UIInventoryItem::doubleClickThreshold + 0.1);  // what lies there already waits for a second tap
    }
    // Id and quantity are joined without a gap and closed by a space, so two fish read "fish2 ".
    // The order is the bag's own.
    static std::string InBag() {
        std::string ids;
        for (const BagEntry& entry : InventoryController::Instance->playerInventoryItemList())
            ids += entry.Id() + std::to_string(entry.Item()->quantity) + " ";
        return ids;
    }
};

struct Smith : SmithAndCook {
    CraftController& panel = canvas.node.AddChild("crafting", false).Add<CraftController>();
    ItemCraftReturnView& crafted = canvas.node.AddChild("crafted", false).Add<ItemCraftReturnView>();

    // Two blanks and two runes let a test pick a second pair while the first is still at the
    // server.
    Smith() {
        NetworkEvents::OnLoadPlayerItem(
            {Thing("blankA", "helmet"), Thing("blankB", "boots"), Thing("runeA", "rune"), Thing("runeB", "rune")});
        panel.Open();
    }
    void PickBoth(const char* blank, const char* rune) {
        Pick("pickBlank", blank);
        Pick("pickRune", rune);
    }
    // The default of -1 means the answer carries no total, and the purse then stays as it is.
    void Answer(ResultType type, std::optional<PlayerItem> item = {}, int64_t new_gold = -1) {
        CraftingResult result;
        result.resultMessage = ResultMessage{type, ""};
        result.item = std::move(item);
        result.new_gold = new_gold;
        AnswerWith("crafting_result", NetworkEvents::OnReturnCraftItem, result);
        app.Turn();
    }
};

TEST_F(Smith, TakesWhatThePressSentAndNotWhatIsPickedByThen) {
    EXPECT_FALSE(Reacts("action"));
    PickBoth("blankA", "runeA");
    Press("action");
    EXPECT_FALSE(Reacts("action"));
    // 4000 would pay the price of 3000, so after this change only the pending answer can keep the
    // button off.
    SetGold(4000);
    EXPECT_FALSE(Reacts("action")) << "it still waits";
    EXPECT_EQ(server.Sent("craftingItem")["baseEquipmentId"], Value("blankA"));

    panel.Close();
    page.Open();
    panel.Open();
    EXPECT_FALSE(page.IsOpen()) << "the bag makes way for the smith";
    PickBoth("blankB", "runeB");
    // The answer names neither blank nor rune. What goes is blankA and runeA, as sent, though
    // blankB and runeB now lie in the slots.
    Answer(ResultType::Success, Thing("made", "helmet"), 1000);
    EXPECT_EQ(InBag(), "blankB1 runeB1 made1 ");
    EXPECT_EQ(Gold(), 1000);
    EXPECT_TRUE(crafted.IsOpen());
    // The answer left 1000, too little for another press, so the purse has to grow before the
    // button can tell whether the picks survived.
    SetGold(3000);
    EXPECT_TRUE(Reacts("action")) << "what was picked since still lies there";

    Answer(ResultType::Success, Thing("gift", "helmet"));
    EXPECT_EQ(InBag(), "blankB1 runeB1 made1 gift1 ") << "nobody asked for that one";
}

TEST_F(Smith, AFailureCostsNothingAndASuccessWithoutItsPieceAsksForTheList) {
    int reloads = 0;
    const auto reload = NetworkEvents::OnRequestReloadItems.Subscribe([&] { ++reloads; });
    PickBoth("blankA", "runeA");
    Press("action");
    Answer(ResultType::Failed);
    EXPECT_EQ(InBag(), "blankA1 blankB1 runeA1 runeB1 ");
    EXPECT_FALSE(Reacts("action")) << "everything is picked anew";
    EXPECT_TRUE(Canvas::Find("error"));

    PickBoth("blankA", "runeA");
    Press("action");
    // The pair is used up, but without the piece the bag can't be completed from the answer, hence
    // the one reload.
    Answer(ResultType::Success);
    EXPECT_EQ(InBag(), "blankB1 runeB1 ");
    EXPECT_EQ(Gold(), 5000) << "no total came";
    EXPECT_EQ(reloads, 1);
    EXPECT_FALSE(crafted.IsOpen());
    reload->End();
}

TEST_F(Smith, WorksForWhoCanPayAndStillHasWhatHePicked) {
    // The price is 3000: one less keeps the button off, the exact sum turns it on.
    SetGold(2999);
    PickBoth("blankA", "runeA");
    EXPECT_FALSE(Reacts("action"));
    SetGold(3000);
    EXPECT_TRUE(Reacts("action"));
    InventoryController::Instance->RemoveItemFromInventory("runeA");
    EXPECT_FALSE(Reacts("action"));

    Pick("pickRune", "runeB");
    Press("action");
    // A reconnect ends the wait, or the slots would stay locked for an answer that no longer
    // comes.
    NetworkEvents::OnRoomReconnected();
    app.Turn();
    EXPECT_TRUE(Reacts("pickBlank")) << "the answer is lost";
}

struct Cook : SmithAndCook {
    CookingController& panel = canvas.node.AddChild("cooking", false).Add<CookingController>();

    Cook() {
        NetworkEvents::OnLoadPlayerItem(
            {Thing("berryA", "food", 2), Thing("berryB", "food", 2), Thing("fish", "food", 5, 2)});
        panel.Open();
    }
    void Fill(const std::array<const char*, 3>& foods) {
        Pick("pickFood1", foods[0]), Pick("pickFood2", foods[1]), Pick("pickFood3", foods[2]);
    }
    std::string Sent() {
        const Value sent = server.Sent("cooking");
        return sent["food1Id"].ToText() + " " + sent["food2Id"].ToText() + " " + sent["food3Id"].ToText();
    }
    void Answer(std::vector<std::string> consumed, int64_t newGold = -1) {
        CookingResultMessage result;
        result.success = true;
        result.consumedItemIds = std::move(consumed);
        result.newGold = newGold;
        result.resultFood = Thing("soup", "soup", 3);
        AnswerWith("cooking_result", NetworkEvents::OnCookingResult, result);
        app.Turn();
    }
};

TEST_F(Cook, ACellOfTheBagGivesAllItsRowsAndNoPieceTwice) {
    // berryA holds a single piece, so the second pick of its cell has to fall to berryB, the other
    // row of equal food.
    Fill({"berryA", "berryA", "fish"});
    Press("action");
    EXPECT_EQ(Sent(), "berryA berryB fish");
    EXPECT_FALSE(Reacts("action"));
    SetGold(4000);
    EXPECT_FALSE(Reacts("action")) << "it still waits";

    panel.Close();
    int changes = 0;
    const auto listening = InventoryController::OnInventoryChanged.Subscribe([&] { ++changes; });
    Answer({"berryA", "berryB", "fish"});
    listening->End();
    EXPECT_EQ(changes, 1) << "everybody draws the bag anew each time";
    EXPECT_EQ(InBag(), "fish1 soup1 ");
    // The press cost 1000, taken from the purse as it is by now: 4000 - 1000 = 3000, whatever it
    // held at the press.
    EXPECT_EQ(Gold(), 3000) << "without a total it costs what the press showed";

    panel.Open();
    Pick("pickFood1", "fish");
    Pick("pickFood2", "fish");
    EXPECT_TRUE(Canvas::Find("pickFood1")->node.Get<UIInventoryItem>()->IsEmpty()) << "the last piece has moved";
}

TEST_F(Cook, AListThatCameMeanwhileIsAskedForAgain) {
    int reloads = 0;
    const auto reload = NetworkEvents::OnRequestReloadItems.Subscribe([&] { ++reloads; });
    Fill({"berryA", "fish", "fish"});
    Press("action");
    Answer({"berryA", "fish", "fish"}, 4000);
    EXPECT_EQ(reloads, 0);

    NetworkEvents::OnLoadPlayerItem({Thing("fish", "food", 5, 9)});
    Fill({"fish", "fish", "fish"});
    Press("action");
    // This list may have been drawn up before or after the cooking. Taking three fish off its six
    // could count them twice, so a new list is asked for.
    NetworkEvents::OnLoadPlayerItem({Thing("fish", "food", 5, 6)});
    Answer({"fish", "fish", "fish"}, 3000);
    EXPECT_EQ(reloads, 1) << "nobody can say whether the soup was in it";
    reload->End();
}

}  // namespace
