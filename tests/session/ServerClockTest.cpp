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
    EXPECT_EQ(offsetAfter(1100), 1010);
    for (const int64_t impossible : {INT64_MAX, INT64_MAX - 1}) {
        ServerClock::Seed(impossible);
        ServerClock::UpdateServerTimeOffset(impossible);
    }
    EXPECT_EQ(ServerClock::ServerTimeOffsetMs, 1010);
    ServerClock::Seed(Clock::WallMs());
}
