#pragma once
// A stone may make a second seed out of one; the better the stone, the likelier.

#include "crafting/StonePanelBase.h"
#include "items/IInventoryFilter.h"

class SeedCloneView : public StonePanelBase {
public:
    SeedCloneView()
        : StonePanelBase(
              {"SeedCloneView", StoneOpResultMessage::OP_SEED_CLONE, "ui.seedclone.title", "ui.seedclone.action"}) {}

protected:
    void BuildInputs(Box& page) override;
    bool HasSelection() const override;
    float RatePercent() const override;
    void OnActionClicked() override;
    void DropWhatIsGone() override;
    void HandleSuccess(const StoneOpResultMessage& result) override;

private:
    // Cells show how many of a kind there are in the bag; one of them goes in.
    void OpenPicker(const Ref<UIInventoryItem>& cell, FilterPtr filter);
    static void ShowOwned(UIInventoryItem& cell, const BagEntry& kind);

    Ref<UIInventoryItem> _seedPicker, _stonePicker;
};
