#pragma once
// The shop's page of boxes. Each holds one skin, and nobody knows which.

#include "shop/ShopRow.h"
#include "shop/SkinBoxApiClient.h"

class UIPanelBase;

class SkinBoxShopController : public Component {
public:
    explicit SkinBoxShopController(UIPanelBase& shop) : _shop(shop) {}

    void OnCreate() override;
    void OnEnable() override;  // whenever the page is chosen

private:
    void Init(ShopRow& row, const SkinBoxData& box);
    Task<> FetchBoxes();
    void OnBuyClicked(const SkinBoxData& box);
    Task<> OpenSkinBox(SkinBoxData box);

    const Ref<UIPanelBase> _shop;
    Ref<Text> _stateText;
    Rows<ShopRow> _boxes;
    Busy _fetching;
};
