/*
 * Decides what may be sold or listed, and carries out both. A sale runs from Ask through the
 * dialog's answer to Sell, which changes the bag without waiting for the server; a listing only
 * prepares the goods and leaves the price to CreateListingPanel. Items and mounts share these
 * paths, and each step branches on which of the two the entry holds.
 */
#include "bag/ItemSale.h"

#include <algorithm>

#include "bag/CreateListingPanel.h"
#include "items/EntryTexts.h"
#include "items/InventoryController.h"
#include "items/Orders.h"
#include "items/SellConfirmDialog.h"
#include "items/SellPriceRegistry.h"
#include "items/StoneItem.h"
#include "session/NetworkSender.h"
#include "ui/IconLoader.h"
#include "ui/L10n.h"
#include "ui/Notify.h"

bool ItemSale::CanSellItem(const BagEntry& entry) {
    constexpr const char* SellableItemTypes[] = {"helmet", "armor", "weapon", "shield",   "boots", "gloves",
                                                 "cloak",  "rune",  "food",   "soup",     "rope",  "wood",
                                                 "stone",  "iron",  "potion", "material", "herb",  "seed"};
    // For mounts the type list plays no part: all but pets can be sold.
    if (entry.Mount()) return !entry.Mount()->isPet;
    return std::ranges::any_of(SellableItemTypes, [&](const char* type) { return entry.IsItemOf(type); });
}

// Of the items only better stones.
bool ItemSale::CanListOnMarket(const BagEntry& entry) {
    // What is worn has to come off before it can be listed. Past this check an entry without a
    // mount is taken to hold an item.
    if (!entry || entry.IsEquipped()) return false;
    return entry.Mount() ? !entry.Mount()->isPet : StoneItem::CanListOnMarket(*entry.Item());
}

// ---- to the game

static int MostOf(const BagEntry& entry) { return entry.Item() ? std::max(1, entry.Item()->quantity) : 1; }

void ItemSale::Ask(Component& owner, const BagEntry& entry, int most, std::function<void()> onSold) {
    if (!CanSellItem(entry)) return;
    // Of a stack of 12, a most of 5 allows 5, while 0 or -1 allows all 12. A mount counts as 1.
    const int limit = most > 0 ? std::min(most, MostOf(entry)) : MostOf(entry);
    SellConfirmDialog::SetupSplit(owner, GetDisplayName(entry), SellPriceRegistry::GetSellPrice(entry), limit,
                                  [entry, onSold = std::move(onSold)](int quantity) {
                                      // The entry is captured by value because the answer comes
                                      // after Ask has returned. onSold follows at once and is no
                                      // sign that the server agreed.
                                      Sell(entry, quantity);
                                      onSold();
                                  });
}

// What is worn comes off first, whether the server buys it or not. An item goes at once, a mount when the server has
// taken it.
void ItemSale::Sell(const BagEntry& entry, int quantity) {
    const auto bag = InventoryController::Instance;
    if (!bag || entry.Id().empty()) return;
    // Clamped here too, for callers that skip the dialog: of a stack of 12, a wish for 20 sells 12
    // and one for 0 sells 1.
    const int sold = std::clamp(quantity, 1, MostOf(entry));
    const bool isMount = entry.Mount();
    if (entry.IsEquipped()) entry.UnUse();
    NetworkSender::SendSellItem(entry.Id(), isMount, sold);
    // Selling 5 of 12 leaves 7 in the bag right away. A mount has no quantity to lower, so the bag
    // is only told of a change.
    isMount ? bag->Changed() : bag->SetQuantity(entry, entry.Item()->quantity - sold);
}

// ---- to other players

void ItemSale::List(Component& owner, const BagEntry& entry) {
    if (entry.IsMarketListed()) return Notify(L10n::Get("msg.market.already_listed"), "info");
    CreateListingPanel::Goods goods{.name = GetDisplayName(entry), .entry = entry};
    if (const PlayerItem* item = entry.Item()) {
        goods.listingType = "item";
        goods.icon = IconLoader::LoadItemIconByType(item->itemType, item->evolved);
        goods.stats = item->stats;
        if (StoneItem::IsStone(*item)) {
            // Stones are offered singly, whatever the stack holds, with a flat fee and a price
            // range whose upper end depends on how far the stone has evolved.
            goods.name = StoneItem::ColoredName(item->evolved, item->itemName) + " x1";
            goods.flatFeeRd = StoneItem::MarketListingFeeRd;
            goods.priceMin = StoneItem::MarketMinPriceRd;
            goods.priceMax = StoneItem::MarketMaxPriceRd(item->evolved);
        }
    } else {
        goods.listingType = "mount";
        goods.icon = IconLoader::LoadMountOrPetIcon(*entry.Mount());
        goods.stats = entry.Mount()->ext_effect;
    }
    CreateListingPanel::Setup(owner, std::move(goods));
}

void ItemSale::Withdraw(const BagEntry& entry) {
    // The id goes into the place for its kind, an item's first and a mount's second.
    Orders::Place(
        [&] { NetworkSender::SendMarketDelist(entry.Item() ? entry.Id() : "", entry.Mount() ? entry.Id() : "", ""); },
        {.used = {entry}});
}
