#pragma once
// One offer of the shop: what it is, and the button that buys it. Made for it, and gone with it.

#include "shop/ShopController.h"
#include "ui/PanelForOnce.h"

class ShopItemInfoUI : public PanelForOnce {
public:
    static ShopItemInfoUI& Show(ShopController& shop, const ShopItemData& data);

    ShopItemInfoUI(ShopController& shop, ShopItemData data) : _shop(shop), _data(std::move(data)) {}

    void OnBuild() override;
    void RefreshBuy();

private:
    void OnBuyClicked();

    const Ref<ShopController> _shop;
    const ShopItemData _data;
    Ref<Button> _buyButton;
};
