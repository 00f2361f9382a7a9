/*
 * Keeps the balances in the player's record in step with the server's answers and tells listeners
 * of each change. Answers that bring a new total go through ApplyServiceCost, and those that bring
 * only a price or a gain are reckoned from the balance held here. Both end in SetBalance, which
 * writes the record and then raises OnCurrencyChanged. Where a total is missing, TakeTotal has
 * LostAnswers expect the player's record instead. _timesTold counts the records that have come, so
 * that Reckon can tell whether one came in between.
 */
#include "items/PlayerCurrencyManager.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "protocol/Breeding.h"
#include "protocol/Clan.h"
#include "protocol/Cosmetics.h"
#include "protocol/Market.h"
#include "protocol/Mounts.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Sales.h"
#include "session/GameManager.h"
#include "session/LostAnswers.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"
#include "ui/Notify.h"

// The place of the name in CurrencyNames becomes the enum's value, so both must keep the same
// order. The spelling must match exactly.
std::optional<CurrencyType> PlayerCurrencyManager::TypeOf(std::string_view name) {
    const auto found = std::ranges::find(CurrencyNames, name);
    return found == CurrencyNames.end() ? std::nullopt : std::optional(CurrencyType(found - CurrencyNames.begin()));
}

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

// Before the player is known Balance is 0, yet this says yes, so IsShortOf gives no notice then.
bool PlayerCurrencyManager::CanPay(CurrencyType type, double price) {
    return !GameManager::PlayerData() || Balance(type) >= price;
}

std::string PlayerCurrencyManager::NotEnough(CurrencyType type) {
    return L10n::GetServerMsg("msg", std::string("not_enough_") + CurrencyNames[size_t(type)]);
}

bool PlayerCurrencyManager::IsShortOf(CurrencyType type, double price) {
    if (CanPay(type, price)) return false;
    Notify(NotEnough(type));
    return true;
}

// Without a player nothing is stored and nobody is told. The event comes after the write, so
// listeners already read the new balance.
void PlayerCurrencyManager::SetBalance(CurrencyType type, double total) {
    PlayerObject* player = GameManager::PlayerData();
    if (!player) return;
    switch (type) {
        case CurrencyType::gold: player->gold = total; break;
        // Diamonds are whole numbers of type int in the record, while the total comes as a double;
        // gold takes it unchanged.
        case CurrencyType::red_diamond: player->red_diamond = Saturated<int>(total); break;
        case CurrencyType::green_diamond: player->green_diamond = Saturated<int>(total); break;
    }
    OnCurrencyChanged();
}

void PlayerCurrencyManager::ApplyServiceCost(CurrencyType type, int64_t newTotal) {
    // 0 is a real total and empties the purse; only a negative one means that none came.
    if (newTotal >= 0) SetBalance(type, double(newTotal));
}

void PlayerCurrencyManager::DeductCost(CurrencyType type, int64_t amount) {
    // A negative amount is ignored and cannot add money. With 200 in the purse, a cost of 300
    // leaves 0.
    if (amount > 0) SetBalance(type, std::max(0.0, Balance(type) - double(amount)));
}

void PlayerCurrencyManager::AddGold(int64_t amount) {
    if (amount > 0) SetBalance(CurrencyType::gold, Balance(CurrencyType::gold) + double(amount));
}

void PlayerCurrencyManager::AddDiamond(CurrencyType type, int64_t amount) {
    if (amount <= 0) return;
    if (type == CurrencyType::gold)
        return Log::Warning("[PlayerCurrencyManager] AddDiamond: type 'gold' không hỗ trợ.");
    SetBalance(type, Balance(type) + double(amount));
}

// Applies a change that came without a total. With 1000 in the purse and a change of −300 it
// leaves 700, provided toldBefore still equals the count. If the count was 4 at the request and is
// 5 now, the newer record may hold the change already, and taking 300 again would count it twice;
// so a replay is requested and the balance stays.
void PlayerCurrencyManager::Reckon(CurrencyType type, int64_t change, int toldBefore) {
    // Stands before the comparison, so that something free never asks for a replay.
    if (change == 0) return;
    if (toldBefore != _timesTold) return NetworkSender::SendRequestReplay();
    SetBalance(type, std::max(0.0, Balance(type) + double(change)));
}

void PlayerCurrencyManager::RefreshFromPlayerData() {
    if (GameManager::PlayerData()) OnCurrencyChanged();
}

// Something was paid: a total that the answer leaves out comes with the player's record.
void PlayerCurrencyManager::TakeTotal(CurrencyType type, int64_t newTotal) {
    newTotal < 0 ? LostAnswers::ExpectInfo() : ApplyServiceCost(type, newTotal);
}

// False when that is no money: quest points come with the quests.
bool PlayerCurrencyManager::ApplyTotal(const std::string& currencyType, int64_t newTotal) {
    const auto type = TypeOf(currencyType);
    if (type) ApplyServiceCost(*type, newTotal);
    return type.has_value();
}

void PlayerCurrencyManager::HandleSellItemResult(const SellItemResultMessage& result) {
    if (!result.success) return;
    const bool isKnown = ApplyTotal(result.currencyType, result.newTotal);
    if (!isKnown)
        Log::Warning("[PlayerCurrencyManager] OnSellItemResult: currencyType không hỗ trợ '" + result.currencyType +
                     "'");
    // Two cases need the record: a currency that TypeOf doesn't know, and a known one whose total
    // is missing. In both the balance has not been touched yet.
    if (!isKnown || result.newTotal < 0) LostAnswers::ExpectInfo();
}

void PlayerCurrencyManager::OnCreate() {
    Listen(NetworkEvents::OnSellItemResult, HandleSellItemResult);
    Listen(NetworkEvents::OnBabyFeedQuestResult, [](const BabyFeedQuestResultMessage& result) {
        if (result.success && result.boosted) TakeTotal(CurrencyType::red_diamond, result.newRedDiamond);
    });
    Listen(NetworkEvents::OnNpcTradeResult, [](const NpcTradeResultMessage& result) {
        // A missing total is passed over here, without asking for the record, and so is a currency
        // that TypeOf doesn't know.
        if (result.success) ApplyTotal(result.currencyType, result.newCurrencyTotal);
    });
    Listen(NetworkEvents::OnNpcTradeResetResult, [](const NpcTradeResetResultMessage& result) {
        if (result.success) TakeTotal(CurrencyType::red_diamond, result.newCurrencyTotal);  // always paid in these
    });
    Listen(NetworkEvents::OnClanResult, [](const ClanResultMessage& result) {
        if (result.success) ApplyServiceCost(CurrencyType::green_diamond, result.newGreenDiamond);
    });
    // Takes either message type, as both have success and newTotal; both sales are credited in
    // green diamonds.
    const auto takeSale = [](const auto& result) {
        if (result.success) TakeTotal(CurrencyType::green_diamond, result.newTotal);
    };
    Listen(NetworkEvents::OnSellSkinResult, takeSale);
    Listen(NetworkEvents::OnSellOutfitResult, takeSale);
    // It has changed the player's record already; prices that are shown somewhere want to know, too.
    Listen(NetworkEvents::OnPlayerDataLoaded, [] {
        // Raised before listeners hear of it, so that an Order made in answer to the event starts
        // with the new count.
        ++_timesTold;
        RefreshFromPlayerData();
    });
}
