#pragma once
// Merges five stones of a tier into one of the next, or slices one into lower ones.

#include "crafting/StonePanelBase.h"

class StoneTierPanelBase : public StonePanelBase {
protected:
    StoneTierPanelBase(const Words& words, bool isMerge) : StonePanelBase(words), _isMerge(isMerge) {}

    void BuildInputs(Box& page) override;
    bool HasSelection() const override;
    float RatePercent() const override;
    int Cost() const override;
    void OnActionClicked() override;
    void HandleSuccess(const StoneOpResultMessage& result) override;

private:
    int InputCount() const;
    int Tier() const;  // of the stones that go in; −1: none
    void OpenPicker();

    const bool _isMerge;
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
