#pragma once
// Lets the player choose an outfit for another panel, which says what there is to choose from. A tap tries an outfit
// on, a second one takes it.
//
//     PanelDirectory::Get<OutfitSelectorView>()->Open(outfits, [this](auto& outfit) { Take(outfit); });

#include <functional>

#include "engine/ScrollList.h"
#include "protocol/Cosmetics.h"
#include "ui/UIPanelBase.h"

class AvatarView;
class DoubleClickHandler;
class OutfitPreviewCharacter;

class OutfitSelectorView : public UIPanelBase {
public:
    using Take = std::function<void(const PlayerOutfitData&)>;

    using UIPanelBase::Open;
    void Open(const std::vector<PlayerOutfitData>& outfits, Take onOutfitSelected);

    void OnBuild() override;

private:
    struct Slot {
        Ref<AvatarView> avatar;
        Ref<Text> label;
        Ref<Image> highlight;
        Ref<DoubleClickHandler> taps;
    };
    Slot AddSlot(Box& grid);
    void TryOn(Image& highlight, const PlayerOutfitData& outfit);

    Ref<OutfitPreviewCharacter> _previewCharacter;
    Ref<Text> _nothing, _hint;
    Rows<Slot> _slots;
    Ref<Image> _highlighted;
};
