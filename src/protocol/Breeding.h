/*
 * Describes what the server reports about breeding mounts, the growth of a young one and the
 * feeding done for its quest. A message starts from its member defaults, Read then fills it from a
 * Fields reader, and the result is what listeners of the matching event in NetworkEvents receive.
 * Defaults matter because a key that was not sent leaves them standing, so a listener has to know
 * which values mean silence.
 */
#pragma once
// Mounts have young, which grow and are fed.

#include "engine/Event.h"
#include "protocol/Mounts.h"

struct BreedingResultMessage {
    bool success = false;
    std::string message;
    std::vector<std::string> deletedMountIds;  // the parents
    std::optional<PlayerMount> babyMount, babyMountTwin;
    bool isTwin = false;
    int64_t newGreenDiamond = -1, newRedDiamond = -1;

    void Read(const Fields& in) {
        in("success", success)("message", message)("isTwin", isTwin);
        deletedMountIds = in.Texts("deletedMountIds");
        // Needs success and isTwin from the first line of Read. A failed breeding leaves both
        // optionals empty even if a baby was sent, and success without isTwin fills babyMount at
        // most.
        if (success) in("babyMount", babyMount);
        if (success && isTwin) in("babyMountTwin", babyMountTwin);
        newGreenDiamond = in.Amount({"newGreenDiamond", "new_green_diamond"});
        newRedDiamond = in.Amount({"newRedDiamond", "new_red_diamond"});
    }
};

// Often only the countdown is sent: what is absent has not changed.
struct BabyStageUpdateMessage {
    bool success = true;  // only a failure needs to be said
    std::string mountId;
    std::optional<bool> is_baby;
    // The -1 keeps "not sent" apart from a stage or phase numbered 0.
    int stage_index = -1, stage_total = -1, phase = -1;
    int countdown_seconds = 0;
    std::optional<std::vector<Stat>> ext_effect, baby_effect, evo_effect;
    std::optional<MountData> mount;
    std::optional<BabyQuestData> baby_quest;
    std::string evo_rarity;

    void Read(const Fields& in) {
        in("success", success)("mountId", mountId)("stage_index", stage_index)("stage_total", stage_total);
        // Assigned only when the key is there, so an unset optional still means that the update
        // said nothing about it.
        if (in.Find("is_baby")) is_baby = in.Flag({"is_baby"});
        in("phase", phase)("ext_effect", ext_effect)("baby_effect", baby_effect)("mount", mount);
        // Either spelling of the key will do.
        countdown_seconds = in.Rounded(in.Filled({"countdown_seconds", "countdownSeconds"}));
        in("baby_quest", baby_quest)("evo_effect", evo_effect)("evo_rarity", evo_rarity);
    }
};

struct BabyFeedQuestResultMessage {
    bool success = false;
    std::string message, mountId, consumedItemId;
    bool consumedItemDeleted = false;
    int consumedItemRemainingQty = 0;
    bool boosted = false;
    int64_t newRedDiamond = -1;

    void Read(const Fields& in) {
        in("success", success)("message", message)("mountId", mountId)("consumedItemId", consumedItemId);
        in("consumedItemDeleted", consumedItemDeleted)("consumedItemRemainingQty", consumedItemRemainingQty);
        in("boosted", boosted);
        newRedDiamond = in.Amount({"newRedDiamond"});
    }
};

// How the game hears of them.
namespace NetworkEvents {
// Being inline, each event is one object shared by all files that include this header; constinit
// has it ready before any constructor of a global could subscribe.
inline constinit Event<const BreedingResultMessage&> OnBreedingResult;
inline constinit Event<const BabyStageUpdateMessage&> OnBabyStageUpdate;
inline constinit Event<const BabyFeedQuestResultMessage&> OnBabyFeedQuestResult;
}  // namespace NetworkEvents
