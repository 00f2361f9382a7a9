/*
 * Holds the messages about pets on the map, from appearing through moving, fighting, healing and
 * dying, as well as capture and the player's own pet inventory. ClanPetData is the full record,
 * used for lists, spawns and updates alike; the smaller messages name a pet by id and carry only
 * what changed. A listener therefore keeps its own pets by id and applies these messages to them.
 * Optionals and the two "says" flags mark what the server left out, which must not overwrite what
 * is already known.
 */
#pragma once
// Pets that follow a clan, wild ones that can be caught, and those in the player's own keeping.

#include "engine/Event.h"
#include "protocol/Stats.h"

struct ClanPetData {
    std::string id, type, name, clanId, clanName;
    float x = 0, y = 0;
    std::optional<float> health;  // unset: as it was
    float maxHealth = 0, speed = 0, atkSpeed = 0;
    std::string effectType;
    float effectRate = 0;
    std::string rarity;
    std::vector<Stat> baseEffect, extEffect;
    std::string element;
    float growth = 0;
    bool isAdult = false, isHungry = false;
    // For hungryFood -1 means none, and it remains when the server sends Nil; 0 is a value of its
    // own.
    int hungryFood = -1, feedCount = 0;
    std::string carriedBy;
    // The two are sent separately and may differ, so neither can be derived from the other here.
    std::string stance = "follow", effectiveStance = "follow";  // or "aggressive"
    int slotIndex = -1;
    std::string state = "alive";
    int64_t reviveAvailableAt = 0;
    bool overflow = false, buildWaiting = false;
    std::string ownerName;
    bool remoteMap = false, isWild = false;
    // While this is false, x and y are only the default 0, 0 and must not be taken for a place. It
    // is also true when remoteMap came alone, and then x and y may still be defaults.
    bool saysWhere = false;      // x, y or remoteMap was sent
    // When true with an empty extEffect, the old effects are to be cleared; when false, they are
    // to be kept.
    bool saysExtEffect = false;  // perhaps that there is none

    void Read(const Fields& in);
};

struct ClanPetListMessage {
    std::vector<ClanPetData> pets;

    void Read(const Fields& in) { in("pets", pets); }
};

struct ClanPetPositionUpdate {
    std::string id;
    float x = 0, y = 0;
    std::string state;
    float dirX = 0, dirY = 0;

    void Read(const Fields& in) {
        id = in.Required("id");
        in.Place("x", x, "y", y)("state", state).Place("dirX", dirX, "dirY", dirY);
    }
};

struct ClanPetPositionsBatchMessage {
    std::vector<ClanPetPositionUpdate> updates;  // at least one

    void Read(const Fields& in) {
        in("updates", updates);
        // Throwing here means that no empty batch comes out of Read, which is what lets users of
        // updates count on a first entry.
        if (updates.empty()) throw SkippedRecord();
    }
};

struct ClanPetAttackStartMessage {
    // The target can be named by username or by pet id; whichever was not sent stays empty.
    std::string id, targetUsername, targetPetId;
    float dirX = 0, dirY = 0, attackInterval = 0;

    void Read(const Fields& in) {
        id = in.Required("id");
        in("targetUsername", targetUsername)("targetPetId", targetPetId).Place("dirX", dirX, "dirY", dirY);
        in("attackInterval", attackInterval);
    }
};

struct ClanPetAttackHitMessage {
    std::string id, targetUsername, targetPetId;
    float damage = 0;
    bool isCrit = false;
    float reflectDamage = 0, lifestealHeal = 0;
    float health = 0, maxHealth = 0;
    // Unlike health above, which is 0 both when missing and when sent as 0, this can tell the two
    // apart.
    std::optional<float> targetHealth;  // unset: less by the damage
    float targetMaxHealth = 0;
    float dirX = 0, dirY = 0;

    void Read(const Fields& in) {
        id = in.Required("id");
        in("targetUsername", targetUsername)("targetPetId", targetPetId)("damage", damage)("isCrit", isCrit);
        in("reflectDamage", reflectDamage)("lifestealHeal", lifestealHeal)("health", health)("maxHealth", maxHealth);
        in("targetHealth", targetHealth)("targetMaxHealth", targetMaxHealth).Place("dirX", dirX, "dirY", dirY);
    }
};

