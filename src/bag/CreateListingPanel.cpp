/*
 * Asks for a price, shows the listing fee as the player types, and sends the listing once the
 * price and the purse allow it. The price range is settled when the panel is made, so the hint,
 * the check and the failure notice all speak of the same limits. The typed text is parsed anew on
 * confirming, by the same helper that feeds the fee label.
 */
#include "bag/CreateListingPanel.h"

#include <cmath>

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "hud/AvatarSnapshotService.h"
#include "items/CellFrame.h"
#include "items/MarketPriceRegistry.h"
#include "items/Orders.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"
#include "ui/Notify.h"
#include "ui/UIFrontOverlay.h"

static const std::string Diamond = " <sprite name=\"red_diamond\">";

void CreateListingPanel::Setup(Component& owner, Goods goods) {
    const auto& panel = OpenFor<CreateListingPanel>(owner, "CreateListing", std::move(goods));
    UIFrontOverlay::Apply(panel.node.element, UIFrontOverlay::STORAGE_SPLIT);
}

CreateListingPanel::CreateListingPanel(Goods goods) : _goods(std::move(goods)) {
    // Limits that come with the goods win over the price table. The lower one is raised to 1, so
    // goods with 0 and 500 take prices from 1 to 500.
    const MarketPriceRange range = _goods.priceMax > 0
                                       ? MarketPriceRange(std::max(1, _goods.priceMin), _goods.priceMax)
                                       : MarketPriceRegistry::GetPriceRange(_goods.listingType, _goods.stats);
    _minPrice = range.MinPrice;
    _maxPrice = range.MaxPrice;
}

void CreateListingPanel::OnBuild() {
    auto& box = Window(*this, "createlisting.title", {.closes = false, .width = 880, .name = "createListing"});
    auto& page = box.Column({.frame = "ui/page", .padding = All(32), .gap = 24, .align = Align::Centre});
    auto& head = page.Row({.gap = 20, .width = Fit});
    // Only an outfit brings slots. It is drawn on an avatar, because it has no bag entry whose
    // frame could be used.
    if (_goods.outfitSlots.empty())
        head.Layers({.frame = CellFrame(_goods.entry), .width = 144, .height = 144})
            .Add<Image>({.at = At::Centre}, _goods.icon);
    else
        AvatarSnapshotService::RenderOutfitInto(_goods.outfitSlots,
                                                head.Add<AvatarView>({.width = 192, .height = 208}));
    head.Row({.frame = "ui/toast", .padding = Sides(28, 12), .width = Fit})
        .Text(_goods.name, {.markup = true, .width = Fit});

    // Without an upper limit there is no range to name, and OnConfirmClicked skips the range check
    // on the same condition.
    const std::string range = _maxPrice > 0 ? Filled("{0} - {1}", _minPrice, _maxPrice) + Diamond : "N/A";
    page.Text(L10n::Format(_goods.flatFeeRd > 0 ? "createlisting.msg_stone" : "createlisting.msg", range),
              {.align = Align::Centre, .markup = true, .name = "range"});
    _priceInputField = page.Input({.hint = "createlisting.price",
                                   .limit = 9,
                                   .digits = true,
                                   .onChange = [this](auto& text) { OnPriceChanged(text); },
                                   .width = Fill,
                                   .name = "price"});
    auto& fee = page.Row({.frame = "ui/toast", .padding = Sides(36, 12), .gap = 12, .width = Fit});
    fee.Text("createlisting.fee", {.width = Fit});
    _feeLabel = fee.Text({.markup = true, .width = Fit, .name = "fee"});

    auto& answers = box.Row({.gap = 32});
    answers.Button("createlisting.btn.no", [this] { Close(); }, {.style = ButtonStyle::Blue, .name = "cancelListing"});
    answers.Button("createlisting.btn.yes", [this] { OnConfirmClicked(); }, {.name = "confirmListing"});
    // Fills the fee label before anything is typed: 0, or the flat fee if there is one. It has to
    // come after the label is built.
    OnPriceChanged("");
}

static int PriceIn(const std::string& text) {
    // Empty text, text that is not a whole number, zero and negative numbers all become 0, which
    // the callers read as no price.
    int64_t price = 0;
    return ParseWhole(text, price) && price > 0 ? Saturated<int>(price) : 0;
}

int CreateListingPanel::FeeOf(int price) const {
    // A flat fee ignores the price. Otherwise a part of a diamond counts as a whole one: a price
    // of 101 gives 5.05, so the fee is 6.
    return _goods.flatFeeRd > 0 ? _goods.flatFeeRd : int(std::ceil(price * LISTING_FEE_PERCENT));
}

void CreateListingPanel::OnPriceChanged(const std::string& text) {
    _feeLabel->Set(std::to_string(FeeOf(PriceIn(text))) + Diamond);
}

void CreateListingPanel::OnConfirmClicked() {
    const int price = PriceIn(_priceInputField->ShownText());
    if (price <= 0) return Log::Warning("[CreateListingPanel] Invalid price input");
    if (_maxPrice > 0 && (price < _minPrice || price > _maxPrice)) {
        Log::Warning(Filled("[CreateListingPanel] Price {0} out of range [{1}, {2}]", price, _minPrice, _maxPrice));
        return Notify(L10n::Format("msg.market.list_fail_price_invalid", _minPrice, _maxPrice), "info");
    }
    // The fee is worked out again from the price about to be sent. A player who is short of it
    // keeps the panel open.
    if (PlayerCurrencyManager::IsShortOf(CurrencyType::red_diamond, FeeOf(price))) return;
    const BagEntry& entry = _goods.entry;
    // The sending lambda borrows the local price and entry, so it may only run while this call
    // lasts.
    Orders::Place(
        [&] {
            // The entry's id goes into the item or the mount argument, whichever it is, and the
            // other stays empty. For an outfit both are empty and its own id tells what is sold.
            NetworkSender::SendMarketList(_goods.listingType, price, entry.Item() ? entry.Id() : "",
                                          entry.Mount() ? entry.Id() : "", _goods.playerOutfitId);
        },
        {.used = {entry}, .usedOutfit = _goods.playerOutfitId});
    Close();
}
