#pragma once
// What the player wears and rides: a piece for each slot, drawn from the bag. Putting something on is a request; what
// the server's next list says holds.

#include "items/InventoryController.h"

class EquipmentManager {
public:
    // As item types are called; the first three hang at the screen's left edge.
    static constexpr const char* Slots[] = {"helmet", "armor", "boots", "weapon", "cloak", "mount"};

    // Empty for what has no slot.
    static std::string SlotFor(const BagEntry& entry);
    static BagEntry GetSlotByType(std::string_view slot);  // nothing while it is empty
    static std::vector<BagEntry> Worn();                   // all of it

    // For each piece that comes into a slot or leaves it, whoever has changed that.
    static void InvokeEquipEvent(const BagEntry& entry);
    static void InvokeUnEquipEvent(const BagEntry& entry);

    // ---- putting on and taking off; what leaves a slot comes onto the quick bar

    static void UnEquipItem(const BagEntry& entry);
    static void Use(const BagEntry& entry);  // eats or drinks it, else puts it on or takes it off

    // ---- outfits, whose bonus works while enough pieces are worn

    static bool IsOutfitOwned(const std::string& outfitId);
    static bool IsOutfitSetActivated(const PlayerItem& item);

    // ---- used nowhere else

    static std::vector<BagEntry> GetEquippedPlayerItems();
    static void SendDataEquipment(const BagEntry& entry);
    static int CountEquippedItemsWithOutfit(const std::string& outfitId);
    static bool IsOutfitSetActivated(const std::string& outfitId, int activeSet);

    // What InvokeEquipEvent and InvokeUnEquipEvent raise, with type and tier.
    static constinit inline Event<const std::string&, int> OnPlayerEquipItem, OnPlayerUnEquipItem, OnPlayerEquipMount;
    static constinit inline Event<> OnPlayerUnEquipMount;
};
