#pragma once
// Makes one line of a rune better, for green diamonds: the more often a rune has been refined, the more it takes.

#include "bag/WorkshopPanelBase.h"
#include "crafting/StatLineChoice.h"

struct RefineResultMessage;

class RefiningController : public WorkshopPanelBase {
public:
    RefiningController()
        : WorkshopPanelBase(
              {"RefiningController", "refine_rune", "title.panel.refine", "btn.refine", CurrencyType::green_diamond}) {}

    void OnEnable() override;

protected:
    void BuildInputs(Box& page) override;
    bool HasSelection() const override;
    int Cost() const override;
    std::string RateText() const override { return ""; }
    void OnActionClicked() override;
    void ClearSelection() override;
    void DropWhatIsGone() override;

private:
    void HandleRuneRequested();
    void OnRuneSelected(const BagEntry& rune);
    void HandleRefineResult(const RefineResultMessage& result);

    Ref<UIInventoryItem> _runePicker;
    StatLineChoice _lines;
};
