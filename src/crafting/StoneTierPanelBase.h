#pragma once
// Merges five stones of a tier into one of the next, or slices one into lower ones.

#include "crafting/StonePanelBase.h"

class StoneTierPanelBase : public StonePanelBase {
protected:
    StoneTierPanelBase(const Words& words, bool isMerge) : StonePanelBase(words), _isMerge(isMerge) {}

    void BuildInputs(Box& page) override;
    bool HasSelection() const override { return _tier >= 0 && OwnedOfTier(_tier) >= InputCount(); }
    float RatePercent() const override;
    int Cost() const override;
    void OnActionClicked() override;
    void ClearSelection() override;
    void HandleSuccess(const StoneOpResultMessage& result) override;

private:
    static int OwnedOfTier(int tier);
    int InputCount() const;
    void OpenPicker();
    void SelectTier(int tier);

    const bool _isMerge;
    int _tier = -1;  // none
    Ref<UIInventoryItem> _stonePicker;
};

class StoneMergeView : public StoneTierPanelBase {
public:
    StoneMergeView()
        : StoneTierPanelBase(
              {"StoneMergeView", StoneOpResultMessage::OP_COMBINE, "title.panel.stone_merge", "btn.stone_merge"},
              true) {}
};
class StoneSliceView : public StoneTierPanelBase {
public:
    StoneSliceView()
        : StoneTierPanelBase(
              {"StoneSliceView", StoneOpResultMessage::OP_SPLIT, "title.panel.stone_slice", "btn.stone_slice"}, false) {
    }
};
