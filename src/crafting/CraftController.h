#pragma once
// At the smith's: a rune turns a blank into equipment, and an active outfit gives it a chance to come out evolved.
// ItemCraftReturnView shows what came of it.

#include "bag/WorkshopPanelBase.h"
#include "items/IInventoryFilter.h"
#include "protocol/Cosmetics.h"

class AvatarView;
struct CraftingResult;
struct Sprite;

class CraftController : public WorkshopPanelBase {
public:
    CraftController() : WorkshopPanelBase({"CraftController", "craftingItem", "ui.crafting.title", "btn.craft"}) {}

    void OnEnable() override;

    // ---- used nowhere else

    static constexpr auto& OnCraftingSuccess = Orders::OnCraftingSuccess;  // also when the panel is closed by then
    Event<const Sprite*> OnItemTypeSelected;                               // a blank was chosen: its picture

protected:
    void BuildInputs(Box& page) override;
    bool HasSelection() const override;
    int Cost() const override { return 3000; }
    std::string RateText() const override;
    void OnActionClicked() override;
    void DropWhatIsGone() override;
    void ClearSelection() override;

private:
    void Pick(FilterPtr filter, const Ref<UIInventoryItem>& into);

    void HandleOpenOutfitInventory();
    void HandleOutfitsLoaded(const std::vector<PlayerOutfitData>& outfits);
    void SetOutfit(const PlayerOutfitData& outfit);

    void HandleResultCraftItem(const CraftingResult& result);

    std::string _outfitId;
    bool _pendingOutfitSelectorOpen = false;  // as soon as the outfits are known

    Ref<UIInventoryItem> _basePicker, _runePicker;
    Ref<Element> _outfitShown;
    Ref<AvatarView> _outfitImage;
};
