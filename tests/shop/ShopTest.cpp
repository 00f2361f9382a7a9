// The shop: one purchase for one press, one charge for one answer, and no success that is called a failure.

#include "PanelTest.h"
#include "ReadsNotices.h"
#include "engine/Text.h"
#include "items/PlayerCurrencyManager.h"
#include "protocol/Cosmetics.h"
#include "protocol/NetworkEvents.h"
#include "session/Cosmetics.h"
#include "shop/ShopController.h"
#include "shop/SkinBoxApiClient.h"
#include "shop/SkinBoxResultPopup.h"
#include "ui/L10n.h"
#include "ui/PanelDirectory.h"

namespace {

// Drives the shop by the buttons a player would press, against scripted HTTP answers and a
// scripted game server. A test puts an answer under its path, presses, and then reads the purse,
// the notice, the reloads and the messages sent. Holding the answers opens a gap between order and
// answer, in which a test can press again, close the shop or change the account. The purse starts
// with 300 red diamonds; the food costs 40 and the box 250.
constexpr const char* Purchase = "/api/shop/purchase/red-diamond";

struct Shop : PanelTest, ReadsNotices {
    ScriptedHttp& http = server.http;

    int reloads = 0;  // of the bag
    std::shared_ptr<Listener> reloading = NetworkEvents::OnRequestReloadItems.Subscribe([this] { ++reloads; });

    // The answers and the player's id are set before the shop opens, because opening it fetches
    // the goods. The message without skins comes first too, so a skin counted later can only have
    // come from a purchase.
    Shop() {
        L10n::LoadLanguage("en");
        SetPurse(0, 0, 300);
        GameManager::PlayerDbId() = "db-ann";
        Cosmetics::HandlePlayerSkinsRaw(Fields(Value::Map()));
        http.answers["/api/shop/items"] = {200, R"({"shopItems":[
            {"id":"a","name":"Some Food","priceRedDiamond":40,"isActive":true},
            {"id":"gone","name":"Old","priceRedDiamond":1,"isActive":false}]})"};
        http.answers["/skin/boxes"] = {
            200, R"({"data":[{"boxKey":"box-rare","name":"Box","priceRedDiamond":250,"isActive":true}]})"};
        PanelDirectory::Add<ShopController>("shop");
        PanelDirectory::Add<SkinBoxResultPopup>("wonSkin");
        PanelDirectory::Build(canvas.node);
        PanelDirectory::Open("shop");
    }
    // The listener captures this, so it is ended while the counter still exists.
    ~Shop() override { reloading->End(); }

    void Buy() {
        Press("offer_a");
        Press("buy");
    }
    // Can be called again and again: it goes to the page of boxes only if the box's button isn't
    // shown yet.
    void OpenBox() {
        PanelDirectory::Get<ShopController>()->Open();
        if (!Canvas::Find("open_box-rare")) Press("boxes");
        Press("open_box-rare");
        Press("confirm");
    }
    static int Diamonds() { return int(PlayerCurrencyManager::Balance(CurrencyType::red_diamond)); }
    // Compares the end of the URL, as the constant holds the path without the host.
    int CountOrders() const {
        return int(std::ranges::count_if(http.requests, [](auto& request) { return request.url.ends_with(Purchase); }));
    }
};

TEST_F(Shop, ChargesWhatTheServerSays) {
    EXPECT_FALSE(Canvas::Find("offer_gone"));
    struct Case {
        ScriptedHttp::Answer answer;
        int left, reloads;
        std::string said;
    };
    // A balance in the answer wins over arithmetic: 250 leaves 250, while a null or absent one
    // leaves 300 - 40 = 260. A refusal takes nothing and reloads nothing. The server's own words
    // are shown for the 409, but the 401 and the 429 get the game's words instead.
    for (const Case& c : {
             Case{{200, R"({"success":true,"newRedDiamondBalance":250})"}, 250, 1, "You bought: Some Food."},
             Case{{200, R"({"success":true,"newRedDiamondBalance":null})"}, 260, 1, "You bought: Some Food."},
             Case{{200, R"({"success":true})"}, 260, 1, "You bought: Some Food."},
             Case{{200, R"({"success":false})"}, 300, 0, L10n::Get("msg.shop.transaction_failed")},
             Case{{402, ""}, 300, 0, L10n::Get("msg.shop.not_enough_red_diamond")},
             Case{{409, R"({"message":"Sold out."})"}, 300, 0, "Sold out."},
             Case{{401, R"({"message":"jwt expired"})"}, 300, 0, L10n::Get("auth.session.expired")},
             Case{{429, R"({"message":"Slow down."})"}, 300, 0, L10n::Get("msg.shop.too_many_requests")},
             // It may have been bought all the same: the bag tells.
             Case{{0, ""}, 300, 1, L10n::Get("msg.shop.cannot_connect_server")},
             Case{{200, "<html>"}, 300, 1, L10n::Get("msg.shop.cannot_connect_server")},
             Case{{504, "<html>"}, 300, 1, L10n::Get("msg.shop.cannot_connect_server")},
         }) {
        // Purse, counter and sent messages start anew for each row, or the numbers would add up
        // from one row to the next.
        SetPurse(0, 0, 300);
        reloads = 0;
        server.sent.clear();
        http.answers[Purchase] = c.answer;
        Buy();
        EXPECT_EQ(Diamonds(), c.left) << c.answer.body;
        EXPECT_EQ(reloads, c.reloads) << c.answer.status << c.answer.body;
        // Compared with a count below, so true means exactly one request_replay and false means
        // none. After an unclear answer the purse stays at 300 until the game server tells the
        // balance.
        const bool isUnclear = c.said == L10n::Get("msg.shop.cannot_connect_server");
        EXPECT_EQ(server.CountSent("request_replay"), isUnclear) << "only that tells what is left";
        EXPECT_EQ(notice, c.said);
    }
    // The order carries no price, unlike the order for a box, which names the price the player
    // saw.
    EXPECT_EQ(http.requests.back().body, R"({"playerId":"db-ann","shopItemId":"a"})");
}

