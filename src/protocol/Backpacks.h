/*
 * Holds the saved sets of equipment as the server sends them, and the events that carry them into
 * the game. A list message brings all sets with their limits, a result message the outcome of
 * applying one. Each type fills itself from its fields through Read.
 */
#pragma once
// Saved sets of equipment.

#include "engine/Event.h"
#include "protocol/Fields.h"

// One saved set of equipment.
struct BackpackDto {
    std::string id;
    int slotIndex = 0;
    std::string helmetItemId, armorItemId, cloakItemId, bootsItemId, weaponItemId, mountId;

    // By "helmet", "armor", "cloak", "boots", "weapon" or "mount".
    std::string GetSlot(std::string_view slotKey) const;
    // An unknown slot is ignored without a sign to the caller, just as GetSlot answers it with an
    // empty text.
    void SetSlot(std::string_view slotKey, const std::string& itemId);

    void Read(const Fields& in) {
        in("id", id)("slotIndex", slotIndex)("helmetItemId", helmetItemId)("armorItemId", armorItemId);
        in("cloakItemId", cloakItemId)("bootsItemId", bootsItemId)("weaponItemId", weaponItemId)("mountId", mountId);
    }

private:
    // A slot added here needs its field, its name in Slot and its entry in Read.
    std::string BackpackDto::* Slot(std::string_view slotKey) const;
};

struct BackpackListMessage {
    std::vector<BackpackDto> backpacks;
    int max = 0;
    int64_t cooldownMs = 0;

    void Read(const Fields& in) {
        in("max", max)("cooldownMs", cooldownMs)("backpacks", backpacks);
        // Also takes effect when the field is missing, as max starts at 0; after Read it is at
        // least 1.
        if (max <= 0) max = 3;
    }
};

struct BackpackApplyResultMessage {
    bool success = false;
    std::string backpackId;
    int changed = 0;
    int64_t cooldownLeftMs = 0;

    void Read(const Fields& in) {
        in("success", success)("backpackId", backpackId)("changed", changed)("cooldownLeftMs", cooldownLeftMs);
    }
};

// How the game hears of them.
namespace NetworkEvents {
// Being inline, each event is one object for all files that include this; being constinit, it is
// ready before any code runs that might listen to it.
inline constinit Event<const BackpackListMessage&> OnBackpackList;
inline constinit Event<const BackpackApplyResultMessage&> OnBackpackApplyResult;
}  // namespace NetworkEvents
