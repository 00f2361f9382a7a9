/*
 * Marks the record of an item or a mount and sends the request that fits it; the item's branch is
 * taken when _item is set. The methods can be const because they change the record behind the
 * pointer, which all copies of an entry share.
 */
#include "items/BagEntry.h"

#include "session/NetworkSender.h"

const std::string& BagEntry::Id() const {
    // A reference is returned, so an empty entry needs a string that outlives the call.
    static const std::string none;
    return _item ? _item->id : _mount ? _mount->id : none;
}

void BagEntry::SetMarketListed(bool listed) const {
    if (_item) _item->isMarketListed = listed;
    if (_mount) _mount->isMarketListed = listed;
}

// Like the three below, needs an entry that holds something: without an item it goes straight to
// the mount.
void BagEntry::Use(const std::string& unEquipId) const {
    (_item ? _item->isEquipped : _mount->isEquipped) = true;
    _item ? NetworkSender::SendEquipItem(Id(), unEquipId) : NetworkSender::SendEquipMount(Id(), unEquipId);
}
void BagEntry::UnUse() const {
    (_item ? _item->isEquipped : _mount->isEquipped) = false;
    _item ? NetworkSender::SendUnEquipItem(Id()) : NetworkSender::SendUnEquipMount(Id());
}
void BagEntry::Select() const {
    (_item ? _item->isSelected : _mount->isSelected) = true;
    _item ? NetworkSender::SendSelectItem(Id()) : NetworkSender::SendSelectMount(Id());
}
void BagEntry::UnSelect() const {
    (_item ? _item->isSelected : _mount->isSelected) = false;
    _item ? NetworkSender::SendUnSelectItem(Id()) : NetworkSender::SendUnSelectMount(Id());
}
