/*
 * Gives the recycling base what is special about mounts: picture, texts, filter, picker and
 * request. The base keeps the tiers of the picked mount, and they alone decide whether something
 * is selected.
 */
#pragma once
// Takes a mount apart.

#include "crafting/StoneRecyclePanelBase.h"

// Grown mounts that nothing holds and that have lines.
class StoneRecycleMountFilter : public BackpackMountFilter {
public:
    bool Accept(const BagEntry& entry) const override;
};

class StoneRecycleMountView : public StoneRecyclePanelBase {
public:
    StoneRecycleMountView()
        : StoneRecyclePanelBase({"StoneRecycleMountView", StoneOpResultMessage::OP_DECOMPOSE_MOUNT,
                                 "title.panel.stone_recycle_mount", "btn.stone_recycle"}) {}

protected:
    const char* Picture() const override { return "Icons/EquipmentSlots/mount"; }
    const char* PickText() const override { return "ui.stone.pick_recycle_mount"; }
    void OpenPicker() override;
    void OnActionClicked() override;
};
