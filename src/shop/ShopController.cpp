/*
 * Builds the shop window with its three tabs and carries a purchase for red diamonds from the tap
 * to the goods. A tapped tile opens ShopItemInfoUI, whose buy button calls ExecutePurchase. That
 * notes the offer in _buying and starts PurchaseWithRedDiamond, which asks the server, charges the
 * purse and passes the goods to HandleReceived. The info panel reads _buying too, to keep its
 * button dead while the offer's answer is out.
 */
#include "shop/ShopController.h"

#include "engine/Log.h"
#include "items/LootDispatcher.h"
#include "items/PlayerCurrencyManager.h"
#include "protocol/Cosmetics.h"
#include "protocol/NetworkEvents.h"
#include "session/Cosmetics.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"
#include "shop/RedDiamondPurchase.h"
#include "shop/ShopItemInfoUI.h"
#include "shop/SkinBoxShopController.h"
#include "shop/TopUpShopController.h"
#include "ui/IconLoader.h"
#include "ui/L10n.h"
#include "ui/Names.h"
#include "ui/Notify.h"

void ShopController::OnBuild() {
    constexpr float Height = 1040;  // of all pages, or the window would jump
    auto& box = Window(*this, "ui.shop.title", {.width = 1040, .name = "shopPanel"});
    auto& head = box.Row({.gap = 16, .width = Fit});
    auto& balance = head.Row({.frame = "ui/strip", .gap = 12, .width = Fit});
    balance.Image("Icons/Inline/red_diamond");
    _currencyAmountText = balance.Text({.width = Fit, .name = "balance"});
    LootDispatcher::RegisterDynamicTarget("red_diamond", balance);
    head.Button(Literal("+"), [this] { _tabs->Select(TopUps); },
                {.style = ButtonStyle::Green, .width = 104, .name = "topUp"});
    _tabs = box.Tabs({"ui.shop.offers", "ui.shop.topup", "ui.shop.boxes"});

    auto& offers = box.Column({.height = Height});
    _offers.state = offers.Text({.align = Align::Centre, .lines = 1, .width = Fill, .name = "offersState"});
    _offers.rows.In(offers.List({.columns = 3, .gap = 16, .height = Fill, .name = "offers"}), BuildItem);
    // Has to be set before OnEnable opens the offers, because Fetch hands it to the rows at once.
    _offers.fill = [this](ShopItemUI& tile, const ShopItemServer& offer) { Init(tile, offer); };
    _tabs->Shows(Offers, offers);

    auto& topUps = box.Column({.height = Height});
    topUps.node.Add<TopUpShopController>(*this);
    _tabs->Shows(TopUps, topUps);

    auto& boxes = box.Column({.height = Height});
    boxes.node.Add<SkinBoxShopController>(*this);
    _tabs->Shows(Boxes, boxes);
}

void ShopController::OnEnable() {
    // The listener hears only of changes, so the balance is also read once at each opening.
    Listen(PlayerCurrencyManager::OnCurrencyChanged, &ShopController::RefreshCurrencyDisplay);
    RefreshCurrencyDisplay();
    _tabs->SelectSilently(Offers);
    _offers.Open(*this);
}

void ShopController::RefreshCurrencyDisplay() {
    _currencyAmountText->Set(Literal(Grouped(PlayerCurrencyManager::Balance(CurrencyType::red_diamond))));
}

// ---- what is on sale

// What has no picture looks like a box, but for a mount.
static const Sprite* IconOf(const ShopItemServer& offer) {
    // The order decides. A skin box goes by its skinBoxId, then anything with an itemId by that,
    // and an offer with neither item nor mount by its own id. Only a mount gets to the last line,
    // which passes along an icon for its type.
    if (offer.shopItemType == "skin_box") return IconLoader::LoadSkinBoxIcon(offer.skinBoxId);
    if (!offer.itemId.empty()) return IconLoader::LoadSkinBoxIcon(offer.itemId);
    if (offer.mountId.empty()) return IconLoader::LoadSkinBoxIcon(offer.id);
    return IconLoader::LoadShopIcon(offer.mountId, IconLoader::LoadMountIconByType(offer.mountId, 0));
}

// A price above 0 becomes a sprite tag and the grouped number, so the label has to be shown with
// markup on. A price of 0 becomes the word for free.
ShopItemData::ShopItemData(const ShopItemServer& server)
    : offer(server),
      itemName(Names::Given("shop", server.name)),
      description(Names::About("shop", Names::KeyOf(server.name), server.description)),
      priceLabel(server.priceRedDiamond > 0 ? "<sprite name=\"red_diamond\"> " + Grouped(server.priceRedDiamond)
                                            : L10n::Get("ui.shop.free")),
      icon(IconOf(server)) {}

