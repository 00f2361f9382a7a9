#pragma once
// What messages do to the bag, beside the answers to orders (Orders.h).

#include "engine/Node.h"

struct BabyFeedQuestResultMessage;
struct NpcTradeResultMessage;
struct SellItemResultMessage;

class BagMessages : public Component {
public:
    void OnCreate() override;
    void OnStart() override;

private:
    static void HandleSale(const SellItemResultMessage& result);
    static void HandleFeeding(const BabyFeedQuestResultMessage& result);
    static void HandleNpcTrade(const NpcTradeResultMessage& result);
};
