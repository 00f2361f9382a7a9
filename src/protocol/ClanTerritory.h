/*
 * Carries the state of clan zones from the server to the game, and the answers to building,
 * paying, storing and changing skins there. A zone record contains its objects, and later messages
 * change one object by its id or one zone by its clan. Building has its own nesting: a catalog
 * lists building types, each with its required items, while a quote prices one action and shows
 * what is in stock. Read fills the structs and the events in NetworkEvents hand them on. Apart
 * from the level state, whose rows are sized in the .cpp file, the structs are mostly plain copies
 * in which the defaults stand for what was not sent.
 */
#pragma once
// The zones that clans hold, the buildings in them, what they cost and what they store.

#include "engine/Event.h"
#include "protocol/Items.h"

struct ClanObjectData {
    std::string id, type;
    float x = 0, y = 0;
    int level = 0, health = 0, maxHealth = 0;
    float upgradeRate = 0;
    // An object sent without rarity or state counts as "common" and "alive", not as blank.
    std::string rarity = "common";
    float range = 0;
    std::string state = "alive";
    int64_t decayAt = 0;
    std::vector<Stat> stats;
    int storageSlot = 0, gardenPlot = 0;
    bool justBuilt = false;
    std::string skin;

    void Read(const Fields& in) {
        in("id", id)("type", type).Place("x", x, "y", y)("level", level)("health", health)("maxHealth", maxHealth);
        in("upgradeRate", upgradeRate)("rarity", rarity)("range", range)("state", state)("decayAt", decayAt);
        // Stats go through KeyedStats here, while ClanStorageItemData reads its own as a plain
        // list of Stat.
        stats = KeyedStats(in, "stats");
        in("storageSlot", storageSlot)("gardenPlot", gardenPlot)("justBuilt", justBuilt)("skin", skin);
    }
};

struct ClanZoneData {
    std::string clanId, clanName;
    float centerX = 0, centerY = 0, size = 0;
    int skinEvolved = 0;
    bool buildMode = false;
    int64_t buildModeNextToggleAt = 0, raidShieldUntil = 0, upkeepDecayAt = 0;
    // The zone owns its objects, and they do not name their clan; once taken out of the zone,
    // clanId has to be carried along separately.
    std::vector<ClanObjectData> objects;

    void Read(const Fields& in) {
        in("clanId", clanId)("clanName", clanName).Place("centerX", centerX, "centerY", centerY)("size", size);
        in("skinEvolved", skinEvolved)("buildMode", buildMode)("buildModeNextToggleAt", buildModeNextToggleAt);
        in("raidShieldUntil", raidShieldUntil)("upkeepDecayAt", upkeepDecayAt)("objects", objects);
    }
};

struct ClanZoneListMessage {
    std::vector<ClanZoneData> zones;

    void Read(const Fields& in) { in("zones", zones); }
};

struct ClanZoneResultMessage {
    std::string action;
    bool ok = false;
    std::string code, message;

    void Read(const Fields& in) {
        in("action", action)("code", code)("message", message);
        // Read with OnlyTrue and not in the chain, unlike the ok of ClanCostQuoteMessage. Check
        // what the server sends before making the two alike.
        ok = in.OnlyTrue("ok");
    }
};

struct ClanObjectDamagedMessage {
    std::string id;
    // An object at 300 that takes 40 damage with no newHealth is at 260; a newHealth of 0 is a
    // real zero. The optional must be checked first.
    std::optional<float> newHealth;  // unset: less by the damage
    float damage = 0;
    bool isCrit = false;
    std::string attackerUsername;

    void Read(const Fields& in) {
        id = in.Required("id");
        in("newHealth", newHealth)("damage", damage)("attackerUsername", attackerUsername);
        isCrit = in.OnlyTrue("isCrit");
    }
};

struct ClanObjectCollapsedMessage {
    std::string id;
    int64_t decayAt = 0;

    void Read(const Fields& in) {
        id = in.Required("id");
        in("decayAt", decayAt);
    }
};

