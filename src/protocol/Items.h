#pragma once
// Items and stacks as the player owns them.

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

    void Read(const Fields& in);
    std::string ToText() const;  // for the log

    // ---- used nowhere else

    std::string DebugStats() const;
    float HatchSeconds() const {
        for (const Stat& stat : stats)
            if (Utf8::EqualsIgnoringCase(stat.key, "hatchtime")) return stat.value;
        return ext_effect;
    }
};

// Runes arrive with their refine count among the stat lines. It is taken out, so that no list shows it and no price
// counts it.
bool IsRefineCount(const Stat& line);
void MoveRefineCount(PlayerItem& rune);

// New totals of the stacks that an operation has touched. Rows without a type are of this one.
std::vector<PlayerItem> ReadStacks(const Fields& in, const char* itemType = "stone");

// How the game hears of them.
namespace NetworkEvents {
inline constinit Event<const std::vector<PlayerItem>&> OnLoadRemotePlayerItem;
inline constinit Event<const std::vector<PlayerItem>&> OnLoadPlayerItem;
inline constinit Event<const std::vector<PlayerItem>&> OnPlayerItemLoot;
inline constinit Event<const std::string&, int, int>
    OnPlayerItemLootAnimation;  // item type or currency, quantity, tier
}  // namespace NetworkEvents
