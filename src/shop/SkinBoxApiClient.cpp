/*
 * Turns each skin box request into one gateway call and returns the gateway's answer as it came,
 * so the caller tells a failed call from a record.
 */
#include "shop/SkinBoxApiClient.h"

static constexpr GatewayClient Gateway("SkinBoxApiClient");

Task<GatewayAnswer<SkinBoxesResponse>> SkinBoxApiClient::GetSkinBoxes() {
    co_return co_await Gateway.Get<SkinBoxesResponse>("/skin/boxes");
}

Task<GatewayAnswer<SkinBoxesResponse>> SkinBoxApiClient::GetSkinInventory(std::string playerId) {
    co_return co_await Gateway.Get<SkinBoxesResponse>("/skin/inventory/" + playerId);
}

// The strings come by value, so each stays alive however long the coroutine waits.
Task<GatewayAnswer<OpenSkinBoxResponse>> SkinBoxApiClient::OpenSkinBox(std::string playerId, std::string boxKey,
                                                                       int priceRedDiamond) {
    co_return co_await Gateway.Post<OpenSkinBoxResponse>(
        "/skin/open-box",
        Value::Map({{"playerId", playerId}, {"boxKey", boxKey}, {"priceRedDiamond", priceRedDiamond}}));
}
