#pragma once
// The shop: things for red diamonds, boxes with a skin in each, and red diamonds for money.

#include <set>

#include "shop/ShopApiClient.h"
#include "shop/ShopOffers.h"
#include "ui/UIPanelBase.h"

class ShopItemInfoUI;

// An offer as the player reads it.
struct ShopItemData {
    ShopItemServer offer;
    std::string itemName, description, priceLabel;
    const Sprite* icon = nullptr;

    explicit ShopItemData(const ShopItemServer& offer);
};

class ShopController : public UIPanelBase {
public:
    void OnBuild() override;
    void OnEnable() override;

    void ExecutePurchase(const ShopItemData& data);
    // Its answer is awaited: it can't be bought again until then, or an impatient player pays twice.
    bool IsBuying(const std::string& shopItemId) const { return _buying.contains(shopItemId); }

private:
    enum ShopTab { Offers, TopUps, Boxes };

    struct ShopItemUI {
        Ref<Button> button;
        Ref<Image> itemIcon;
        Ref<Text> quantityText, itemNameText, priceText;
    };

    static ShopItemUI BuildItem(Box& grid);
    void Init(ShopItemUI& tile, const ShopItemServer& offer);
    void RefreshCurrencyDisplay();

    Task<> PurchaseWithRedDiamond(ShopItemData data);
    void HandleReceived(const ShopItemData& data, const ItemsReceived& received);

    Ref<Text> _currencyAmountText;
    Ref<Tabs> _tabs;
    ShopOffers<ShopItemUI, ShopItemServer, ShopItemsResponse> _offers{
        "[ShopController] GetShopItems", ShopApiClient::GetShopItems, &ShopItemsResponse::shopItems,
        "ui.shop.offers.hint"};
    Ref<ShopItemInfoUI> _itemInfoPanel;  // while an offer is looked at
    std::set<std::string> _buying;
};
