// What players are told of the mount arena.

#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/Clock.h"
#include "session/MountArenaState.h"
#include "session/ServerClock.h"
#include "ui/L10n.h"

namespace {

// Checks how the mount arena's schedule, times and names become text for the players, comparing
// with the language's own entries where the words may change.
constexpr int64_t Minute = 60'000, Hour = 60 * Minute;

struct MountArena : testing::Test {
    MountArena() { L10n::LoadLanguage("en"); }
};

TEST_F(MountArena, TheServersClockAloneMovesTheSchedule) {
    const int64_t now = ServerNowMs();
    struct Moment {
        MountArenaSched sched;
        std::string phase;
        std::string key;  // of what players read
    };
    // From the third case on, one of the four times equals now, so a phase starts exactly at its
    // time. Before and after the event the phase is "off" alike; the status line and Stale tell
    // them apart.
    for (const auto& [sched, phase, key] : {
             Moment{{}, "off", ""},
             {{now + Hour, now + 2 * Hour, now + 3 * Hour, now + 4 * Hour}, "off", "ui.mb.sched.off"},
             {{now, now + Hour, now + 2 * Hour, now + 3 * Hour}, "register", "ui.mb.sched.register"},
             {{now - Hour, now, now + Hour, now + 2 * Hour}, "closed", "ui.mb.sched.closed"},
             {{now - 2 * Hour, now - Hour, now, now + Hour}, "live", "ui.mb.sched.live"},
             {{now - 3 * Hour, now - 2 * Hour, now - Hour, now}, "off", "ui.mb.sched.ended"},
         }) {
        EXPECT_EQ(sched.Phase(), phase) << key;
        EXPECT_EQ(sched.Stale(), key == "ui.mb.sched.ended");
        const std::string text = key.empty() ? "" : L10n::Get(key), line = sched.StatusLine();
        // The time in the line varies, so only the words before its first digit and before the
        // placeholder are compared.
        EXPECT_EQ(line.substr(0, line.find_first_of("0123456789")), text.substr(0, text.find('{')));
    }
}

TEST_F(MountArena, TimesAreTheDevicesOwnAndNameAnotherDay) {
    setenv("TZ", "UTC-7", 1);
    tzset();
    const int64_t monday = 1766361900'000;  // 22 December 2025, 00:05 UTC
    // UTC-7 lies seven hours ahead, so 00:05 becomes 07:05, still Monday.
    EXPECT_EQ(MountArenaSched::Clock(monday), "07:05 " + L10n::Get("ui.weekday.1"));
    EXPECT_EQ(MountArenaSched::Clock(Clock::WallMs()).size(), 5u) << "today";
    unsetenv("TZ");
    tzset();

    // Durations are cut to whole units, so 59'999 ms are 59 s, and below zero they count as 0 s.
    for (const auto& [ms, text] : {std::pair(-5 * Minute, "0 s"),
                                   {59'999, "59 s"},
                                   {Minute, "1 min"},
                                   {Hour - 1, "59 min"},
                                   {Hour, "1 h 0 min"},
                                   {25 * Hour + Minute, "25 h 1 min"}})
        EXPECT_EQ(MountArenaSched::Duration(ms), text);
}

TEST_F(MountArena, FightersFromElsewhereCarryTheirServer) {
    const auto label = [](const char* tenant, const char* type) {
        return MountBattleState::OwnerMountLabel("oak", tenant, "ann", type);
    };
    // A tag appears only for a tenant that is neither empty nor the own one, oak. A type without a
    // translation, such as yak, stays as written.
    EXPECT_EQ(label("oak", "wolf"), "ann's Wolf");
    EXPECT_EQ(label("", "wolf"), "ann's Wolf");
    EXPECT_EQ(label("elm", "yak"), "[Elm] ann's yak");
    EXPECT_EQ(label("_bot", "wolf"), "[BOT] ann's Wolf");
    EXPECT_EQ(MountBattleState::ServerTag(""), "?");
}

}  // namespace
