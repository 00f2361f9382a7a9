#pragma once
// The shop's page of top-ups: red diamonds for money. Whenever it is opened, what was paid for and never came is
// fetched.

#include "engine/Widgets.h"
#include "shop/IapManager.h"

class UIPanelBase;

class TopUpShopController : public Component {
public:
    explicit TopUpShopController(UIPanelBase& shop) : _shop(shop) {}

    void OnCreate() override;
    void OnEnable() override;  // whenever the page is chosen

private:
    struct PackageUI {
        Ref<Image> icon;
        Ref<Text> nameText, rdAmountText;
        Ref<Button> buyButton;
        Ref<Text> priceText;
    };

    static PackageUI BuildPackage(Box& list);
    void Init(PackageUI& row, const IapPackageServer& package);
    void ShowPackages(std::vector<IapPackageServer> packages);
    std::string PriceOf(const IapPackageServer& package) const;
    Task<> FetchPackages();

    const Ref<UIPanelBase> _shop;
    Ref<IapManager> _iap;
    Ref<Text> _stateText;
    Rows<PackageUI> _packages;
    Busy _fetching;
};
