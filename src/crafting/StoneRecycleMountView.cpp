#include "crafting/StoneRecycleMountView.h"

#include "items/InventoryController.h"
#include "session/NetworkSender.h"

bool StoneRecycleMountFilter::Accept(const BagEntry& entry) const {
    return BackpackMountFilter::Accept(entry) && !entry.IsEquipped() && !entry.IsSelected() &&
           entry.Mount()->LineCount() > 0;
}

void StoneRecycleMountView::OpenPicker() {
    const auto bag = InventoryController::Instance;
    if (!bag) return;
    bag->ShowMountInventoryUIOnly(Filter<StoneRecycleMountFilter>(), [this](const BagEntry& mount) {
        _mount = mount;
        ShowPicked(mount, StoneRarityRules::RecycleTiers(*mount.Mount()));
    });
}

void StoneRecycleMountView::OnActionClicked() {
    SendAfterQuestion("msg.stone.recycle_confirm_mount",
                      [id = _mount.Id()] { NetworkSender::SendStoneDecomposeMount(id); }, {.used = {_mount}});
}
