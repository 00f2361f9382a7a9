/*
 * Brings the spellings of a clan rank to one form for comparing, and finds the text to show for
 * it.
 */
#include "session/ClanRank.h"

#include <algorithm>

#include "engine/Utf8.h"
#include "ui/L10n.h"

std::string ClanRank::Normalized(std::string_view rank) {
    std::string normalized = Utf8::LowerCase(Utf8::Trimmed(rank));
    std::ranges::replace(normalized, '-', '_');
    return normalized;
}

std::string ClanRank::Localized(std::string_view rank) {
    std::string known = Normalized(rank);
    // These synonyms count for display alone; Normalized leaves "co_leader" as it is.
    if (known == "co_leader") known = "deputy";
    if (known == "elder") known = "war_chief";
    const std::string key = "clan.rank." + known;
    return L10n::HasKey(key) ? L10n::Get(key) : std::string(rank);
}
