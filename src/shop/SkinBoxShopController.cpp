#include "shop/SkinBoxShopController.h"

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "protocol/NetworkEvents.h"
#include "session/Cosmetics.h"
#include "session/GameManager.h"
#include "shop/RedDiamondPurchase.h"
#include "shop/SkinBoxResultPopup.h"
#include "ui/IconLoader.h"
#include "ui/L10n.h"
#include "ui/Notify.h"
#include "ui/PanelDirectory.h"
#include "ui/PromptManager.h"

void SkinBoxShopController::OnCreate() {
    Box& page = *node.Get<Box>();
    _stateText = page.Text({.align = Align::Centre, .lines = 1, .width = Fill, .name = "boxesState"});
    _boxes.In(page.List({.height = Fill, .name = "boxes"}),
              [](Box& list) { return ShopRow::In(list, {.cell = 208, .picture = 192, .button = 240}); });
}

void SkinBoxShopController::OnEnable() {
    Listen(NetworkEvents::OnRoomReconnected, [this] {
        if (_boxes.Count() == 0) Run(FetchBoxes());
    });
    Run(FetchBoxes());
}

// ---- what is on sale

static std::string NameOf(const SkinBoxData& box) {
    return L10n::GetOrFallback("shop." + box.boxKey + ".name", box.name);
}

void SkinBoxShopController::Init(ShopRow& row, const SkinBoxData& box) {
    row.icon->Set(IconLoader::LoadSkinBoxIcon(box.boxKey));
    row.title->Set(Literal(NameOf(box)));
    row.about->Set(Literal(L10n::GetOrFallback("shop." + box.boxKey + ".desc", box.description)));
    row.price->Set(Filled("<sprite name=\"red_diamond\"> {0}", box.priceRedDiamond));
    row.buyButton->node.name = "open_" + box.boxKey;
    row.buyButton->onClick = [this, box] { OnBuyClicked(box); };
}

Task<> SkinBoxShopController::FetchBoxes() {
    if (_fetching) co_return;
    const auto fetching = _fetching.Take();
    _boxes.Show(std::vector<SkinBoxData>(), [](auto&, auto&) {});
    _stateText->Set("ui.shop.loading");
    auto answer = co_await SkinBoxApiClient::GetSkinBoxes();
    if (!answer.record) {
        Log::Warning("[SkinBoxShopController] GetSkinBoxes failed: " + answer.error.Describe());
        co_return _stateText->Set("ui.shop.unreachable");
    }
    auto& boxes = answer.record->data;
    std::erase_if(boxes, [](const SkinBoxData& box) { return !box.isActive; });
    _boxes.Show(boxes, [this](ShopRow& row, const SkinBoxData& box) { Init(row, box); });
    _stateText->Set(boxes.empty() ? "market.empty" : "ui.shop.boxes.hint");
}

// ---- a box is opened

void SkinBoxShopController::OnBuyClicked(const SkinBoxData& box) {
    if (GameManager::PlayerDbId().empty())
        return Log::Warning("[SkinBoxShopController] PlayerId rỗng — không thể mua.");
    PromptManager::ShowConfirm(
        *this, "ui.shop.buy_skinbox_title",
        L10n::Format("ui.shop.buy_skinbox_msg", Literal(NameOf(box)).escaped, box.priceRedDiamond),
        [this, box] { _shop->RunBeyondClosing(OpenSkinBox(box)); });
}

Task<> SkinBoxShopController::OpenSkinBox(SkinBoxData box) {
    const RedDiamondPurchase purchase(box.priceRedDiamond);
    // Without boxes it says why there are none: they may be fetched anew meanwhile.
    const auto say = [this](const char* key) {
        if (_boxes.Count() > 0) _stateText->Set(key);
    };
    say("ui.shop.loading");
    const auto answer =
        co_await SkinBoxApiClient::OpenSkinBox(GameManager::PlayerDbId(), box.boxKey, box.priceRedDiamond);
    say("ui.shop.boxes.hint");
    if (!purchase.IsOfThisLogin()) co_return;
    if (const GatewayError& error = answer.error; !answer.record) {
        Log::Warning(Filled("[SkinBoxShopController] DoPurchase error: status={0} msg={1} raw={2}", error.statusCode,
                            error.serverMessage, error.rawError));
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
        RedDiamondPurchase::AskForGoods();
        co_return Notify(L10n::Format("msg.shop.purchase_success", NameOf(box)));
    }
    Cosmetics::AddSkinToCache(*result.data);
    if (auto* popup = PanelDirectory::Get<SkinBoxResultPopup>()) popup->Show(*result.data);
}