struct ClanObjectRestoredMessage {
    std::string id;
    // Plain numbers with no unset state, so a health that was not sent reads as 0.
    float health = 0, maxHealth = 0;

    void Read(const Fields& in) {
        id = in.Required("id");
        in("health", health)("maxHealth", maxHealth);
    }
};

struct BuildingSkinEntry {
    // A skin whose state was not sent counts as "free".
    std::string id, skinKey, state = "free";

    void Read(const Fields& in) { in("id", id)("skinKey", skinKey)("state", state); }
};

struct BuildingSkinListMessage {
    std::string objectId, objectType, currentSkin;
    // Stays false unless the server grants it.
    bool canApply = false;
    std::vector<BuildingSkinEntry> skins;

    void Read(const Fields& in) {
        in("objectId", objectId)("objectType", objectType)("currentSkin", currentSkin)("canApply", canApply);
        in("skins", skins);
    }
};

struct BuildingSkinResultMessage {
    bool ok = false;
    std::string code, objectId;

    void Read(const Fields& in) { in("ok", ok)("code", code)("objectId", objectId); }
};

struct ClanTurretFireMessage {
    std::string id, type;
    float fromX = 0, fromY = 0, targetX = 0, targetY = 0;
    float flightMs = 0, aoeRange = 0, rangeRadius = 0;

    void Read(const Fields& in) {
        id = in.Required("id");
        // Start and target are two separate points, each read as a pair of coordinates.
        in("type", type).Place("fromX", fromX, "fromY", fromY).Place("targetX", targetX, "targetY", targetY);
        in("flightMs", flightMs)("aoeRange", aoeRange)("rangeRadius", rangeRadius);
    }
};

struct ClanTurretHitMessage {
    std::string id, type, targetUsername;
    float damage = 0;
    bool isCrit = false;
    float health = 0, maxHealth = 0;

    void Read(const Fields& in) {
        // The one who was hit is required here and id is not, the reverse of
        // ClanTurretFireMessage. A hit may therefore arrive with an empty id, and cannot always be
        // matched to a shot.
        targetUsername = in.Required("targetUsername");
        in("id", id)("type", type)("damage", damage)("isCrit", isCrit)("health", health)("maxHealth", maxHealth);
    }
};

// ---- building and its price

struct ClanBuildCostData {
    std::string itemType;
    int quantity = 0;

    void Read(const Fields& in) {
        // The item is required but the quantity is not; a line without one asks for 0.
        itemType = in.Required("itemType");
        in("quantity", quantity);
    }
};

struct ClanBuildEntryData {
    std::string type;
    // Innermost list of the catalog: ClanBuildCatalogMessage holds these entries, and each entry
    // holds its costs.
    std::vector<ClanBuildCostData> requirements;

    void Read(const Fields& in) {
        type = in.Required("type");
        in("requirements", requirements);
    }
};

struct ClanBuildCatalogMessage {
    // Two separate answers from the server, so buildMode being on does not by itself mean that
    // canBuild is true.
    bool buildMode = false, canBuild = false;
    int64_t nextToggleAt = 0;
    std::vector<ClanBuildEntryData> buildings;

    void Read(const Fields& in) {
        in("buildMode", buildMode)("canBuild", canBuild)("nextToggleAt", nextToggleAt)("buildings", buildings);
    }
};

struct ClanCostLineData {
    std::string itemType;
    // With quantity 30 and have 12, the line is 18 short.
    int quantity = 0, have = 0;

    void Read(const Fields& in) {
        itemType = in.Required("itemType");
        in("quantity", quantity)("have", have);
    }
};

struct ClanCostQuoteMessage {
    std::string action;
    bool ok = false;
    std::string code, message;
    std::vector<std::string> messageArgs;  // fill the places of the message's text
    std::string objectId, objectType;
    int level = 0;
    // Sent by the server and not worked out from lines, so the two are not checked against each
    // other here.
    bool canAfford = false;
    std::vector<ClanCostLineData> lines;

