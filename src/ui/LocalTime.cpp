/*
 * Turns Unix milliseconds into calendar fields, local or UTC, dropping the fraction of a second.
 */
#include "ui/LocalTime.h"

#include "engine/Clock.h"
#include "engine/Numbers.h"

std::tm LocalTime(int64_t unixMs) {
    const std::time_t seconds = unixMs / 1000;
    std::tm local{};
    localtime_r(&seconds, &local);
    return local;
}

std::tm UtcTime(int64_t unixMs) {
    const std::time_t seconds = unixMs / 1000;
    std::tm utc{};
    gmtime_r(&seconds, &utc);
    return utc;
}

bool IsToday(const std::tm& local) {
    const std::tm today = LocalTime(Clock::WallMs());
    // The day of the year needs the year beside it: 1 January has tm_yday 0 in every year.
    return local.tm_year == today.tm_year && local.tm_yday == today.tm_yday;
}

std::string HoursAndMinutes(const std::tm& time) { return Filled("{0:D2}:{1:D2}", time.tm_hour, time.tm_min); }
