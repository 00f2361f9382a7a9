#pragma once
// At the smith's: a rune turns a blank into equipment, and an active outfit gives it a chance to come out evolved.
// ItemCraftReturnView shows what came of it.

#include "protocol/Cosmetics.h"
#include "protocol/Workshops.h"
#include "ui/UIPanelBase.h"

class AvatarView;
class CraftButton;
class FeatureCostUI;
class ServiceErrorDisplay;

class CraftController : public UIPanelBase {
public:
    static constexpr int CostGold = 3000;

    void OnBuild() override;
    void OnEnable() override;

private:
    void HandleOpenPrimary();
    void HandleOpenMaterial();
    void HandleOpenOutfitInventory();
    void HandleOutfitsLoaded(const std::vector<PlayerOutfitData>& outfits);
    void HandleOutfitSelected(const PlayerOutfitData& outfit);
    void ResetOutfit();
    void DropWhatIsGone();

    void HandleCraft();
    void HandleResultCraftItem(const CraftingResult& result);

    void ResetCraft();
    void SetCraftInFlight(bool inFlight);
    void RefreshCraftButton();
    void RefreshEvolveRateText();

    std::string _runeId, _baseEquipmentId, _outfitId;
    bool _inFlight = false;
    bool _pendingOutfitSelectorOpen = false;  // as soon as the outfits are known

    Ref<CraftButton> _primary, _material, _outfit;
    Ref<AvatarView> _outfitImage;
    Ref<Text> _evolvedRateText;
    Ref<FeatureCostUI> _featureCost;
    Ref<ServiceErrorDisplay> _errorDisplay;
    Ref<Button> _craftBtn;
};
