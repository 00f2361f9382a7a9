#pragma once
// The shop's service: what is sold for red diamonds, and what red diamonds are sold for.

#include "protocol/Price.h"
#include "session/GatewayClient.h"

struct ShopItemServer {
    std::string id;
    std::string itemId, mountId, skinBoxId;  // what is sold: one of them
    std::string shopItemType;
    std::string name, description;
    int priceRedDiamond = 0;  // 0 is free
    int quantity = 0;
    bool isActive = false;

    void Read(const Fields& in) {
        in("id", id)("itemId", itemId)("mountId", mountId)("skinBoxId", skinBoxId)("shopItemType", shopItemType);
        in("name", name)("description", description)("quantity", quantity)("isActive", isActive);
        priceRedDiamond = PriceIn(in, "priceRedDiamond");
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
        in("success", success)("itemsReceived", itemsReceived);
        newRedDiamondBalance = in.Amount({"newRedDiamondBalance"});
    }
};

struct IapPackageServer {
    std::string id, productId;  // the shop's name for it, and the platform store's
    std::string name, description;
    int redDiamondAmount = 0, bonusAmount = 0;
    std::string priceUsd;  // only for a sandbox package, which no store sells
    bool isActive = false, isSandbox = false;

    void Read(const Fields& in) {
        in("id", id)("productId", productId)("name", name)("description", description);
        in("redDiamondAmount", redDiamondAmount)("bonusAmount", bonusAmount)("priceUsd", priceUsd);
        in("isActive", isActive)("isSandbox", isSandbox);
    }
};

struct IapPackagesResponse {
    std::vector<IapPackageServer> iapPackages;

    void Read(const Fields& in) { in("iapPackages", iapPackages); }
};

struct PurchaseIapResponse {
    bool success = false;
    int redDiamondAdded = 0;
    bool alreadyProcessed = false;      // by an earlier request, whose answer may have been lost
    int64_t newRedDiamondBalance = -1;  // less than 0: the server tells none

    void Read(const Fields& in) {
        in("success", success)("redDiamondAdded", redDiamondAdded)("alreadyProcessed", alreadyProcessed);
        newRedDiamondBalance = in.Amount({"newRedDiamondBalance"});
    }
};

class ShopApiClient {
public:
    static Task<GatewayAnswer<ShopItemsResponse>> GetShopItems();
    static Task<GatewayAnswer<PurchaseRDResponse>> PurchaseWithRedDiamond(std::string playerId, std::string shopItemId);

    static Task<GatewayAnswer<IapPackagesResponse>> GetIapPackages();
    // Credits what was paid to a store, once for each receipt, however often it is asked.
    static Task<GatewayAnswer<PurchaseIapResponse>> PurchaseIap(std::string playerId, std::string iapPackageId,
                                                                std::string receipt, std::string store);
};
