#pragma once
// The player's money, and the one way in which features change a balance after the server has said so. The balances
// themselves stand in GameManager::PlayerData().
//
//     PlayerCurrencyManager::ApplyServiceCost(CurrencyType::gold, result.newGold);      // a new total, −1: none came
//     Listen(PlayerCurrencyManager::OnCurrencyChanged, &WardrobePanel::UpdateBalance);

#include <optional>

#include "engine/Node.h"
#include "protocol/Currency.h"

struct SellItemResultMessage;

class PlayerCurrencyManager : public Component {
public:
    static void ApplyServiceCost(CurrencyType type, int64_t newTotal);

    // How often the server has told the whole purse:
    //     const int purse = PlayerCurrencyManager::TimesTold();  … PlayerCurrencyManager::Pay(gold, 300, purse);
    // One that it told between a request and its answer may hold the new balance or the old: it is asked for another.
    static int TimesTold() { return _timesTold; }
    static void Pay(CurrencyType type, int64_t price, int toldBefore) { Reckon(type, -price, toldBefore); }
    static void Reckon(CurrencyType type, int64_t change, int toldBefore);

    static std::optional<CurrencyType> TypeOf(std::string_view name);  // by its name on the wire
    static double Balance(CurrencyType type);                          // 0 before the player is known
    static bool CanPay(CurrencyType type, double price);               // true as long
    static std::string NotEnough(CurrencyType type);                   // why something cannot be paid
    static bool IsShortOf(CurrencyType type, double price);            // and says so
    static constinit inline Event<> OnCurrencyChanged;

    void OnCreate() override;

    // ---- used nowhere else

    static void DeductCost(CurrencyType type, int64_t amount);  // never below 0
    static void AddGold(int64_t amount);
    static void AddDiamond(CurrencyType type, int64_t amount);
    static void RefreshFromPlayerData();

private:
    static inline int _timesTold = 0;
    static void SetBalance(CurrencyType type, double total);
    static void TakeTotal(CurrencyType type, int64_t newTotal);
    static bool ApplyTotal(const std::string& currencyType, int64_t newTotal);
    static void HandleSellItemResult(const SellItemResultMessage& result);
};
