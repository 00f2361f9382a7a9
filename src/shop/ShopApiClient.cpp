/*
 * Turns each call into one gateway request and hands the answer back as it is, error included, so
 * judging a failure is left to the caller. The lists are fetched with GET, the purchases sent with
 * POST.
 */
#include "shop/ShopApiClient.h"

static constexpr GatewayClient Gateway("ShopApiClient");

Task<GatewayAnswer<ShopItemsResponse>> ShopApiClient::GetShopItems() {
    co_return co_await Gateway.Get<ShopItemsResponse>("/api/shop/items");
}

// The strings are taken by value, since the coroutine may outlive those of its caller.
Task<GatewayAnswer<PurchaseRDResponse>> ShopApiClient::PurchaseWithRedDiamond(std::string playerId,
                                                                              std::string shopItemId) {
    co_return co_await Gateway.Post<PurchaseRDResponse>(
        "/api/shop/purchase/red-diamond", Value::Map({{"playerId", playerId}, {"shopItemId", shopItemId}}));
}

Task<GatewayAnswer<IapPackagesResponse>> ShopApiClient::GetIapPackages() {
    co_return co_await Gateway.Get<IapPackagesResponse>("/api/shop/iap-packages");
}

// The receipt travels with the name of its store, as the server has to know whose receipt it
// checks.
Task<GatewayAnswer<PurchaseIapResponse>> ShopApiClient::PurchaseIap(std::string playerId, std::string iapPackageId,
                                                                    std::string receipt, std::string store) {
    co_return co_await Gateway.Post<PurchaseIapResponse>(
        "/api/shop/purchase/iap",
        Value::Map({{"playerId", playerId}, {"iapPackageId", iapPackageId}, {"receipt", receipt}, {"store", store}}));
}
