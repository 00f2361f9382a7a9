#pragma once
// The shop's page of boxes. Each holds one skin, and nobody knows which.

#include "shop/ShopOffers.h"
#include "shop/ShopRow.h"
#include "shop/SkinBoxApiClient.h"

class UIPanelBase;

class SkinBoxShopController : public Component {
public:
    explicit SkinBoxShopController(UIPanelBase& shop) : _shop(shop) {}

    void OnCreate() override;
    void OnEnable() override { _boxes.Open(*this); }  // whenever the page is chosen

private:
    void Init(ShopRow& row, const SkinBoxData& box);
    void OnBuyClicked(const SkinBoxData& box);
    Task<> OpenSkinBox(SkinBoxData box);

    const Ref<UIPanelBase> _shop;
    ShopOffers<ShopRow, SkinBoxData, SkinBoxesResponse> _boxes{"[SkinBoxShopController] GetSkinBoxes",
                                                               SkinBoxApiClient::GetSkinBoxes, &SkinBoxesResponse::data,
                                                               "ui.shop.boxes.hint"};
};
