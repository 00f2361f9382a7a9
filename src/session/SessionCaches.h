#pragma once
// What the server told once and many features ask for later.

#include <optional>

#include "engine/PerLogin.h"
#include "engine/Value.h"
#include "protocol/Backpacks.h"
#include "protocol/Rankings.h"

// What holds for all trades with villagers.
struct NpcTradeLimits {
    int resetCost = 2;                   // red diamonds, for another day's worth of one deal
    int backpacks = 0, backpackMax = 3;  // that the player has, and may have this season
};

class SessionCaches {
public:
    // Maps as they were sent, nil before.
    static Value& CachedPlayerSetting() { return _state->playerSetting; }
    static Value& CachedGameSetting() { return _state->gameSetting; }
    // By stat key, the borders of its rarities: "common_max", "rare_max", "epic_max", "legendary_max".
    static Value& CachedStatConfigs() { return _state->statConfigs; }

    // The latest of each, for panels that open after it came; empty before the first.
    static std::optional<StarterStatsMessage>& CachedStarterStats() { return _state->starterStats; }
    // A newcomer, who has help and goals; so is everybody of whom nothing else is known.
    static bool IsStarter() { return !CachedStarterStats() || CachedStarterStats()->isStarter; }
    static std::optional<GoldenHourStateMessage>& CachedGoldenHour() { return _state->goldenHour; }
    static std::optional<BackpackListMessage>& CachedBackpacks() { return _state->backpacks; }
    static NpcTradeLimits& TradeLimits() { return _state->tradeLimits; }

    // The economy's rates keep their values from login to login. Chances are −1 until they are known.
    static inline float CraftEvolveRate = -1, BreedEvolveRate = -1, BreedTwinRate = -1;
    static inline int BabyLineCap = 12;
    static inline float BabyClaimRateFed = 65, BabyClaimRateUnfed = 30;

    static void HandleStarterStatsRaw(const Fields& in);
    static void HandleGoldenHourStateRaw(const Fields& in);
    static void HandleBackpackListRaw(const Fields& in);
    static void HandleNpcTradeDailyDataRaw(const Fields& in);

private:
    struct State {
        Value playerSetting, gameSetting, statConfigs;
        std::optional<StarterStatsMessage> starterStats;
        std::optional<GoldenHourStateMessage> goldenHour;
        std::optional<BackpackListMessage> backpacks;
        NpcTradeLimits tradeLimits;
    };
    static inline PerLogin<State> _state;
};
