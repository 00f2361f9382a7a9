#pragma once
// Mounts and pets as a player owns them.

#include "engine/Event.h"
#include "protocol/Stats.h"

struct MountData {
    std::string id, name;
    float health = 0, speed = 0;
    std::string type;
    std::vector<Stat> stats;

    void Read(const Fields& in) {
        in("id", id)("name", name)("health", health)("speed", speed)("type", type)("stats", stats);
    }
};

struct BabyQuestData {
    std::vector<std::string> required;  // what must be fed
    bool fed = false;

    void Read(const Fields& in) {
        required = in.TextsByPosition("required");
        in("fed", fed);
    }
};

// Messages differ in how they spell keys and flags; the reader accepts every form.
struct PlayerMount {
    std::string id, playerId;
    std::optional<MountData> mount;
    bool isPet = false;
    std::string petType, petElement, petEffectType, petRarity;  // pets only, like the next three
    float petEffectRate = 0, petGrowth = 0;
    bool petIsAdult = false;
    bool isSelected = false, isEquipped = false;
    int evolved = 0;
    int gender = 0;                 // 0 female, 1 male
    std::vector<Stat> ext_effect;   // its lines
    std::vector<Stat> baby_effect;  // below 0: still locked
    std::vector<Stat> evo_effect;
    std::string evo_rarity;
    int stage_index = 0, stage_total = 0;
    int phase = 0;  // 1: the feeding window is open
    int countdown_seconds = 0;
    std::optional<BabyQuestData> baby_quest;
    bool is_baby = false, allowBreed = false, isMarketListed = false, isBred = false, isRaised = false;
    bool arenaEligible = false;
    std::string arenaEntryId;  // empty when not registered
    int arenaPoints = 0, arenaWins = 0, arenaLosses = 0;
    std::vector<std::string> arenaDormant;  // stat keys

    static inline int MountLineCap = 0;  // of this season, for all mounts; 0 is no cap

    bool IsBaby() const { return is_baby; }
    int LineCount() const { return int(ext_effect.size()); }
    int DormantCount() const { return int(arenaDormant.size()); }
    bool IsArenaLocked() const { return !isPet && !arenaEntryId.empty(); }
    bool IsSeasonLocked() const { return !isPet && MountLineCap > 0 && LineCount() > MountLineCap; }
    bool IsUseLocked() const { return IsSeasonLocked() || IsArenaLocked(); }

    void Read(const Fields& in);

    // For the log. What a young one has yet to show is "???".
    std::string DebugExtEffect() const;
    std::string DebugBabyEffect() const;

    // ---- used nowhere else

    bool CanBreed() const { return !is_baby; }
    bool IsFeedWindowOpen() const { return is_baby && phase == 1; }
    bool HasLockedStats() const;
};

// How the game hears of them.
namespace NetworkEvents {
inline constinit Event<const std::vector<PlayerMount>&> OnLoadRemotePlayerMount;
inline constinit Event<const std::vector<PlayerMount>&> OnLoadPlayerMount;
}  // namespace NetworkEvents
