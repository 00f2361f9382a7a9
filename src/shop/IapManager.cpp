/*
 * Sells packages through the platform's store and has the game's server credit the red diamonds.
 * EnsureInitialized comes first: it notes which package belongs to which product and fetches the
 * prices that a purchase looks up. PurchasePackage redeems a sandbox package directly; for others
 * it has the store paid and then goes through the unconfirmed purchases, so a fresh payment takes
 * the same path as one left over. RedeemOnServer gives an empty text on success, and only then is
 * the store told. Sets of packages and transactions keep overlapping coroutines from doing the
 * same work twice.
 */
#include "shop/IapManager.h"

#include "engine/Log.h"
#include "items/PlayerCurrencyManager.h"
#include "protocol/Items.h"
#include "protocol/NetworkEvents.h"
#include "session/GameManager.h"
#include "session/LostAnswers.h"
#include "session/NetworkSender.h"
#include "shop/RedDiamondPurchase.h"
#include "ui/L10n.h"
#include "ui/Notify.h"

// ---- what is for sale

Task<bool> IapManager::EnsureInitialized(std::vector<IapPackageServer> packages) {
    std::vector<std::string> productIds;
    for (const IapPackageServer& package : packages) {
        // Nothing can be asked of the store without a product id. A sandbox package needs none, as
        // it is redeemed by its own id.
        if (package.productId.empty()) continue;
        // Noted before the store is asked, so that RedeemUnconfirmed can match purchases to
        // packages even if the prices never come.
        _productToPackageId[package.productId] = package.id;
        productIds.push_back(package.productId);
    }
    if (productIds.empty()) {
        Log::Warning("[IapManager] No productIds to initialize with.");
        co_return false;
    }
    const auto products = co_await PlatformStore::GetProducts(productIds);
    if (!products) {
        Log::Warning("[IapManager] Initialize failed: NoAnswer");
        co_return false;
    }
    _isReady = true;
    // The old prices go only when new ones are here; a repeated call that fails leaves them and
    // _isReady as they were.
    _products.clear();
    for (const StoreProduct& product : *products) _products[product.id] = product;
    Log::Info(Filled("[IapManager] Initialized with {0} products.", productIds.size()));
    co_return true;
}

std::string IapManager::GetLocalizedPrice(const std::string& productId) const {
    const auto product = _products.find(productId);
    return product == _products.end() ? "" : product->second.PriceText();
}

// ---- a package is bought

Task<> IapManager::PurchasePackage(IapPackageServer package, std::string title) {
    // insert tells whether the package was new to the set, so a second tap during a purchase ends
    // here with a notice.
    if (!_buying.insert(package.id).second) co_return Notify(L10n::Get("ui.shop.loading"));
    if (package.isSandbox) {
        // A sandbox package is not paid for, so the purchase handed over is empty and has no
        // receipt.
        const std::string fault = co_await RedeemOnServer(package.id, {});
        if (fault.empty())
            NetworkEvents::OnRequestReloadItems();
        else
            Notify(fault);
    } else {
        co_await PayFor(package.productId, title);
    }
    // Reached after success, cancelling and failure alike. A return between the insert above and
    // this line would block the package for as long as this manager lives.
    _buying.erase(package.id);
}

Task<> IapManager::PayFor(std::string productId, std::string title) {
    const auto product = _products.find(productId);
    if (product == _products.end()) {
        Log::Warning("[IapManager] Product not available: " + productId);
        co_return Notify(L10n::Get("msg.shop.iap_unavailable"));
    }
    const StorePayment payment = co_await PlatformStore::Purchase(*this, product->second, title);
    const auto fail = [&](const char* reason, const char* text) {
        Log::Warning(Filled("[IapManager] Purchase failed: {0} reason={1}", productId, reason));
        Notify(L10n::Get(text));
    };
    switch (payment) {
        case StorePayment::Cancelled: co_return fail("Cancelled", "msg.shop.purchase_cancelled");
        case StorePayment::Refused: co_return fail("Refused", "msg.shop.transaction_failed");
        // Nobody knows yet whether money was taken, so the store's list of unconfirmed purchases
        // decides. The failure text is meant for the case that the list is empty.
        case StorePayment::Unclear: co_return co_await RedeemUnconfirmed(L10n::Get("msg.shop.transaction_failed"));
        case StorePayment::Paid: co_await RedeemUnconfirmed();
    }
}

