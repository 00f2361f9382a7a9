/*
 * Works out which slot a bag entry belongs to, finds what is worn there, and sends the requests
 * that change it. Nothing is stored here: what is worn is read from InventoryController's Worn
 * list on each call. Putting on and taking off alter flags on the records and then call the bag's
 * Changed, which sorts the entries anew and calls back into the Invoke methods for pieces that
 * came or went. The outfit checks count worn pieces by the same route.
 */
#include "items/EquipmentManager.h"

#include <algorithm>

#include "engine/Log.h"
#include "items/EntryTexts.h"
#include "protocol/Cosmetics.h"
#include "session/Cosmetics.h"
#include "session/NetworkSender.h"
#include "session/Protection.h"
#include "ui/ItemTypes.h"
#include "ui/L10n.h"
#include "ui/Notify.h"
#include "ui/SoundManager.h"

std::string EquipmentManager::SlotFor(const BagEntry& entry) {
    if (entry.Mount()) return "mount";
    // An item's type doubles as its slot name, so a type that isn't among Slots yields "" and
    // counts as not wearable.
    const auto slot = std::ranges::find_if(Slots, [&](const char* type) { return entry.IsItemOf(type); });
    return slot == std::end(Slots) ? "" : *slot;
}

BagEntry EquipmentManager::GetSlotByType(std::string_view slot) {
    for (const BagEntry& entry : Worn())
        if (SlotFor(entry) == slot) return entry;
    return {};
}

// Before the bag exists nothing is worn, so callers get an empty list and needn't check for it.
std::vector<BagEntry> EquipmentManager::Worn() {
    const auto bag = InventoryController::Instance;
    return bag ? bag->In(BagPlace::Worn) : std::vector<BagEntry>();
}

// Comes out in the order of Slots, not in that of the bag. The ride also has a slot there, but the
// test for Item() drops it.
std::vector<BagEntry> EquipmentManager::GetEquippedPlayerItems() {
    std::vector<BagEntry> items;
    for (const char* slot : Slots)
        if (const BagEntry entry = GetSlotByType(slot); entry.Item()) items.push_back(entry);
    return items;
}

// The entry must hold something: what isn't an item is taken for a mount without a check. A mount
// whose template is absent is announced with an empty type.
void EquipmentManager::InvokeEquipEvent(const BagEntry& entry) {
    if (const PlayerItem* item = entry.Item()) return OnPlayerEquipItem(item->itemType, item->evolved);
    const PlayerMount& mount = *entry.Mount();
    OnPlayerEquipMount(mount.mount ? mount.mount->type : "", mount.evolved);
}

void EquipmentManager::InvokeUnEquipEvent(const BagEntry& entry) {
    const PlayerItem* item = entry.Item();
    item ? OnPlayerUnEquipItem(item->itemType, item->evolved) : OnPlayerUnEquipMount();
}

// ---- putting on and taking off

static void SetEquipped(const BagEntry& entry, bool equipped) {
    (entry.Item() ? entry.Item()->isEquipped : entry.Mount()->isEquipped) = equipped;
}

static void SetSelected(const BagEntry& entry, bool selected) {
    (entry.Item() ? entry.Item()->isSelected : entry.Mount()->isSelected) = selected;
}

// The server hears of the piece that gives way first.
void EquipmentManager::SendDataEquipment(const BagEntry& entry) {
    // SlotFor gives pets the slot "mount" as well, so they have to be turned away before it is
    // asked.
    if (entry.Mount() && entry.Mount()->isPet)
        return Log::Warning("[Equipment] BLOCKED equip pet id=" + entry.Id() + " type=" + entry.Mount()->petType);
    if (entry.IsLocked()) return Notify(WhyLocked(entry));
    const auto bag = InventoryController::Instance;
    const std::string slot = SlotFor(entry);
    if (!bag || slot.empty()) return;
    const BagEntry worn = GetSlotByType(slot);
    // Wearing it already is no change; going on would take the piece off in favour of itself.
    if (worn == entry) return;
    // The old piece loses its worn flag here, so that two pieces never claim the slot when Changed
    // sorts them.
    if (worn) {
        SetEquipped(worn, false);
        worn.Select();
    }
    entry.Use(worn.Id());
    // PlaceOf sends a piece still marked as selected to the quick bar whenever it isn't worn.
    SetSelected(entry, false);
    SoundManager::PlaySound("Equip");
    bag->Changed();
}

// Acts on whatever the entry's slot holds. The quick bar needs a free cell first, because the
// piece goes there: with 8 of 8 taken, the player is only told so.
void EquipmentManager::UnEquipItem(const BagEntry& entry) {
    const auto bag = InventoryController::Instance;
    const BagEntry worn = GetSlotByType(SlotFor(entry));
    if (!bag || !worn) return;
    if (bag->IsSubInventoryFull()) return Notify(L10n::Get("msg.quick_bar_full"));
    worn.Select();
    worn.UnUse();
    bag->Changed();
}

// Soup and potions go straight to the server by id and touch no slot. While one soup works,
// another is refused here and no message is sent.
void EquipmentManager::Use(const BagEntry& entry) {
    const bool isSoup = entry.IsItemOf(ItemTypes::SOUP);
    if (isSoup && Protection::GetActiveSoup())
        Notify(L10n::Get("msg.soup_works"));
    else if (isSoup)
        NetworkSender::SendEatSoup(entry.Id());
    else if (entry.IsItemOf(ItemTypes::POTION))
        NetworkSender::SendPotionUse(entry.Id());
    else
        entry.IsEquipped() ? UnEquipItem(entry) : SendDataEquipment(entry);
}

// ---- outfits

int EquipmentManager::CountEquippedItemsWithOutfit(const std::string& outfitId) {
    // Pieces without an outfit have an empty id too and would otherwise be counted as one set.
    if (outfitId.empty()) return 0;
    const auto items = GetEquippedPlayerItems();
    return int(std::ranges::count_if(items, [&](auto& entry) { return entry.Item()->outfitId == outfitId; }));
}

bool EquipmentManager::IsOutfitOwned(const std::string& outfitId) {
    // The cache may be null; until it is there, no outfit counts as owned.
    const auto* outfits = Cosmetics::CachedPlayerOutfits();
    return !outfitId.empty() && outfits &&
           std::ranges::find(*outfits, outfitId, &PlayerOutfitData::id) != outfits->end();
}

// Wearing enough isn't enough without owning the outfit: with activeSet 3, two worn pieces fail,
// and three pass only when it is owned.
bool EquipmentManager::IsOutfitSetActivated(const std::string& outfitId, int activeSet) {
    return CountEquippedItemsWithOutfit(outfitId) >= activeSet && IsOutfitOwned(outfitId);
}

// The item's own owned flag is sufficient, so this can hold even while the outfit cache is null.
bool EquipmentManager::IsOutfitSetActivated(const PlayerItem& item) {
    return !item.outfitId.empty() && (item.owned || IsOutfitOwned(item.outfitId)) &&
           CountEquippedItemsWithOutfit(item.outfitId) >= item.activeSet;
}
