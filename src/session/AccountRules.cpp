/*
 * Both checks run from the most basic fault to the most special and return at the first that
 * applies, so the player reads one reason at a time.
 */
#include "session/AccountRules.h"

#include <algorithm>

#include "engine/Utf8.h"

static bool HasSpace(const std::string& text) { return text.find(' ') != text.npos; }

std::string AccountRules::FaultOfUsername(const std::string& username) {
    constexpr size_t Shortest = 3, Longest = 15;
    const auto isAllowed = [](char sign) {
        return (sign >= 'a' && sign <= 'z') || (sign >= 'A' && sign <= 'Z') || (sign >= '0' && sign <= '9') ||
               sign == '_';
    };
    // Counted in UTF-16 units and not in bytes: "é" is two bytes in UTF-8 but counts as one.
    const size_t length = Utf8::Utf16Length(username);
    // Blanks alone count as no name, so this comes before the length: five spaces are "required",
    // not "no spaces".
    if (Utf8::Trimmed(username).empty()) return "login.register.username_required";
    if (length < Shortest) return "login.register.username_too_short";
    if (length > Longest) return "login.register.username_too_long";
    // Must precede the test of the signs, which would refuse a space too, but with the vaguer
    // text.
    if (HasSpace(username)) return "login.register.username_no_spaces";
    if (!std::ranges::all_of(username, isAllowed)) return "login.register.username_invalid_chars";
    return {};
}

std::string AccountRules::FaultOfPassword(const std::string& password) {
    constexpr size_t Shortest = 6, Longest = 20;
    const size_t length = Utf8::Utf16Length(password);
    // Not trimmed, unlike the name: six spaces pass the lengths and fail as spaces.
    if (password.empty()) return "login.register.password_required";
    if (length < Shortest) return "login.register.password_too_short";
    if (length > Longest) return "login.register.password_too_long";
    if (HasSpace(password)) return "login.register.password_no_spaces";
    return {};
}
