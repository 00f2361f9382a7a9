// The player market: the right page, one purchase for one answer, and what a listing is.

#include "PanelTest.h"
#include "protocol/Market.h"
#include "protocol/NetworkEvents.h"
#include "session/LostAnswers.h"
#include "trade/MarketController.h"
#include "trade/MarketInfoPanel.h"

namespace {

// These tests play the server to the market: they read the last request for a page, answer it, and
// look at the page, the listing's panel and the purchase that follow. Answer depends on a request
// having been sent, because it takes the offset from there. The last two tests need no panel and
// check how a listing turns into goods and how its date is written.
struct Market : PanelTest {
    MarketController& market = AddPanel<MarketController>();

    Market() { market.Open(); }

    // The page that the game asked for last is full, but for the last one of all.
    void Answer(int total) {
        MarketBrowseResult page;
        page.total = page.available = total;
        const int offset = int(server.Sent("market_browse")["offset"].Whole());
        // With 20 to a page, a total of 21 at offset 20 gives the single listing20. A total of 20
        // at the same offset gives an empty page, which is how a page that is gone looks.
        for (int i = offset; i < std::min(total, offset + MarketController::PAGE_SIZE); ++i) {
            MarketListing& listing = page.listings.emplace_back();
            listing.id = "listing" + std::to_string(i);
            listing.type = "item", listing.itemType = "stone", listing.evolved = 2, listing.price = 1234567;
        }
        NetworkEvents::OnMarketBrowseResult(page);
        app.Turn();
    }
};

TEST_F(Market, LeavesThePageThatIsGoneWithItsLastThing) {
    Answer(0);
    // An empty market still has one page, not none.
    EXPECT_EQ(Canvas::Find("page")->ShownText(), "1/1");
    EXPECT_FALSE(Canvas::Find("next")->Reacts());
    Answer(21);
    Press("next");
    Answer(21);
    EXPECT_EQ(Canvas::Find("page")->ShownText(), "2/2");
    Press("listing_item");
    Press("buy");
    Press("confirm");
    EXPECT_EQ(server.Sent("market_buy"), Value::Map({{"listingId", "listing20"}}));
    // From here only the requests that follow the purchase are counted. Answer still finds one,
    // since a purchase that succeeded asks for the page again.
    server.sent.clear();
    NetworkEvents::OnMarketBuyResult(true, "");
    // The offset is still 20 and the total is now 20, so the page comes empty and the panel asks
    // for the one before.
    Answer(20);
    EXPECT_EQ(server.CountSent("market_browse"), 2) << "the page that is gone, and the one before it";
    Answer(20);
    EXPECT_EQ(server.CountSent("market_browse"), 2);
    EXPECT_EQ(Canvas::Find("page")->ShownText(), "1/1");
    EXPECT_TRUE(Canvas::Find("listing_item"));
}

TEST_F(Market, AsksOnceMoreForAPageThatNeverCame) {
    app.TurnFor(LostAnswers::PatienceSeconds + 0.1);
    // The first request went out on opening, the second when patience ran out.
    EXPECT_EQ(server.CountSent("market_browse"), 2);
    app.TurnFor(5 * LostAnswers::PatienceSeconds);
    EXPECT_EQ(server.CountSent("market_browse"), 2) << "it may not know any market";
}

TEST_F(Market, LooksAtAListingUntilItIsBought) {
    Answer(1);
    Press("listing_item");
    Press("buy");
    Press("cancel");
    // Cancelling the question sends nothing, and the listing stays open to be looked at.
    EXPECT_EQ(server.CountSent("market_buy"), 0);
    NetworkEvents::OnMarketBuyResult(false, "gone");
    app.Turn();
    // A refusal leaves the listing open; only a success closes it.
    EXPECT_TRUE(Canvas::Find("buy"));
    NetworkEvents::OnMarketBuyResult(true, "");
    app.Turn();
    EXPECT_FALSE(Canvas::Find("buy"));

    Answer(2);
    Press("listing_item");
    NetworkEvents::OnRoomReconnected();
    Answer(2);
    // The listing is still on the page that came after the new connection, so its panel stays.
    EXPECT_TRUE(Canvas::Find("buy"));
    NetworkEvents::OnRoomReconnected();
    Answer(0);
    EXPECT_FALSE(Canvas::Find("buy")) << "it may be the player's, and nobody has told";
}

TEST_F(Market, AsksAlsoAboutAnOutfitWithoutAName) {
    MarketBrowseResult page;
    page.total = 1;
    // The listing has neither a name nor a price, so the question must fall back on general words
    // and a 0.
    page.listings.emplace_back().type = "outfit";
    NetworkEvents::OnMarketBrowseResult(page);
    Press("listing_outfit");
    Press("buy");
    EXPECT_TRUE(Canvas::Find("content")->ShownText().starts_with("Buy this thing for 0"));
}

TEST(MarketListing, IsShownAsWhatItIs) {
    MarketListing mount, item;
    mount.type = "mount", mount.mountType = "wolf", mount.evo_effect = {{"Health", 0}, {"Speed", 4}};
    // An effect of 0 is no line at all, so Health is dropped and Speed comes first.
    EXPECT_EQ(MarketInfoPanel::GoodsOf(mount).Mount()->evo_effect.front().key, "Speed");
    item.type = "item", item.extEffects = {{"Damage", 3}};
    EXPECT_EQ(MarketInfoPanel::GoodsOf(item).Item()->stats.size(), 1) << "the second source of its lines";
    item.type = "outfit";
    // A type that has no goods of its own to show gives nothing, and callers must test for that.
    EXPECT_FALSE(MarketInfoPanel::GoodsOf(item));
}

TEST(MarketListing, TellsItsDateInTheDevicesTime) {
    setenv("TZ", "UTC-7", 1);  // seven hours ahead
    tzset();
    // The first one is 20:27 in UTC, and seven hours more make it 03:27 of the next day. With
    // +02:00 it is 18:27 in UTC and so 01:27. What can't be read as a date is shown as it came.
    for (const auto& [sent, shown] : {std::pair("2026-12-25T20:27:29.5Z", "26/12/2026 03:27"),
                                      std::pair("2026-12-25T20:27:29", "26/12/2026 03:27"),  // no zone is UTC, too
                                      std::pair("2026-12-25T20:27:29+02:00", "26/12/2026 01:27"),
                                      std::pair("yesterday", "yesterday"), std::pair("", "")})
        EXPECT_EQ(MarketInfoPanel::FormatDate(sent), shown);
    unsetenv("TZ");
    tzset();
}

}  // namespace
