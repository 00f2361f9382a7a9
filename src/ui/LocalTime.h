#pragma once
// Times as the clock on the player's wall shows them.

#include <cstdint>
#include <ctime>
#include <string>

std::tm LocalTime(int64_t unixMs);
std::tm UtcTime(int64_t unixMs);  // as the server's clock shows them
bool IsToday(const std::tm& local);
std::string HoursAndMinutes(const std::tm& time);  // "14:05"
