#pragma once
// Raises one stat line of a piece of equipment with a stone that is a tier above it.

#include "crafting/StatLineChoice.h"
#include "crafting/StonePanelBase.h"
#include "items/IInventoryFilter.h"

// Equipment with lines to raise, worn or not.
class StoneEnhanceEquipFilter : public IInventoryFilter {
public:
    bool Accept(const BagEntry& entry) const override;
};

class StoneEnhanceView : public StonePanelBase {
public:
    StoneEnhanceView()
        : StonePanelBase({"StoneEnhanceView", StoneOpResultMessage::OP_ENHANCE, "title.panel.stone_enhance",
                          "btn.stone_enhance"}) {}

protected:
    void BuildInputs(Box& page) override;
    bool HasSelection() const override;
    std::string RateText() const override;
    void OnActionClicked() override;
    void ClearSelection() override;
    void DropWhatIsGone() override;
    void HandleSuccess(const StoneOpResultMessage& result) override;
    void HandleFailure(const StoneOpResultMessage& result) override;

private:
    static bool HasStone(const StoneEnhanceLine& line);
    void OpenPicker();
    void SelectItem(const BagEntry& item);

    Ref<UIInventoryItem> _equipPicker;
    StatLineChoice _lines;
};
