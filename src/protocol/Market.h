/*
 * Holds the records for browsing the market and for trading with NPCs, and the events that carry
 * them to the game. One listing type serves items, mounts and outfits, so members foreign to its
 * type stay at their initial values unless sent. A currency total is −1 when none could be read
 * and has to be checked before it replaces a balance.
 */
#pragma once
// The player market and trade with NPCs.

#include <map>

#include "engine/Event.h"
#include "protocol/Cosmetics.h"
#include "protocol/Stats.h"

// A declaration is enough for an event that passes a reference; whoever looks inside the item
// needs protocol/Items.h.
struct PlayerItem;

struct MarketListing {
    std::string id;
    std::string type;  // "item", "mount" or "outfit"
    int price = 0;     // red diamonds
    std::string sellerName, createdAt, itemName;
    std::string mountType;
    int mountEvolved = 0, mountGender = 0;
    bool allowBreed = false, isBaby = false;
    int stageIndex = 0, stageTotal = 0, phase = 0, countdownSeconds = 0;
    std::vector<Stat> ext_effect, baby_effect, evo_effect;
    std::string evo_rarity, itemType;
    int evolved = 0;
    std::vector<Stat> stats, extEffects;
    std::string rarity;
    std::vector<OutfitSlotData> outfitSlots;

    void Read(const Fields& in);
};

struct MarketBrowseResult {
    std::vector<MarketListing> listings;
    int total = 0, available = 0, waiting = 0;

    void Read(const Fields& in) {
        // Without "available" the total stands in: total 40 alone gives available 40. An
        // "available" sent as nil gives 0.
        in("listings", listings)("total", total)(in.Sent({"available", "total"}), available)("waiting", waiting);
    }
};

struct NpcTradeResultMessage {
    bool success = false;
    std::string message, tradeId;
    int64_t newCurrencyTotal = -1;
    std::string currencyType = "gold";
    int dailyUsed = 0, dailyLimit = 0;
    std::string skinType;
    int skinEvolved = 0;
    std::string buildingType, buildingSkinKey;

    void Read(const Fields& in) {
        in("success", success)("message", message)("tradeId", tradeId)("currencyType", currencyType);
        // Amount instead of a plain int64_t read, so that an unreadable total does not drop the
        // result of the trade with it.
        newCurrencyTotal = in.Amount({"newCurrencyTotal"});
        in("dailyUsed", dailyUsed)("dailyLimit", dailyLimit)("skinType", skinType)("skinEvolved", skinEvolved);
        in("buildingType", buildingType)("buildingSkinKey", buildingSkinKey);
    }
};

struct NpcTradeResetResultMessage {
    bool success = false;
    std::string message, tradeId;
    int dailyUsed = 0, dailyLimit = 0, cost = 0;
    int64_t newCurrencyTotal = -1;
    // Stands only while the key is absent; nil makes it empty text.
    std::string currencyType = "red_diamond";

    void Read(const Fields& in) {
        in("success", success)("message", message)("tradeId", tradeId)("dailyUsed", dailyUsed);
        in("dailyLimit", dailyLimit)("cost", cost)("currencyType", currencyType);
        newCurrencyTotal = in.Amount({"newCurrencyTotal"});
    }
};

// How the game hears of them.
namespace NetworkEvents {
// When raised through MessageTable the record is a temporary, so a listener copies what it wants
// to keep.
inline constinit Event<const MarketBrowseResult&> OnMarketBrowseResult;
inline constinit Event<bool, const std::string&> OnMarketListResult;  // success, message
inline constinit Event<bool, const std::string&> OnMarketBuyResult;
inline constinit Event<bool, const std::string&> OnMarketCancelResult;
inline constinit Event<const NpcTradeResultMessage&> OnNpcTradeResult;
inline constinit Event<const std::map<std::string, int>&> OnNpcTradeDailyData;  // uses today by trade
inline constinit Event<const NpcTradeResetResultMessage&> OnNpcTradeResetResult;
inline constinit Event<const PlayerItem&> OnMarketStoneStack;  // what is left of the stones listed just now
}  // namespace NetworkEvents
