#include "shop/ShopApiClient.h"

static constexpr GatewayClient Gateway("ShopApiClient");

Task<GatewayAnswer<ShopItemsResponse>> ShopApiClient::GetShopItems() {
    co_return co_await Gateway.Get<ShopItemsResponse>("/api/shop/items");
}

Task<GatewayAnswer<PurchaseRDResponse>> ShopApiClient::PurchaseWithRedDiamond(std::string playerId,
                                                                              std::string shopItemId) {
    co_return co_await Gateway.Post<PurchaseRDResponse>(
        "/api/shop/purchase/red-diamond", Value::Map({{"playerId", playerId}, {"shopItemId", shopItemId}}));
}