ShopController::ShopItemUI ShopController::BuildItem(Box& grid) {
    auto& tile = grid.Button({}, {.frame = "ui/cell/common", .width = 300, .height = 336});
    auto& icon = tile.Add<Image>({.at = At::Top, .width = 192, .height = 192, .margin = {.top = 16}}, nullptr,
                                 ImageOptions{.fits = true});
    auto& quantity =
        tile.Text({.outline = Palette::Ink, .at = At::TopRight, .width = Fit, .margin = {.top = 160, .right = 24}});
    auto& words = tile.Column({.gap = 4, .at = At::Bottom, .width = 276, .margin = {.bottom = 16}});
    auto& name = words.Text({.minSize = TextSize::Small, .align = Align::Centre, .lines = 1, .width = Fill});
    auto& price =
        words.Text({.align = Align::Centre, .markup = true, .lines = 1, .outline = Palette::Ink, .width = Fill});
    // The order has to match the fields of ShopItemUI, as three of them are texts and a swap would
    // compile.
    return {tile, icon, quantity, name, price};
}

void ShopController::Init(ShopItemUI& tile, const ShopItemServer& offer) {
    const ShopItemData data(offer);
    tile.button->node.name = "offer_" + offer.id;
    // The handler keeps a copy of the data, as the offer is only a reference and the tap comes
    // long after this call.
    tile.button->onClick = [this, data] { _itemInfoPanel = ShopItemInfoUI::Show(*this, data); };
    tile.itemIcon->Set(data.icon);
    // Shown from 2 upwards: 5 reads ×5, while 1 goes unsaid.
    tile.quantityText->Set(Literal("×" + std::to_string(offer.quantity)));
    tile.quantityText->Show(offer.quantity > 1);
    tile.itemNameText->Set(Literal(data.itemName));
    tile.priceText->Set(data.priceLabel);
}

// ---- a purchase

static void Fail(const std::string& text) {
    Log::Warning("[ShopItemInfoUI] Purchase failed: " + text);
    Notify(text);
}

void ShopController::ExecutePurchase(const ShopItemData& data) {
    if (GameManager::PlayerDbId().empty()) return Fail(L10n::Get("msg.player_info_not_found"));
    // insert tells whether the id is new, so a second try for the same offer does nothing while
    // the first is out, and other offers can still be bought. The request runs on when the shop
    // closes, or its answer would go unheard.
    if (_buying.insert(data.offer.id).second) RunBeyondClosing(PurchaseWithRedDiamond(data));
}

Task<> ShopController::PurchaseWithRedDiamond(ShopItemData data) {
    const RedDiamondPurchase purchase(data.offer.priceRedDiamond);
    const auto answer = co_await ShopApiClient::PurchaseWithRedDiamond(GameManager::PlayerDbId(), data.offer.id);
    // Comes before every early return, or a failed purchase would leave the offer locked. The
    // panel is refreshed after it, since RefreshBuy asks IsBuying. That panel may be gone by now,
    // or show another offer, for which it checks its own id.
    _buying.erase(data.offer.id);
    if (_itemInfoPanel) _itemInfoPanel->RefreshBuy();
    if (!purchase.IsOfThisLogin()) co_return;
    if (!answer.record) {
        Log::Warning("[ShopController] PurchaseRD error: " + answer.error.Describe());
        // The server may have sold it although no proper answer came, so purse and goods are asked
        // for anew instead of being guessed.
        if (answer.error.MayHideSuccess()) RedDiamondPurchase::AskForGoods();
        co_return Fail(RedDiamondPurchase::FaultText(answer.error));
    }
    if (!answer.record->success) co_return Fail(L10n::Get("msg.shop.transaction_failed"));
    // A told balance of 700 makes the purse 700; with -1 the price is taken off instead.
    purchase.Charge(answer.record->newRedDiamondBalance);
    HandleReceived(data, answer.record->itemsReceived);
}

void ShopController::HandleReceived(const ShopItemData& data, const ItemsReceived& received) {
    if (received.type == "skin_box") {
        const PlayerSkinData skin{received.skinId, GameManager::PlayerDbId(), received.skinType, received.evolved,
                                  received.boxKey};
        // Cached before the event goes out, so that its listeners can find the skin there. They
        // get a pointer to a local, which they must not keep beyond the call.
        Cosmetics::AddSkinToCache(skin);
        NetworkEvents::OnOpenSkinBoxResult(true, "", &skin);  // its popup tells the player
        return NetworkSender::SendLoadPlayerSkins();
    }
    if (received.type == "building_skin")
        return Notify(
            L10n::Format("msg.shop.box_opened_building", Names::BuildingSkin(received.skinKey, received.buildingType)));
    // Any other type counts as items, which are loaded again because the answer doesn't say what
    // they are.
    NetworkEvents::OnRequestReloadItems();
    Notify(L10n::Format("msg.shop.purchase_success", data.itemName));
}
