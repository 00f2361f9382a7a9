/*
 * Turns numbers into text and text into numbers without the locale having a say in digits or
 * points. Writing rests on Fixed, which does the rounding: Shortest falls back on it, Grouped and
 * the number formats build on its text, and Filled picks the format for each place of a pattern.
 * Reading goes through Parse, which takes the whole text or nothing, and ParseIsoTime uses it for
 * the seconds. Failure comes back as false, or from Filled as the pattern itself, and nothing here
 * keeps state between calls.
 */
#include "engine/Numbers.h"

#include <charconv>
#include <cstdio>
#include <cstring>
#include <ctime>

#include "engine/Utf8.h"

// ---- writing

std::string Shortest(double number) {
    if (!std::isfinite(number)) return "0";
    char buffer[32];
    // The shortest text that reads back as the same float: 0.1f is 0.1, not 0.10000000149.
    const auto end = double(float(number)) == number ? std::to_chars(buffer, buffer + sizeof buffer, float(number))
                                                     : std::to_chars(buffer, buffer + sizeof buffer, number);
    std::string text(buffer, end.ptr);
    // to_chars picks an exponent when that is shorter: 100000 comes out as "1e+05". Such values
    // are written again with nine decimals and lose their trailing zeros, so this one ends as
    // "100000" and 1e-10 as "0".
    if (text.find('e') == std::string::npos) return text;
    text = Fixed(number, 9);
    while (text.back() == '0') text.pop_back();
    // The loop above stops at the point at the latest, so zeros before it, as in "100.", are kept.
    if (text.back() == '.') text.pop_back();
    return text;
}

std::string Fixed(double number, int decimals) {
    number = FiniteOr0(number);
    // Rounding the decimal that people see: 0.15 is a half between 0.1 and 0.2 though no double is exactly 0.15.
    const double factor = std::pow(10, decimals), scaled = number * factor;
    // From here up the scaled value has hardly any room left for a fraction, so to_chars gets the
    // number as it is.
    if (std::abs(scaled) < 1e15) {
        const double half = std::floor(scaled) + 0.5;
        // Multiplying leaves small errors: 1.015 * 100 is a hair below 101.5. What is this close
        // to a half counts as one and goes to the even side, so it becomes 102 and then 1.02,
        // while 0.25 with one decimal becomes 0.2. The relative part of the tolerance takes over
        // above 2.5 million, where a double's steps get coarser.
        const double whole = std::abs(scaled - half) < std::max(1e-9, 4e-16 * std::abs(scaled)) ? RoundHalfEven(half)
                                                                                                : std::round(scaled);
        number = whole / factor;
    }
    // -0.04 with one decimal has become -0.0 here; that equals 0, and the assignment drops its
    // sign.
    if (number == 0) number = 0;  // no "-0"
    // The largest double has 309 digits before the point; with a sign, the point and 20 decimals
    // that makes 331 characters.
    char buffer[352];
    const auto end = std::to_chars(buffer, buffer + sizeof buffer, number, std::chars_format::fixed, decimals);
    return std::string(buffer, end.ptr);
}

static std::string InGroups(std::string digits) {
    const size_t first = digits[0] == '-' ? 1 : 0;
    // Works from the right so that places further left stay valid after an insertion: "12450" gets
    // its point at 2. The sign is not counted as a digit, so "-123" stays whole.
    for (size_t at = digits.size(); at > first + 3;) digits.insert(at -= 3, 1, '.');
    return digits;
}

std::string Grouped(double number) { return InGroups(Fixed(number, 0)); }

static bool AllZeros(std::string_view text) { return !text.empty() && text.find_first_not_of('0') == text.npos; }

static std::string AtLeast(std::string digits, size_t count) {
    const bool negative = digits[0] == '-';
    // The sign steps aside so that the zeros land behind it: -5 with two digits is "-05", not
    // "0-5".
    if (negative) digits.erase(0, 1);
    if (digits.size() < count) digits.insert(0, count - digits.size(), '0');
    return negative ? "-" + digits : digits;
}

