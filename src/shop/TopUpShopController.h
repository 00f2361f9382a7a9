#pragma once
// The shop's page of top-ups: red diamonds for money. Whenever it is opened, what was paid for and never came is
// fetched.

#include "shop/IapManager.h"
#include "shop/ShopRow.h"

class UIPanelBase;

class TopUpShopController : public Component {
public:
    static constexpr double IAP_STORE_WAIT_SECONDS = 15;

    explicit TopUpShopController(UIPanelBase& shop) : _shop(shop) {}

    void OnCreate() override;
    void OnEnable() override;  // whenever the page is chosen

private:
    void Init(ShopRow& row, const IapPackageServer& package);
    void ShowPackages(std::vector<IapPackageServer> packages);
    std::string PriceOf(const IapPackageServer& package) const;
    void SayStoreIsMissing(const std::string& reason);
    Task<> FetchPackages();

    const Ref<UIPanelBase> _shop;
    Ref<IapManager> _iap;
    Ref<Text> _stateText;
    Rows<ShopRow> _packages;
    Busy _fetching;
};
