#pragma once
// How long something takes, as the game writes it: from whole seconds, and nothing is shorter than none.

#include <cstdint>
#include <string>

std::string HoursMinutesSeconds(int64_t seconds);  // "01:02:05", "100:00:00"
std::string TwoLargestUnits(int64_t seconds);      // "1h 2m", "2m 5s", "59s"
