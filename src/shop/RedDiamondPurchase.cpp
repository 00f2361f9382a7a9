#include "shop/RedDiamondPurchase.h"

#include "items/PlayerCurrencyManager.h"
#include "session/GameManager.h"
#include "session/GatewayClient.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"

RedDiamondPurchase::RedDiamondPurchase(int price)
    : _price(price),
      _playerId(GameManager::PlayerDbId()),
      _listener(NetworkEvents::OnPlayerDataLoaded.Subscribe([this](auto&&...) { _isPurseToldAnew = true; })) {}

RedDiamondPurchase::~RedDiamondPurchase() { _listener->End(); }

bool RedDiamondPurchase::IsOfThisLogin() const { return GameManager::PlayerDbId() == _playerId; }

// A purse that was told since the request may lack the price already.
void RedDiamondPurchase::Charge(int64_t newBalance) const {
    if (newBalance >= 0)
        PlayerCurrencyManager::ApplyServiceCost(CurrencyType::red_diamond, newBalance);
    else if (!_isPurseToldAnew)
        PlayerCurrencyManager::DeductCost(CurrencyType::red_diamond, _price);
}

std::string RedDiamondPurchase::FaultText(const GatewayError& error) {
    if (error.MayHideSuccess()) return L10n::Get("msg.shop.cannot_connect_server");
    if (error.statusCode == 429) return L10n::Get("msg.shop.too_many_requests");
    if (!error.serverMessage.empty()) return L10n::GetServerMsg("msg", error.serverMessage);
    const bool cannotPay = error.statusCode == 400 || error.statusCode == 402;
    return L10n::Get(cannotPay ? "msg.shop.not_enough_red_diamond" : "msg.shop.transaction_failed");
}

void RedDiamondPurchase::AskForGoods() {
    NetworkEvents::OnRequestReloadItems();
    NetworkSender::SendLoadPlayerSkinsForce();
    NetworkSender::SendRequestReplay();  // for the purse
}
