/*
 * Notes price, purse count and player when a purchase starts, so that an answer that comes later
 * can be held against them. It must therefore be made before the request is awaited.
 */
#include "shop/RedDiamondPurchase.h"

#include "items/PlayerCurrencyManager.h"
#include "protocol/NetworkEvents.h"
#include "session/GameManager.h"
#include "session/GatewayClient.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"

RedDiamondPurchase::RedDiamondPurchase(int price)
    : _price(price), _purse(PlayerCurrencyManager::TimesTold()), _playerId(GameManager::PlayerDbId()) {}

bool RedDiamondPurchase::IsOfThisLogin() const { return GameManager::PlayerDbId() == _playerId; }

void RedDiamondPurchase::Charge(int64_t newBalance) const {
    // 0 is a real balance, that of an emptied purse, so only a number below it makes the price
    // come off here.
    if (newBalance >= 0)
        PlayerCurrencyManager::ApplyServiceCost(CurrencyType::red_diamond, newBalance);
    else
        PlayerCurrencyManager::Pay(CurrencyType::red_diamond, _price, _purse);
}

// The order matters: a success that may be hidden goes first, so that no refusal is claimed for
// it. A 402 with a message shows that message, a bare one the refusal key.
std::string RedDiamondPurchase::FaultText(const GatewayError& error, const char* refusal) {
    if (error.MayHideSuccess()) return L10n::Get("msg.shop.cannot_connect_server");
    if (error.IsLoginOver()) return L10n::Get("auth.session.expired");
    if (error.statusCode == 429) return L10n::Get("msg.shop.too_many_requests");
    if (!error.serverMessage.empty()) return L10n::GetServerMsg("msg", error.serverMessage);
    const bool isRefused = error.statusCode == 400 || error.statusCode == 402;
    return L10n::Get(isRefused ? refusal : "msg.shop.transaction_failed");
}

void RedDiamondPurchase::AskForGoods() {
    NetworkEvents::OnRequestReloadItems();
    NetworkSender::SendLoadPlayerSkinsForce();
    NetworkSender::SendRequestReplay();  // for the purse
}
