#pragma once
// The shop's page of boxes. Each holds one skin, and nobody knows which.

#include "engine/Widgets.h"
#include "shop/SkinBoxApiClient.h"

class UIPanelBase;

class SkinBoxShopController : public Component {
public:
    explicit SkinBoxShopController(UIPanelBase& shop) : _shop(shop) {}

    void OnCreate() override;
    void OnEnable() override;  // whenever the page is chosen

private:
    struct SkinBoxItemUI {
        Ref<Image> iconImage;
        Ref<Text> nameText, descriptionText;
        Ref<Button> buyButton;
        Ref<Text> priceText;
    };

    static SkinBoxItemUI BuildBox(Box& list);
    void Init(SkinBoxItemUI& row, const SkinBoxData& box);
    Task<> FetchBoxes();
    void OnBuyClicked(const SkinBoxData& box);
    Task<> OpenSkinBox(SkinBoxData box);

    const Ref<UIPanelBase> _shop;
    Ref<Text> _stateText;
    Rows<SkinBoxItemUI> _boxes;
    Busy _fetching;
};
