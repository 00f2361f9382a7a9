/*
 * Reads and writes a set's items by the name of their slot; both ways go through Slot, so the
 * names are matched in one place.
 */
#include "protocol/Backpacks.h"

// Gives a pointer to the member, not to its value, so one lookup serves reading and writing. Null
// for an unknown name.
std::string BackpackDto::* BackpackDto::Slot(std::string_view slotKey) const {
    if (slotKey == "helmet") return &BackpackDto::helmetItemId;
    if (slotKey == "armor") return &BackpackDto::armorItemId;
    if (slotKey == "cloak") return &BackpackDto::cloakItemId;
    if (slotKey == "boots") return &BackpackDto::bootsItemId;
    if (slotKey == "weapon") return &BackpackDto::weaponItemId;
    if (slotKey == "mount") return &BackpackDto::mountId;
    return nullptr;
}

std::string BackpackDto::GetSlot(std::string_view slotKey) const {
    const auto slot = Slot(slotKey);
    return slot ? this->*slot : std::string();
}

void BackpackDto::SetSlot(std::string_view slotKey, const std::string& itemId) {
    if (const auto slot = Slot(slotKey)) this->*slot = itemId;
}
