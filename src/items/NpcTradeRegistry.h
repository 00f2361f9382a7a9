#pragma once
// The deals that villagers offer, from assets/data/trades.json. The server knows them by the same `tradeId` and alone
// decides what comes of them.

#include "engine/Registry.h"

struct Sprite;

enum class TradeCurrency : uint8_t { Gold, GreenDiamond, RedDiamond, QuestPoint };

namespace TradeCurrencies {

constexpr const char* Keys[] = {"gold", "green_diamond", "red_diamond", "quest_point"};  // on the wire, of icons

inline const char* ToKey(TradeCurrency currency) { return Keys[size_t(currency)]; }
int64_t Balance(TradeCurrency currency);  // what the player has of it

// ---- used nowhere else

const Sprite* LoadIcon(TradeCurrency currency);

}  // namespace TradeCurrencies

struct TradeRequirement {
    std::string itemType;
    int quantity = 1;

    void Read(const Row& in);
};

struct NpcTradeEntry {
    static constexpr const char* File = "trades";

    std::string tradeId;
    std::string filter;          // the tab that lists it
    std::string resultItemType;  // an item, a mount, or a box of skins
    int resultQuantity = 1, resultEvolved = 0;
    int dailyLimit = 0;  // 0: none
    std::vector<TradeRequirement> requirements;
    int fee = 0;
    TradeCurrency feeCurrency = TradeCurrency::Gold;

    bool IsMountTrade() const;
    bool IsSkinBoxTrade() const;
    const Sprite* LoadIcon() const;
    std::string ResultName() const;

    void Read(const Row& in);
};

class NpcTradeRegistry {
public:
    static std::vector<std::string> GetAllFilters();  // the tabs, in the order in which they come first
    static std::vector<const NpcTradeEntry*> GetTradesByFilter(std::string_view filter);
    static const NpcTradeEntry* FindEntryByTradeId(std::string_view tradeId);  // null when there is none
};
