#pragma once
// Two mounts of one kind give a baby to raise, with luck twins. The parents are gone then.

#include "bag/WorkshopPanelBase.h"
#include "items/IInventoryFilter.h"

class StatRowUI;
struct BreedingResultMessage;

class BreedingController : public WorkshopPanelBase {
public:
    static constexpr int COST_SAME_TIER_GD = 500, COST_CROSS_TIER_RD = 20;  // green diamonds, red diamonds

    BreedingController() : WorkshopPanelBase({"BreedingController", "breeding", "title.panel.breeding", "btn.breed"}) {}

    void OnEnable() override;

    // ---- used nowhere else

    // Why they can't breed, for the log; nothing when they can.
    static std::string ValidateBreedingPair(const PlayerMount* a, const PlayerMount* b);

protected:
    void BuildInputs(Box& page) override;
    void BuildResult(Box& result) override;
    bool HasSelection() const override;
    int Cost() const override;
    CurrencyType Currency() const override;
    std::string RateText() const override;
    void OnActionClicked() override;
    void DropWhatIsGone() override;

private:
    struct Parent {
        int gender;
        Ref<UIInventoryItem> cell = {};  // holds the mount
    };

    void AddParent(Box& row, Parent& parent, const char* name);
    void OnMountSelected(Parent& parent, const BagEntry& mount);
    std::string PairFault() const;
    void HandleBreedingResult(const BreedingResultMessage& result);
    void ShowResult(const PlayerMount& baby);

    Parent _father{MountGenderFilter::MALE}, _mother{MountGenderFilter::FEMALE};
    Rows<Ref<Image>> _iconStats;
    Ref<StatRowUI> _evoRewardRow;
};
