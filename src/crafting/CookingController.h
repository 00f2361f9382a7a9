/*
 * Fills in what WorkshopPanelBase leaves open for cooking: the slots, the result page, the price
 * and the request. The three pickers hold the current choice, and the effects page with its rows
 * holds what the last soup gives.
 */
#pragma once
// Makes a soup of three foods. What comes of them is the cook's secret.

#include <array>

#include "bag/WorkshopPanelBase.h"

class PlayerStatsUI;
struct CookingResultMessage;

class CookingController : public WorkshopPanelBase {
public:
    // OnActionClicked sends slots 0, 1 and 2 by number and BuildInputs lists three names, so
    // another count needs changes there too.
    static constexpr size_t SlotCount = 3;

    CookingController()
        : WorkshopPanelBase({"CookingController", "cooking", "ui.cooking.title", "btn.cook", CurrencyType::gold,
                             "Cook request timed out — re-enabling UI."}) {}

    void OnEnable() override;

protected:
    void BuildInputs(Box& page) override;
    void BuildResult(Box& result) override;
    bool HasSelection() const override;
    // A flat price whichever foods are chosen, in the gold that the constructor names.
    int Cost() const override { return 1000; }
    std::string RateText() const override;
    void OnActionClicked() override;
    void DropWhatIsGone() override;

private:
    void HandleFoodSlotRequested(size_t slot);
    void OnFoodSelected(UIInventoryItem& slot, const BagEntry& picked);
    int CountSlotUses(const BagEntry& food) const;
    BagEntry WithPieceLeft(const BagEntry& picked) const;

    void HandleCookingResult(const CookingResultMessage& result);
    void ShowEffects(const PlayerItem& soup);

    std::array<Ref<UIInventoryItem>, SlotCount> _foodPickers;
    Ref<Box> _effectsPage;
    Rows<Ref<PlayerStatsUI>> _effects;
};
