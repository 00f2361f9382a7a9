/*
 * Describes players on the wire: who they are, how they move, and what fights do to them. A record
 * fills itself in Read and is handed to listeners by const reference, with the username as the
 * link between a record and the player it speaks of. Several records bring only part of a player's
 * state. There an optional member says that nothing was sent and the old value holds, while a
 * plain member falls back to its default.
 */
#pragma once
// Players, their moves and their fights.

#include "engine/Event.h"
#include "engine/Geometry.h"
#include "protocol/Stats.h"

// Filled in two steps: Read takes what is known of any player, ReadBalances the three balances of
// the local one. After Read alone those are 0, which then means unknown and not that the player
// has none.
struct PlayerObject {
    std::string username;     // who it is, everywhere in the protocol
    std::string displayName;  // may be empty
    std::string locationId, clanName, clanRank;
    std::string aura;  // worn effects, from here on
    int nametag = 0, clanNametag = 0, vfxAnim = 0;
    float x = 0, y = 0, directionX = 0, directionY = 0;
    float level = 0, experience = 0;
    float health = 0, maxHealth = 0;
    float armor = 0, speed = 0, atkSpeed = 0, counter = 0, atk = 0, accuracy = 0, lifeSteal = 0, critical = 0;
    float mat_up = 0, wood_up = 0, iron_up = 0;  // gathering bonuses
    // A double where its neighbours are floats, because a float can no longer hold every whole
    // number above 16,777,216 and a large sum would lose single coins.
    double gold = 0;
    int red_diamond = 0, green_diamond = 0, warMerit = 0;  // known of the local player only

    // Returns a reference into this object, so the name must be copied if it is to outlive it. The
    // username steps in for an empty display name.
    const std::string& DisplayNameOrUsername() const { return displayName.empty() ? username : displayName; }

    void Read(const Fields& in) {
        in("username", username)("displayName", displayName)("locationId", locationId);
        in("clanName", clanName)("clanRank", clanRank);
        in("aura", aura)("nametag", nametag)("clanNametag", clanNametag)("vfxAnim", vfxAnim);
        in("x", x)("y", y)("directionX", directionX)("directionY", directionY);
        in("level", level)("experience", experience)("health", health)("maxHealth", maxHealth);
        in("armor", armor)("speed", speed)("atkSpeed", atkSpeed)("counter", counter)("atk", atk);
        in("accuracy", accuracy)("lifeSteal", lifeSteal)("critical", critical);
        in("gold", gold)("mat_up", mat_up)("wood_up", wood_up)("iron_up", iron_up);
    }
    // Touches nothing but the balances, so it can run on an object that Read has already filled.
    void ReadBalances(const Fields& in) {
        in("red_diamond", red_diamond)("green_diamond", green_diamond)("warMerit", warMerit);
    }
};

struct PlayerMoveMessage {
    std::string username;
    float x = 0, y = 0, directionX = 0, directionY = 0;
    int64_t serverTime = 0;  // 0 when unknown
    // Starts at 1, so a move that names no factor leaves the speed as it is. The stop and
    // auto-move records start at 0 instead.
    float speedFactor = 1;
    int64_t clientTime = 0;  // by the clock of the player who moved

    void Read(const Fields& in) {
        in("username", username).Place("x", x, "y", y).Place("directionX", directionX, "directionY", directionY);
        in("serverTime", serverTime)("speedFactor", speedFactor)("clientTime", clientTime);
    }
};

// A stop still brings place and direction, so the player can be set down where the server has it,
// facing the right way, even if the last move said otherwise.
struct PlayerStopMessage {
    std::string username;
    float x = 0, y = 0, directionX = 0, directionY = 0;
    int64_t serverTime = 0;
    float speedFactor = 0;

    void Read(const Fields& in) {
        in("username", username).Place("x", x, "y", y).Place("directionX", directionX, "directionY", directionY);
        in("serverTime", serverTime)("speedFactor", speedFactor);
    }
};

struct PlayerStatsUpdateMessage {
    std::string username;
    float speed = 0, atkSpeed = 0, atk = 0, armor = 0, maxHealth = 0;
    // The one optional among these numbers: a change of stats need not touch health, and a plain 0
    // would read as a dead player. The other stats cannot tell 0 from not sent.
    std::optional<float> health;  // unset: as it was
    float accuracy = 0, lifeSteal = 0, counter = 0, critical = 0, mat_up = 0, wood_up = 0, iron_up = 0;

    void Read(const Fields& in) {
        in("username", username)("speed", speed)("atkSpeed", atkSpeed)("atk", atk)("armor", armor);
        in("maxHealth", maxHealth)("health", health)("accuracy", accuracy)("lifeSteal", lifeSteal);
        in("counter", counter)("critical", critical)("mat_up", mat_up)("wood_up", wood_up)("iron_up", iron_up);
    }
};

struct PlayerEquipInforMessage {
    std::string username;
    bool isMount = false, isEquip = false;
    std::string type;
    // Optional because 0 is a valid value of its own: unset matches any piece, 0 only one that is
    // not evolved.
    std::optional<int> evolved;  // unset: whatever is taken off
    std::vector<Stat> stats, evoStats;
    int activeSet = 0;
    std::string outfitId;
    bool owned = false;
    std::string evo_rarity;

