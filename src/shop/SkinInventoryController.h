#pragma once
// The wardrobe's skins. Two taps put one on; five, one of each type, make an outfit. What the player owns is known to
// Cosmetics: here are only the ids of what was put on since the wardrobe was opened.

#include <array>

#include "engine/ScrollList.h"
#include "protocol/Cosmetics.h"

class DoubleClickHandler;
class FeatureCostUI;
class OutfitPreviewCharacter;

class SkinInventoryController : public Component {
public:
    static constexpr int SellPrice = 50;  // green diamonds

    void ResetGrid();  // takes everything off

    void OnCreate() override;
    void OnEnable() override;

private:
    struct SkinFace {
        Ref<Image> icon;
        Ref<Text> evolved;
    };
    struct SkinSlotUI {
        Ref<Button> button;
        SkinFace face;
        Ref<Image> checkmark;
        Ref<DoubleClickHandler> taps;
    };

    void BuildMirror(Box& page);
    void BuildInfo(Box& page);
    static SkinFace AddFace(Box& cell);
    static SkinSlotUI AddSlot(Box& grid);
    static void ShowFace(SkinFace& face, const PlayerSkinData& skin);

    void Refresh();
    void ShowPlaced();
    void ShowInfo();

    void PlaceSkin(const PlayerSkinData& skin);
    void AskToSell();
    void AskToAssemble();
    void HandleAssembleResult(const AssembleOutfitResultMessage& result);

    std::array<std::string, SkinTypes.size()> _placed;
    std::string _shown;  // the one that the line below the list is about

    std::array<SkinFace, SkinTypes.size()> _previews;
    Ref<OutfitPreviewCharacter> _previewCharacter;
    Rows<SkinSlotUI> _slots;
    Ref<Text> _nothing, _infoText;
    Ref<Element> _info;
    Ref<FeatureCostUI> _sellPrice;
    Ref<Button> _assembleButton;
};
