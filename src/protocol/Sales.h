/*
 * Reports the outcome of a sale, in one struct for each sort of goods, each with its own event.
 * All three tell what was paid and the seller's new total; only the one for items also names the
 * currency and says whether a mount was sold.
 */
#pragma once
// What the game pays for things, skins and outfits.

#include "engine/Event.h"
#include "protocol/Fields.h"

struct SellItemResultMessage {
    bool success = false;
    std::string itemId;
    bool isMount = false;
    // Both amounts start at -1, which sets an answer not yet read apart from a real 0.
    int64_t priceAdded = -1;
    std::string currencyType;
    int64_t newTotal = -1;
    std::string message;

    void Read(const Fields& in) {
        in("success", success)("itemId", itemId)("isMount", isMount)("currencyType", currencyType);
        // Items take these amounts under one spelling only, while skins and outfits accept two.
        priceAdded = in.Amount({"priceAdded"});
        newTotal = in.Amount({"newTotal"});
        in("message", message);
    }
};

struct SellSkinResultMessage {
    bool success = false;
    std::string skinId;
    int64_t priceAdded = -1, newTotal = -1;
    std::string message;

    void Read(const Fields& in) {
        in("success", success)("skinId", skinId)("message", message);
        // Either spelling of the key will do, as for outfits below.
        priceAdded = in.Amount({"priceAdded", "price_added"});
        newTotal = in.Amount({"newTotal", "new_total"});
    }
};

struct SellOutfitResultMessage {
    bool success = false;
    std::string outfitId;
    int64_t priceAdded = -1, newTotal = -1;
    std::string message;

    void Read(const Fields& in) {
        in("success", success)("outfitId", outfitId)("message", message);
        priceAdded = in.Amount({"priceAdded", "price_added"});
        newTotal = in.Amount({"newTotal", "new_total"});
    }
};

// How the game hears of them.
namespace NetworkEvents {
inline constinit Event<const SellItemResultMessage&> OnSellItemResult;
inline constinit Event<const SellSkinResultMessage&> OnSellSkinResult;
inline constinit Event<const SellOutfitResultMessage&> OnSellOutfitResult;
}  // namespace NetworkEvents
