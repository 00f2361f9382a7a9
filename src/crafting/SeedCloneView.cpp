/*
 * Asks the server to try to clone a seed with the help of a stone. Each cell stands for a kind and
 * shows how many the bag holds, so ShowOwned is used both when picking and when the bag has
 * changed. The stone's tier sets the rate, which the player is asked to confirm before anything is
 * sent.
 */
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
    _seedPicker = AddPicker(inputs, "pickSeed", "ItemIcons/seed/seed_0",
                            [this] { OpenPicker(_seedPicker, Filter<SeedFilter>()); });
    _stonePicker = AddPicker(inputs, "pickStone", "ItemIcons/stone/stone_0",
                             [this] { OpenPicker(_stonePicker, Filter<StoneTierFilter>(0, StoneItem::MaxTier, 1)); });
    page.Text("ui.seedclone.pick", {.colour = Palette::Quiet, .align = Align::Centre});
}

float SeedCloneView::RatePercent() const {
    constexpr float Rates[] = {60, 70, 80, 90, 100};
    const PlayerItem* stone = _stonePicker->GetItem().Item();
    // The clamped tier is the index: tier 0 gives 60, tier 2 gives 80. The table must have an
    // entry for each tier that ClampTier can return. −1 means no stone.
    return stone ? Rates[StoneItem::ClampTier(stone->evolved)] : -1;
}

// ---- what goes in

bool SeedCloneView::HasSelection() const {
    return CountOwned(_seedPicker->GetItem()) > 0 && CountOwned(_stonePicker->GetItem()) > 0;
}

void SeedCloneView::OpenPicker(const Ref<UIInventoryItem>& cell, FilterPtr filter) {
    // The callback keeps a reference to the cell's member, so only the panel's own pickers may be
    // passed.
    InventoryController::Instance->ShowInventoryUIOnly(
        {.filter = std::move(filter), .onItemSelected = [this, &cell](const BagEntry& kind) {
             ShowOwned(*cell, kind);
             RefreshAll();
         }});
}

void SeedCloneView::ShowOwned(UIInventoryItem& cell, const BagEntry& kind) {
    const int owned = CountOwned(kind);
    // The kind's item is read only when some are owned, so an empty cell simply stays empty. With
    // 7 in the bag the cell shows 7, and once the last is gone it is cleared.
    cell.SetData(owned > 0 ? StackOf(kind.Item()->itemType, kind.Item()->evolved, owned) : BagEntry());
}

void SeedCloneView::DropWhatIsGone() {
    for (const auto& cell : {_seedPicker, _stonePicker}) ShowOwned(*cell, cell->GetItem());
}

// ---- the request

void SeedCloneView::OnActionClicked() {
    // Seed and stone are copied as the question is put, so the answer applies to what was asked
    // about even if the cells change meanwhile.
    SendAfterQuestion(L10n::Format("ui.seedclone.confirm_msg", Rounded(RatePercent())),
                      [seed = _seedPicker->GetItem(), stone = _stonePicker->GetItem()] {
                          NetworkSender::SendSeedClone(seed.Item()->evolved, stone.Item()->evolved);
                      });
}

// What is left stays picked, for another try.
void SeedCloneView::HandleSuccess(const StoneOpResultMessage& result) {
    // Success here means that the request went through; the roll itself may still have failed, and
    // then this number is not used.
    const int won = result.gained.empty() ? 0 : result.gained.front().count;
    Notify(result.rollSuccess ? L10n::Format("msg.seedclone.success", won) : L10n::Get("msg.seedclone.fail"));
}
