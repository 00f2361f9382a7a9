/*
 * Fetches the packages of red diamonds and shows each active one that has a price as a row with a
 * pay button. Sandbox packages carry their own price and appear right after the fetch; the others
 * get theirs from the store, so the list is shown a second time once EnsureInitialized has
 * succeeded. Last, payments not yet confirmed are redeemed. Opening the page and a reconnection
 * both start this, and _fetching keeps two runs from overlapping.
 */
#include "shop/TopUpShopController.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "protocol/NetworkEvents.h"
#include "ui/IconLoader.h"
#include "ui/Names.h"
#include "ui/UIPanelBase.h"

void TopUpShopController::OnCreate() {
    _iap = node.Add<IapManager>();
    Box& page = *node.Get<Box>();
    _stateText = page.Text({.align = Align::Centre, .lines = 2, .width = Fill, .name = "topUpState"});
    _packages.In(page.List({.height = Fill, .name = "packages"}),
                 [](Box& list) { return ShopRow::In(list, {.cell = 160, .picture = 96, .button = 300}); });
}

void TopUpShopController::OnEnable() {
    Listen(NetworkEvents::OnRoomReconnected, [this] { Run(FetchPackages()); });
    Run(FetchPackages());
}

void TopUpShopController::Init(ShopRow& row, const IapPackageServer& package) {
    const std::string name = Names::Given("shop", package.name);
    const std::string description = Names::About("shop", Names::KeyOf(package.name), package.description);
    const int amount = package.redDiamondAmount, bonus = package.bonusAmount;
    row.icon->Set(IconLoader::LoadShopIcon(package.productId, IconLoader::LoadCurrencyIcon("red_diamond")));
    row.about->Set(Literal(description.empty() ? name : name + "\n" + description));
    // With a bonus of 50 on 500 the title is "500 +50"; without one it is just "500".
    row.title->Set(Literal(bonus > 0 ? Filled("{0} +{1}", Grouped(amount), Grouped(bonus)) : Grouped(amount)));
    row.price->Set(Literal(PriceOf(package)));
    row.buyButton->node.name = "pay_" + package.id;
    row.buyButton->StandFor(package.id);
    row.buyButton->onClick = [this, package, name] { _shop->RunBeyondClosing(_iap->PurchasePackage(package, name)); };
}

// An empty text means that no price is known, and ShowPackages hides such a package.
std::string TopUpShopController::PriceOf(const IapPackageServer& package) const {
    if (!package.isSandbox) return _iap->GetLocalizedPrice(package.productId);
    return package.priceUsd.empty() ? "" : "$" + package.priceUsd;
}

void TopUpShopController::ShowPackages(std::vector<IapPackageServer> packages) {
    std::erase_if(packages, [this](auto& package) { return !package.isActive || PriceOf(package).empty(); });
    _packages.Show(packages, [this](ShopRow& row, const IapPackageServer& package) { Init(row, package); });
}

// One that is late may still answer.
void TopUpShopController::SayStoreIsMissing(const std::string& reason) {
    Log::Warning("[ShopController] Cửa hàng chưa sẵn sàng (" + reason + ") — chưa hiện gói nạp.");
    _stateText->Set("msg.shop.iap_unavailable");
}

// Those that need no store are there at once, however long it takes to answer.
Task<> TopUpShopController::FetchPackages() {
    if (_fetching) co_return;
    const auto fetching = _fetching.Take();
    _stateText->Set("ui.shop.loading");
    const auto answer = co_await ShopApiClient::GetIapPackages();
    if (!answer.record) {
        Log::Warning("[ShopController] GetIapPackages failed: " + answer.error.Describe());
        // Rows of an earlier fetch are taken away, so no package stands beside the message that
        // fetching failed.
        ShowPackages({});
        co_return _stateText->Set(answer.error.IsLoginOver() ? "auth.session.expired" : "ui.shop.unreachable");
    }
    const auto& packages = answer.record->iapPackages;
    ShowPackages(packages);
    const bool sells = std::ranges::any_of(packages, [](auto& one) { return one.isActive && !one.isSandbox; });
    // Without store packages on sale, the sandbox rows decide between the hint and the empty
    // market.
    if (!sells) _stateText->Set(_packages.Count() > 0 ? "ui.shop.topup.hint" : "market.empty");
    // True for an empty list as well. A single store package, even an inactive one, is enough to
    // go on.
    if (std::ranges::all_of(packages, &IapPackageServer::isSandbox)) co_return;

    // Something that was paid for may wait in the store, also when it sells nothing any more.
    if (sells) {
        _stateText->Set("ui.shop.loading_store");
        Later("the store is late", IAP_STORE_WAIT_SECONDS, [this] { SayStoreIsMissing("quá hạn chờ"); });
    }
    const bool isReady = co_await _iap->EnsureInitialized(packages);
    // Cancelled on success and failure alike, so the late warning can't overwrite the final text.
    CancelLater("the store is late");
    if (!isReady && sells) SayStoreIsMissing("khởi tạo lỗi");
    // Sandbox rows shown earlier stay in the list without the store.
    if (!isReady) co_return;
    for (const IapPackageServer& package : packages)
        if (package.isActive && !package.isSandbox && PriceOf(package).empty())
            Log::Warning("[ShopController] Cửa hàng không bán / không có giá cho gói " + package.productId +
                         " — ẩn gói này.");
    // Prices from the store may be known only now, so packages hidden the first time can pass the
    // filter.
    ShowPackages(packages);
    if (sells) _stateText->Set("ui.shop.topup.hint");
    _shop->RunBeyondClosing(_iap->RedeemUnconfirmed());
}
