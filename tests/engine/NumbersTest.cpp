// Numbers as players read them, the same in every language of the device.

#include "engine/Numbers.h"

#include <gtest/gtest.h>

#include "engine/SmoothDamp.h"

namespace {

// Checks number formatting, rounding, the reading of ISO times and a damped approach to a target.
// Formats and times come as tables of inputs with their expected results; the other tests probe
// limits and step sizes directly.
TEST(Numbers, FillTextsInTheirFormats) {
    // Only the N formats group with dots and write a decimal comma; F1 keeps the dot. 0.35 gives
    // "0.4" although its binary value lies just below, so rounding follows the shortest decimal
    // form. A text argument ignores the number format.
    const struct {
        std::string_view pattern;
        TextArgument argument;
        std::string_view text;
    } table[] = {
        {"{0} gold", 12, "12 gold"},
        {"{0}", 0.1f, "0.1"},
        {"{0:F1}", 0.25, "0.2"},  // halves to even
        {"{0:F1}", 0.35, "0.4"},
        {"{0:F0}%", 2.5, "2%"},
        {"{0:D2}", 7, "07"},
        {"{0:00}", 125, "125"},
        {"{0:0.#}", 3.0, "3"},
        {"{0:0.##}", 3.456, "3.46"},
        {"{0:N0}", 1234567, "1.234.567"},
        {"{0:N0}", -123, "-123"},
        {"{0:N1}", 1234.56, "1.234,6"},
        {"{{{0}}}", "x", "{x}"},
        {"{0:F1}", "text", "text"},
        // What does not fit comes back as it is.
        {"{1}", 1, "{1}"},
        {"{0", 1, "{0"},
        {"{0:Q}", 1, "{0:Q}"},
        {"0}", 1, "0}"},
        {"{x}", 1, "{x}"},
    };
    for (auto& [pattern, argument, text] : table) EXPECT_EQ(Filled(pattern, {argument}), text) << pattern;
}

TEST(Numbers, RoundHalvesToEvenAndNeverOverflow) {
    EXPECT_EQ(Rounded(0.5), 0);
    EXPECT_EQ(Rounded(1.5), 2);
    EXPECT_EQ(Rounded(-2.5), -2);
    // Values beyond the range of int stop at its ends, as converting them directly would be
    // undefined.
    EXPECT_EQ(Rounded(1e20), std::numeric_limits<int>::max());
    EXPECT_EQ(Rounded(-1e20), std::numeric_limits<int>::min());
    EXPECT_EQ(Rounded(std::nan("")), 0);
    EXPECT_EQ(Grouped(std::numeric_limits<double>::infinity()), "0");
    // Rounds to zero and must not keep its sign as "-0".
    EXPECT_EQ(Grouped(-0.4), "0");
}

TEST(Numbers, ReadTimesWithTheirZones) {
    // The first three rows are one moment: 08:27 at +07:00 and 22:57 of the day before at -02:30
    // are both 01:27 UTC. The last row leaves out the seconds.
    const struct {
        std::string_view text;
        int64_t unixMs;
    } table[] = {{"2026-12-25T01:27:29.5Z", 1798162049500},
                 {"2026-12-25T08:27:29.5+07:00", 1798162049500},
                 {"2026-12-24T22:57:29.500-02:30", 1798162049500},
                 {"1970-01-01T00:00:00Z", 0},
                 {"2024-02-29T00:00Z", 1709164800000}};
    for (auto& [text, expected] : table) {
        // Starts with a value that no row expects, as one of them expects 0.
        int64_t unixMs = -1;
        EXPECT_TRUE(ParseIsoTime(text, unixMs)) << text;
        EXPECT_EQ(unixMs, expected) << text;
    }
    for (const std::string_view bad : {"", "soon", "2026-13-01T00:00:00Z", "2026-12-25T01:27:29 noon"}) {
        int64_t unixMs = 5;
        EXPECT_FALSE(ParseIsoTime(bad, unixMs)) << bad;
        // A failed reading leaves the caller's value as it was.
        EXPECT_EQ(unixMs, 5);
    }
}

TEST(SmoothDamp, ArrivesAtAnyFrameRateAndNeverSwingsPast) {
    for (const float seconds : {1.0f / 120, 1.0f / 30, 0.1f}) {
        Vec2 at, velocity;
        float before = 0;
        for (float passed = 0; passed < 2; passed += seconds) {
            // The velocity is passed by reference and carried from step to step, so it must start
            // at zero and belong to one movement.
            at = SmoothDamp(at, {10, 0}, velocity, 0.3f, seconds);
            EXPECT_GE(at.x, before);
            EXPECT_LE(at.x, 10);
            before = at.x;
        }
        EXPECT_NEAR(at.x, 10, 0.01f);
    }
    Vec2 velocity;
    // At most 5 units a second for 0.1 seconds make 0.5, however far away the target is.
    EXPECT_LE(SmoothDamp({}, {1000, 0}, velocity, 0.3f, 0.1f, 5).x, 0.5f) << "no faster than it may";
}

}  // namespace