    void Read(const Fields& in) {
        in("action", action)("ok", ok)("code", code)("message", message)("objectId", objectId);
        in("objectType", objectType)("level", level)("canAfford", canAfford)("lines", lines);
        // An argument's index decides which place in the text it fills, so these are read by
        // position and not with Texts as other lists of strings are.
        messageArgs = in.TextsByPosition("messageArgs");
    }
};

struct ClanBuildModeMessage {
    std::string clanId;
    bool buildMode = false;
    int64_t nextToggleAt = 0;

    void Read(const Fields& in) { in("clanId", clanId)("buildMode", buildMode)("nextToggleAt", nextToggleAt); }
};

struct ClanHealMessage {
    std::string username;
    float heal = 0, health = 0, maxHealth = 0;

    void Read(const Fields& in) {
        username = in.Required("username");
        in("heal", heal)("health", health)("maxHealth", maxHealth);
    }
};

struct ClanLevelStateMessage {
    // Bounds the memory that a sent maxLevel can claim. A maxLevel of 250 gives 100 rows and one
    // of -1 gives none, but maxLevel itself keeps the number sent. Loop over stones.size(), not
    // maxLevel.
    static constexpr int MostRows = 100;  // however many levels the server names

    std::string clanId;
    int level = 0;
    // Empty until Read has run, despite the default maxLevel of 5. Afterwards it has one entry per
    // level up to MostRows, even if no stones were sent.
    std::vector<int> stones;  // one row of stones for each level
    // These defaults apply when the server leaves the keys out: a record with neither maxLevel nor
    // stones gives five rows of 0.
    int perLevel = 20, maxLevel = 5, dailyMerit = 0;

    void Read(const Fields& in);
};

struct ClanLevelResultMessage {
    std::string op;
    bool success = false;
    std::string message;
    int tier = 0;
    std::vector<PlayerItem> stacks;

    void Read(const Fields& in) {
        in("op", op)("success", success)("message", message)("tier", tier);
        // Takes the whole record and no key, since ReadStacks finds the stacks itself.
        stacks = ReadStacks(in);
    }
};

struct ClanUpkeepStateMessage {
    std::string clanId;
    int material = 0, wood = 0, iron = 0;
    int pendingMaterial = 0, pendingWood = 0, pendingIron = 0;
    // Fractional, unlike the whole amounts in stock: a need of 2.5 a day uses up 10 in four days.
    float needMaterial = 0, needWood = 0, needIron = 0;  // a day
    // Used when the server does not name its own limits, so these must not be read as 0 or
    // unlimited.
    int stackMaterial = 500, stackWood = 200, stackIron = 100, slots = 20;
    int64_t decayAt = 0;
    bool active = false;

    void Read(const Fields& in) {
        in("clanId", clanId)("material", material)("wood", wood)("iron", iron);
        in("pendingMaterial", pendingMaterial)("pendingWood", pendingWood)("pendingIron", pendingIron);
        in("needMaterial", needMaterial)("needWood", needWood)("needIron", needIron);
        in("stackMaterial", stackMaterial)("stackWood", stackWood)("stackIron", stackIron)("slots", slots);
        in("decayAt", decayAt)("active", active);
    }
};

// ---- storage

struct ClanStorageItemData {
    std::string id, itemId, itemType, name, rarity, iconUrl;
    int quantity = 0, evolved = 0;
    std::vector<Stat> stats, evoStats;
    int activeSet = 0;
    std::string outfitId, evoRarity, donatedBy;

    void Read(const Fields& in) {
        in("id", id)("itemId", itemId)("itemType", itemType)("name", name)("rarity", rarity)("iconUrl", iconUrl);
        in("quantity", quantity)("evolved", evolved)("stats", stats)("evoStats", evoStats);
        in("activeSet", activeSet)("outfitId", outfitId)("evoRarity", evoRarity)("donatedBy", donatedBy);
    }
};

struct ClanStorageListMessage {
    std::string objectId;
    // Both counts come from the server and are not derived from items, so do not use them to index
    // that list.
    int slots = 0, used = 0;
    std::vector<ClanStorageItemData> items;

