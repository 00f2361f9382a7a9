/*
 * Shows one offer and passes the player's yes on to the shop that opened it. The shop calls
 * RefreshBuy when a purchase has been answered, since the panel can be opened again for an offer
 * that is still being bought.
 */
#include "shop/ShopItemInfoUI.h"

ShopItemInfoUI& ShopItemInfoUI::Show(ShopController& shop, const ShopItemData& data) {
    return OpenFor<ShopItemInfoUI>(shop, "ShopItemInfo", shop, data);
}

void ShopItemInfoUI::OnBuild() {
    auto& box = Window(*this, "ui.shop.offer", {.width = 880, .name = "offer"});
    auto& page = box.Row({.frame = "ui/page", .padding = All(28), .gap = 28});
    page.Add<Image>({.width = 192, .height = 192}, _data.icon, ImageOptions{.fits = true});
    auto& about = page.Column({.gap = 12, .width = Fill});
    about.Heading(Literal(_data.itemName), {.minSize = TextSize::Normal, .lines = 2, .width = Fill});
    about.Text(Literal(_data.description), {.colour = Palette::Quiet});
    about.Text(_data.priceLabel, {.markup = true, .name = "offerPrice"});

    auto& answers = box.Row({.gap = 32});
    answers.Button("ui.common.cancel", [this] { Close(); }, {.style = ButtonStyle::Blue, .name = "cancelPurchase"});
    _buyButton = answers.Button("market.buy", [this] { OnBuyClicked(); }, {.style = ButtonStyle::Green, .name = "buy"});
    // Also needed at the start, for an offer whose purchase is still out.
    RefreshBuy();
}

void ShopItemInfoUI::RefreshBuy() { _buyButton->reacts = !_shop->IsBuying(_data.offer.id); }

void ShopItemInfoUI::OnBuyClicked() {
    // _shop and _data are read after Close, so this relies on the panel outliving that call.
    Close();
    _shop->ExecutePurchase(_data);
}
