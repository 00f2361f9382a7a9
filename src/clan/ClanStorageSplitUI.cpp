/*
 * Asks for an amount between 1 and the size of a stack and hands it to a callback. Slider and
 * number field both lead to SetAmount, which keeps the two and the text above them in step.
 * PickFromBag puts the same question behind a long press in the bag, while a tap there deposits
 * without asking.
 */
#include "clan/ClanStorageSplitUI.h"

#include <algorithm>

#include "engine/Numbers.h"
#include "engine/Utf8.h"
#include "engine/Widgets.h"
#include "items/InventoryController.h"
#include "items/ItemStackConfig.h"
#include "ui/UIFrontOverlay.h"

bool ClanStorageSplitUI::CanSplit(const BagEntry& entry, int quantity) {
    return quantity > 1 && entry.Item() && ItemStackConfig::IsStackSplittable(entry.Item()->itemType);
}

void ClanStorageSplitUI::PickFromBag(Component& owner, const FilterPtr& filter,
                                     const std::function<void(const BagEntry&, int)>& deposit) {
    const auto bag = InventoryController::Instance;
    if (!bag) return;
    const auto split = Bound(owner, [&owner, deposit](const BagEntry& entry, int quantity) {
        if (!CanSplit(entry, quantity)) return;
        // Entry and callback are copied, because the answer comes long after this call has
        // returned.
        Open(owner, quantity, [entry, deposit](int amount) {
            deposit(entry, amount);
            // The bag closes only when an amount is confirmed; leaving the question unanswered
            // keeps it open.
            if (const auto page = InventoryController::Instance) page->HideInventoryUI();
        });
    });
    bag->ShowInventoryUIOnly({.filter = filter, .onItemSelectedQty = deposit, .onItemHoldQty = split});
}

void ClanStorageSplitUI::Open(Component& owner, int maxQty, std::function<void(int)> onConfirm) {
    const auto& panel = OpenFor<ClanStorageSplitUI>(owner, "StorageSplit", maxQty, Bound(owner, std::move(onConfirm)));
    UIFrontOverlay::Apply(panel.node.element, UIFrontOverlay::STORAGE_SPLIT);
}

void ClanStorageSplitUI::OnBuild() {
    auto& box = Window(*this, "title.panel.storage_split", {.width = 760, .name = "splitPanel"});
    auto& page = box.Column({.frame = "ui/page", .padding = All(32), .gap = 24, .align = Align::Centre});
    _amountText = page.Heading({}, {.align = Align::Centre, .width = Fill, .name = "splitAmount"});
    _slider = page.Slider({.from = 1,
                           .to = float(_max),
                           .whole = true,
                           .onChange = [this](float value) { SetAmount(Rounded(value)); },
                           .width = Fill,
                           .name = "splitSlider"});
    _input = page.Input({.digits = true,
                         .onChange = [this](const std::string& raw) { HandleInput(raw); },
                         .width = 280,
                         .name = "splitInput"});
    box.Button("ui.storage_split.confirm", [this] { HandleConfirm(); }, {.style = ButtonStyle::Green, .name = "split"});
    // Comes last, as SetAmount writes to all three widgets. The question starts with the whole
    // stack.
    SetAmount(_max);
}

// Every amount passes through this clamp. With a stack of 250, a typed 300 becomes 250 and a 0
// becomes 1. The widgets are set silently so that they do not call back into here.
void ClanStorageSplitUI::SetAmount(int value) {
    _amount = std::clamp(value, 1, _max);
    _slider->SetSilently(float(_amount));
    // The field is left alone when it already reads right; a typed 007 is rewritten as 7.
    if (_input->Value() != std::to_string(_amount)) _input->SetSilently(std::to_string(_amount));
    _amountText->Set(Literal(Filled("{0}/{1}", _amount, _max)));
}

// The field may be empty while a number is typed.
void ClanStorageSplitUI::HandleInput(const std::string& raw) {
    // The last amount stays in force, so confirming with an empty field sends that one.
    if (Utf8::Trimmed(raw).empty()) return;
    double number = 1;
    // A number too large for an int is cut to the largest int and then to the stack; what cannot
    // be read counts as 1.
    SetAmount(ParseNumber(raw, number) ? Saturated<int>(number) : 1);
}

void ClanStorageSplitUI::HandleConfirm() {
    // Both are copied first, since the panel goes with its question and its members with it.
    const auto onConfirm = _onConfirm;
    const int amount = _amount;
    Close();
    onConfirm(amount);
}
