#pragma once
// Stars swear words and slurs, Vietnamese and English ones. What the player says passes it before anybody sees it.

#include <string>
#include <string_view>

class ProfanityFilter {
public:
    // Each word becomes "***" where it stands alone: "class" and "assistant" stay.
    static std::string Censor(std::string_view text);
};
