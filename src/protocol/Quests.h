/*
 * Describes quests, the auto-farm and log entries as they come from the server, and the events
 * that pass them on. The auto-farm comes in two parts: a catalog of what may be chosen and within
 * which radius, and a state that may carry the current choice. Log entries keep plain arguments
 * apart from lists of things, so each kind has its own accessors.
 */
#pragma once
// Daily quests, the auto-farm and the activity logs.

#include <map>

#include "engine/Event.h"
#include "protocol/Fields.h"

// One struct serves quests of all kinds. Numbers are taken with Rounded and assigned outright, so
// their defaults hold only until Read runs.
struct QuestEntryData {
    std::string id, kind;
    int target = 0, progress = 0;
    bool done = false;
    std::string monsterId, monsterName, itemType, currency;
    std::vector<std::string> lines;
    int evolved = 0, hp = 0;
    std::string petType;

    void Read(const Fields& in) {
        in("id", id)("kind", kind)("done", done)("monsterId", monsterId)("monsterName", monsterName);
        in("itemType", itemType)("currency", currency)("petType", petType);
        target = in.Rounded("target");
        progress = in.Rounded("progress");
        evolved = in.Rounded("evolved");
        hp = in.Rounded("hp");
        lines = in.Texts("lines");
    }
};

struct QuestStateMessage {
    std::string date;
    int64_t resetAtMs = 0;
    bool claimed = false, claimable = false, stoneHarvest = false;
    int claimPoint = 0, rerollCost = -1, point = 0;  // a cost below 0 wasn't told
    std::vector<QuestEntryData> quests;

    void Read(const Fields& in) {
        in("date", date)("resetAtMs", resetAtMs)("claimed", claimed)("claimable", claimable);
        in("stoneHarvest", stoneHarvest)("quests", quests);
        claimPoint = in.Rounded("claimPoint");
        // Rounded would overwrite the -1, so it is called only for a cost that is there and not
        // nil. A sent 0 thus stays apart from a cost that wasn't told.
        if (const Value* cost = in.Find("rerollCost"); cost && !cost->IsNil()) rerollCost = in.Rounded("rerollCost");
        point = in.Rounded("point");
    }
};

struct AutoFarmConfigData {
    std::vector<std::string> tiles;  // types to harvest
    // Read assigns the radius outright, so 10 holds only for a config that was never read.
    int radius = 10;
    std::vector<std::string> sell, kill;  // keys of items, ids of monsters

    void Read(const Fields& in) {
        tiles = in.Texts("tiles");
        sell = in.Texts("sell");
        kill = in.Texts("kill");
        radius = in.Rounded("radius");
    }
};

struct AutoFarmStateMessage {
    bool active = false;
    int secondsLeft = 0, dailySeconds = 0;
    // Whoever applies this state must keep the config it has when this is empty, and not reset it
    // to the defaults of AutoFarmConfigData.
    std::optional<AutoFarmConfigData> config;  // unset: as it was
    float centerX = 0, centerY = 0;

    void Read(const Fields& in) {
        in("active", active)("config", config).Place("centerX", centerX, "centerY", centerY);
        secondsLeft = in.Rounded("secondsLeft");
        dailySeconds = in.Rounded("dailySeconds");
    }
};

// Its `key` is what a config lists under `sell`; type and tier tell which item that is.
struct AutoFarmSellOption {
    std::string key, type;
    int evolved = 0;

    void Read(const Fields& in) {
        in("key", key)("type", type);
        evolved = in.Rounded("evolved");
    }
};

// Its `id` is what a config lists under `kill`; the name is for people.
struct AutoFarmKillOption {
    std::string id, name;

    void Read(const Fields& in) { in("id", id)("name", name); }
};

struct AutoFarmCatalogMessage {
    std::vector<std::string> tiles;
    std::vector<AutoFarmSellOption> sell;
    std::vector<AutoFarmKillOption> monsters;
    // These stand until Read replaces all three; 18000 seconds are five hours.
    int dailySeconds = 18000, minRadius = 10, maxRadius = 100;

    void Read(const Fields& in) {
        tiles = in.Texts("tiles");
        in("sell", sell)("monsters", monsters);
        dailySeconds = in.Rounded("dailySeconds");
        minRadius = in.Rounded("minRadius");
        maxRadius = in.Rounded("maxRadius");
    }
};

// One thing in a log line.
struct GameLogItem {
    std::string k = "item";  // what kind of thing: "item", "skin", "mount", "currency" …
    std::string t;           // its type
    int e = 0;               // its tier
    int q = 1;               // how many
    std::string s;           // the skin's key, of a building skin

    void Read(const Fields& in);
};

// The arguments depend on the type of the entry, so they are looked up by key and not held in
// fields. A key is in `args` or in `lists`, depending on whether its value was a list.
struct GameLogEntry {
    std::string id, type;
    int64_t at = 0;
    Value args;  // a map of plain values
    // The transparent std::less<> lets Items search by string_view without building a string.
    std::map<std::string, std::vector<GameLogItem>, std::less<>> lists;

    // Str, Num and Flag convert the value at each call and see plain values only; a list has to be
    // asked for with Items.
    std::string Str(std::string_view key) const { return args[key].ToText(); }
    int64_t Num(std::string_view key) const { return ToLongOr0(args[key]); }
    bool Flag(std::string_view key) const;
    // The reference points into this entry, or to a shared empty list if the key has none. Don't
    // keep it longer than the entry.
    const std::vector<GameLogItem>& Items(std::string_view key) const;

    void Read(const Fields& in);
};

// How the game hears of them.
namespace NetworkEvents {
inline constinit Event<const QuestStateMessage&> OnQuestState;
inline constinit Event<const AutoFarmStateMessage&> OnAutoFarmState;
inline constinit Event<const AutoFarmCatalogMessage&> OnAutoFarmCatalog;
inline constinit Event<const std::string&, const std::vector<GameLogEntry>&> OnLogsList;  // scope: "player" or "clan"
inline constinit Event<const std::string&, const GameLogEntry&> OnLogNew;
}  // namespace NetworkEvents
