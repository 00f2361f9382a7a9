/*
 * Carries the server's answers about potions and soups to the game. Each struct fills itself from
 * named fields in its Read, and an event then hands it on by const reference, so a listener that
 * needs it after the call must copy it.
 */
#pragma once
// What brewing, drinking and eating bring.

#include "engine/Event.h"
#include "protocol/Items.h"

// A success alone doesn't promise an item: `potion` is set only if the answer also names a potion
// id, so check it before use.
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

// How the game hears of them.
namespace NetworkEvents {
// Being inline, each event is one object shared by all files that include this; being constinit,
// it is ready before constructors of other statics run.
inline constinit Event<const PotionUseStartMessage&> OnPotionUseStart;
inline constinit Event<const PotionUseCancelMessage&> OnPotionUseCancel;
inline constinit Event<const PotionUseResultMessage&> OnPotionUseResult;
inline constinit Event<const std::string&> OnSoupEaten;  // its id; the one above also tells again of a soup that works
inline constinit Event<> OnSoupExpired;
inline constinit Event<const PotionExtractResultMessage&> OnPotionExtractResult;
}  // namespace NetworkEvents