    void Read(const Fields& in) {
        in("username", username)("isMount", isMount)("isEquip", isEquip)("type", type)("evolved", evolved);
        // The evolution stats, like the rarity below, may come under either of two keys. Each pair
        // ends in one member, so listeners need not know which spelling was used.
        in("stats", stats)(in.Filled({"evoStats", "evo_effect"}), evoStats);
        in("activeSet", activeSet)("outfitId", outfitId)("owned", owned);
        in(in.Sent({"evoRarity", "evo_rarity"}), evo_rarity);
    }
};

struct PlayerTakenDamageMessage {
    std::string username;
    // Here 0 and unset are far apart: 0 leaves the player without health, unset leaves the known
    // health alone.
    std::optional<float> health;  // unset: as it was
    float maxHealth = 0;
    std::string attackerUsername;
    float damage = 0;
    bool isCrit = false;
    float lifestealHeal = 0, reflectDamage = 0;
    bool isReflect = false, isPvp = false;

    void Read(const Fields& in) {
        in("username", username)("health", health)("maxHealth", maxHealth)("attackerUsername", attackerUsername);
        in("damage", damage)("isCrit", isCrit)("lifestealHeal", lifestealHeal)("reflectDamage", reflectDamage);
        in("isReflect", isReflect)("isPvp", isPvp);
    }
};

struct CombatResultMessage {
    std::string attackerUsername, defenderUsername;
    float damage = 0;
    bool isCrit = false;
    float lifestealHeal = 0, reflectDamage = 0;
    // Separate from the damage, which concerns the defender: a hit may also change the attacker's
    // health, and only then is there a number to take over.
    std::optional<float> attackerNewHp;  // unset: as it was

    void Read(const Fields& in) {
        in("attackerUsername", attackerUsername)("defenderUsername", defenderUsername)("damage", damage);
        in("isCrit", isCrit)("lifestealHeal", lifestealHeal)("reflectDamage", reflectDamage);
        in("attackerNewHp", attackerNewHp);
    }
};

// Serves the local death and the remote one; the event that carries it tells which. killerName is
// text to show, while killerUsername identifies a player.
struct PlayerDeathMessage {
    std::string username, killerName;
    std::optional<std::string> killerUsername;  // empty: it was no player

    void Read(const Fields& in) {
        in("username", username)("killerName", killerName)("killerUsername", killerUsername);
    }
};

struct RespawnResultMessage {
    std::string username;
    float health = 0, maxHealth = 0, x = 0, y = 0;

    void Read(const Fields& in) {
        in("username", username)("health", health)("maxHealth", maxHealth).Place("x", x, "y", y);
    }
};

// Has no maximum, unlike RespawnResultMessage, so listeners go on with the one they know for that
// player.
struct PlayerRemoteRespawnMessage {
    std::string username;
    float health = 0, x = 0, y = 0;

    void Read(const Fields& in) { in("username", username)("health", health).Place("x", x, "y", y); }
};

// Where the server moves the local player while the auto-farm runs.
struct AutoMoveMessage {
    // There is no username, as the record concerns the local player alone.
    float x = 0, y = 0, dirX = 0, dirY = 0;
    bool moving = false;
    float speedFactor = 0;

    void Read(const Fields& in) {
        in.Place("x", x, "y", y).Place("dirX", dirX, "dirY", dirY)("moving", moving)("speedFactor", speedFactor);
    }
};

// How the game hears of them.
namespace NetworkEvents {
inline constinit Event<const std::string&, const PlayerObject&> OnPlayerJoin;
inline constinit Event<const std::string&> OnPlayerLeave;
inline constinit Event<const PlayerMoveMessage&> OnPlayerRemoteMove;
inline constinit Event<const PlayerStopMessage&> OnPlayerRemoteStop;
inline constinit Event<const std::string&, Vec2> OnPlayerRemoteTeleport;
inline constinit Event<const std::string&, float> OnPlayerRemoteAttack;  // seconds of the attack cycle, 0 when unknown
inline constinit Event<const std::string&> OnPlayerRemoteStopAttack;
inline constinit Event<const PlayerTakenDamageMessage&> OnPlayerTakenDamage;
inline constinit Event<const PlayerStatsUpdateMessage&> OnPlayerRemoteStatsUpdate;
inline constinit Event<const PlayerEquipInforMessage&> OnPlayerRemoteEquip;
// Username first, then the message. Both are strings, so swapping them would compile without a
// word.
inline constinit Event<const std::string&, const std::string&> OnPlayerRemoteChat;
inline constinit Event<const std::string&, const std::string&> OnRemotePlayerClanUpdate;  // clan name, empty when left
// Carries the place alone; AutoMoveMessage also brings direction and speed.
inline constinit Event<Vec2> OnUpdatePosition;  // the server places the local player
inline constinit Event<const std::string&> OnShowServerPlayerPosition;
inline constinit Event<const AutoMoveMessage&> OnAutoMove;
inline constinit Event<const CombatResultMessage&> OnCombatResult;
inline constinit Event<const PlayerDeathMessage&> OnPlayerDeath;
inline constinit Event<const RespawnResultMessage&> OnRespawnResult;
// Shares its record with OnPlayerDeath, so a change to PlayerDeathMessage reaches the listeners of
// both.
inline constinit Event<const PlayerDeathMessage&> OnPlayerRemoteDeath;
inline constinit Event<const PlayerRemoteRespawnMessage&> OnPlayerRemoteRespawn;
}  // namespace NetworkEvents
