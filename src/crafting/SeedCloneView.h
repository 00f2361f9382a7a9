#pragma once
// A stone may make a second seed out of one; the better the stone, the likelier.

#include "crafting/StonePanelBase.h"

class SeedCloneView : public StonePanelBase {
public:
    SeedCloneView()
        : StonePanelBase(
              {"SeedCloneView", StoneOpResultMessage::OP_SEED_CLONE, "ui.seedclone.title", "ui.seedclone.action"}) {}

protected:
    void BuildInputs(Box& page) override;
    bool HasSelection() const override { return _seed.IsOwned() && _stone.IsOwned(); }
    float RatePercent() const override;
    void OnActionClicked() override;
    void ClearSelection() override;
    void HandleSuccess(const StoneOpResultMessage& result) override;

private:
    // One of the two things that go in, and how many there are in the bag.
    struct Slot {
        const char* itemType;
        int evolved = -1;  // none
        Ref<UIInventoryItem> cell = {};

        int Owned() const;
        bool IsOwned() const { return evolved >= 0 && Owned() > 0; }
        void Select(int kind);  // what isn't in the bag empties it
    };
    void OpenPicker(Slot& slot);

    Slot _seed{"seed"}, _stone{"stone"};
};
