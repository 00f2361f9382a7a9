#include "crafting/StonePanelBase.h"

#include <algorithm>

#include "bag/UIInventoryItem.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "items/StoneItem.h"
#include "items/WorkshopOrders.h"
#include "protocol/NetworkEvents.h"
#include "ui/L10n.h"

int StonePanelBase::CostGold() const { return StoneItem::OperationCostGold; }

void StonePanelBase::OnBuild() {
    auto& box = Window(*this, _words.title, {.width = 960, .name = _words.op});
    auto& page = box.Column({.frame = "ui/page", .padding = All(32), .gap = 24, .align = Align::Centre});
    BuildInputs(page);
    _rateText = page.Text({.align = Align::Centre, .name = "rate"});

    auto& result = box.Column({.frame = "ui/toast", .padding = All(20), .gap = 12, .align = Align::Centre});
    _resultTitle = result.Text({.align = Align::Centre, .name = "resultTitle"});
    _gained.In(result.Row({.gap = 16, .width = Fit}), [](Box& row) { return Ref(AddCell(row, "gained")); });
    _result = result;

    auto& action = box.Row({.gap = 24});
    _featureCost = FeatureCostUI::In(action);
    _actionBtn = action.Button(_words.action,
                               [this] {
                                   if (!_inFlight && HasSelection()) OnActionClicked();
                               },
                               {.style = ButtonStyle::Green, .name = "action"});
}

UIInventoryItem& StonePanelBase::AddCell(Box& row, const char* name) {
    constexpr float Size = 144;
    return row.Add<UIInventoryItem>({.width = Size, .height = Size, .name = name});
}

void StonePanelBase::OnEnable() {
    Listen(PlayerCurrencyManager::OnCurrencyChanged, &StonePanelBase::RefreshAll);
    Listen(NetworkEvents::OnStoneResult, &StonePanelBase::HandleStoneResult);
    Listen(NetworkEvents::OnRoomReconnected, &StonePanelBase::Unlock);
    _inFlight = false;
    ClearSelection();
    HideGained();
    RefreshAll();
}

void StonePanelBase::OnDisable() { ClearSelection(); }

void StonePanelBase::RefreshAll() {
    const bool isAffordable = _featureCost->SetCost(CostGold(), CurrencyType::gold);
    const float rate = RatePercent();
    _rateText->Set(rate < 0 ? Literal("") : Literal(L10n::Format("label.success_rate", Filled("{0:F1}", rate))));
    _actionBtn->reacts = !_inFlight && HasSelection() && isAffordable;
}

void StonePanelBase::Notify(const std::string& message) {
    if (!message.empty()) NetworkEvents::OnNotifyReceived("user", message);
}

// ---- a request and its answer

void StonePanelBase::SendRequest(const std::function<void()>& send) {
    if (_inFlight) return;
    _inFlight = true;
    HideGained();
    WorkshopOrders::Place(_words.op, {.price = CostGold()});
    Later("answer", RequestTimeoutSec, [this] {
        Log::Warning(std::string("[") + _words.op + "] Server không trả lời — mở khoá nút.");
        Unlock();
    });
    RefreshAll();
    send();
}

void StonePanelBase::Unlock() {
    CancelLater("answer");
    _inFlight = false;
    RefreshAll();
}

// Bag and purse have taken it already.
void StonePanelBase::HandleStoneResult(const StoneOpResultMessage& result) {
    if (result.op != _words.op) return;
    if (result.success) {
        HandleSuccess(result);
    } else {
        HandleFailure(result);
        Notify(result.message.empty() ? L10n::Get("msg.stone.failed") : L10n::GetServerMsg("msg", result.message));
    }
    Unlock();
}

void StonePanelBase::ShowGained(const char* title, const std::vector<StoneGain>& stones) {
    std::vector<StoneGain> byTier;
    for (const StoneGain& gain : stones) {
        const auto known = std::ranges::find(byTier, gain.tier, &StoneGain::tier);
        if (gain.count <= 0) continue;
        if (known == byTier.end())
            byTier.push_back(gain);
        else
            known->count = Saturated<int>(int64_t(known->count) + gain.count);
    }
    _resultTitle->Set(title);
    _gained.Show(byTier, [this](Ref<UIInventoryItem>& cell, const StoneGain& gain) {
        PlayerItem stone;
        stone.itemType = std::string(_words.op) == StoneOpResultMessage::OP_SEED_CLONE ? "seed" : "stone";
        stone.evolved = gain.tier;
        stone.quantity = gain.count;
        cell->SetData(BagEntry(std::move(stone)));
    });
    _result->Show();
}
