#pragma once
// Asks for the price of something that goes onto the player market, and says what listing it costs.

#include "engine/Widgets.h"
#include "items/BagEntry.h"
#include "protocol/Cosmetics.h"
#include "ui/PanelForOnce.h"

class CreateListingPanel : public PanelForOnce {
public:
    static constexpr double LISTING_FEE_PERCENT = 0.05;

    struct Goods {
        Label name;
        const Sprite* icon = nullptr;
        std::string listingType;  // "item", "mount" or "outfit"
        BagEntry entry;           // nothing for an outfit
        std::string playerOutfitId;
        std::vector<Stat> stats;
        std::vector<OutfitSlotData> outfitSlots;
        int flatFeeRd = 0;               // above 0: the whole fee
        int priceMin = 0, priceMax = 0;  // 0: what the price table says
    };

    static void Setup(Component& owner, Goods goods);  // in front of whoever offers them

    explicit CreateListingPanel(Goods goods);

    void OnBuild() override;

private:
    int FeeOf(int price) const;  // in red diamonds
    void OnPriceChanged(const std::string& text);
    void OnConfirmClicked();

    const Goods _goods;
    int _minPrice = 0, _maxPrice = 0;  // 0: any price will do

    Ref<Input> _priceInputField;
    Ref<Text> _feeLabel;
};
