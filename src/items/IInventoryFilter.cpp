/*
 * Decides for each kind of picker whether a bag entry may be offered; the narrower filters ask
 * their base class first and then add a condition.
 */
#include "items/IInventoryFilter.h"

#include <algorithm>

#include "items/EquipmentManager.h"
#include "items/StoneItem.h"

bool ItemTypeFilter::Accept(const BagEntry& entry) const {
    return std::ranges::any_of(_allowedTypes, [&](auto& type) { return entry.IsItemOf(type); });
}

bool CraftEquipmentFilter::Accept(const BagEntry& entry) const {
    // Only tier 0 passes, and only a type that has a slot to be worn in.
    return entry.Item() && entry.Item()->canCraftEquipment && entry.Item()->evolved == 0 &&
           !EquipmentManager::SlotFor(entry).empty();
}

bool BackpackMountFilter::Accept(const BagEntry& entry) const {
    const PlayerMount* mount = entry.Mount();
    return mount && !mount->isPet && !mount->IsBaby() && !entry.IsLocked();
}

bool MountGenderFilter::Accept(const BagEntry& entry) const {
    // The base check proves that Mount() isn't null before its gender is read.
    return BackpackMountFilter::Accept(entry) && entry.Mount()->gender == _gender;
}

bool ClanStorageItemFilter::Accept(const BagEntry& entry) const {
    // The type check must stay in front, since Item() is dereferenced after it.
    return ItemTypeFilter::Accept(entry) &&
           (!StoneItem::IsStone(*entry.Item()) || StoneItem::CanStoreInClan(entry.Item()->evolved, _clanLevel));
}
