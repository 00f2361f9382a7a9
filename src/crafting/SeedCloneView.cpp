#include "crafting/SeedCloneView.h"

#include "bag/UIInventoryItem.h"
#include "engine/Numbers.h"
#include "items/InventoryController.h"
#include "items/SeedItem.h"
#include "items/StoneItem.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"
#include "ui/Notify.h"

void SeedCloneView::BuildInputs(Box& page) {
    Box& inputs = page.Row({.gap = 48, .width = Fit});
    _seed.cell = AddPicker(inputs, "pickSeed", "ItemIcons/seed/seed_0", [this] { OpenPicker(_seed); });
    _stone.cell = AddPicker(inputs, "pickStone", "ItemIcons/stone/stone_0", [this] { OpenPicker(_stone); });
    page.Text("ui.seedclone.pick", {.colour = Palette::Quiet, .align = Align::Centre});
}

float SeedCloneView::RatePercent() const {
    constexpr float Rates[] = {60, 70, 80, 90, 100};
    return _stone.evolved < 0 ? -1 : Rates[StoneItem::ClampTier(_stone.evolved)];
}

// ---- what goes in

int SeedCloneView::Slot::Owned() const {
    const auto bag = InventoryController::Instance;
    return bag ? bag->GetTotalQuantity(itemType, evolved) : 0;
}

void SeedCloneView::Slot::Select(int kind) {
    evolved = kind;
    if (!IsOwned()) {
        evolved = -1;
        return cell->ResetData();
    }
    PlayerItem item;
    item.itemType = itemType;
    item.evolved = kind;
    item.quantity = Owned();
    cell->SetData(BagEntry(std::move(item)));
}

void SeedCloneView::OpenPicker(Slot& slot) {
    const auto bag = InventoryController::Instance;
    if (!bag) return;
    const FilterPtr filter = &slot == &_seed ? Filter<SeedFilter>() : Filter<StoneTierFilter>(0, StoneItem::MaxTier, 1);
    bag->ShowInventoryUIOnly({.filter = filter, .onItemSelected = [this, &slot](const BagEntry& entry) {
                                  if (entry.Item()) slot.Select(entry.Item()->evolved);
                                  RefreshAll();
                              }});
}

void SeedCloneView::ClearSelection() {
    _seed.Select(-1);
    _stone.Select(-1);
}

// ---- the request

void SeedCloneView::OnActionClicked() {
    SendAfterQuestion(L10n::Format("ui.seedclone.confirm_msg", Rounded(RatePercent())),
                      [seed = _seed.evolved, stone = _stone.evolved] { NetworkSender::SendSeedClone(seed, stone); });
}

// What is left stays picked, for another try.
void SeedCloneView::HandleSuccess(const StoneOpResultMessage& result) {
    const int won = result.gained.empty() ? 0 : result.gained.front().count;
    Notify(result.rollSuccess ? L10n::Format("msg.seedclone.success", won) : L10n::Get("msg.seedclone.fail"));
    _seed.Select(_seed.evolved);
    _stone.Select(_stone.evolved);
}
