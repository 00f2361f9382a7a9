#pragma once
// How a young mount's growth reads: its stage, whether it can be fed now, and the time that is left.

#include <string>

namespace BabyStageHelper {

bool IsFeedPhase(int phase);

std::string StageProgressLabel(int stageIndex, int stageTotal);  // stages count from 1

std::string FormatSeconds(double totalSeconds);  // "01:02:05"

// ---- used nowhere else

std::string PhaseLabel(int phase);
std::string StageToLabel(int stageIndex, int stageTotal, int phase);

}  // namespace BabyStageHelper