TEST_F(Shop, GivesNothingAwayWhosePriceItCannotRead) {
    http.answers["/api/shop/items"] = {200, R"({"shopItems":[
        {"id":"gift","name":"Gift","priceRedDiamond":0,"isActive":true},
        {"id":"none","name":"Trap","isActive":true},
        {"id":"nil","name":"Trap","priceRedDiamond":null,"isActive":true},
        {"id":"word","name":"Trap","priceRedDiamond":"250 diamonds","isActive":true}]})"};
    http.answers["/skin/boxes"] = {200, R"({"data":[{"boxKey":"box-rare","name":"Trap","isActive":true}]})"};
    // The constructor has already opened the shop with the ordinary goods, so it must be closed
    // and opened to fetch these.
    PanelDirectory::Get<ShopController>()->Close();
    PanelDirectory::Open("shop");
    app.Turn();
    // Zero is a readable price, so the gift is offered. This also proves that the new list has
    // arrived; without it, the missing traps below would prove nothing.
    ASSERT_TRUE(Canvas::Find("offer_gift"));
    for (const char* trap : {"offer_none", "offer_nil", "offer_word", "open_box-rare"})
        EXPECT_FALSE(Canvas::Find(trap)) << trap;
}

TEST_F(Shop, IsNotPaidTwiceByAnImpatientPlayer) {
    http.answers[Purchase] = {200, R"({"success":true})"};
    // Keeps the order unanswered, so that the second press falls while the first is still under
    // way.
    http.Hold();
    Buy();
    Press("offer_a");
    EXPECT_FALSE(Canvas::Find("buy")->Reacts());
    Press("buy");
    EXPECT_EQ(CountOrders(), 1);
    // The answer comes to a closed shop and is still booked: 300 - 40 = 260.
    PanelDirectory::Get<ShopController>()->Close();
    http.Release();
    app.Turn();
    EXPECT_EQ(Diamonds(), 260);
    EXPECT_EQ(notice, "You bought: Some Food.") << "also when the shop is closed";
}

TEST_F(Shop, AsksForAPurseThatWasToldBeforeTheAnswer) {
    http.answers["/skin/open-box"] = {200, R"({"success":true,"data":{"id":"s"}})"};
    // While the answer is held, a purse arrives from the game server, and nothing tells whether
    // the 250 are already off it. So the late answer subtracts nothing and asks for a replay
    // instead. The sent messages are not cleared between rounds, which is why the expected count
    // equals the number of boxes.
    for (int boxes = 1; boxes <= 3; ++boxes) {
        http.Hold("open-box");
        OpenBox();
        NetworkEvents::OnPlayerDataLoaded();  // before or after the server has taken the price
        http.Release();
        app.TurnFor(1);
        EXPECT_EQ(Diamonds(), 300) << "as it was told";
        EXPECT_EQ(server.CountSent("request_replay"), boxes) << "only that tells what is left";
        Press("closeWonSkin");
    }
}

TEST_F(Shop, ListsItsGoodsOnceTheConnectionIsBack) {
    PanelDirectory::Get<ShopController>()->Close();
    // Keeps the good answer for later and leaves one with status 0, which the shop takes for an
    // unreachable server.
    const auto goods = std::exchange(http.answers["/api/shop/items"], {0, ""});
    PanelDirectory::Open("shop");
    app.Turn();
    EXPECT_FALSE(Canvas::Find("offer_a"));
    EXPECT_EQ(Canvas::Find("offersState")->ShownText(), L10n::Get("ui.shop.unreachable"));
    http.answers["/api/shop/items"] = {401, ""};
    // The shop stays open throughout; the reconnection alone makes it ask again. A 401 then
    // replaces the words about an unreachable server with those about an expired session.
    NetworkEvents::OnRoomReconnected();
    app.Turn();
    EXPECT_EQ(Canvas::Find("offersState")->ShownText(), L10n::Get("auth.session.expired"));
    http.answers["/api/shop/items"] = goods;
    NetworkEvents::OnRoomReconnected();
    app.Turn();
    EXPECT_TRUE(Canvas::Find("offer_a"));
}

