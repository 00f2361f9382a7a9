#pragma once
// Makes one potion of many herbs: the more and the better they are, the more it heals.

#include "bag/WorkshopPanelBase.h"

struct PotionExtractResultMessage;

class PotionExtractView : public WorkshopPanelBase {
public:
    PotionExtractView()
        : WorkshopPanelBase(
              {"PotionExtractView", "potion_extract", "title.panel.potion_extract", "btn.potion_extract"}) {}

protected:
    void BuildInputs(Box& page) override;
    bool HasSelection() const override;
    int Cost() const override;
    std::string RateText() const override;
    void OnActionClicked() override;
    void DropWhatIsGone() override;
    void ClearSelection() override;

private:
    void OpenPicker();
    void SelectTier(int tier);
    void SetMost();
    void SetAmount(int count);
    void HandleResult(const PotionExtractResultMessage& result);

    int _tier = -1;  // none
    int _count = 0, _max = 0;
    Ref<UIInventoryItem> _herbPicker;
    Ref<Slider> _amountSlider;
    Ref<Text> _amountText;
};
