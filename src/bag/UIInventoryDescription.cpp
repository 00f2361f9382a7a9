/*
 * Builds the panel for one entry and keeps it in step with the bag. OnBuild lays out the lasting
 * parts, and Fill renews the description and, unless the panel is read-only, the actions. Bag
 * changes only set _isStale; OnLateFrame then closes the panel if the entry is gone, or fills it
 * again. What the buttons do is left to EquipmentManager, ItemSale and the server.
 */
#include "bag/UIInventoryDescription.h"

#include <algorithm>

#include "actors/GamePlayerManager.h"
#include "bag/BabyFeedButton.h"
#include "bag/EntryAbout.h"
#include "bag/ItemSale.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "hud/UIManager.h"
#include "items/EquipmentManager.h"
#include "items/PotionItem.h"
#include "session/ClanZones.h"
#include "session/NetworkSender.h"
#include "ui/ItemTypes.h"
#include "ui/PanelDirectory.h"

void UIInventoryDescription::Show(const BagEntry& entry, Options options) {
    const auto hud = UIManager::Instance;
    Node* canvas = PanelDirectory::CanvasNode();
    if (!hud || !canvas || !entry) return;
    Node& place = canvas->AddChild("ItemInfo", false);
    hud->OpenInfoItem(place.Add<UIInventoryDescription>(entry, options), options.isFromInventory || options.readOnly);
}

void UIInventoryDescription::OnBuild() {
    auto& box = Window(*this, "ui.item.title", {.width = 880, .name = "itemInfo"});
    _about = box.Column({.name = "about"});
    // Made once: it asks the server how the young one is, and the answer fills all else anew.
    const PlayerMount* mount = _entry.Mount();
    if (mount && mount->IsBaby() && !mount->isPet && !_options.readOnly) box.Row().node.Add<BabyFeedButton>(_entry);
    if (mount && mount->isPet)
        Log::Info(Filled("[Pet] id={0} type={1} element={2} effect={3} growth={4} lines={5}", mount->id, mount->petType,
                         mount->petElement, mount->petEffectType, mount->petGrowth,
                         mount->mount ? mount->mount->stats.size() : 0));
    _actions = box.Row({.gap = 20});
    Fill();
}

void UIInventoryDescription::OnEnable() {
    Listen(InventoryController::OnInventoryChanged, [this] { _isStale = true; });
}

// It closes with the thing: the last soup is eaten, the mount is sold.
void UIInventoryDescription::OnLateFrame() {
    // Clears the mark as it reads it, so several bag changes in one frame cause one refill.
    if (!std::exchange(_isStale, false)) return;
    // A read-only entry belongs to another store, so its absence from the player's own bag is no
    // reason to close.
    if (!_options.readOnly && !InventoryController::Instance->Has(_entry)) return Close();
    Fill();
}

void UIInventoryDescription::Fill() {
    _about->RemoveAll();
    // A cell that showed 10 when 6 are left now counts 6. The default of -1 is below any count and
    // passes through min unchanged.
    const int left = _entry.Item() ? InventoryController::Instance->StackTotal(*_entry.Item()) : 1;
    AddEntryAbout(*_about, _entry,
                  {.stackQuantity = std::min(_options.stackQuantity, left), .isOwn = !_options.readOnly});
    if (!_options.readOnly) ShowActions();
}

// ---- what can be done with it

static bool IsOnOwnLand() {
    const Node* player = GamePlayerManager::LocalPlayerTransform();
    return player && ClanZones::IsInOwnZone(player->Position());
}

// Made anew only when something else can be done with it: a finger may be on a button while loot comes in.
void UIInventoryDescription::ShowActions() {
    // These three decide which buttons appear, how they are labelled and whether they react, so
    // another value that affects them has to join this array. _actionsFor starts empty, so the
    // first call always builds the row.
    const std::array state{_entry.IsEquipped(), _entry.IsMarketListed(), _entry.IsLocked()};
    if (std::exchange(_actionsFor, state) == state) return;
    _actions->RemoveAll();

    const bool isPotion = _entry.Item() && PotionItem::IsPotion(*_entry.Item());
    const bool isSoup = _entry.IsItemOf(ItemTypes::SOUP);
    const bool hasUse = isSoup || isPotion || !EquipmentManager::SlotFor(_entry).empty();
    Box& row = *_actions;
    // Opened from a page of the bag the panel offers no use, and a locked thing can't be used from
    // anywhere.
    if (hasUse && !_options.isFromInventory && !_entry.IsLocked()) {
        // Soup and potions are tested first, so equip and unequip are left for things that have a
        // slot.
        const char* use = isSoup                ? "ui.btn.eat"
                          : isPotion            ? "ui.btn.use"
                          : _entry.IsEquipped() ? "ui.btn.unequip"
                                                : "ui.btn.equip";
        row.Button(use, [this] { Use(); }, {.style = ButtonStyle::Green, .name = "use"});
    }
    if (_entry.Mount() && _entry.Mount()->isPet)
        row.Button("ui.btn.put_pet", [this] { PutPet(); }, {.style = ButtonStyle::Green, .name = "putPet"}).reacts =
            IsOnOwnLand();
    if (ItemSale::CanSellItem(_entry)) {
        // Sells no more than the cell showed; -1 sets no limit of its own. The panel closes once
        // the sale is confirmed, even if part of the stack is left.
        auto sell = [this] { ItemSale::Ask(*this, _entry, _options.stackQuantity, [this] { Close(); }); };
        // A locked thing keeps its button, but the button doesn't react.
        row.Button("ui.btn.sell", sell, {.name = "sell"}).reacts = !_entry.IsLocked();
    }
    if (!_options.isFromInventory || !ItemSale::CanListOnMarket(_entry)) return;
    // Only a listed thing can be withdrawn, so this button has no lock check, unlike the one for
    // listing.
    if (_entry.IsMarketListed())
        row.Button("btn.delist.market",
                   [this] {
                       ItemSale::Withdraw(_entry);
                       Close();
                   },
                   {.style = ButtonStyle::Blue, .name = "delist"});
    else
        row.Button("btn.list.market", [this] { ItemSale::List(*this, _entry); },
                   {.style = ButtonStyle::Blue, .name = "list"})
            .reacts = !_entry.IsLocked();
}

// Its pets belong on the clan's land.
void UIInventoryDescription::PutPet() {
    // The panel closes without waiting for the server's answer.
    NetworkSender::SendPetRelease(_entry.Id());
    Close();
}

void UIInventoryDescription::Use() {
    EquipmentManager::Use(_entry);
    Close();
}
