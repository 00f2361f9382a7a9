// The player's balances as results change them, and what shows them.

#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "engine/Fonts.h"
#include "engine/Text.h"
#include "hud/HudPlaces.h"
#include "hud/PlayerCurrencyUI.h"
#include "items/FeatureCostUI.h"
#include "protocol/Sales.h"
#include "session/GameManager.h"

namespace {

// Changes the player's balances through sales, costs and gains, and reads the counters and prices
// that show them. The fixture sets the player's data, then adds the currency manager and the
// wallet, so the first reading already shows the start values. Listening is added before them and
// counts the change events, which tells a change that was taken from one that was ignored.
struct Money : testing::Test {
    App app;
    Canvas& canvas = Loop::Root().AddChild("Canvas").Add<Canvas>();
    Element& wallet = canvas.Column();
    int changes = 0;

    struct Listening : Component {
        explicit Listening(int& changes) : changes(changes) {}
        // A reference to the fixture's counter, so the tests can read it directly.
        int& changes;
        void OnCreate() override {
            Listen(PlayerCurrencyManager::OnCurrencyChanged, [this] { ++changes; });
        }
    };

    Money() {
        canvas.node.Add<Listening>(changes);
        PlayerObject player;
        player.gold = 1234567.5;
        player.red_diamond = 30;
        player.green_diamond = 5;
        GameManager::SetPlayerData(player);
        canvas.node.Add<PlayerCurrencyManager>();
        wallet.node.Add<PlayerCurrencyUI>();
    }
    // Joins name and number of the active rows in the order they stand in, so a hidden or moved
    // row shows up in the text.
    std::string Counters() const {
        std::string shown;
        for (auto& row : wallet.node.Children())
            if (row->IsActive()) shown += row->name + " " + row->GetBelow<Text>()->ShownText() + " ";
        return shown;
    }
    // The total is the balance after the sale and replaces the old one; it isn't added.
    static void Sell(const char* currency, int64_t newTotal, bool success = true) {
        SellItemResultMessage result;
        result.success = success;
        result.currencyType = currency;
        result.newTotal = newTotal;
        NetworkEvents::OnSellItemResult(result);
    }
};

TEST_F(Money, FollowsEveryResultAndTellsEveryone) {
    using Wallet = PlayerCurrencyManager;
    // The half gold piece is dropped, and war merit shows even at 0.
    EXPECT_EQ(Counters(), "gold 1.234.567 red_diamond 30 green_diamond 5 war_merit 0 ");
    // Only 30 are there to pay 50, so the balance stops at 0 and its row disappears.
    Wallet::DeductCost(CurrencyType::red_diamond, 50);
    EXPECT_EQ(Counters(), "gold 1.234.567 green_diamond 5 war_merit 0 ");
    // Two to the power of 40 doesn't fit the balance, which stops at the largest int. The row
    // comes back behind the green one.
    Wallet::AddDiamond(CurrencyType::red_diamond, int64_t(1) << 40);
    EXPECT_EQ(Counters(), "gold 1.234.567 green_diamond 5 red_diamond 2.147.483.647 war_merit 0 ");
    Sell("gold", 20000001);
    EXPECT_EQ(GameManager::PlayerData()->gold, 20000001);
    EXPECT_EQ(changes, 3);

    // A negative total, a failed sale and an unknown currency are all ignored, as are the negative
    // balance and the zero cost that follow.
    Sell("gold", -1), Sell("gold", 7, false), Sell("token", 7);
    Wallet::ApplyServiceCost(CurrencyType::green_diamond, -1);
    Wallet::DeductCost(CurrencyType::gold, 0);
    EXPECT_EQ(changes, 3);
    // Here the number is the new balance, so 0 is a valid value and empties the gold row.
    Wallet::ApplyServiceCost(CurrencyType::gold, 0);
    EXPECT_EQ(Counters(), "green_diamond 5 red_diamond 2.147.483.647 war_merit 0 ");
}

TEST_F(Money, ARichPlayerReadsAllOfHisBalance) {
    Fonts::Load(Assets::Fonts());
    HudPlaces::Build(canvas);
    Node& place = HudPlaces::In(HudPlace::Money).node;
    place.Add<PlayerCurrencyUI>();
    PlayerCurrencyManager::ApplyServiceCost(CurrencyType::gold, 2100000000);
    const Text& gold = *place.Find("gold")->GetBelow<Text>();
    TextLayout whole;
    // Lays out the same text by itself to learn the width it needs, which the counter must offer.
    whole.Set(gold.ShownText(), {});
    EXPECT_GE(gold.Size().x, whole.NaturalWidth());
    Fonts::Unload();
}

TEST_F(Money, APriceIsGreyWhenItCannotBePaid) {
    FeatureCostUI& cost = FeatureCostUI::In(canvas);
    GameManager::PlayerData()->gold = 99.5;
    // No price has been set yet, so refreshing must not make the display appear.
    cost.RefreshAffordability();
    EXPECT_FALSE(cost.node.IsActive());
    // 99.5 isn't rounded up to 100.
    EXPECT_FALSE(cost.SetCost(100, CurrencyType::gold));
    GameManager::PlayerData()->gold = 100;
    cost.RefreshAffordability();
    EXPECT_TRUE(cost.IsAffordable());
    EXPECT_TRUE(cost.SetCost(0, CurrencyType::green_diamond));
    // The player has only 30 of these, yet a static cost keeps its currency's colour.
    cost.SetStaticCost(1000000, CurrencyType::red_diamond);
    EXPECT_EQ(cost.node.GetBelow<Text>()->ShownText(), "1.000.000");
    EXPECT_EQ(cost.node.GetBelow<Text>()->GetColour(), FeatureCostUI::ColorRedDiamond);
}

}  // namespace
