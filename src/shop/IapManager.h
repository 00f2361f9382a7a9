#pragma once
// Top-ups: the platform's store takes the money, the game's server credits the red diamonds, and only then the purchase
// is confirmed to the store. Until that is done the store hands it over again, and the server credits each only once.
// So neither a killed game nor a lost answer costs the player anything.

#include <map>
#include <set>

#include "engine/Node.h"
#include "shop/PlatformStore.h"
#include "shop/ShopApiClient.h"

class IapManager : public Component {
public:
    // Asks the store for its prices. False: it sells nothing here.
    Task<bool> EnsureInitialized(std::vector<IapPackageServer> packages);
    std::string GetLocalizedPrice(const std::string& productId) const;  // empty: it isn't for sale

    // Both tell the player how it went, and must not end before their time.
    Task<> PurchasePackage(IapPackageServer package, std::string title);
    Task<> RedeemUnconfirmed(std::string textIfNone = "");

    // ---- used nowhere else

    // After each credit: how many red diamonds came, and the new balance, or -1 if the server didn't tell it.
    static constinit inline Event<int, int64_t> OnRedDiamondCredited;
    bool IsReady() const { return _isReady; }  // the store has named its prices

private:
    Task<> PayFor(std::string productId, std::string title);
    Task<std::string> RedeemOnServer(std::string packageId, StorePurchase purchase);
    void TakeCredit(const PurchaseIapResponse& credit, int toldBefore);

    bool _isReady = false;
    std::map<std::string, StoreProduct> _products;
    std::map<std::string, std::string> _productToPackageId;
    std::set<std::string> _buying;     // packages
    std::set<std::string> _redeeming;  // transactions, none of them twice at once
    std::set<std::string> _credited;   // those that only wait for their confirmation
};