// One number in one format; false for a format that is not known.
static bool Write(double number, std::string_view format, std::string& out) {
    // The format must not be empty; the other Write sees to that before it calls this one.
    const char kind = format[0];
    int digits = -1;
    if (format.size() > 1) {
        const auto read = std::from_chars(format.data() + 1, format.data() + format.size(), digits);
        // A number that does not reach the end of the format, as in "F1x", counts as none. The
        // format is then longer than one letter without valid digits, so it fails the test below
        // and is refused as a pattern of zeros too.
        if (read.ptr != format.data() + format.size()) digits = -1;
    }
    if (std::strchr("FfNnDd", kind) && (format.size() == 1 || (digits >= 0 && digits <= 20))) {
        if (kind == 'D' || kind == 'd') {
            out += AtLeast(Fixed(number, 0), size_t(std::max(digits, 1)));
        } else if (kind == 'F' || kind == 'f') {
            out += Fixed(number, digits < 0 ? 2 : digits);
        } else {
            // As points separate the groups, the decimals follow a comma: 12450.5 as N1 is
            // "12.450,5".
            const std::string text = Fixed(number, digits < 0 ? 2 : digits);
            const size_t point = text.find('.');
            out += InGroups(text.substr(0, point));
            if (point != text.npos) out += "," + text.substr(point + 1);
        }
        return true;
    }
    // 0, 00, 0.0, 0.#, 0.0#
    const size_t point = format.find('.');
    const std::string_view whole = format.substr(0, point);
    const std::string_view decimals = point == format.npos ? "" : format.substr(point + 1);
    if (!AllZeros(whole) || decimals.find_first_not_of("0#") != decimals.npos) return false;
    // Decimals before the first "#" stay even when they are zeros. With "0.0#" one is needed: 1.5
    // is first "1.50", may shrink to three characters and ends as "1.5". With "0.##" none is
    // needed, so 3 shrinks to "3." and then loses the point.
    const size_t needed = std::min(decimals.find('#'), decimals.size());
    std::string text = Fixed(number, int(decimals.size()));
    if (!decimals.empty()) {
        const size_t shortest = text.find('.') + 1 + needed;
        while (text.size() > shortest && text.back() == '0') text.pop_back();
        if (text.back() == '.') text.pop_back();
    }
    // Only the part before the point is padded, to as many digits as the format has zeros there.
    const size_t end = std::min(text.find('.'), text.size());
    out += AtLeast(text.substr(0, end), whole.size()) + text.substr(end);
    return true;
}

static bool Write(const TextArgument& argument, std::string_view format, std::string& out) {
    // A text ignores its format, so "{0:F1}" with a string still counts as filled.
    if (const auto* text = std::get_if<std::string>(&argument.value)) {
        out += *text;
        return true;
    }
    if (const auto* whole = std::get_if<int64_t>(&argument.value)) {
        // Without a format a whole number does not pass through double, which would lose digits
        // beyond 2^53.
        if (format.empty()) {
            out += std::to_string(*whole);
            return true;
        }
        return Write(double(*whole), format, out);
    }
    const double number = std::get<double>(argument.value);
    if (!format.empty()) return Write(number, format, out);
    out += Shortest(number);
    return true;
}

std::string Filled(std::string_view pattern, const std::vector<TextArgument>& arguments) {
    std::string out;
    const std::string unfilled(pattern);
    for (size_t i = 0; i < pattern.size(); ++i) {
        const char sign = pattern[i];
        const bool doubled = i + 1 < pattern.size() && pattern[i + 1] == sign;
        // Doubled braces are dealt with before places, so "{{0}}" gives "{0}" and reads no
        // argument.
        if ((sign == '{' || sign == '}') && doubled) {
            out += sign;
            ++i;
            continue;
        }
        if (sign == '}') return unfilled;
        if (sign != '{') {
            out += sign;
            continue;
        }
        const size_t end = pattern.find('}', i);
        if (end == pattern.npos) return unfilled;
        const std::string_view place = pattern.substr(i + 1, end - i - 1);
        const size_t colon = std::min(place.find(':'), place.size());
        size_t index = 0;
        const auto read = std::from_chars(place.data(), place.data() + colon, index);
        // The index must take up everything before the colon and name an existing argument. One
        // bad place gives up the whole text, including what is already in out.
        if (colon == 0 || read.ec != std::errc() || read.ptr != place.data() + colon || index >= arguments.size())
            return unfilled;
        const std::string_view format = colon < place.size() ? place.substr(colon + 1) : "";
        if (!Write(arguments[index], format, out)) return unfilled;
        // The loop's own step then moves past the closing brace.
        i = end;
    }
    return out;
}

