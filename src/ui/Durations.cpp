/*
 * Writes whole seconds as clock time or as the two largest units, with negative input counted as
 * 0.
 */
#include "ui/Durations.h"

#include <algorithm>

#include "engine/Numbers.h"

std::string HoursMinutesSeconds(int64_t seconds) {
    seconds = std::max<int64_t>(0, seconds);
    // Hours are not wrapped at a day: 360000 seconds give "100:00:00".
    return Filled("{0:D2}:{1:D2}:{2:D2}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

std::string TwoLargestUnits(int64_t seconds) {
    seconds = std::max<int64_t>(0, seconds);
    // The seconds are dropped, not rounded: 3725 gives "1h 2m".
    if (seconds >= 3600) return Filled("{0}h {1}m", seconds / 3600, seconds / 60 % 60);
    if (seconds >= 60) return Filled("{0}m {1}s", seconds / 60, seconds % 60);
    return Filled("{0}s", seconds);
}
