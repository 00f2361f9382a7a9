#pragma once
// Which gaps of a text hold a name that somebody has chosen, and not words of the game.

#include <algorithm>
#include <array>
#include <string_view>

#include "engine/Utf8.h"

class ProtectedVariables {
public:
    static constexpr std::array<std::string_view, 5> Patterns{"playerName", "clanName", "bossName", "targetName",
                                                              "senderName"};

    // ---- used nowhere else

    static bool IsProtected(std::string_view variableName) {
        return std::ranges::any_of(Patterns, [=](auto one) { return Utf8::EqualsIgnoringCase(one, variableName); });
    }
};
