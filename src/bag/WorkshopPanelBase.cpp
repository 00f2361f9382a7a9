/*
 * Builds and runs what the workshop panels have in common: input cells, chance, cost, action
 * button and the box for what came out. RefreshAll derives texts, cost and button from the present
 * state, so changes of money, bag, language or connection end in it. A request passes through
 * Begin, which fixes its price and clears the last outcome, and then through End, which unlocks
 * the panel whether an answer came or not. The derived panel supplies inputs, cost and selection
 * through its overrides.
 */
#include "bag/WorkshopPanelBase.h"

#include <algorithm>

#include "bag/UIInventoryItem.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "items/InventoryController.h"
#include "protocol/NetworkEvents.h"
#include "ui/L10n.h"
#include "ui/Notify.h"
#include "ui/ServiceErrorDisplay.h"

static UIInventoryItem& AddCell(Box& row, const char* name) {
    constexpr float Size = 144;
    return row.Add<UIInventoryItem>({.width = Size, .height = Size, .name = name});
}

void WorkshopPanelBase::OnBuild() {
    auto& box = Window(*this, _words.title, {.width = 960, .name = _words.window});
    auto& page = box.Column({.frame = "ui/page", .padding = All(32), .gap = 24, .align = Align::Centre});
    // The derived panel's inputs are built first, so they lie above the error and the chance.
    BuildInputs(page);
    _errorDisplay = ServiceErrorDisplay::In(page);
    _rateText = page.Text({.align = Align::Centre, .markup = true, .name = "rate"});

    auto& result = box.Column({.frame = "ui/toast", .padding = All(20), .gap = 12, .align = Align::Centre});
    _resultTitle = result.Text({.align = Align::Centre, .markup = true, .name = "resultTitle"});
    _gained.In(result.Row({.gap = 16, .width = Fit}), [](Box& row) { return Ref(AddCell(row, "gained")); });
    BuildResult(result);
    _result = result;

    auto& action = box.Row({.gap = 24});
    _featureCost = FeatureCostUI::In(action);
    _actionBtn = action.Button(_words.action,
                               [this] {
                                   // Asked again at the tap, since the button's reacts only
                                   // mirrors the last RefreshAll.
                                   if (!_inFlight && HasSelection()) OnActionClicked();
                               },
                               {.style = ButtonStyle::Green, .name = "action"});
}

UIInventoryItem& WorkshopPanelBase::AddPicker(Box& row, const char* name, const char* picture,
                                              const std::function<void()>& open) {
    constexpr float Faint = 0.4f;
    UIInventoryItem& cell = AddCell(row, name);
    _pickers.push_back({cell, cell.Image(picture, {.at = At::Centre})});
    _pickers.back().picture->opacity = Faint;
    // All three kinds of tap open the choice, so a filled cell can be changed as well as an empty
    // one. Each listener keeps its own copy of open, as the reference need not outlive this call.
    Listen(cell.OnEmptySlotClicked, [open](UIInventoryItem&) { open(); });
    Listen(cell.OnItemClicked, [open](const BagEntry&, UIInventoryItem&) { open(); });
    Listen(cell.OnItemDoubleClicked, [open](const BagEntry&) { open(); });
    return cell;
}

BagEntry WorkshopPanelBase::StackOf(std::string_view itemType, int evolved, int quantity) {
    PlayerItem stack;
    stack.itemType = itemType;
    stack.evolved = evolved;
    stack.quantity = quantity;
    return BagEntry(std::move(stack));
}

int WorkshopPanelBase::CountOwned(const BagEntry& stack) {
    // An entry without an item has no kind to count. For a stack the sum goes by type and evolved,
    // whatever quantity the entry itself names.
    const PlayerItem* kind = stack.Item();
    return kind ? InventoryController::Instance->GetTotalQuantity(kind->itemType, kind->evolved) : 0;
}

