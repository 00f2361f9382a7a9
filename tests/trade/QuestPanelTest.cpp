// The board of the day's quests: it finds the new day, and a press counts once.

#include "PanelTest.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Quests.h"
#include "session/LostAnswers.h"
#include "session/ServerClock.h"
#include "trade/QuestPanelUI.h"

namespace {

// These tests give the board a day of quests and check that it asks for the next day in time and
// that a press is sent once. The fixture's state is the server's side: a test changes it and sends
// it again, and the board must follow whatever it then says. The state is sent before the board
// opens, so the board starts with a known quest, and opening still sends one request. Time passes
// only through the app's turns.
struct QuestBoard : PanelTest {
    QuestPanelUI& board = AddPanel<QuestPanelUI>();
    QuestStateMessage state;

    QuestBoard() {
        state.date = "monday";
        // The half second beyond the minute lets a test stop at 60 seconds, where the countdown
        // already reads zero but the day is not over.
        state.resetAtMs = ServerNowMs() + 60500;
        QuestEntryData& quest = state.quests.emplace_back();
        quest.id = "hunt", quest.kind = "kill_monster", quest.target = 3, quest.progress = 1;
        NetworkEvents::OnQuestState(state);
        board.Open();
    }
};

TEST_F(QuestBoard, AsksForTheNewDayUntilItComes) {
    EXPECT_EQ(server.CountSent("quest_request"), 1);
    app.TurnFor(60);
    // The first 14 bytes are the label in front of the countdown.
    EXPECT_EQ(Canvas::Find("reset")->ShownText().substr(14), "00:00:00");
    EXPECT_EQ(server.CountSent("quest_request"), 1) << "the old day still has half a second";
    app.TurnFor(1);
    EXPECT_EQ(server.CountSent("quest_request"), 2);
    NetworkEvents::OnQuestState(state);  // the server isn't there yet
    app.TurnFor(5);
    // The state that came still has the old reset time, so it doesn't count as the new day and the
    // board asks again.
    EXPECT_EQ(server.CountSent("quest_request"), 3);
    app.TurnFor(600);
    const int asked = server.CountSent("quest_request");
    // Asking every 5 seconds would make some 120 requests in these ten minutes, so the board has
    // to slow down or stop.
    EXPECT_LT(asked, 12) << "it may know no new day";
    state.resetAtMs += 86400000;
    NetworkEvents::OnQuestState(state);
    app.TurnFor(20);
    // A reset time that lies a day ahead ends the asking.
    EXPECT_EQ(server.CountSent("quest_request"), asked);
}

TEST_F(QuestBoard, ChangesAQuestOnlyWhileItIsOpen) {
    EXPECT_FALSE(Canvas::Find("reroll_kill_monster")) << "nobody knows what it costs";
    state.rerollCost = 10;
    NetworkEvents::OnQuestState(state);
    // A state without the cost must not take the button away: the board keeps the 10 it was told,
    // and the second press below relies on that.
    state.rerollCost = -1;  // the next ones leave it out
    Press("reroll_kill_monster");
    app.Turn();
    EXPECT_TRUE(Canvas::Find("confirm"));
    state.quests[0].done = true;
    NetworkEvents::OnQuestState(state);
    app.Turn();
    // The quest was finished while the question stood open, so the question goes away unanswered.
    EXPECT_FALSE(Canvas::Find("confirm"));

    state.quests[0].done = false;
    NetworkEvents::OnQuestState(state);
    Press("reroll_kill_monster");
    Press("confirm");
    EXPECT_EQ(server.Sent("quest_reroll"), Value::Map({{"questId", "hunt"}, {"date", "monday"}}));
}

TEST_F(QuestBoard, TakesMoneyOnce) {
    state.quests[0].kind = "submit_currency";
    NetworkEvents::OnQuestState(state);
    Press("deposit_submit_currency");
    EXPECT_EQ(server.CountSent("quest_submit"), 1);
    // The button stays dead while the payment has no answer, and comes back once the answer is
    // given up for lost.
    EXPECT_FALSE(Canvas::Find("deposit_submit_currency")->Reacts());
    LostAnswers::OnGivenUp();
    EXPECT_TRUE(Canvas::Find("deposit_submit_currency")->Reacts());
}

TEST_F(QuestBoard, AsksForTheBagAfterAThingAndShowsHowMuchIsThere) {
    PlayerItem iron;
    iron.id = "iron", iron.itemType = "iron", iron.quantity = 3;
    InventoryController::Instance->AddItemToInventory(iron);
    // This refers into the state, so changes to it are sent with the next one. It holds only as
    // long as no quest is added to the list.
    QuestEntryData& quest = state.quests[0];
    quest.kind = "submit_resource", quest.itemType = "iron", quest.target = 20, quest.progress = 0;
    NetworkEvents::OnQuestState(state);
    app.Turn();
    // With a progress of 0 there is nothing to show yet.
    EXPECT_FALSE(Canvas::Find("questProgress"));
    int reloads = 0;
    const auto listening = NetworkEvents::OnRequestReloadItems.Subscribe([&] { ++reloads; });
    Press("deposit_submit_resource");
    EXPECT_EQ(server.Sent("quest_submit")["playerItemId"], Value("iron"));
    quest.progress = 3;
    // The 3 pieces are taken though the quest wants 20. The answer comes under its message name,
    // and in the ten seconds after it the bag is asked for once and no replay is.
    AnswerWith("quest_state", NetworkEvents::OnQuestState, state);
    app.TurnFor(10);
    EXPECT_EQ(Canvas::Find("questProgress")->ShownText(), "3/20");
    EXPECT_EQ(reloads, 1);
    EXPECT_EQ(server.CountSent("request_replay"), 0);
    listening->End();
}

TEST_F(QuestBoard, TakesADoubleTapOnTheRewardForOne) {
    state.claimable = true;
    NetworkEvents::OnQuestState(state);
    int notices = 0;
    const auto listening = NetworkEvents::OnNotifyReceived.Subscribe([&](auto&...) { ++notices; });
    Press("claim");
    state.claimable = false, state.claimed = true;
    AnswerWith("quest_state", NetworkEvents::OnQuestState, state);
    // This press comes right after the reward was given and is taken for the second half of a
    // double tap: nothing is sent and nothing said.
    Press("claim");
    EXPECT_EQ(server.CountSent("quest_claim"), 1);
    EXPECT_EQ(notices, 0);
    app.TurnFor(1);
    Press("claim");
    EXPECT_EQ(notices, 1) << "he asks again, and is told";
    listening->End();
}

TEST_F(QuestBoard, SwitchesTheHarvestOnOnce) {
    // The switch can be pressed once the day's reward has been claimed.
    state.claimed = true;
    NetworkEvents::OnQuestState(state);
    Press("stoneHarvest");
    Press("stoneHarvest");
    EXPECT_EQ(server.CountSent("quest_stone_harvest"), 1);
    // The state still shows the harvest off, which means a refusal, so the button must work again.
    NetworkEvents::OnQuestState(state);  // refused
    EXPECT_TRUE(Canvas::Find("stoneHarvest")->Reacts());
    Press("stoneHarvest");
    // The press before this is still unanswered when the connection is renewed, and only what is
    // sent after that counts.
    server.sent.clear();
    NetworkEvents::OnRoomReconnected();
    EXPECT_EQ(server.CountSent("quest_request"), 1) << "only the board tells whether it was heard";
}

}  // namespace
