/*
 * Gives the recycling base what is special about outfits, and remembers the picked one by its id,
 * since the picker holds only a picture of it.
 */
#pragma once
// Takes a whole outfit apart.

#include "crafting/StoneRecyclePanelBase.h"

class StoneRecycleOutfitView : public StoneRecyclePanelBase {
public:
    StoneRecycleOutfitView()
        : StoneRecyclePanelBase({"StoneRecycleOutfitView", StoneOpResultMessage::OP_DECOMPOSE_OUTFIT,
                                 "title.panel.stone_recycle_outfit", "btn.stone_recycle"}) {}

    void OnEnable() override;

protected:
    const char* Picture() const override { return "Icons/EquipmentSlots/armor"; }
    const char* PickText() const override { return "ui.stone.pick_recycle_outfit"; }
    void OpenPicker() override;
    void OnActionClicked() override;

private:
    static BagEntry PictureOf(const PlayerOutfitData& outfit);
    void HandleOutfitsLoaded(const std::vector<PlayerOutfitData>& outfits);

    // Counts only while HasSelection() is true: clearing empties the tiers in the base and leaves
    // the id as it was.
    std::string _outfitId;
    bool _pendingOpen = false;  // the picker waits for the outfits
};
