#include "crafting/StonePanelBase.h"

#include <algorithm>

#include "engine/Numbers.h"
#include "items/StoneItem.h"
#include "protocol/NetworkEvents.h"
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
        const auto known =
            std::ranges::find(byTier, gain.tier, [](const BagEntry& stone) { return stone.Item()->evolved; });
        if (known != byTier.end()) {
            known->Item()->quantity = Saturated<int>(int64_t(known->Item()->quantity) + gain.count);
            continue;
        }
        PlayerItem stone;
        stone.itemType = "stone";
        stone.evolved = gain.tier;
        stone.quantity = gain.count;
        byTier.emplace_back(std::move(stone));
    }
    ShowGained(title, byTier);
}
