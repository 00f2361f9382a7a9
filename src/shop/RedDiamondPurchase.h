#pragma once
// A purchase for red diamonds, from its request to its answer:
//
//     const RedDiamondPurchase purchase(price);
//     const auto answer = co_await …;
//     if (!purchase.IsOfThisLogin()) co_return;
//     purchase.Charge();

#include <string>

struct GatewayError;

class RedDiamondPurchase {
public:
    explicit RedDiamondPurchase(int price);

    // Purse and skins of a later login are none of its business.
    bool IsOfThisLogin() const;
    // Takes the price off the purse, or takes over the balance that the server told.
    void Charge(int64_t newBalance = -1) const;

    // Why it came to nothing, or that nobody knows whether it did. The key is for a refusal without words.
    static std::string FaultText(const GatewayError& error, const char* refusal = "msg.shop.not_enough_red_diamond");
    // What the player has now, money included, after an answer that did not tell.
    static void AskForGoods();

private:
    const int _price, _purse;
    const std::string _playerId;
};
