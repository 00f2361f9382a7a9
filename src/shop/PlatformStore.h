#pragma once
// The platform's store, which takes the money. It hands a purchase over again and again until that is confirmed, also
// to the next start of the game, and until then it doesn't sell the same thing again.
//
// The practice server plays it. A platform with a store of its own brings another PlatformStore.cpp.

#include <optional>
#include <string>
#include <vector>

#include "engine/Task.h"
#include "protocol/Fields.h"

class Component;

struct StoreProduct {
    std::string id;
    std::string localizedPriceString, isoCurrencyCode;
    int64_t priceMillionths = 0;

    std::string PriceText() const;  // empty: it can't be bought
    void Read(const Fields& in) {
        in("id", id)("localizedPriceString", localizedPriceString)("isoCurrencyCode", isoCurrencyCode);
        in("priceMillionths", priceMillionths);
    }
};

struct StorePurchase {
    std::string transactionId, productId, receipt;

    void Read(const Fields& in) { in("transactionId", transactionId)("productId", productId)("receipt", receipt); }
};

enum class StorePayment : uint8_t { Paid, Cancelled, Refused, Unclear };  // unclear: what is unconfirmed tells

class PlatformStore {
public:
    static constexpr const char* Name = "google";  // for the game's server, which checks the receipts

    // Those of them that it sells. Nothing: there is no store here.
    static Task<std::optional<std::vector<StoreProduct>>> GetProducts(std::vector<std::string> productIds);
    // Asks the player first. The question goes with its asker.
    static Task<StorePayment> Purchase(Component& asker, StoreProduct product, std::string title);
    static Task<std::optional<std::vector<StorePurchase>>> GetUnconfirmed();  // nothing: it didn't answer
    static Task<> Confirm(std::string transactionId);
};
