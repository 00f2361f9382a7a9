// The figure that tells the player how his connection feels.

#include "session/KeepAlive.h"

#include <gtest/gtest.h>

#include <vector>

#include "engine/App.h"
#include "engine/Clock.h"

TEST(KeepAliveTest, TheShortestOfTheLastRoundTripsIsShown) {
    const App app;
    std::vector<int64_t> shown;
    const auto listener = KeepAlive::OnPing.Subscribe([&](auto& ping) { shown.push_back(ping.Ping); });
    KeepAlive keepAlive;
    keepAlive.ResetPingWindow();
    for (const int64_t ms : {80, 120, 60, -1, 70000}) keepAlive.RecordPingSample(ms);
    EXPECT_EQ(shown, (std::vector<int64_t>{80, 80, 60}));
    EXPECT_EQ(KeepAlive::RttJitterMs, 60);
    for (int i = 0; i < 8; ++i) keepAlive.RecordPingSample(100);
    EXPECT_EQ(KeepAlive::RttMs, 100);

    // Half of the way to the end of the seat is half of the way to 5000 ms; then back by 3000 ms a second.
    shown.clear();
    Clock::Turn(13.25);
    keepAlive.ShowSilence(0.25);
    keepAlive.MarkAlive();
    for (int i = 0; i < 6; ++i) keepAlive.ShowSilence(0.25);
    EXPECT_EQ(shown, (std::vector<int64_t>{2550, 1800, 1050, 300, 100}));
    listener->End();
    keepAlive.ResetPingWindow();
}
