/*
 * Sends the requests of the stone panels, if wished only after a question, and passes the answer
 * to the derived panel as a success or a failure. Gains are gathered into one stack per tier
 * before they are shown.
 */
#include "crafting/StonePanelBase.h"

#include <algorithm>

#include "engine/Numbers.h"
#include "items/StoneItem.h"
#include "protocol/Workshops.h"
#include "ui/ItemTypes.h"
#include "ui/L10n.h"
#include "ui/PromptManager.h"

int StonePanelBase::Cost() const { return StoneItem::OperationCostGold; }

std::string StonePanelBase::RateText() const {
    const float rate = RatePercent();
    return rate < 0 ? "" : L10n::Format("label.success_rate", Filled("{0:0.#}", rate));
}

void StonePanelBase::Send(std::function<void()> send, Order order) {
    SendRequest(NetworkEvents::OnStoneResult, &StonePanelBase::HandleStoneResult, std::move(send), std::move(order));
}

void StonePanelBase::SendAfterQuestion(Label question, std::function<void()> send, Order order) {
    // The closure keeps its own copies of `send` and `order`, as the answer may come after this
    // call has returned.
    PromptManager::ShowConfirm(*this, _words.title, std::move(question), [=, this] { Send(send, order); });
}

// Bag and purse have taken it already.
void StonePanelBase::HandleStoneResult(const StoneOpResultMessage& result) {
    // A lost roll can come this way too: derived panels look at `rollSuccess` in their
    // HandleSuccess.
    if (result.success) return HandleSuccess(result);
    HandleFailure(result);
    NotifyRefusal(result.message, "msg.stone.failed");
}

// Each tier once.
void StonePanelBase::ShowStones(const char* title, const std::vector<StoneGain>& stones) {
    std::vector<BagEntry> byTier;
    for (const StoneGain& gain : stones) {
        if (gain.count <= 0) continue;
        auto stack = std::ranges::find(byTier, gain.tier, [](const BagEntry& one) { return one.Item()->evolved; });
        // A new stack starts at 0 and the sum below fills it, so gains of 1 and 3 in one tier
        // become a stack of 4.
        if (stack == byTier.end()) stack = byTier.insert(stack, StackOf(ItemTypes::STONE, gain.tier, 0));
        int& quantity = stack->Item()->quantity;
        // Added in 64 bits, so the sum cannot overflow before it is limited to an int.
        quantity = Saturated<int>(int64_t(quantity) + gain.count);
    }
    ShowGained(title, byTier);
}
