#include "crafting/StoneTierPanelBase.h"

#include "bag/UIInventoryItem.h"
#include "items/InventoryController.h"
#include "items/StoneItem.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"
#include "ui/Notify.h"

void StoneTierPanelBase::BuildInputs(Box& page) {
    _stonePicker = AddPicker(page, "pickStone", "ItemIcons/stone/stone_0", [this] { OpenPicker(); });
    page.Text(_isMerge ? "ui.stone.pick_merge" : "ui.stone.pick_slice",
              {.colour = Palette::Quiet, .align = Align::Centre});
}

int StoneTierPanelBase::InputCount() const { return _isMerge ? StoneItem::MergeInput : 1; }

int StoneTierPanelBase::OwnedOfTier(int tier) {
    const auto bag = InventoryController::Instance;
    return bag ? bag->GetTotalQuantity("stone", tier) : 0;
}

float StoneTierPanelBase::RatePercent() const {
    if (_tier < 0) return -1;
    return _isMerge ? StoneItem::MergeRate(_tier) : 100;
}

int StoneTierPanelBase::Cost() const {
    return _isMerge ? StoneItem::MergeCostGold(_tier) : StoneItem::OperationCostGold;
}

// ---- what goes in

void StoneTierPanelBase::OpenPicker() {
    ClearSelection();
    RefreshAll();
    const auto bag = InventoryController::Instance;
    if (!bag) return;
    const FilterPtr filter = _isMerge ? Filter<StoneTierFilter>(0, StoneItem::MaxTier - 1, InputCount())
                                      : Filter<StoneTierFilter>(1, StoneItem::MaxTier, 1);
    bag->ShowInventoryUIOnly({.filter = filter, .onItemSelected = [this](const BagEntry& stone) {
                                  if (stone.Item()) SelectTier(stone.Item()->evolved);
                              }});
}

void StoneTierPanelBase::SelectTier(int tier) {
    _tier = tier;
    PlayerItem stone;
    stone.itemType = "stone";
    stone.evolved = tier;
    stone.quantity = InputCount();
    _stonePicker->SetData(BagEntry(std::move(stone)));
    HideGained();
    RefreshAll();
}

void StoneTierPanelBase::ClearSelection() {
    _tier = -1;
    _stonePicker->ResetData();
}

// ---- the request

void StoneTierPanelBase::OnActionClicked() {
    SendRequest([this] { _isMerge ? NetworkSender::SendStoneCombine(_tier) : NetworkSender::SendStoneSplit(_tier); });
}

// A merge may take the stones and give nothing.
void StoneTierPanelBase::HandleSuccess(const StoneOpResultMessage& result) {
    ClearSelection();
    if (_isMerge && !result.rollSuccess) return Notify(L10n::Get("msg.stone.merge_fail"));
    ShowStones(_isMerge ? "title.result.stone_merge" : "title.result.stone_slice", result.gained);
}
