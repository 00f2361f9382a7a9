// What was paid for comes, and comes once: after a killed game, a lost answer, or both.

#include "PanelTest.h"
#include "ReadsNotices.h"
#include "engine/Text.h"
#include "items/PlayerCurrencyManager.h"
#include "protocol/NetworkEvents.h"
#include "shop/ShopController.h"
#include "shop/TopUpShopController.h"
#include "ui/L10n.h"
#include "ui/PanelDirectory.h"

namespace {

// Buys red diamonds for money on the shop's top-up page, against a scripted store and shop server.
// The store takes the payment, the shop's server credits it at Redeem, and Confirm then tells the
// store that it is done. The store's list of unconfirmed purchases is read again when the page
// opens, which is how an interrupted purchase gets finished. That list is scripted and doesn't
// empty itself after a confirmation, so the tests set it with HandOver.
constexpr const char *Redeem = "/api/shop/purchase/iap", *Unconfirmed = "/store/unconfirmed",
                     *Confirm = "/store/confirm";

struct TopUp : PanelTest, ReadsNotices {
    ScriptedHttp& http = server.http;

    TopUp() {
        L10n::LoadLanguage("en");
        SetPurse(0, 0, 300);
        GameManager::PlayerDbId() = "db-ann";
        // The packages differ in what the store knows: it has a product for p and none for q,
        // while s is a sandbox package that needs none.
        http.answers["/api/shop/iap-packages"] = {200, R"({"iapPackages":[
            {"id":"p","productId":"store.p","name":"Pack","redDiamondAmount":100,"bonusAmount":5,"isActive":true},
            {"id":"q","productId":"store.q","name":"Unsold","isActive":true},
            {"id":"s","name":"Sandbox","priceUsd":"0.99","isActive":true,"isSandbox":true}]})"};
        http.answers["/store/products"] = {200, R"({"products":[
            {"id":"store.p","localizedPriceString":"26.000 ₫","priceMillionths":26000000000,"isoCurrencyCode":"VND"}]})"};
        http.answers["/store/pay"] = {200, R"({"transactionId":"t"})"};
        http.answers[Confirm] = {200, "{}"};
        HandOver(false);
        PanelDirectory::Add<ShopController>("shop");
        PanelDirectory::Build(canvas.node);
        PanelDirectory::Open("shop");
    }

    void HandOver(bool isPaid) {
        http.answers[Unconfirmed] = {
            200, isPaid ? R"({"purchases":[{"transactionId":"t","productId":"store.p","receipt":"r"}]})"
                        : R"({"purchases":[]})"};
    }
    // Goes by way of the boxes, so that a page already open is left and entered anew, which makes
    // it look for unconfirmed purchases again.
    void OpenPage() {
        Press("boxes");
        Press("topup");
    }
    // The purchase is put in the store's list before the payment is confirmed, because the answer
    // to the payment holds just a transaction id. The receipt that Redeem needs comes from the
    // list.
    void Pay() {
        Press("pay_p");
        HandOver(true);
        Press("confirm");
        app.TurnFor(0.1);
    }
    int Count(const char* path) const {
        return int(std::ranges::count_if(http.requests, [=](auto& request) { return request.url.ends_with(path); }));
    }
    static int Diamonds() { return int(PlayerCurrencyManager::Balance(CurrencyType::red_diamond)); }
};

TEST_F(TopUp, BringsWhatAnEarlierRunPaidFor) {
    HandOver(true);
    struct Case {
        ScriptedHttp::Answer answer;
        int left, confirmed;
    };
    for (const Case& c : {
             Case{{0, ""}, 300, 0},
             Case{{504, "<html>"}, 300, 0},
             Case{{200, R"({"success":false})"}, 300, 0},
             Case{{200, R"({"success":true,"alreadyProcessed":true})"}, 300, 1},
         }) {
        // Cleared so that the counts below belong to one row. The purchase itself stays in the
        // store's list and is tried again with the next answer.
        http.requests.clear();
        server.sent.clear();
        http.answers[Redeem] = c.answer;
        OpenPage();
        EXPECT_EQ(Diamonds(), c.left) << c.answer.body;
        EXPECT_EQ(Count(Confirm), c.confirmed) << c.answer.body;
        // Without a clear answer the diamonds may have been credited, and alreadyProcessed says
        // that they were, but neither gives a number. So the purse stays at 300 and a replay is
        // asked for. A plain refusal leaves nothing to ask.
        const bool mayBeInPurse = c.answer.status != 200 || c.confirmed;
        EXPECT_EQ(server.CountSent("request_replay"), mayBeInPurse) << c.answer.body;
        EXPECT_EQ(notice, L10n::Get(c.confirmed ? "msg.shop.topup_arrived" : "msg.shop.topup_pending"));
    }
}

