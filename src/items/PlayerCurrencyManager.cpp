#include "items/PlayerCurrencyManager.h"

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "protocol/Items.h"
#include "protocol/Mounts.h"
#include "session/GameManager.h"

double PlayerCurrencyManager::Balance(CurrencyType type) {
    const PlayerObject* player = GameManager::PlayerData();
    if (!player) return 0;
    switch (type) {
        case CurrencyType::gold: return player->gold;
        case CurrencyType::red_diamond: return player->red_diamond;
        case CurrencyType::green_diamond: return player->green_diamond;
    }
    return 0;
}

void PlayerCurrencyManager::SetBalance(CurrencyType type, double total) {
    PlayerObject* player = GameManager::PlayerData();
    if (!player) return;
    switch (type) {
        case CurrencyType::gold: player->gold = total; break;
        case CurrencyType::red_diamond: player->red_diamond = Saturated<int>(total); break;
        case CurrencyType::green_diamond: player->green_diamond = Saturated<int>(total); break;
    }
    OnCurrencyChanged();
}

void PlayerCurrencyManager::ApplyServiceCost(CurrencyType type, int64_t newTotal) {
    if (newTotal >= 0) SetBalance(type, double(newTotal));
}

void PlayerCurrencyManager::DeductCost(CurrencyType type, int64_t amount) {
    if (amount > 0) SetBalance(type, std::max(0.0, Balance(type) - double(amount)));
}

void PlayerCurrencyManager::AddDiamond(CurrencyType type, int64_t amount) {
    if (amount <= 0) return;
    if (type == CurrencyType::gold)
        return Log::Warning("[PlayerCurrencyManager] AddDiamond: type 'gold' không hỗ trợ.");
    SetBalance(type, Balance(type) + double(amount));
}

void PlayerCurrencyManager::RefreshFromPlayerData() {
    if (GameManager::PlayerData()) OnCurrencyChanged();
}

void PlayerCurrencyManager::HandleSellItemResult(const SellItemResultMessage& result) {
    if (!result.success) return;
    const auto name = std::find(CurrencyNames.begin(), CurrencyNames.end(), result.currencyType);
    if (name != CurrencyNames.end())
        ApplyServiceCost(CurrencyType(name - CurrencyNames.begin()), result.newTotal);
    else
        Log::Warning("[PlayerCurrencyManager] OnSellItemResult: currencyType không hỗ trợ '" + result.currencyType +
                     "'");
}

void PlayerCurrencyManager::OnCreate() {
    Listen(NetworkEvents::OnSellItemResult, HandleSellItemResult);
    Listen(NetworkEvents::OnBabyFeedQuestResult, [](const BabyFeedQuestResultMessage& result) {
        if (result.success && result.boosted) ApplyServiceCost(CurrencyType::red_diamond, result.newRedDiamond);
    });
    // These have changed the player's record already; prices that are shown somewhere want to know, too.
    Listen(NetworkEvents::OnPlayerDataLoaded, RefreshFromPlayerData);
    Listen(NetworkEvents::OnBreedingResult, [](auto&) { RefreshFromPlayerData(); });
    Listen(NetworkEvents::OnCookingResult, [](auto&) { RefreshFromPlayerData(); });
}
