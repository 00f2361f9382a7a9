#pragma once
// Giving a thing away: to the game for money, or onto the player market and back.

#include <functional>

#include "items/BagEntry.h"

class Component;

class ItemSale {
public:
    static bool CanSellItem(const BagEntry& entry);
    static bool CanListOnMarket(const BagEntry& entry);

    // Asks how many, at most `most` where that is above 0, and sells them.
    static void Ask(Component& owner, const BagEntry& entry, int most, std::function<void()> onSold);

    static void List(Component& owner, const BagEntry& entry);  // asks for the price
    static void Withdraw(const BagEntry& entry);

    // ---- used nowhere else

    static void Sell(const BagEntry& entry, int quantity);  // without asking
};
