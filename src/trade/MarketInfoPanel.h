#pragma once
// One listing of the market: what it is, who sells it since when, and for how much. Made for it, and gone with it.

#include "items/BagEntry.h"
#include "protocol/Market.h"
#include "ui/PanelForOnce.h"

class Box;
struct Sprite;

class MarketInfoPanel : public PanelForOnce {
public:
    static MarketInfoPanel& Show(Component& owner, const MarketListing& listing);  // in front of whoever lists it

    // An item or a mount as it would lie in the bag; nothing for an outfit.
    static BagEntry GoodsOf(const MarketListing& listing);
    static const Sprite* LoadIcon(const MarketListing& listing);

    explicit MarketInfoPanel(MarketListing listing) : _listing(std::move(listing)) {}

    void OnBuild() override;
    const std::string& ListingId() const { return _listing.id; }

    // ---- used nowhere else

    // In the device's time; what is no date stays as it is.
    static std::string FormatDate(const std::string& createdAt);

private:
    std::string Title() const;  // markup
    void AddOutfit(Box& box);
    void OnBuyClicked();

    const MarketListing _listing;
};
