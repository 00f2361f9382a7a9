#pragma once
// Numbers as the game writes and reads them, the same on every device: halves round to even, casts saturate,
// and what is not a number reads as 0.

#include <cmath>
#include <cstdint>
#include <initializer_list>
#include <limits>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

template <class Whole>
Whole Saturated(double value) {
    if (!(value == value)) return 0;
    if (value <= double(std::numeric_limits<Whole>::min())) return std::numeric_limits<Whole>::min();
    if (value >= double(std::numeric_limits<Whole>::max())) return std::numeric_limits<Whole>::max();
    return Whole(value);
}
inline double RoundHalfEven(double value) { return std::nearbyint(value); }
template <class Whole = int>
Whole Rounded(double value) {
    return Saturated<Whole>(RoundHalfEven(value));
}
template <class Number>
Number FiniteOr0(Number value) {
    return std::isfinite(value) ? value : Number(0);
}

struct Literal;

// What a composite text is filled with.
struct TextArgument {
    std::variant<std::string, double, int64_t> value;

    TextArgument(std::string text) : value(std::move(text)) {}
    TextArgument(std::string_view text) : value(std::string(text)) {}
    TextArgument(const char* text) : value(std::string(text)) {}
    TextArgument(const Literal& text);  // what a player wrote, for a text with markup
    TextArgument(float number) : value(double(number)) {}
    TextArgument(double number) : value(number) {}
    template <class Whole>
    requires std::is_integral_v<Whole>
    TextArgument(Whole number) : value(int64_t(number)) {}
};

// "{0} of {1:F1}": places are numbered; formats are F1 (fixed decimals), D2 (at least two digits), 00, 0.#, 0.##
// and N0 (grouped by "."). "{{" is a brace. A template that does not fit its arguments comes back unfilled.
std::string Filled(std::string_view pattern, const std::vector<TextArgument>& arguments);
template <class... Arguments>
std::string Filled(std::string_view pattern, const Arguments&... arguments) {
    return Filled(pattern, std::vector<TextArgument>{TextArgument(arguments)...});
}

std::string Grouped(double number);              // 12450 → "12.450"
std::string Fixed(double number, int decimals);  // halves to even, "." as the point
std::string Shortest(double number);             // all the digits a value needs: 0.004, 12.5, 3

// The whole text must be a number, white space around it apart.
bool ParseNumber(std::string_view text, double& number);
bool ParseWhole(std::string_view text, int64_t& number);

// "2026-12-25T01:27:29.5Z" to Unix milliseconds; false when it is no such time. Without a zone it is the device's time.
bool ParseIsoTime(std::string_view text, int64_t& unixMs);
