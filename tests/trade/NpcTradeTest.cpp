// Trade with villagers: when a deal can be made, and what comes of it.

#include "MessageScript.h"
#include "PanelTest.h"
#include "engine/Widgets.h"
#include "items/PlayerCurrencyManager.h"
#include "protocol/Items.h"
#include "protocol/NetworkEvents.h"
#include "session/SessionCaches.h"
#include "trade/NpcTradeController.h"
#include "ui/L10n.h"

namespace {

// These tests set up a purse, a bag and the day's counts, then read the buttons of the villagers'
// deals and feed in the server's answers. A deal can be pressed when goods, money and the day's
// limit all allow it, and a change in any of them must reach the button by the next turn. Answers
// go in as raw messages through the script, so that reading their fields is tested as well. The
// last test checks a rule of a single entry without the panel.
struct NpcTrade : PanelTest {
    MessageScript script;
    NpcTradeController& panel = AddPanel<NpcTradeController>();

    NpcTrade() {
        L10n::LoadLanguage("en");
        // The first number is gold, which a test below brings down to 100.
        SetPurse(100000, 0, 50);
        panel.Open();
    }

    // What a deal's button says, with a "-" when it does nothing.
    std::string Offer(const std::string& tradeId) {
        // The buttons follow changes a turn later, so one must pass before they are read.
        app.Turn();
        const Element& trade = *Canvas::Find("trade_" + tradeId);
        return (trade.Reacts() ? "" : "-") + trade.ShownText();
    }
    // The list replaces the whole bag. Each item has its type for an id, which suffices as there
    // is one of each.
    static void Own(int wood, int material) {
        std::vector<PlayerItem> items;
        for (const auto& [type, quantity] : {std::pair("wood", wood), std::pair("material", material)}) {
            PlayerItem& item = items.emplace_back();
            item.id = item.itemType = type;
            item.quantity = quantity;
        }
        NetworkEvents::OnLoadPlayerItem(items);
    }
};

TEST_F(NpcTrade, OffersWhatThePlayerCanPayAndMayStillDo) {
    script.Play(
        "npc_trade_daily_data",
        Value::Map({{"trades", Value::Map({{"rope", 2}, {"potion", 10}})}, {"backpackOwned", 2}, {"resetCost", 7}}));
    // Rope has 5 a day and 2 are used, so 3 are left, but the wood and material for it are still
    // missing.
    EXPECT_EQ(Offer("rope"), "-Trade (3 left)");
    EXPECT_EQ(Offer("potion"), "-Sold out");
    // Iron has no limit for the day, so its button tells no number.
    EXPECT_EQ(Offer("iron"), "-Trade");
    // The backpack counts what is owned out of 3, not what was traded today.
    EXPECT_EQ(Offer("backpack"), "-2/3");
    Own(20, 5);
    EXPECT_EQ(Offer("rope"), "Trade (3 left)") << "what was missing has come";
    EXPECT_EQ(Offer("iron"), "Trade");
    // This leaves 100 gold, less than the fee.
    PlayerCurrencyManager::DeductCost(CurrencyType::gold, 99900);
    EXPECT_EQ(Offer("rope"), "-Trade (3 left)") << "the fee is 250";
    EXPECT_EQ(SessionCaches::TradeLimits().resetCost, 7);
    script.Play("npc_trade_result", Value::Map({{"success", true}, {"tradeId", "rope"}}));
    // The answer has no dailyUsed, so the panel adds one itself: 3 of 5 used leaves 2. The button
    // stays dead for want of gold.
    EXPECT_EQ(Offer("rope"), "-Trade (2 left)") << "one more, whether the answer counts or not";
}

TEST_F(NpcTrade, PaysWhetherThePanelIsOpenOrNot) {
    std::string notices;
    int reloads = 0;
    const auto listening = NetworkEvents::OnNotifyReceived.Subscribe(
        [&](auto& kind, auto& text) { notices += kind + ": " + text + "\n"; });
    const auto reloading = NetworkEvents::OnRequestReloadItems.Subscribe([&] { ++reloads; });
    Own(20, 5);
    Press("trade_rope");
    EXPECT_EQ(server.Sent("npc_trade")["tradeId"], Value("rope"));
    // The server sends totals, not differences, so the purse and the day's count are set to these
    // numbers.
    const auto answer = [&](const char* tradeId, const char* currency, int total, int used, int limit) {
        script.Play("npc_trade_result", Value::Map({{"success", true},
                                                    {"tradeId", tradeId},
                                                    {"currencyType", currency},
                                                    {"newCurrencyTotal", total},
                                                    {"dailyUsed", used},
                                                    {"dailyLimit", limit}}));
    };
    answer("rope", "gold", 99750, 1, 5);
    EXPECT_EQ(Offer("rope"), "Trade (4 left)");
    // 6 used of 5 would leave less than nothing, so the notice says nothing of what remains.
    answer("horse", "quest_point", 3, 6, 5);
    EXPECT_EQ(notices, "trade_success: You got: Rope. 4 more today.\ntrade_success: You got: Meadow Horse.\n");
    panel.Close();
    // The panel is closed, yet the purse must follow and the bag must be asked for again: three
    // answers, three reloads.
    answer("rope", "gold", 99500, 2, 5);
    EXPECT_EQ(GameManager::PlayerData()->gold, 99500);
    EXPECT_EQ(reloads, 3);
    // Both listeners hold references to locals of this test and must end before those are gone.
    listening->End();
    reloading->End();
}

TEST_F(NpcTrade, SaysWhyItIsRefused) {
    std::string notices;
    const auto listening =
        NetworkEvents::OnNotifyReceived.Subscribe([&](auto&, auto& text) { notices += text + "\n"; });
    // A known code or sentence is told in the player's language, an unknown text is passed on as
    // it is, and an empty one gets a general sentence.
    for (const char* reason : {"soldout", "Not enough gold", "The cart is late", ""})
        script.Play("npc_trade_result", Value::Map({{"success", false}, {"message", reason}}));
    EXPECT_EQ(
        notices,
        "There is no more of it today.\nYou don't have enough gold.\nThe cart is late\nThe trade came to nothing.\n");
    listening->End();
}

TEST_F(NpcTrade, SellsAnotherDaysWorth) {
    // All 5 of the day are used, so even a full bag can't make the deal possible.
    script.Play("npc_trade_daily_data", Value::Map({{"trades", Value::Map({{"rope", 5}})}}));
    Own(20, 5);
    EXPECT_EQ(Offer("rope"), "-Sold out");
    Press("reset_rope");
    EXPECT_EQ(server.CountSent("npc_trade_reset"), 0) << "it asks first";
    // Only the answer to the question sends the reset, which names its deal.
    Press("confirm");
    EXPECT_EQ(server.Sent("npc_trade_reset"), Value::Map({{"tradeId", "rope"}}));
    script.Play("npc_trade_reset_result",
                Value::Map({{"success", true}, {"tradeId", "rope"}, {"dailyUsed", 0}, {"newCurrencyTotal", 48}}));
    EXPECT_EQ(Offer("rope"), "Trade (5 left)");
    EXPECT_EQ(GameManager::PlayerData()->red_diamond, 48);
}

TEST(NpcTradeEntry, KnowsABoxOfSkins) {
    // The filter "skins" is enough by itself. With "event" the result must start with "box-", in
    // capitals or not, or be an id in braces. Any other filter is no box, even if the result looks
    // like one.
    for (const auto& [filter, result, isBox] :
         {std::tuple("skins", "anything", true), std::tuple("event", "BOX-epic", true),
          std::tuple("event", "{6F9619FF-8B86-D011-B42D-00C04FC964FF}", true), std::tuple("event", "soup", false),
          std::tuple("common", "box-epic", false)}) {
        NpcTradeEntry entry;
        entry.filter = filter, entry.resultItemType = result;
        EXPECT_EQ(entry.IsSkinBoxTrade(), isBox) << filter << " " << result;
    }
}

}  // namespace
