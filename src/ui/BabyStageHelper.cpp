/*
 * Turns a young mount's stage, phase and remaining seconds into text, by way of L10n and the
 * shared duration format.
 */
#include "ui/BabyStageHelper.h"

#include "engine/Numbers.h"
#include "ui/Durations.h"
#include "ui/L10n.h"

bool BabyStageHelper::IsFeedPhase(int phase) { return phase == 1; }

std::string BabyStageHelper::StageProgressLabel(int stageIndex, int stageTotal) {
    // std::clamp needs a lower bound no higher than its upper one, so a total below 1 must leave
    // first.
    if (stageTotal <= 0) return {};
    // Stage 0 of 5 reads as 1 of 5, and 7 of 5 as 5 of 5.
    return L10n::Format("ui.baby.stage_progress", std::clamp(stageIndex, 1, stageTotal), stageTotal);
}

std::string BabyStageHelper::PhaseLabel(int phase) {
    return L10n::Get(IsFeedPhase(phase) ? "ui.baby.phase_feed" : "ui.baby.phase_wait");
}

std::string BabyStageHelper::StageToLabel(int stageIndex, int stageTotal, int phase) {
    if (stageTotal <= 0) return L10n::Get("ui.baby.baby");
    return StageProgressLabel(stageIndex, stageTotal) + " · " + PhaseLabel(phase);
}

std::string BabyStageHelper::FormatSeconds(double totalSeconds) { return HoursMinutesSeconds(Rounded(totalSeconds)); }
