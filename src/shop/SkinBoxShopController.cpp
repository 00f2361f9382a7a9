/*
 * Lists the skin boxes on sale and takes a purchase from the button through a confirmation to the
 * server and its result. Init fills the rows, whose button leads to OnBuyClicked; only a confirmed
 * prompt starts OpenSkinBox. That coroutine runs on the shop panel, asks the server first and
 * charges the diamonds only after a success. A won skin then goes into the cache and a popup; if
 * none came, a notice tells of the purchase.
 */
#include "shop/SkinBoxShopController.h"

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "session/Cosmetics.h"
#include "session/GameManager.h"
#include "shop/RedDiamondPurchase.h"
#include "shop/SkinBoxResultPopup.h"
#include "ui/IconLoader.h"
#include "ui/L10n.h"
#include "ui/Names.h"
#include "ui/Notify.h"
#include "ui/PanelDirectory.h"
#include "ui/PromptManager.h"

void SkinBoxShopController::OnCreate() {
    Box& page = *node.Get<Box>();
    _boxes.state = page.Text({.align = Align::Centre, .lines = 2, .width = Fill, .name = "boxesState"});
    _boxes.rows.In(page.List({.height = Fill, .name = "boxes"}),
                   [](Box& list) { return ShopRow::In(list, {.cell = 208, .picture = 192, .button = 240}); });
    _boxes.fill = [this](ShopRow& row, const SkinBoxData& box) { Init(row, box); };
}

// ---- what is on sale

void SkinBoxShopController::Init(ShopRow& row, const SkinBoxData& box) {
    row.icon->Set(IconLoader::LoadSkinBoxIcon(box.boxKey));
    row.title->Set(Literal(Names::Thing("shop", box.boxKey, box.name)));
    row.about->Set(Literal(Names::About("shop", box.boxKey, box.description)));
    row.price->Set(Filled("<sprite name=\"red_diamond\"> {0}", box.priceRedDiamond));
    row.buyButton->node.name = "open_" + box.boxKey;
    row.buyButton->StandFor(box.boxKey);
    // The box is captured by value, so the button keeps the price that its row shows.
    row.buyButton->onClick = [this, box] { OnBuyClicked(box); };
}

// ---- a box is opened

void SkinBoxShopController::OnBuyClicked(const SkinBoxData& box) {
    if (GameManager::PlayerDbId().empty())
        return Log::Warning("[SkinBoxShopController] PlayerId rỗng — không thể mua.");
    PromptManager::ShowConfirm(
        *this, "ui.shop.buy_skinbox_title",
        L10n::Format("ui.shop.buy_skinbox_msg", Literal(Names::Thing("shop", box.boxKey, box.name)).escaped,
                     box.priceRedDiamond),
        [this, box] { _shop->RunBeyondClosing(OpenSkinBox(box)); });
}

// The box is a copy, since the prompt's callback may be gone before the answer comes.
Task<> SkinBoxShopController::OpenSkinBox(SkinBoxData box) {
    // Made before the wait, so that IsOfThisLogin can tell afterwards whether the login has
    // changed.
    const RedDiamondPurchase purchase(box.priceRedDiamond);
    // Without boxes it says why there are none: they may be fetched anew meanwhile.
    const auto say = [this](const char* key) {
        if (_boxes.rows.Count() > 0) _boxes.state->Set(key);
    };
    say("ui.shop.loading");
    const auto answer =
        co_await SkinBoxApiClient::OpenSkinBox(GameManager::PlayerDbId(), box.boxKey, box.priceRedDiamond);
    say("ui.shop.boxes.hint");
    // After another login the answer belongs to somebody else: nothing is charged, cached or
    // shown.
    if (!purchase.IsOfThisLogin()) co_return;
    if (const GatewayError& error = answer.error; !answer.record) {
        Log::Warning(Filled("[SkinBoxShopController] DoPurchase error: status={0} msg={1} raw={2}", error.statusCode,
                            error.serverMessage, error.rawError));
        // A fault that may hide a success could mean that the box was paid for, so the goods are
        // asked for and the message is not the plain failure.
        if (error.MayHideSuccess()) RedDiamondPurchase::AskForGoods();
        co_return PromptManager::ShowMessage(error.MayHideSuccess() ? "ui.shop.error" : "ui.shop.failed",
                                             Literal(RedDiamondPurchase::FaultText(error)));
    }
    const OpenSkinBoxResponse& result = *answer.record;
    if (!result.success)
        co_return PromptManager::ShowMessage(
            "ui.shop.failed", Literal(L10n::GetServerMsg("msg", result.message, "msg.shop.transaction_failed")));
    purchase.Charge();
    if (!result.data) {  // paid all the same
        // With no skin in the answer there is nothing to put in the cache, so the goods are asked
        // for instead.
        RedDiamondPurchase::AskForGoods();
        co_return Notify(L10n::Format("msg.shop.purchase_success", Names::Thing("shop", box.boxKey, box.name)));
    }
    Cosmetics::AddSkinToCache(*result.data);
    if (auto* popup = PanelDirectory::Get<SkinBoxResultPopup>()) popup->Show(*result.data);
}
