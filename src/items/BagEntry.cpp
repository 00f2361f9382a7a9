#include "items/BagEntry.h"

const std::string& BagEntry::Id() const {
    static const std::string none;
    return _item ? _item->id : _mount ? _mount->id : none;
}

void BagEntry::SetMarketListed(bool listed) const {
    if (_item) _item->isMarketListed = listed;
    if (_mount) _mount->isMarketListed = listed;
}
