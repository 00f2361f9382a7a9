#include "items/BagEntry.h"

const std::string& BagEntry::Id() const {
    static const std::string none;
    return _item ? _item->id : _mount ? _mount->id : none;
}

void BagEntry::SetMarketListed(bool listed) const {
    if (_item) _item->isMarketListed = listed;
    if (_mount) _mount->isMarketListed = listed;
}

void BagEntry::Use(const std::string& unEquipId) const { _item ? _item->Use(unEquipId) : _mount->Use(unEquipId); }
void BagEntry::UnUse() const { _item ? _item->UnUse() : _mount->UnUse(); }
void BagEntry::Select() const { _item ? _item->Select() : _mount->Select(); }
void BagEntry::UnSelect() const { _item ? _item->UnSelect() : _mount->UnSelect(); }