void WorkshopPanelBase::OnEnable() {
    Listen(PlayerCurrencyManager::OnCurrencyChanged, &WorkshopPanelBase::RefreshAll);
    Listen(InventoryController::OnInventoryChanged, [this] {
        // Must come before the refresh, which reads selection and cost from the cells.
        DropWhatIsGone();
        RefreshAll();
    });
    Listen(NetworkEvents::OnRoomReconnected, [this] {  // a lost answer may have changed what was picked
        ClearSelection();
        RefreshAll();
    });
    Listen(L10n::OnLanguageChanged, &WorkshopPanelBase::RefreshAll);
    // Each opening starts without the former selection and outcome; the refresh comes last so that
    // it sees the emptied cells.
    ClearSelection();
    HideOutcome();
    RefreshAll();
}

void WorkshopPanelBase::OnDisable() { ClearSelection(); }

void WorkshopPanelBase::ClearSelection() {
    for (const Picker& picker : _pickers) picker.cell->ResetData();
}

void WorkshopPanelBase::DropWhatIsGone() {
    const auto isGone = [](const Picker& picker) {
        const BagEntry& picked = picker.cell->GetItem();
        return !picked.Id().empty() && !InventoryController::Instance->Has(picked);  // a stack has no id
    };
    // One missing thing empties all the inputs, not just its own cell. Stacks pass unnoticed here;
    // a panel that uses them can compare with CountOwned.
    if (std::ranges::any_of(_pickers, isGone)) ClearSelection();
}

void WorkshopPanelBase::RefreshAll() {
    const int cost = Cost();
    // An unknown cost never reaches SetCost and counts as not affordable, which keeps the button
    // dead. A cost of 0 is a known one and is shown.
    const bool isAffordable = cost >= 0 && _featureCost->SetCost(cost, Currency());
    if (cost < 0) _featureCost->Hide();
    for (const Picker& picker : _pickers) {
        picker.picture->Show(picker.cell->IsEmpty());
        // Inputs stay as they were sent until the request is over.
        picker.cell->reacts = !_inFlight;
    }
    std::string words = RateText();
    // The line break is added only if there is a chance above it. An incomplete selection gets no
    // word about money.
    if (!_inFlight && HasSelection() && cost >= 0 && !isAffordable)  // all is there but the money
        words += (words.empty() ? "" : "\n") + Coloured(PlayerCurrencyManager::NotEnough(Currency()), Palette::Error);
    _rateText->Set(words);
    _actionBtn->reacts = !_inFlight && HasSelection() && isAffordable;
}

void WorkshopPanelBase::ShowGained(Label title, const std::vector<BagEntry>& things) {
    _resultTitle->Set(std::move(title));
    _gained.Show(things, [](Ref<UIInventoryItem>& cell, const BagEntry& thing) { cell->SetData(thing); });
    _result->Show();
}

void WorkshopPanelBase::ShowError(const std::string& message, float autoDismissSeconds) {
    _errorDisplay->ShowError(message, autoDismissSeconds);
}

void WorkshopPanelBase::HideOutcome() {
    _result->Hide();
    _errorDisplay->Hide();
}

// ---- a request and its answer

void WorkshopPanelBase::Begin(Order& order) {
    // Price and currency are noted before the request leaves, because the selection, and with it
    // Cost, may change later. Exchange already holds _inFlight here, so the refresh below locks
    // cells and button.
    order.price = Cost();
    order.currency = Currency();
    HideOutcome();
    RefreshAll();
}

// Exchange has released _inFlight and handed over the result, if any, before it calls this, so the
// refresh unlocks the panel and sees what the result changed.
void WorkshopPanelBase::End(bool isAnswered) {
    if (!isAnswered) Log::Warning(Filled("[{0}] {1}", _words.panel, _words.noAnswer));
    RefreshAll();
}

std::string WorkshopPanelBase::Refusal(const std::string& message, const char* otherwise) {
    return L10n::GetServerMsg("msg", message, otherwise);
}

void WorkshopPanelBase::NotifyRefusal(const std::string& message, const char* otherwise) {
    Notify(Refusal(message, otherwise));
}
