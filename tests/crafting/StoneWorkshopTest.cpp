// The stone workshop: what a press costs, however late or often the answer comes.

#include "PanelTest.h"
#include "bag/UIInventoryItem.h"
#include "crafting/PotionExtractView.h"
#include "crafting/RefiningController.h"
#include "crafting/StoneEnhanceView.h"
#include "crafting/StoneRecycleMountView.h"
#include "crafting/StoneTierPanelBase.h"
#include "protocol/Items.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Potions.h"
#include "protocol/Workshops.h"

namespace {

// Sets five workshop panels over one bag and one purse and checks what each answer may change. A
// test opens a panel, picks through its cells, presses, and then hands in the server's message
// itself, sometimes late, twice, or after the panel was closed. Some answers here leave out the
// item, the line or the price, so the booking has to draw on what the press sent; where that isn't
// enough, the server is asked for its state.
struct StoneWorkshop : PanelTest {
    StoneMergeView& merge = AddPanel<StoneMergeView>();
    StoneEnhanceView& enhance = AddPanel<StoneEnhanceView>();
    StoneRecycleMountView& recycle = AddPanel<StoneRecycleMountView>();

    RefiningController& refine = AddPanel<RefiningController>();
    PotionExtractView& brew = AddPanel<PotionExtractView>();

    StoneWorkshop() {
        // 5000 gold for the other panels and 20 green diamonds, which pay for refining.
        SetPurse(5000, 20);
        PlayerItem stones;
        stones.id = "stones", stones.itemType = "stone", stones.evolved = 2, stones.quantity = 12;
        NetworkEvents::OnLoadPlayerItem({stones});
    }

