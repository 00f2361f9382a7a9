#pragma once
// Something that the player owns, an item or a mount: what cells show, filters judge and pickers hand over.
//
//     if (const PlayerItem* item = entry.Item()) …
//
// The bag keeps one record for each thing and brings it up to date. An entry may be kept: it goes on reading that
// record, also after the thing has left the bag, which InventoryController::Has() tells.

#include <memory>

#include "engine/Utf8.h"
#include "protocol/Items.h"
#include "protocol/Mounts.h"

class BagEntry {
public:
    BagEntry() = default;  // nothing
    explicit BagEntry(PlayerItem item) : _item(std::make_shared<PlayerItem>(std::move(item))) {}
    explicit BagEntry(PlayerMount mount) : _mount(std::make_shared<PlayerMount>(std::move(mount))) {}

    explicit operator bool() const { return _item || _mount; }
    PlayerItem* Item() const { return _item.get(); }     // null for a mount
    PlayerMount* Mount() const { return _mount.get(); }  // also a pet; null for an item

    const std::string& Id() const;
    bool IsItemOf(std::string_view itemType) const {
        return _item && Utf8::EqualsIgnoringCase(_item->itemType, itemType);
    }
    bool IsEquipped() const { return _item ? _item->isEquipped : _mount && _mount->isEquipped; }
    bool IsSelected() const { return _item ? _item->isSelected : _mount && _mount->isSelected; }
    bool IsMarketListed() const { return _item ? _item->isMarketListed : _mount && _mount->isMarketListed; }
    void SetMarketListed(bool listed) const;
    // Can't be moved, worn or picked: it is offered on the market, or the season or the arena forbids it.
    bool IsLocked() const { return IsMarketListed() || (_mount && _mount->IsUseLocked()); }

    // Each marks the thing and asks the server.
    void Use(const std::string& unEquipId) const;  // puts it on in place of another
    void UnUse() const;
    void Select() const;  // onto the quick bar
    void UnSelect() const;

    // The same thing, whatever is known of it.
    bool operator==(const BagEntry& other) const { return !_item == !other._item && Id() == other.Id(); }

private:
    std::shared_ptr<PlayerItem> _item;
    std::shared_ptr<PlayerMount> _mount;
};