    void Read(const Fields& in) { in("objectId", objectId)("slots", slots)("used", used)("items", items); }
};

struct ClanStoragePermissionMessage {
    std::string objectId;
    std::vector<std::string> ranks, allRanks;
    std::string alwaysRank;
    bool canEdit = false, hasCanEdit = false;  // may the member edit, and did the server say so

    void Read(const Fields& in) {
        in("objectId", objectId)("alwaysRank", alwaysRank)("canEdit", canEdit);
        // Needed because canEdit is false both when it was refused and when it was never
        // mentioned; only this flag separates the two.
        hasCanEdit = in.Find("canEdit");
        ranks = in.Texts("ranks");
        allRanks = in.Texts("allRanks");
    }
};

struct ClanStorageResultMessage {
    std::string action;
    bool ok = false;
    std::string code, message;

    void Read(const Fields& in) { in("action", action)("ok", ok)("code", code)("message", message); }
};

// How the game hears of them.
namespace NetworkEvents {
inline constinit Event<const ClanZoneListMessage&> OnClanZoneList;
// Carries the same record as a row of OnClanZoneList, objects included.
inline constinit Event<const ClanZoneData&> OnClanZoneUpsert;
inline constinit Event<const std::string&> OnClanZoneRemoved;
inline constinit Event<const std::vector<std::string>&>
    OnClanZoneHideObjects;  // farm tiles and decorations inside a zone
inline constinit Event<const ClanZoneResultMessage&> OnClanZoneResult;
inline constinit Event<const ClanObjectDamagedMessage&> OnClanObjectDamaged;
inline constinit Event<const std::string&> OnClanObjectDestroyed;
inline constinit Event<const ClanObjectCollapsedMessage&> OnClanObjectCollapsed;
inline constinit Event<const ClanObjectRestoredMessage&> OnClanObjectRestored;
// The clan is passed alongside because ClanObjectData does not name it.
inline constinit Event<const std::string&, const ClanObjectData&> OnClanObjectAdded;  // clan
inline constinit Event<const ClanObjectData&> OnClanObjectUpgraded;
// Both parameters are strings, so swapping them would compile without complaint; keep raiser and
// listener in step.
inline constinit Event<const std::string&, const std::string&> OnClanObjectSkin;
inline constinit Event<const BuildingSkinListMessage&> OnBuildingSkinList;
inline constinit Event<const BuildingSkinResultMessage&> OnBuildingSkinResult;
inline constinit Event<const ClanHealMessage&> OnClanHeal;
// The order of the two floats matters: 250 and 50 mean that the object now stands at 250 after
// gaining 50, not that 50 is still to be added.
inline constinit Event<const std::string&, float, float> OnClanObjectHealed;  // new health, heal
inline constinit Event<const ClanTurretFireMessage&> OnClanTurretFire;
inline constinit Event<const ClanTurretHitMessage&> OnClanTurretHit;
inline constinit Event<const ClanStorageListMessage&> OnClanStorageList;
inline constinit Event<const ClanStoragePermissionMessage&> OnClanStoragePermission;
inline constinit Event<const ClanStorageResultMessage&> OnClanStorageResult;
inline constinit Event<const ClanLevelStateMessage&> OnClanLevelState;
inline constinit Event<const ClanLevelResultMessage&> OnClanLevelResult;
inline constinit Event<const ClanUpkeepStateMessage&> OnClanUpkeepState;
// Has the same signature as OnClanZoneShield, so a handler attached to the wrong one would compile
// and take one time for the other.
inline constinit Event<const std::string&, int64_t> OnClanZoneUpkeep;  // clan, when it begins to decay
inline constinit Event<const ClanBuildCatalogMessage&> OnClanBuildCatalog;
inline constinit Event<const ClanCostQuoteMessage&> OnClanCostQuote;
inline constinit Event<const ClanBuildModeMessage&> OnClanBuildMode;
inline constinit Event<const std::string&, int64_t> OnClanZoneShield;  // clan, until when
}  // namespace NetworkEvents