    void Pick(const char* cell) {
        Canvas::Find(cell)->node.Get<UIInventoryItem>()->OnClick({});
        app.Turn();
    }
    void PickAndMerge() {
        Pick("pickStone");
        Press("action");
    }
    // stacks holds what is left over and not what was used: from 12 stones, a merge of five is
    // answered with 7.
    void Answer(int stonesLeft, bool success = true) {
        StoneOpResultMessage result;
        result.op = StoneOpResultMessage::OP_COMBINE;
        result.success = result.rollSuccess = success;
        result.gained = {{3, 1}};
        PlayerItem& stones = result.stacks.emplace_back();
        stones.id = "stones", stones.itemType = "stone", stones.evolved = 2, stones.quantity = stonesLeft;
        AnswerWith("stone_combine_result", NetworkEvents::OnStoneResult, result);
        app.Turn();
    }
    static void AddMount(const char* id, std::vector<Stat> lines) {
        PlayerMount mount;
        mount.id = id, mount.ext_effect = std::move(lines);
        InventoryController::Instance->AddMountToInventory(mount);
    }
    void PickAndRecycle() {
        Pick("pick");
        Press("action");
        // Recycling asks back, and the turn lets the question appear before its confirm button is
        // pressed.
        app.Turn();
        Press("confirm");
    }
    void AnswerRecycling() {
        StoneOpResultMessage result;
        result.op = StoneOpResultMessage::OP_DECOMPOSE_MOUNT;
        result.success = true;  // and no stone, and no word about the mount
        AnswerWith("stone_decompose_mount_result", NetworkEvents::OnStoneResult, result);
        app.Turn();
    }
    static double Gold() { return GameManager::PlayerData()->gold; }
};

TEST_F(StoneWorkshop, APressCostsItsPriceOnceWhetherThePanelIsOpenOrNot) {
    merge.Open();
    PickAndMerge();
    Press("action");
    EXPECT_EQ(server.CountSent("stone_combine"), 1) << "the second press finds it waiting";
    merge.Close();
    merge.Open();  // with nothing picked, where it would cost 100
    // The press cost 1000, so 5000 becomes 4000. Charging by the panel as it stands now would take
    // only 100.
    Answer(7);
    EXPECT_EQ(Gold(), 4000);
    EXPECT_EQ(InventoryController::Instance->GetTotalQuantity("stone", 2), 7);
    Answer(7);
    EXPECT_EQ(Gold(), 4000) << "nobody asked for that one";

    PickAndMerge();
    // A balance that arrives while the press waits is taken to hold the price already; taking off
    // another 1000 would leave 2000.
    SetPurse(3000);
    NetworkEvents::OnPlayerDataLoaded();
    Answer(7);
    EXPECT_EQ(Gold(), 3000) << "the new balance came first";
    SetPurse(4000);

    PickAndMerge();
    // The refusal still claims that 2 stones are left, so this shows that its stacks are passed
    // over.
    Answer(2, false);
    EXPECT_EQ(Gold(), 4000);
    EXPECT_EQ(InventoryController::Instance->GetTotalQuantity("stone", 2), 7) << "a refusal changes nothing";
}

TEST_F(StoneWorkshop, ALostAnswerUnlocksThePanel) {
    merge.Open();
    PickAndMerge();
    NetworkEvents::OnRoomReconnected();
    app.Turn();
    EXPECT_FALSE(Canvas::Find("action")->Reacts()) << "they may be merged already";
    PickAndMerge();
    EXPECT_EQ(server.CountSent("stone_combine"), 2);
    // This time no answer comes at all. Once the patience has run out, the button reacts without a
    // new pick.
    app.TurnFor(LostAnswers::PatienceSeconds + 0.1);
    EXPECT_TRUE(Canvas::Find("action")->Reacts());
}

TEST_F(StoneWorkshop, ALateAnswerIsNotTakenForTheNextOnes) {
    const auto isThere = [](const char* id) { return bool(InventoryController::Instance->FindMount(id)); };
    for (const char* id : {"first", "second", "third"}) AddMount(id, {{"Damage", 30}});
    recycle.Open();
    PickAndRecycle();
    recycle.Close();
    app.TurnFor(LostAnswers::PatienceSeconds + 0.1);
    recycle.Open();
    InventoryController::Instance->RemoveMountFromInventory("first");
    PickAndRecycle();
    EXPECT_EQ(server.Sent("stone_decompose_mount")["mountId"], Value("second"));

    // Cleared so that the request_replay counted below can only come from here on.
    server.sent.clear();
    // Two requests are open and the answer names no mount, so it can't be booked to either and the
    // second mount stays.
    AnswerRecycling();
    EXPECT_TRUE(isThere("second")) << "it may have been the first one's";
    app.TurnFor(LostAnswers::PatienceSeconds + 0.1);
    EXPECT_EQ(server.CountSent("request_replay"), 1) << "only the server knows";
    AnswerRecycling();
    EXPECT_TRUE(isThere("second"));
    InventoryController::Instance->RemoveMountFromInventory("second");

    // Both late answers have come in by now, so this request stands alone and the next answer
    // belongs to it.
    PickAndRecycle();
    AnswerRecycling();
    EXPECT_FALSE(isThere("third")) << "nothing else was waited for";
}

TEST_F(StoneWorkshop, TheSecondOfTwoEqualLinesIsRaised) {
    PlayerItem sword;
    sword.id = "sword", sword.itemType = "weapon";
    sword.stats = {{"Damage", 30}, {"Critical", 4}, {"Damage", 30}};  // rare ones, which take an epic stone
    InventoryController::Instance->AddItemToInventory(sword);
    enhance.Open();
    Pick("pickEquipment");
    EXPECT_FALSE(Canvas::Find("action")->Reacts());
    Press("line2");
    Press("action");
    // line2 is stats[2], but the index counts only lines of the same key: stats[0] is Damage 0,
    // Critical is skipped, stats[2] is Damage 1.
    EXPECT_EQ(server.Sent("stone_enhance")["index"], Value(1));

    StoneOpResultMessage result;
    result.op = StoneOpResultMessage::OP_ENHANCE;
    result.statKey = "Damage", result.statIndex = 1, result.lineTier = 3;
    AnswerWith("stone_enhance_result", NetworkEvents::OnStoneResult, result);
    EXPECT_FALSE(Canvas::Find("action")->Reacts()) << "the line is better than was known, and takes another stone";

    enhance.Close();
    enhance.Open();
    Pick("pickEquipment");
    Press("line2");
    Press("action");
    enhance.Close();
    // Assigning a new message drops the statIndex of 1 set above. The answer names Damage without
    // saying which, and the index kept from the press leads to stats[2].
    result = {.op = StoneOpResultMessage::OP_ENHANCE, .success = true};
    result.enhancedItemId = "sword", result.statKey = "Damage", result.newValue = 60;
    AnswerWith("stone_enhance_result", NetworkEvents::OnStoneResult, result);
    EXPECT_EQ(InventoryController::Instance->FindItem("sword").Item()->stats[2].value, 60) << "the one that was sent";
}

// It may say no more than that it has worked.
TEST_F(StoneWorkshop, TheListTellsWhatAnAnswerLeavesOut) {
    int reloads = 0;
    const auto listening = NetworkEvents::OnRequestReloadItems.Subscribe([&] { ++reloads; });
    Answer(7);
    EXPECT_EQ(reloads, 0);
    StoneOpResultMessage result;
    result.op = StoneOpResultMessage::OP_ENHANCE;
    result.success = true;
    // This stack is given an id but no quantity, and neither line nor value is named, so the bag
    // can't be brought up to date from the message.
    result.stacks.emplace_back().id = "stones";
    enhance.Open();
    app.Turn();
    AnswerWith("stone_enhance_result", NetworkEvents::OnStoneResult, result);
    EXPECT_EQ(reloads, 1) << "which line is better now?";
    EXPECT_FALSE(Canvas::Find("resultTitle")) << "nothing is known that could be shown";
    result.op = StoneOpResultMessage::OP_SPLIT;
    result.stacks.clear();
    AnswerWith("stone_split_result", NetworkEvents::OnStoneResult, result);
    EXPECT_EQ(reloads, 2) << "how many stones are left?";
    listening->End();
}

TEST_F(StoneWorkshop, AMountIsGoneThatWasPutInAndNoOther) {
    AddMount("plain", {});  // nothing can come of it
    AddMount("first", {{"Damage", 30}, {"Critical", 1}});
    AddMount("second", {{"Damage", 30}});
    recycle.Open();
    // The cell offers "first" although "plain" was added before it: a mount without lines is
    // passed over.
    Pick("pick");
    EXPECT_EQ(Canvas::Find("rate")->ShownText(), "Chance: 40%");
    Press("action");
    EXPECT_EQ(server.CountSent("stone_decompose_mount"), 0) << "it asks first";
    app.Turn();
    Press("confirm");
    EXPECT_EQ(server.Sent("stone_decompose_mount")["mountId"], Value("first"));
    recycle.Close();
    // The answer has no mount id. It takes the mount that was confirmed, and its price of 3000,
    // with the panel already closed.
    AnswerRecycling();
    EXPECT_FALSE(InventoryController::Instance->FindMount("first"));
    EXPECT_TRUE(InventoryController::Instance->FindMount("second"));
    EXPECT_EQ(Gold(), 2000);
}

TEST_F(StoneWorkshop, FollowsTheBagWhileItIsOpen) {
    AddMount("mount", {{"Damage", 30}});
    recycle.Open();
    Pick("pick");
    EXPECT_TRUE(Canvas::Find("action")->Reacts());
    InventoryController::Instance->RemoveMountFromInventory("mount");
    EXPECT_FALSE(Canvas::Find("action")->Reacts()) << "it is gone";
    recycle.Close();

    merge.Open();
    Pick("pickStone");
    PlayerItem stones;
    stones.id = "stones", stones.itemType = "stone", stones.evolved = 2, stones.quantity = 4;
    // Merging takes five. At four the button goes off but the pick stays, so the fifth stone turns
    // it on again without another click.
    InventoryController::Instance->ApplyStackQuantity(stones);
    EXPECT_FALSE(Canvas::Find("action")->Reacts());
    stones.quantity = 5;
    InventoryController::Instance->ApplyStackQuantity(stones);
    EXPECT_TRUE(Canvas::Find("action")->Reacts()) << "the missing one was found";
}

TEST_F(StoneWorkshop, RefiningTakesMoreEachTimeAndShowsInTheBag) {
    PlayerItem rune;
    rune.id = "rune", rune.itemType = "rune", rune.countRefine = 3;
    rune.stats = {{"Damage", 2}, {"Armor", 1}};
    InventoryController::Instance->AddItemToInventory(rune);
    refine.Open();
    Pick("pickRune");
    Press("action");
    EXPECT_TRUE(Canvas::Find("error")) << "no line is chosen";
    Press("line1");
    Press("action");
    EXPECT_EQ(server.Sent("refine_rune")["statKey"], Value("Armor"));
    refine.Close();

    RefineResultMessage result;
    result.success = true;
    result.countRefine = 4;
    // Armor rises from 1 to 2 here, and the bag has to show it although the panel is closed by
    // now.
    rune.extEffects = rune.stats = {{"Damage", 2}, {"Armor", 2}};
    result.rune = rune;
    AnswerWith("refine_result", NetworkEvents::OnRefineResult, result);
    // 20 less the price of 5 makes 15; the next refining, with countRefine at 4, costs 6.
    EXPECT_EQ(GameManager::PlayerData()->green_diamond, 15) << "the price of the press, for the answer has no total";
    EXPECT_EQ(InventoryController::Instance->FindItem("rune").Item()->stats[1].value, 2);
    refine.Open();
    Pick("pickRune");
    EXPECT_EQ(Canvas::Find("price")->ShownText(), "6");
    Press("line1");
    Press("action");

    result.rune->itemType.clear();
    // A total in the answer goes before any reckoning: 15 less 6 would be 9, but the purse ends at
    // 7.
    result.newGreenDiamond = 7;
    AnswerWith("refine_result", NetworkEvents::OnRefineResult, result);
    app.Turn();
    EXPECT_EQ(Canvas::Find("gained")->ShownText(), "rune");
    EXPECT_EQ(GameManager::PlayerData()->green_diamond, 7);
    EXPECT_EQ(Gold(), 5000) << "it is paid in diamonds";

    result.rune->stats.clear();
    AnswerWith("refine_result", NetworkEvents::OnRefineResult, result);
    EXPECT_EQ(InventoryController::Instance->FindItem("rune").Item()->stats.size(), 2) << "it names no lines";
}

TEST_F(StoneWorkshop, TheAnswerToAnEarlierPressLeavesTheNextOneWaiting) {
    PlayerItem herbs;
    herbs.id = "herbs", herbs.itemType = "herb", herbs.quantity = 250;
    InventoryController::Instance->AddItemToInventory(herbs);
    PotionExtractResultMessage result;
    result.success = true;
    // The first press is left behind by closing the panel, the second is still on screen: two
    // requests, answered in that order.
    for (int press = 0; press < 2; ++press) {
        brew.Open();
        Pick("pickHerb");
        Press("action");
        if (press == 0) brew.Close();
    }
    // The first answer must leave the amount at 1/100 and the button off, since it belongs to the
    // earlier press; the second one empties the amount.
    for (const char* shown : {"1/100", ""}) {
        EXPECT_FALSE(Canvas::Find("action")->Reacts());
        AnswerWith("potion_extract_result", NetworkEvents::OnPotionExtractResult, result);
        app.Turn();
        EXPECT_EQ(Canvas::Find("amountText")->ShownText(), shown);
    }
    EXPECT_EQ(server.CountSent("potion_extract"), 2);
    EXPECT_TRUE(Canvas::Find("gained"));
}

TEST_F(StoneWorkshop, APotionTakesAHundredHerbsAtMost) {
    PlayerItem herbs;
    herbs.id = "herbs", herbs.itemType = "herb", herbs.evolved = 2, herbs.quantity = 250;
    InventoryController::Instance->AddItemToInventory(herbs);
    brew.Open();
    Pick("pickHerb");
    EXPECT_EQ(Canvas::Find("amountText")->ShownText(), "1/100");
    // The bag holds 250 and the slider is asked for 1000, yet 100 is the most that is sent.
    Canvas::Find("amount")->node.Get<Slider>()->Set(1000);
    Press("action");
    EXPECT_EQ(server.Sent("potion_extract")["count"], Value(100));
    brew.Close();

    PotionExtractResultMessage result;
    result.success = true;
    herbs.quantity = 150;
    result.stacks = {herbs};
    AnswerWith("potion_extract_result", NetworkEvents::OnPotionExtractResult, result);
    // The test sets no total in the message, so the 3000 of the press come off the 5000.
    EXPECT_EQ(Gold(), 2000);
    EXPECT_EQ(InventoryController::Instance->GetTotalQuantity("herb", 2), 150);
}

}  // namespace
