/*
 * Merging and slicing in one panel, told apart by `_isMerge`, which decides the number of stones,
 * the rate, the cost, the tiers on offer and the request. The picker's item is the only record of
 * the selection, and Tier() reads from it.
 */
#include "crafting/StoneTierPanelBase.h"

#include "bag/UIInventoryItem.h"
#include "items/InventoryController.h"
#include "items/StoneItem.h"
#include "session/NetworkSender.h"
#include "ui/ItemTypes.h"
#include "ui/L10n.h"
#include "ui/Notify.h"

void StoneTierPanelBase::BuildInputs(Box& page) {
    _stonePicker = AddPicker(page, "pickStone", "ItemIcons/stone/stone_0", [this] { OpenPicker(); });
    page.Text(_isMerge ? "ui.stone.pick_merge" : "ui.stone.pick_slice",
              {.colour = Palette::Quiet, .align = Align::Centre});
}

// HasSelection compares this with what is owned, so a picked stack that has shrunk below it no
// longer counts as selected.
int StoneTierPanelBase::InputCount() const { return _isMerge ? StoneItem::MergeInput : 1; }

int StoneTierPanelBase::Tier() const {
    const PlayerItem* stones = _stonePicker->GetItem().Item();
    return stones ? stones->evolved : -1;
}

float StoneTierPanelBase::RatePercent() const {
    // Without a stone there is no tier to look up a merge rate for, and below 0 no rate is shown.
    if (Tier() < 0) return -1;
    return _isMerge ? StoneItem::MergeRate(Tier()) : 100;
}

int StoneTierPanelBase::Cost() const {
    return _isMerge ? StoneItem::MergeCostGold(Tier()) : StoneItem::OperationCostGold;
}

// ---- what goes in

bool StoneTierPanelBase::HasSelection() const { return CountOwned(_stonePicker->GetItem()) >= InputCount(); }

void StoneTierPanelBase::OpenPicker() {
    ClearSelection();
    RefreshAll();
    const int lowest = _isMerge ? 0 : 1;  // the best ones merge no further, the least have nothing below them
    // Both ranges span MaxTier tiers: merging takes 0 to MaxTier − 1, slicing 1 to MaxTier.
    const FilterPtr filter = Filter<StoneTierFilter>(lowest, lowest + StoneItem::MaxTier - 1, InputCount());
    const auto take = [this](const BagEntry& stone) {
        // Shows as many stones as one operation uses, not the size of the stack that was clicked.
        _stonePicker->SetData(StackOf(ItemTypes::STONE, stone.Item()->evolved, InputCount()));
        HideOutcome();
        RefreshAll();
    };
    InventoryController::Instance->ShowInventoryUIOnly({.filter = filter, .onItemSelected = take});
}

// ---- the request

void StoneTierPanelBase::OnActionClicked() {
    // The tier is read when the request is sent, not when the button is clicked.
    Send([this] { _isMerge ? NetworkSender::SendStoneCombine(Tier()) : NetworkSender::SendStoneSplit(Tier()); });
}

// A merge may take the stones and give nothing.
void StoneTierPanelBase::HandleSuccess(const StoneOpResultMessage& result) {
    // The gains are in `result`, so emptying the picker first loses nothing.
    ClearSelection();
    if (_isMerge && !result.rollSuccess) return Notify(L10n::Get("msg.stone.merge_fail"));
    ShowStones(_isMerge ? "title.result.stone_merge" : "title.result.stone_slice", result.gained);
}
