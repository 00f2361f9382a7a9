#pragma once
// The shop's service: what is sold for red diamonds, and its purchase.

#include "session/GatewayClient.h"

struct ShopItemServer {
    std::string id;
    std::string itemId, mountId, skinBoxId;  // what is sold: one of them
    std::string shopItemType;
    std::string name, description;
    int priceRedDiamond = 0;  // 0 or less is free
    int quantity = 0;
    bool isActive = false;

    void Read(const Fields& in) {
        in("id", id)("itemId", itemId)("mountId", mountId)("skinBoxId", skinBoxId)("shopItemType", shopItemType);
        in("name", name)("description", description)("priceRedDiamond", priceRedDiamond)("quantity", quantity);
        in("isActive", isActive);
    }
};

struct ShopItemsResponse {
    std::vector<ShopItemServer> shopItems;

    void Read(const Fields& in) { in("shopItems", shopItems); }
};

struct ItemsReceived {
    std::string type;                      // "skin_box", "building_skin", anything else for items
    std::string skinId, skinType, boxKey;  // of a skin from a box
    int evolved = 0;                       // its level
    std::string buildingType, skinKey;     // of a building's new look

    void Read(const Fields& in) {
        in("type", type)("skinId", skinId)("skinType", skinType)("evolved", evolved)("boxKey", boxKey);
        in("buildingType", buildingType)("skinKey", skinKey);
    }
};

struct PurchaseRDResponse {
    bool success = false;
    int64_t newRedDiamondBalance = -1;  // less than 0: the server tells none
    ItemsReceived itemsReceived;

    void Read(const Fields& in) {
        in("success", success);
        newRedDiamondBalance = in.Amount({"newRedDiamondBalance"});
        if (const Value* received = in.FindMap("itemsReceived")) itemsReceived.Read(Fields(*received));
    }
};

class ShopApiClient {
public:
    static Task<GatewayAnswer<ShopItemsResponse>> GetShopItems();
    static Task<GatewayAnswer<PurchaseRDResponse>> PurchaseWithRedDiamond(std::string playerId, std::string shopItemId);
};
