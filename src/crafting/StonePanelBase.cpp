#include "crafting/StonePanelBase.h"

#include <algorithm>

#include "bag/UIInventoryItem.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "items/StoneItem.h"
#include "protocol/NetworkEvents.h"
#include "ui/L10n.h"
#include "ui/PromptManager.h"

int StonePanelBase::CostGold() const { return StoneItem::OperationCostGold; }

static UIInventoryItem& AddCell(Box& row, const char* name) {
    constexpr float Size = 144;
    return row.Add<UIInventoryItem>({.width = Size, .height = Size, .name = name});
}

void StonePanelBase::OnBuild() {
    auto& box = Window(*this, _words.title, {.width = 960, .name = _words.op});
    auto& page = box.Column({.frame = "ui/page", .padding = All(32), .gap = 24, .align = Align::Centre});
    BuildInputs(page);
    _rateText = page.Text({.align = Align::Centre, .markup = true, .name = "rate"});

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

UIInventoryItem& StonePanelBase::AddPicker(Box& row, const char* name, const std::function<void()>& open) {
    UIInventoryItem& cell = AddCell(row, name);
    Listen(cell.OnEmptySlotClicked, [open](UIInventoryItem&) { open(); });
    Listen(cell.OnItemClicked, [open](const BagEntry&, UIInventoryItem&) { open(); });
    Listen(cell.OnItemDoubleClicked, [open](const BagEntry&) { open(); });
    return cell;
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
    _rateText->Set(RateText());
    _actionBtn->reacts = !_inFlight && HasSelection() && isAffordable;
}

std::string StonePanelBase::RateText() const {
    const float rate = RatePercent();
    return rate < 0 ? "" : L10n::Format("label.success_rate", Filled("{0:0.#}", rate));
}

void StonePanelBase::Notify(const std::string& message) {
    if (!message.empty()) NetworkEvents::OnNotifyReceived("user", message);
}

// ---- a request and its answer

void StonePanelBase::SendRequest(const std::function<void()>& send, WorkshopOrder order) {
    if (_inFlight) return;
    _inFlight = true;
    HideGained();
    order.price = CostGold();
    WorkshopOrders::Place(_words.op, std::move(order));
    Later("answer", RequestTimeoutSec, [this] {
        Log::Warning(std::string("[") + _words.op + "] Server không trả lời — mở khoá nút.");
        Unlock();
    });
    RefreshAll();
    send();
}

void StonePanelBase::SendAfterQuestion(Label question, std::function<void()> send, WorkshopOrder order) {
    PromptManager::ShowConfirm(*this, _words.title, std::move(question), [=, this] { SendRequest(send, order); });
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

void StonePanelBase::ShowGained(Label title, const std::vector<StoneGain>& stones) {
    std::vector<StoneGain> byTier;
    for (const StoneGain& gain : stones) {
        const auto known = std::ranges::find(byTier, gain.tier, &StoneGain::tier);
        if (gain.count <= 0) continue;
        if (known == byTier.end())
            byTier.push_back(gain);
        else
            known->count = Saturated<int>(int64_t(known->count) + gain.count);
    }
    _resultTitle->Set(std::move(title));
    _gained.Show(byTier, [](Ref<UIInventoryItem>& cell, const StoneGain& gain) {
        PlayerItem stone;
        stone.itemType = "stone";
        stone.evolved = gain.tier;
        stone.quantity = gain.count;
        cell->SetData(BagEntry(std::move(stone)));
    });
    _result->Show();
}
