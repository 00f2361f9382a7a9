/*
 * Picks a mount, hands its tiers to the base, which shows the chances, and sends the request once
 * the question is confirmed.
 */
#include "crafting/StoneRecycleMountView.h"

#include "bag/UIInventoryItem.h"
#include "items/InventoryController.h"
#include "session/NetworkSender.h"

bool StoneRecycleMountFilter::Accept(const BagEntry& entry) const {
    // The base test stays first, as the last one dereferences the mount.
    return BackpackMountFilter::Accept(entry) && !entry.IsEquipped() && !entry.IsSelected() &&
           entry.Mount()->LineCount() > 0;
}

void StoneRecycleMountView::OpenPicker() {
    InventoryController::Instance->ShowMountInventoryUIOnly(
        Filter<StoneRecycleMountFilter>(),
        [this](const BagEntry& mount) { ShowPicked(mount, StoneRarityRules::RecycleTiers(*mount.Mount())); });
}

void StoneRecycleMountView::OnActionClicked() {
    // A copy, so the request names the mount that was asked about.
    const BagEntry mount = _picker->GetItem();
    SendAfterQuestion("msg.stone.recycle_confirm_mount",
                      [mount] { NetworkSender::SendStoneDecomposeMount(mount.Id()); }, {.used = {mount}});
}
