#pragma once
// The wardrobe's outfits: what each is worth, which ones are active, and which one others see as the player's avatar.
// What there is, is known to Cosmetics; here is only the id of the one that was selected, by two taps.

#include <array>

#include "engine/ScrollList.h"
#include "protocol/Cosmetics.h"

class AvatarView;
class DoubleClickHandler;
class FeatureCostUI;
class OutfitPreviewCharacter;
class StatRowUI;

class OutfitInventoryController : public Component {
public:
    static constexpr int SellPrice = 250;  // green diamonds
    static constexpr int ActiveOutfitLimit = 3;

    void OnCreate() override;
    void OnEnable() override;

private:
    struct OutfitSlotUI {
        Ref<Button> button;
        Ref<AvatarView> avatar;
        Ref<Text> name, status;
        Ref<Image> checkmark, lockIcon;
        Ref<DoubleClickHandler> taps;
    };
    struct OutfitGridSlot {
        Ref<Image> typeIcon;
        Ref<Text> line;
        Ref<StatRowUI> bonus;
    };

    void BuildSelected(Box& page);
    void BuildActions(Box& page);
    static OutfitSlotUI AddSlot(Box& grid);

    void Refresh();
    void ShowSelected(const PlayerOutfitData* outfit);
    void ShowGridSlot(OutfitGridSlot& cell, const char* type, const OutfitSlotData* slot);

    void OnActiveOutfitClicked();
    void HandleListingOutfitButton();
    void AskToSell();

    std::string _selected;

    Ref<OutfitPreviewCharacter> _previewCharacter;
    Ref<Text> _name, _nothing;
    Ref<Image> _activeImage;
    std::array<OutfitGridSlot, SkinTypes.size()> _grid;
    Ref<Element> _about;
    Ref<Button> _activeOutfitButton, _marketListingButton;
    Ref<Element> _sale;
    Rows<OutfitSlotUI> _slots;
};
