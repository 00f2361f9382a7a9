/*
 * Carries the news of monsters, boss fights and their rewards from the wire to the listeners. A
 * record fills itself in Read, from a whole message or from one entry of a list inside another
 * record, and is then passed by const reference to its event. Movement and attacks have no record:
 * their events take loose values, whose order is told beside them. Members start from defaults, so
 * Read belongs on a fresh record.
 */
#pragma once
// Monsters and bosses, what they leave behind and who fought them.

#include "engine/Event.h"
#include "engine/Geometry.h"
#include "protocol/Cosmetics.h"
#include "protocol/Stats.h"

// Serves single spawns and the entries of a batch alike.
struct MonsterSpawnedBroadcastMessage {
    std::string instanceId;  // this one
    std::string monsterId;   // its kind
    std::string name;
    float maxHealth = 0, health = 0;
    std::vector<Stat> effect;
    float x = 0, y = 0, despawnTime = 0;
    std::string type = "monster";
    Value typeEffect, bossRewardConfig;  // maps as they were sent, or nil

    void Read(const Fields& in) {
        in("instanceId", instanceId)("monsterId", monsterId)("name", name)("maxHealth", maxHealth)("health", health);
        // Comes after both reads, for it needs the final numbers. Health 80 without a maximum
        // gives 80 of 80; if neither is above 0, the maximum stays at or below 0, and whoever
        // divides by it must check.
        if (maxHealth <= 0) maxHealth = health;
        effect = KeyedStats(in, "effect");
        in.Place("x", x, "y", y)("despawnTime", despawnTime)("type", type);
        // The pointer is null when there is no map under the key, and the member then keeps what
        // it had.
        if (const Value* value = in.FindMap("typeEffect")) typeEffect = *value;
        if (const Value* value = in.FindMap("bossRewardConfig")) bossRewardConfig = *value;
    }
};

struct MonsterDamagedMessage {
    std::string instanceId;
    // Optional because 0 is a real value: a plain float could not tell a dead monster from a
    // number that was not sent. With 50 health known and 20 damage, unset means 30 and 0 means 0.
    std::optional<float> newHealth;  // unset: less by the damage
    float damage = 0;
    std::string attackerUsername;
    bool isCrit = false;
    float lifestealHeal = 0, reflectDamage = 0;

    void Read(const Fields& in) {
        in("instanceId", instanceId)("newHealth", newHealth)("damage", damage)("attackerUsername", attackerUsername);
        in("isCrit", isCrit)("lifestealHeal", lifestealHeal)("reflectDamage", reflectDamage);
    }
};

struct LootReward {
    std::string kind, itemType, itemName, itemId;
    int amount = 0;
    int evolved = 0;  // the client's own loot tables fill it

    // Leaves evolved out, so it stays 0 until someone sets it after the read.
    void Read(const Fields& in) {
        in("kind", kind)("itemType", itemType)("itemName", itemName)("itemId", itemId)("amount", amount);
    }
};

struct MonsterDiedMessage {
    std::string instanceId, killerUsername;
    std::vector<LootReward> lootItems;
    float corpseMs = 0;  // how long the corpse stays

    void Read(const Fields& in) {
        in("instanceId", instanceId)("killerUsername", killerUsername)("lootItems", lootItems)("corpseMs", corpseMs);
    }
};

// Shared by the running leaderboard and the final one in BossRewardMessage; a changed key affects
// both.
struct BossLeaderboardEntry {
    std::string username, displayName;
    float totalDamage = 0;
    int rank = 0;
    std::optional<AvatarData> avatar;

    // Returns a reference into this entry, so copy the name if it has to outlive the record.
    const std::string& DisplayNameOrUsername() const { return displayName.empty() ? username : displayName; }

    void Read(const Fields& in) {
        in("username", username)("displayName", displayName)("totalDamage", totalDamage)("rank", rank);
        in("avatar", avatar);
    }
};

struct BossLeaderboardMessage {
    std::string instanceId, bossName;
    std::vector<BossLeaderboardEntry> leaderboard;
    // The player's own result comes apart from the list, so it can be shown without searching the
    // entries for a username.
    float myDamage = 0;
    int myRank = 0, totalParticipants = 0;

    void Read(const Fields& in) {
        in("instanceId", instanceId)("bossName", bossName)("leaderboard", leaderboard)("myDamage", myDamage);
        in("myRank", myRank)("totalParticipants", totalParticipants);
    }
};

struct BossRewardMountEntry {
    std::string mountType;
    int evolved = 0;

    void Read(const Fields& in) {
        // The type lies one level down, inside "mount", while "evolved" stands beside that map. An
        // entry with mount.type "wolf" and evolved 2 gives "wolf" and 2.
        mountType = in.Inside("mount").Required("type");
        in("evolved", evolved);
    }
};

struct BossRewardMessage {
    std::string bossName;
    std::vector<std::string> tiers;
    int warMerit = 0, clanWarMerit = 0;
    std::vector<BossLeaderboardEntry> finalLeaderboard;
    std::vector<BossRewardMountEntry> mounts;

    void Read(const Fields& in) {
        in("bossName", bossName)("warMerit", warMerit)("clanWarMerit", clanWarMerit);
        tiers = in.TextsByPosition("tiers");
        in("finalLeaderboard", finalLeaderboard)("mounts", mounts);
    }
};

struct WarMeritUpdatedMessage {
    std::string username;
    int newWarMerit = 0, delta = 0;
    std::string reason;

    void Read(const Fields& in) {
        in("username", username)("newWarMerit", newWarMerit)("delta", delta)("reason", reason);
    }
};

struct PendingRewardClaimedMessage {
    std::string title, source;

    void Read(const Fields& in) { in("title", title)("source", source); }
};

// How the game hears of them.
namespace NetworkEvents {
// Being inline, an event is one object for all sources that include this header. Being constinit,
// it is ready before any dynamic initialisation, so static code elsewhere can already listen.
inline constinit Event<const WarMeritUpdatedMessage&> OnWarMeritUpdated;
inline constinit Event<const MonsterSpawnedBroadcastMessage&> OnMonsterSpawned;
inline constinit Event<const MonsterDamagedMessage&> OnMonsterDamaged;
inline constinit Event<const MonsterDiedMessage&> OnMonsterDied;
inline constinit Event<const std::string&> OnMonsterDespawned;
inline constinit Event<const std::string&, Vec2, const std::string&, Vec2>
    OnMonsterPositionUpdate;  // position, "idle" …, direction
// target's session id, direction x and y, seconds between attacks
inline constinit Event<const std::string&, const std::string&, float, float, float> OnMonsterAttackStart;
inline constinit Event<const std::string&> OnMonsterAttackStop;
// target's username, direction x and y, damage, critical, reflected damage, lifesteal heal
inline constinit Event<const std::string&, const std::string&, float, float, float, bool, float, float>
    OnMonsterAttackHit;
inline constinit Event<const BossLeaderboardMessage&> OnBossLeaderboard;
inline constinit Event<const BossRewardMessage&> OnBossReward;
inline constinit Event<const std::vector<PendingRewardClaimedMessage>&> OnPendingRewardsClaimed;
}  // namespace NetworkEvents
