#pragma once
// Raises one stat line of a piece of equipment with a stone that is a tier above it.

#include "crafting/StonePanelBase.h"
#include "engine/ScrollList.h"
#include "items/IInventoryFilter.h"
#include "items/StoneEnhanceRules.h"

class StatRowUI;

// Equipment with lines to raise, worn or not.
class StoneEnhanceEquipFilter : public IInventoryFilter {
public:
    bool Accept(const BagEntry& entry) const override;
};

class StoneEnhanceView : public StonePanelBase {
public:
    StoneEnhanceView()
        : StonePanelBase({StoneOpResultMessage::OP_ENHANCE, "title.panel.stone_enhance", "btn.stone_enhance"}) {}

protected:
    void BuildInputs(Box& page) override;
    bool HasSelection() const override;
    std::string RateText() const override;
    void OnActionClicked() override;
    void ClearSelection() override;
    void HandleSuccess(const StoneOpResultMessage& result) override;
    void HandleFailure(const StoneOpResultMessage& result) override;

private:
    struct Row {
        Ref<Button> button;
        Ref<StatRowUI> stat;
        Ref<Image> highlight;
    };

    static bool HasStone(const StoneEnhanceLine& line);
    const StoneEnhanceLine* SelectedLine() const { return _selected < 0 ? nullptr : &_lines[size_t(_selected)]; }
    void OpenPicker();
    void SelectItem(const BagEntry& item);
    void SelectLine(int index);
    void RefreshRows();

    std::string _itemId;
    std::vector<StoneEnhanceLine> _lines;
    int _selected = -1;  // none
    Ref<UIInventoryItem> _equipPicker;
    Rows<Row> _rows;
};
