#pragma once
// Items and stacks as the player owns them, and what using them brings.

#include "engine/Event.h"
#include "engine/Utf8.h"
#include "protocol/Stats.h"

struct PlayerItem {
    std::string id;      // the player's copy, named in every request
    std::string itemId;  // the kind in the catalogue
    std::string playerId;
    int quantity = 0;
    bool isEquipped = false, isSelected = false;
    std::vector<Stat> stats;
    int pos = 0;
    std::string itemName, itemDescription, itemType;
    int evolved = 0;
    bool canSelected = false;
    std::vector<Stat> evoStats;
    int activeSet = 0;  // pieces of its outfit to wear for the set's bonus
    std::string evoRarity;
    int countRefine = 0;
    std::string outfitId;
    bool is_hatching = false, isMarketListed = false, owned = false, canCraftEquipment = false;
    float ext_effect = 0;
    std::vector<Stat> extEffects;

    float HatchSeconds() const {
        for (const Stat& stat : stats)
            if (Utf8::EqualsIgnoringCase(stat.key, "hatchtime")) return stat.value;
        return ext_effect;
    }

    void Read(const Fields& in);
};

// Runes arrive with their refine count among the stat lines. It is taken out, so that no list shows it and no price
// counts it.
bool IsRefineCount(const Stat& line);
void MoveRefineCount(PlayerItem& rune);

// New totals of the stacks that an operation has touched. Rows without a type are of this one.
std::vector<PlayerItem> ReadStacks(const Fields& in, const char* itemType = "stone");

struct PotionExtractResultMessage {
    bool success = false;
    std::string message;
    int64_t newGold = -1;
    int tier = 0, count = 0, amount = 0;
    std::vector<PlayerItem> stacks;  // herbs
    std::optional<PlayerItem> potion;

    void Read(const Fields& in);
};

struct PotionUseStartMessage {
    std::string itemId;
    int amount = 0, durationMs = 0;

    void Read(const Fields& in) { in("itemId", itemId)("amount", amount)("durationMs", durationMs); }
};

struct PotionUseCancelMessage {
    std::string itemId, reason;

    void Read(const Fields& in) { in("itemId", itemId)("reason", reason); }
};

struct PotionUseResultMessage {
    bool success = false;
    std::string message, itemId;
    int amount = 0, heal = 0;
    float health = 0, maxHealth = 0;

    void Read(const Fields& in) {
        in("success", success)("message", message)("itemId", itemId)("amount", amount)("heal", heal);
        in("health", health)("maxHealth", maxHealth);
    }
};

struct SellItemResultMessage {
    bool success = false;
    std::string itemId;
    bool isMount = false;
    int64_t priceAdded = -1;
    std::string currencyType;
    int64_t newTotal = -1;
    std::string message;

    void Read(const Fields& in) {
        in("success", success)("itemId", itemId)("isMount", isMount)("currencyType", currencyType);
        priceAdded = in.Amount({"priceAdded"});
        newTotal = in.Amount({"newTotal"});
        in("message", message);
    }
};

// One saved set of equipment.
struct BackpackDto {
    std::string id;
    int slotIndex = 0;
    std::string helmetItemId, armorItemId, cloakItemId, bootsItemId, weaponItemId, mountId;

    // By "helmet", "armor", "cloak", "boots", "weapon" or "mount".
    std::string GetSlot(std::string_view slotKey) const;
    void SetSlot(std::string_view slotKey, const std::string& itemId);

    void Read(const Fields& in) {
        in("id", id)("slotIndex", slotIndex)("helmetItemId", helmetItemId)("armorItemId", armorItemId);
        in("cloakItemId", cloakItemId)("bootsItemId", bootsItemId)("weaponItemId", weaponItemId)("mountId", mountId);
    }

private:
    std::string BackpackDto::* Slot(std::string_view slotKey) const;
};

struct BackpackListMessage {
    std::vector<BackpackDto> backpacks;
    int max = 0;
    int64_t cooldownMs = 0;

    void Read(const Fields& in) {
        in("max", max)("cooldownMs", cooldownMs)("backpacks", backpacks);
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
inline constinit Event<const std::vector<PlayerItem>&> OnLoadRemotePlayerItem;
inline constinit Event<const std::vector<PlayerItem>&> OnLoadPlayerItem;
inline constinit Event<const std::vector<PlayerItem>&> OnPlayerItemLoot;
inline constinit Event<const std::string&, int, int>
    OnPlayerItemLootAnimation;  // item type or currency, quantity, tier
inline constinit Event<const SellItemResultMessage&> OnSellItemResult;
inline constinit Event<const BackpackListMessage&> OnBackpackList;
inline constinit Event<const BackpackApplyResultMessage&> OnBackpackApplyResult;
inline constinit Event<const std::string&, const std::string&> OnGroundLootRemoved;             // pile, reason
inline constinit Event<const std::string&, bool, const std::string&> OnGroundLootPickupResult;  // pile, success, reason
inline constinit Event<const PotionUseStartMessage&> OnPotionUseStart;
inline constinit Event<const PotionUseCancelMessage&> OnPotionUseCancel;
inline constinit Event<const PotionUseResultMessage&> OnPotionUseResult;
inline constinit Event<const std::string&> OnSoupEaten;  // its id; the one above also tells again of a soup that works
inline constinit Event<> OnSoupExpired;
inline constinit Event<const PotionExtractResultMessage&> OnPotionExtractResult;
inline constinit Event<const PlayerItem&> OnMarketStoneStack;  // what is left of the stones listed just now
}  // namespace NetworkEvents