TEST_F(TopUp, IsCreditedOnceThoughItsConfirmationIsLost) {
    http.answers[Redeem] = {200, R"({"success":true,"redDiamondAdded":105})"};
    http.answers[Confirm] = {0, ""};
    OpenPage();
    EXPECT_FALSE(Canvas::Find("pay_q")) << "the store doesn't sell it";
    Pay();
    EXPECT_EQ(notice, "You got 105 red diamonds.");
    // 300 and the 105 that the answer says were added.
    EXPECT_EQ(Diamonds(), 405);
    // The unconfirmed purchase turns up again. It has been redeemed already, so just the
    // confirmation is repeated: one Redeem, two Confirms.
    OpenPage();
    EXPECT_EQ(Diamonds(), 405);
    EXPECT_EQ(Count(Redeem), 1);
    EXPECT_EQ(Count(Confirm), 2);
    const auto order = std::ranges::find_if(http.requests, [](auto& request) { return request.url.ends_with(Redeem); });
    // The store knows the purchase as store.p; the order names the package p that this product
    // belongs to.
    EXPECT_EQ(order->body, R"({"playerId":"db-ann","iapPackageId":"p","receipt":"r","store":"google"})");
}

TEST_F(TopUp, WaitsForAPlayerAndAsksOnce) {
    http.answers[Redeem] = {200, R"({"success":true,"redDiamondAdded":105,"newRedDiamondBalance":700})"};
    HandOver(true);
    // Without a player there is nobody to credit, so the purchase waits. Opening the page twice
    // meanwhile must not lead to two orders once the id is there.
    GameManager::PlayerDbId().clear();
    OpenPage();
    OpenPage();
    EXPECT_EQ(Count(Redeem), 0);
    GameManager::PlayerDbId() = "db-ann";
    app.TurnFor(0.1);
    EXPECT_EQ(Count(Redeem), 1);
    // The balance in the answer wins over the sum, which would be 300 + 105 = 405.
    EXPECT_EQ(Diamonds(), 700);
}

TEST_F(TopUp, SaysWhatBecameOfAPurchase) {
    OpenPage();
    Press("pay_p");
    Press("cancel");
    app.TurnFor(0.1);
    EXPECT_EQ(notice, L10n::Get("msg.shop.purchase_cancelled"));
    // Cancelling ends the purchase before the store is asked to take money.
    EXPECT_EQ(Count("/store/pay"), 0);

    for (const int status : {0, 402}) {  // nothing was paid, as the store tells when it is asked
        notice.clear();
        http.answers["/store/pay"] = {status, ""};
        Press("pay_p");
        Press("confirm");
        app.TurnFor(0.1);
        EXPECT_EQ(notice, L10n::Get("msg.shop.transaction_failed")) << status;
    }

    // The sandbox package goes straight to Redeem, without a confirmation or the store. A 402
    // there gets the general failure text, not the one about too few red diamonds that other
    // purchases show.
    http.answers[Redeem] = {402, ""};
    notice.clear();
    Press("pay_s");
    EXPECT_EQ(notice, L10n::Get("msg.shop.transaction_failed")) << "nobody pays with red diamonds here";
    http.answers[Redeem] = {200, R"({"success":true,"redDiamondAdded":10})"};
    Press("pay_s");
    // The failed attempts left the purse at 300, and this one adds 10.
    EXPECT_EQ(Diamonds(), 310);

    http.answers.erase("/store/products");
    OpenPage();
    EXPECT_EQ(Canvas::Find("topUpState")->ShownText(), L10n::Get("msg.shop.iap_unavailable"));
}

TEST_F(TopUp, ListsWhatALateStoreSells) {
    // Holds back the store's products alone, so the shop's own list of packages still arrives.
    http.Hold("/store/products");
    OpenPage();
    EXPECT_TRUE(Canvas::Find("pay_s")) << "no store sells it";
    // Goes just past the time the page waits for the store, after which it says that buying is
    // unavailable.
    app.TurnFor(TopUpShopController::IAP_STORE_WAIT_SECONDS + 0.1);
    EXPECT_EQ(Canvas::Find("topUpState")->ShownText(), L10n::Get("msg.shop.iap_unavailable"));
    // The store answers after the page has given up on it. Its package still appears, and the hint
    // takes the place of the message.
    http.Release();
    app.Turn();
    EXPECT_TRUE(Canvas::Find("pay_p"));
    EXPECT_EQ(Canvas::Find("topUpState")->ShownText(), L10n::Get("ui.shop.topup.hint"));
}

}  // namespace
