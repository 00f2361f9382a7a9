#include "crafting/StonePanelBase.h"

#include <algorithm>

#include "engine/Numbers.h"
#include "items/StoneItem.h"
#include "protocol/Workshops.h"
#include "ui/ItemTypes.h"
#include "ui/L10n.h"

void StonePanelBase::OnEnable() {
    WorkshopPanelBase::OnEnable();
    Listen(NetworkEvents::OnStoneResult, &StonePanelBase::HandleStoneResult);
}

int StonePanelBase::Cost() const { return StoneItem::OperationCostGold; }

std::string StonePanelBase::RateText() const {
    const float rate = RatePercent();
    return rate < 0 ? "" : L10n::Format("label.success_rate", Filled("{0:0.#}", rate));
}

// Bag and purse have taken it already.
void StonePanelBase::HandleStoneResult(const StoneOpResultMessage& result) {
    if (result.op != _words.op) return;
    if (result.success) {
        HandleSuccess(result);
    } else {
        HandleFailure(result);
        NotifyRefusal(result.message, "msg.stone.failed");
    }
    Unlock();
}

// Each tier once.
void StonePanelBase::ShowStones(const char* title, const std::vector<StoneGain>& stones) {
    std::vector<BagEntry> byTier;
    for (const StoneGain& gain : stones) {
        if (gain.count <= 0) continue;
        auto stack = std::ranges::find(byTier, gain.tier, [](const BagEntry& one) { return one.Item()->evolved; });
        if (stack == byTier.end()) stack = byTier.insert(stack, StackOf(ItemTypes::STONE, gain.tier, 0));
        int& quantity = stack->Item()->quantity;
        quantity = Saturated<int>(int64_t(quantity) + gain.count);
    }
    ShowGained(title, byTier);
}