// ---- reading

template <class Number>
static bool Parse(std::string_view text, Number& number) {
    text = Utf8::Trimmed(text);
    // from_chars does not accept a leading plus. In "+-5" it stays, so that the text is refused
    // and not read as -5.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    Number read = 0;
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, read);
    // from_chars reads "inf" and "nan" as well, hence the test for finite. The caller's number is
    // left alone on failure; "12.5" fails as a whole number because reading stops at the point.
    if (error != std::errc() || stop != end || !std::isfinite(double(read))) return false;
    number = read;
    return true;
}

bool ParseNumber(std::string_view text, double& number) { return Parse(text, number); }
bool ParseWhole(std::string_view text, int64_t& number) { return Parse(text, number); }

static int64_t DaysSince1970(int year, int month, int day) {
    // Years are counted from March, so a leap day is the last day of its year and shifts no month.
    // 1 January 1970 is day 306 of year 369 in era 4: 584388 + 134685 + 92 - 3 + 306 - 719468 = 0.
    year -= month <= 2;
    const int era = (year >= 0 ? year : year - 399) / 400, ofEra = year - era * 400;
    const int ofYear = (153 * (month + (month > 2 ? -3 : 9)) + 2) / 5 + day - 1;
    return int64_t(era) * 146097 + ofEra * 365 + ofEra / 4 - ofEra / 100 + ofYear - 719468;
}

// How far the device's clocks are ahead of UTC at this time of theirs.
static int64_t MinutesAheadOfUtc(int64_t localMinutes) {
    const std::time_t asUtc = std::time_t(localMinutes * 60);
    std::tm local{};
    gmtime_r(&asUtc, &local);
    // Lets mktime find out by itself whether summer time applies. It reads the same clock fields
    // as local time: two hours ahead of UTC, 12:00 turns into 10:00 UTC, and the difference is 120
    // minutes.
    local.tm_isdst = -1;
    return (asUtc - std::mktime(&local)) / 60;
}

bool ParseIsoTime(std::string_view text, int64_t& unixMs) {
    int year, month, day, hour = 0, minute = 0, used = 0;
    double second = 0;
    const std::string copy(Utf8::Trimmed(text));
    if (std::sscanf(copy.c_str(), "%4d-%2d-%2d%n", &year, &month, &day, &used) != 3) return false;
    // A view into copy, which must outlive it; as it reaches to the end of copy, sscanf finds a
    // closing zero behind it.
    std::string_view rest = std::string_view(copy).substr(size_t(used));
    if (!rest.empty()) {
        int length = 0;
        // The one character between date and time is stepped over, be it "T" or a space.
        if (std::sscanf(rest.data() + 1, "%2d:%2d%n", &hour, &minute, &length) != 2) return false;
        rest.remove_prefix(size_t(length) + 1);
        if (!rest.empty() && rest[0] == ':') {
            const size_t end = std::min(rest.find_first_not_of("0123456789.", 1), rest.size());
            if (!ParseNumber(rest.substr(1, end - 1), second)) return false;
            rest.remove_prefix(end);
        }
    }
    int zoneHours = 0, zoneMinutes = 0;
    if (!rest.empty() && rest != "Z") {
        if ((rest[0] != '+' && rest[0] != '-') || std::sscanf(rest.data() + 1, "%2d:%2d", &zoneHours, &zoneMinutes) < 1)
            return false;
        // The sign belongs to both parts: "-03:30" is minus three hours and minus thirty minutes.
        if (rest[0] == '-') zoneHours = -zoneHours, zoneMinutes = -zoneMinutes;
    }
    // Hour 24 and a leap second pass; the sums below carry them over into the next day or minute.
    if (month < 1 || month > 12 || day < 1 || day > 31 || hour > 24 || minute > 59 || second >= 61) return false;
    int64_t minutes = (DaysSince1970(year, month, day) * 24 + hour - zoneHours) * 60 + minute - zoneMinutes;
    // "Z" is still in rest, so only a time without a zone is empty here, and a bare date, which
    // means midnight on the device.
    if (rest.empty()) minutes -= MinutesAheadOfUtc(minutes);
    unixMs = minutes * 60000 + int64_t(second * 1000 + 0.5);
    return true;
}
