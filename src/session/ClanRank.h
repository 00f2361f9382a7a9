#pragma once
// Ranks in a clan: "leader", "deputy", "war_chief" and "member", in whichever case and with whichever dash they come.

#include <string>
#include <string_view>

namespace ClanRank {

std::string Normalized(std::string_view rank);
std::string Localized(std::string_view rank);  // one that nobody knows stands as it came

}  // namespace ClanRank
