#pragma once
// What the game pays for a thing, as the question before a sale shows it. The server decides what it really pays.

#include "items/BagEntry.h"
#include "items/SellPriceResult.h"

class SellPriceRegistry {
public:
    // For one of it.
    static SellPriceResult GetSellPrice(const BagEntry& entry);

    // ---- used nowhere else

    static SellPriceResult GetSellPrice(const PlayerItem& item);
    static SellPriceResult GetSellPrice(const PlayerMount& mount);
};