struct ClanPetDamagedMessage {
    std::string id;
    // For example, a pet at 80 that takes 15 damage with no newHealth is at 65, while a newHealth
    // of 0 is a real zero. Check that it is set before reading it.
    std::optional<float> newHealth;  // unset: less by the damage
    float damage = 0;
    bool isCrit = false;
    std::string attackerUsername;
    float lifestealHeal = 0, reflectDamage = 0;

    void Read(const Fields& in) {
        id = in.Required("id");
        in("newHealth", newHealth)("damage", damage)("isCrit", isCrit)("attackerUsername", attackerUsername);
        in("lifestealHeal", lifestealHeal)("reflectDamage", reflectDamage);
    }
};

struct ClanPetHealedMessage {
    std::string id;
    // There is no unset state here: a newHealth that was not sent reads as 0.
    float newHealth = 0, maxHealth = 0, heal = 0;

    void Read(const Fields& in) {
        id = in.Required("id");
        in("newHealth", newHealth)("maxHealth", maxHealth)("heal", heal);
    }
};

// One row of OnClanPetHpBatch, which passes the bare vector without a message around it.
struct ClanPetHpEntry {
    std::string id;
    float hp = 0, max = 0;

    void Read(const Fields& in) {
        id = in.Required("id");
        in("hp", hp)("max", max);
    }
};

struct ClanPetDiedMessage {
    // The reason stays "combat" unless the server names another.
    std::string id, killerUsername, reason = "combat";

    void Read(const Fields& in) {
        id = in.Required("id");
        in("killerUsername", killerUsername)("reason", reason);
    }
};

struct ClanPetResultMessage {
    std::string action;
    // Silence counts as failure.
    bool ok = false;
    std::string code, message;

    void Read(const Fields& in) { in("action", action)("ok", ok)("code", code)("message", message); }
};

struct WildPetCaptureMessage {
    std::string id;
    int progress = 0;
    float diameter = 0;
    std::vector<std::string> ropes;
    bool wantsFood = false;
    int food = 0;

    void Read(const Fields& in) {
        id = in.Required("id");
        in("progress", progress)("diameter", diameter)("wantsFood", wantsFood)("food", food);
        ropes = in.Texts("ropes");
    }
};

struct PetInventoryItem {
    // Starts as "common", whereas ClanPetData leaves an unsent rarity empty.
    std::string id, type, name, element, rarity = "common", effectType;
    float effectRate = 0;
    std::vector<Stat> baseEffect;
    float growth = 0;
    bool isAdult = false;

    void Read(const Fields& in) {
        in("id", id)("type", type)("name", name)("element", element)("rarity", rarity)("effectType", effectType);
        // baseEffect is read here as a plain list of Stat, while ClanPetData takes the same name
        // through KeyedStats. The two readers are not interchangeable.
        in("effectRate", effectRate)("baseEffect", baseEffect)("growth", growth)("isAdult", isAdult);
    }
};

struct PetInventoryMessage {
    std::vector<PetInventoryItem> pets;

    void Read(const Fields& in) { in("pets", pets); }
};

// How the game hears of them.
namespace NetworkEvents {
inline constinit Event<const WildPetCaptureMessage&> OnWildPetCapture;
inline constinit Event<const PetInventoryMessage&> OnPetInventory;
inline constinit Event<const ClanPetListMessage&> OnClanPetList;
// Shares its type with OnClanPetUpdated, so check saysWhere and saysExtEffect before overwriting a
// pet that is already known.
inline constinit Event<const ClanPetData&> OnClanPetSpawned;
inline constinit Event<const std::string&> OnClanPetDespawned;
inline constinit Event<const ClanPetDiedMessage&> OnClanPetDied;
inline constinit Event<const ClanPetPositionsBatchMessage&> OnClanPetPositions;
inline constinit Event<const ClanPetAttackStartMessage&> OnClanPetAttackStart;
inline constinit Event<const std::string&> OnClanPetAttackStop;
inline constinit Event<const ClanPetAttackHitMessage&> OnClanPetAttackHit;
inline constinit Event<const ClanPetDamagedMessage&> OnClanPetDamaged;
inline constinit Event<const ClanPetResultMessage&> OnClanPetResult;
inline constinit Event<const ClanPetData&> OnClanPetUpdated;
inline constinit Event<const ClanPetHealedMessage&> OnClanPetHealed;
inline constinit Event<const std::vector<ClanPetHpEntry>&> OnClanPetHpBatch;
}  // namespace NetworkEvents