// ---- what was paid for is fetched

Task<> IapManager::RedeemUnconfirmed(std::string textIfNone) {
    const auto purchases = co_await PlatformStore::GetUnconfirmed();
    // Without an answer from the store the pending text is chosen only while some package is being
    // bought; otherwise the text is empty.
    if (!purchases) co_return Notify(_buying.empty() ? "" : L10n::Get("msg.shop.topup_pending"));
    if (purchases->empty()) Notify(textIfNone);
    for (const StorePurchase& purchase : *purchases) {
        const std::string& id = purchase.transactionId;
        Log::Info("[IapManager] ProcessPurchase: " + purchase.productId + " txn=" + id);
        const auto package = _productToPackageId.find(purchase.productId);
        if (package == _productToPackageId.end()) {
            Log::Warning("[IapManager] No server package mapped for " + purchase.productId +
                         "; leaving purchase pending.");
            // Left unconfirmed, it can be redeemed by a later call, once EnsureInitialized has
            // learnt its product.
            continue;
        }
        // Two runs of this method can overlap while they wait, and both may have got the same
        // transaction. Only the first one handles it.
        if (!_redeeming.insert(id).second) continue;
        // A transaction credited earlier, whose purchase the store still lists, skips the server
        // and goes straight to its confirmation.
        if (!_credited.contains(id) && (co_await RedeemOnServer(package->second, purchase)).empty())
            _credited.insert(id);
        if (_credited.contains(id))
            co_await PlatformStore::Confirm(id);
        else
            Notify(L10n::Get("msg.shop.topup_pending"));
        _redeeming.erase(id);
    }
}

// Gives the text of what went wrong.
Task<std::string> IapManager::RedeemOnServer(std::string packageId, StorePurchase purchase) {
    // The credit needs a player to go to, so a purchase found before the id is known waits here.
    co_await Until([] { return !GameManager::PlayerDbId().empty(); });
    const std::string playerId = GameManager::PlayerDbId();
    // Has to be read before the request leaves, so that Reckon gets the count as it stood before
    // the server could act.
    const int toldBefore = PlayerCurrencyManager::TimesTold();
    const auto answer = co_await ShopApiClient::PurchaseIap(playerId, packageId, purchase.receipt, PlatformStore::Name);
    if (!answer.record) {
        const bool isLost = answer.error.MayHideSuccess();
        Log::Warning(Filled("[IapManager] Server redeem failed ({0}): ", isLost ? "no response" : "rejected") +
                     answer.error.Describe());
        if (isLost) NetworkSender::SendRequestReplay();  // the purse may hold it already
        co_return RedDiamondPurchase::FaultText(answer.error, "msg.shop.transaction_failed");
    }
    // An answer that arrived can still be a refusal.
    if (!answer.record->success) {
        Log::Warning("[IapManager] Server redeem failed (rejected): " + purchase.transactionId);
        co_return L10n::Get("msg.shop.transaction_failed");
    }
    // The player may have changed during the wait. The credit belongs to the one who asked, so
    // another's purse is left alone, but the result is still success and the purchase gets
    // confirmed.
    if (GameManager::PlayerDbId() == playerId) TakeCredit(*answer.record, toldBefore);
    co_return "";
}

// What an earlier request brought may be in the purse already, and needn't be named again.
void IapManager::TakeCredit(const PurchaseIapResponse& credit, int toldBefore) {
    // A balance of zero or more replaces the shown one. Without it, a purchase processed before
    // can't simply be added, as it might count twice, so everything is asked for; a new one is
    // reckoned from the amount and the earlier count.
    const int added = credit.redDiamondAdded;
    if (credit.newRedDiamondBalance >= 0)
        PlayerCurrencyManager::ApplyServiceCost(CurrencyType::red_diamond, credit.newRedDiamondBalance);
    else if (credit.alreadyProcessed)
        LostAnswers::AskForEverything();
    else
        PlayerCurrencyManager::Reckon(CurrencyType::red_diamond, added, toldBefore);
    if (added > 0) NetworkEvents::OnPlayerItemLootAnimation("red_diamond", added, 0);
    OnRedDiamondCredited(added, credit.newRedDiamondBalance);
    Notify(added > 0 ? L10n::Format("msg.shop.topup_success", added) : L10n::Get("msg.shop.topup_arrived"));
}
