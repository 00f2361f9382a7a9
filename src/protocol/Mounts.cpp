/*
 * Fills a PlayerMount from messages that spell their keys in several ways, and writes its stat
 * lines as text. A value below 0 in baby_effect marks a locked line; HasLockedStats and
 * DebugBabyEffect both rest on that.
 */
#include "protocol/Mounts.h"

#include <algorithm>

#include "engine/Numbers.h"

bool PlayerMount::HasLockedStats() const {
    return std::ranges::any_of(baby_effect, [](const Stat& line) { return line.value < 0; });
}

static std::string DebugText(const std::vector<Stat>& lines, const char* locked = nullptr) {
    std::string text;
    for (const Stat& line : lines)
        text += line.key + ":" + (locked && line.value < 0 ? locked : Shortest(line.value)) + "  ";
    return text;
}
std::string PlayerMount::DebugExtEffect() const { return DebugText(ext_effect); }
std::string PlayerMount::DebugBabyEffect() const { return DebugText(baby_effect, "???"); }

void PlayerMount::Read(const Fields& in) {
    is_baby = in.Flag({"is_baby", "isBaby"});
    isEquipped = in.Flag({in.Sent({"equipped", "isEquipped"})});  // a nil "equipped" means no
    isSelected = in.Flag({in.Sent({"is_selected", "isSelected"})});
    in("id", id)("playerId", playerId)("evolved", evolved)("gender", gender);
    in("stage_index", stage_index)("stage_total", stage_total)("phase", phase);
    // The second spelling is tried only while the first has left 0, so a stage that is already
    // known is not overwritten.
    if (stage_index == 0) in("stageIndex", stage_index);
    if (stage_total == 0) in("stageTotal", stage_total);
    isPet = in.Flag({"isPet"});
    // Depends on the flag just read; for a mount the pet members keep their defaults.
    if (isPet) {
        in("petType", petType)("petElement", petElement)("petEffectType", petEffectType)("petRarity", petRarity);
        in("petEffectRate", petEffectRate)("petGrowth", petGrowth);
        petIsAdult = in.Flag({"petIsAdult"});
    }
    allowBreed = in.Flag({"allowBreed", "allow_breed", "AllowBreed"});
    countdown_seconds = in.Rounded(in.Filled({"countdown_seconds", "countdownSeconds"}));
    in("mount", mount);
    in(in.Filled({"ext_effect", "extEffect"}), ext_effect);
    in(in.Filled({"baby_effect", "babyEffect"}), baby_effect);
    in(in.Filled({"evo_effect", "evoEffect"}), evo_effect);
    in(in.Filled({"baby_quest", "babyQuest"}), baby_quest);
    in("evo_rarity", evo_rarity);
    if (evo_rarity.empty()) in("evoRarity", evo_rarity);
    in("isMarketListed", isMarketListed)("isBred", isBred)("isRaised", isRaised)("arenaEligible", arenaEligible);
    in("arenaEntryId", arenaEntryId)("arenaPoints", arenaPoints)("arenaWins", arenaWins)("arenaLosses", arenaLosses);
    arenaDormant = in.Texts("arenaDormant");
}
