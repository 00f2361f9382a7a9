#pragma once
// Takes a mount or an outfit apart. It is gone then, whether a stone comes of it or not: each of its best stat lines is
// a chance of a stone of that tier, and the panel shows all of them before it asks.

#include <array>

#include "crafting/StonePanelBase.h"
#include "items/StoneRarityRules.h"

class StoneRecyclePanelBase : public StonePanelBase {
protected:
    using StonePanelBase::StonePanelBase;

    virtual const char* Picture() const = 0;  // of what can be picked
    virtual const char* PickText() const = 0;
    virtual void OpenPicker() = 0;

    void BuildInputs(Box& page) override;
    bool HasSelection() const override { return !_tiers.empty(); }
    float RatePercent() const override;
    void ClearSelection() override;
    void HandleSuccess(const StoneOpResultMessage& result) override;

    void ShowPicked(const BagEntry& picture, std::vector<int> tiers);

    Ref<UIInventoryItem> _picker;

private:
    void ShowPercents();

    std::vector<int> _tiers;  // of the lines that count
    std::array<Ref<Text>, StoneRarityRules::TierCount> _percents;
};
