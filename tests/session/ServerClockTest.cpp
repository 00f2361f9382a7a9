/*
 * Checks how the offset, this device's time minus the server's, follows a row of reported times on
 * a held clock, where each step builds on the offset left by the one before.
 */
#include "session/ServerClock.h"

#include <gtest/gtest.h>

#include "engine/Clock.h"

TEST(ServerClock, SmallDifferencesAreSmoothedAndWildOnesIgnored) {
    Clock::HoldForTest();
    auto offsetAfter = [](int64_t difference) {
        ServerClock::UpdateServerTimeOffset(Clock::WallMs() - difference);
        return ServerClock::ServerTimeOffsetMs;
    };
    ServerClock::Seed(Clock::WallMs() - 1000);
    EXPECT_EQ(ServerNowMs(), Clock::WallMs() - 1000);
    EXPECT_EQ(offsetAfter(1100), 1050);  // the first five are averaged
    EXPECT_EQ(offsetAfter(900), 1000);
    EXPECT_EQ(offsetAfter(1000), 1000);
    EXPECT_EQ(offsetAfter(1000), 1000);
    EXPECT_EQ(offsetAfter(3000), 1000);
    // Later samples move the offset by a tenth: 1000 + (1100 - 1000) / 10 = 1010.
    EXPECT_EQ(offsetAfter(1100), 1010);
    // A wild value is taken once it has lasted 8 seconds. In the first round a good sample after 4
    // seconds starts the wait anew.
    for (const bool isSetForGood : {false, true}) {
        EXPECT_EQ(offsetAfter(3600000), 1010);
        Clock::Turn(4);
        if (!isSetForGood) EXPECT_EQ(offsetAfter(1010), 1010);
        Clock::Turn(4);
        EXPECT_EQ(offsetAfter(3600000), isSetForGood ? 3600000 : 1010);
        if (!isSetForGood) offsetAfter(1010);
    }
    ServerClock::ServerTimeOffsetMs = 1010;
    // Times this close to the integer limit must leave the offset untouched.
    for (const int64_t impossible : {INT64_MAX, INT64_MAX - 1}) {
        ServerClock::Seed(impossible);
        ServerClock::UpdateServerTimeOffset(impossible);
    }
    EXPECT_EQ(ServerClock::ServerTimeOffsetMs, 1010);
    // The offset is static, so it is set back to 0 for later tests.
    ServerClock::Seed(Clock::WallMs());
}