TEST_F(Shop, LeavesALaterLoginAlone) {
    http.answers[Purchase] = {200, R"({"success":true,"newRedDiamondBalance":1})"};
    http.Hold();
    Buy();
    // The order belongs to db-ann, but its answer arrives when db-bob is logged in. The balance of
    // 1 in it must not land in his purse.
    GameManager::PlayerDbId() = "db-bob";
    http.Release();
    EXPECT_EQ(Diamonds(), 300);
}

TEST_F(Shop, ShowsTheSkinThatWasInABox) {
    http.answers["/skin/open-box"] = {200, R"({"success":true,"data":{"id":"s","skinType":"cloak","evolved":12}})"};
    OpenBox();
    EXPECT_EQ(http.requests.back().body, R"({"playerId":"db-ann","boxKey":"box-rare","priceRedDiamond":250})");
    // The answer names no balance, so the price is subtracted here: 300 - 250 = 50.
    EXPECT_EQ(Diamonds(), 50);
    // The skin from the answer joins the cached skins directly.
    ASSERT_EQ(Cosmetics::CachedPlayerSkins()->size(), 1);
    EXPECT_EQ(Canvas::Find("skinType")->ShownText(), "Cloak");
    Press("closeWonSkin");

    // Bought among the goods.
    http.answers[Purchase] = {
        200, R"({"success":true,"itemsReceived":{"type":"skin_box","skinId":"t","skinType":"boots","evolved":2}})"};
    PanelDirectory::Get<ShopController>()->Close();
    PanelDirectory::Open("shop");
    notice.clear();
    // The 50 diamonds left by the box still cover the food's 40. The answer carries a skin in
    // itemsReceived, so the popup opens here as it does for a box.
    Buy();
    EXPECT_EQ(Cosmetics::CachedPlayerSkins()->size(), 2);
    EXPECT_EQ(Canvas::Find("skinType")->ShownText(), "Boots");
    EXPECT_EQ(notice, "") << "the popup tells it";
    Press("closeWonSkin");

    // Opened elsewhere: a building's new look is no failure.
    NetworkEvents::OnOpenSkinBoxResult(true, "", nullptr);
    app.Turn();
    EXPECT_FALSE(Canvas::Find("skinType"));
    EXPECT_FALSE(Canvas::Find("content"));
}

TEST_F(Shop, TakesABoxWithoutASkinAsPaid) {
    struct Case {
        ScriptedHttp::Answer answer;
        int left, reloads;
        const char* said;  // in a message; none: a notice
    };
    // Success without a skin still costs 250, and the skins are loaded from the server because the
    // answer names none. A refusal costs nothing. With status 0 nobody knows, so the purse stays
    // but the skins are loaded all the same.
    for (const Case& c : {Case{{200, R"({"success":true})"}, 50, 1, nullptr},
                          Case{{200, R"({"success":false})"}, 300, 0, "msg.shop.transaction_failed"},
                          Case{{402, ""}, 300, 0, "msg.shop.not_enough_red_diamond"},
                          Case{{0, ""}, 300, 1, "msg.shop.cannot_connect_server"}}) {
        SetPurse(0, 0, 300);
        server.sent.clear();
        notice.clear();
        http.answers["/skin/open-box"] = c.answer;
        OpenBox();
        EXPECT_EQ(Diamonds(), c.left) << c.answer.body;
        // Here reloads counts requests for the skins, not reloads of the bag as in the fixture's
        // counter.
        EXPECT_EQ(server.CountSent("load_player_skins"), c.reloads) << c.answer.body;
        if (c.said)
            EXPECT_EQ(Canvas::Find("content")->ShownText(), L10n::Get(c.said));
        else
            EXPECT_EQ(notice, "You bought: Rare box.");
    }
}

// Hands its result out through the pointer, so the vector must outlive the coroutine. It is left
// untouched when the answer holds no record.
Task<> AskForInventory(std::vector<SkinBoxData>* owned) {
    const auto answer = co_await SkinBoxApiClient::GetSkinInventory("db-ann");
    if (answer.record) *owned = answer.record->data;
}

TEST_F(Shop, KnowsWhatAPlayerHas) {
    http.answers["/skin/inventory/db-ann"] = {200, R"({"data":[{"boxKey":"box-epic"}]})"};
    std::vector<SkinBoxData> owned;
    // No answer is held, so the coroutine has finished and filled the vector before the next line
    // reads it.
    Loop::RunForApp(AskForInventory(&owned));
    ASSERT_EQ(owned.size(), 1u);
    EXPECT_EQ(owned.front().boxKey, "box-epic");
}

}  // namespace
