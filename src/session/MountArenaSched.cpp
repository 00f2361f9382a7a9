/*
 * Works out from four server times where the arena's cycle stands, and puts that into words. Phase
 * compares them with the server's clock, and StatusLine picks its text by the phase. Clock times
 * are shown in local time, while the time left is counted on the server's clock.
 */
#include "session/MountArenaSched.h"

#include "session/ServerClock.h"
#include "ui/L10n.h"
#include "ui/LocalTime.h"

std::string MountArenaSched::Phase() const {
    const int64_t now = ServerNowMs();
    // Each phase includes its first moment and excludes its end: with times 100, 200, 300 and 400,
    // a now of 200 is "closed" and 400 is "off".
    if (!Known() || now < regOpenAt) return "off";
    if (now < regEndAt) return "register";
    if (now < startAt) return "closed";
    return now < endAt ? "live" : "off";
}

bool MountArenaSched::Stale() const { return Known() && ServerNowMs() >= endAt; }

std::string MountArenaSched::Clock(int64_t unixMs) {
    const std::tm then = LocalTime(unixMs);
    if (IsToday(then)) return HoursAndMinutes(then);
    return HoursAndMinutes(then) + " " + L10n::Get("ui.weekday." + std::to_string(then.tm_wday));
}

std::string MountArenaSched::Duration(int64_t ms) {
    // Part seconds are dropped, and a moment already past counts as 0.
    const int64_t seconds = std::max<int64_t>(0, ms / 1000);
    if (seconds < 60) return L10n::Format("ui.event_time.dur_s", seconds);
    if (seconds < 3600) return L10n::Format("ui.event_time.dur_m", seconds / 60);
    // 3,725,000 ms are 3725 s: 1 hour, and 125 s left over make 2 minutes.
    return L10n::Format("ui.event_time.dur_hm", seconds / 3600, seconds % 3600 / 60);
}

std::string MountArenaSched::StatusLine() const {
    if (!Known()) return "";
    const auto until = [](const char* key, int64_t end) {
        return L10n::Format(key, Clock(end), Duration(end - ServerNowMs()));
    };
    const std::string phase = Phase();
    if (phase == "register") return until("ui.mb.sched.register", regEndAt);
    if (phase == "closed") return until("ui.mb.sched.closed", startAt);
    if (phase == "live") return until("ui.mb.sched.live", endAt);
    // "off" remains, which is either after the end or before registration opens.
    return Stale() ? L10n::Get("ui.mb.sched.ended") : L10n::Format("ui.mb.sched.off", Clock(regOpenAt));
}

std::string MountArenaSched::DaysLine() const {
    if (!Known()) return "";
    const auto at = [](int64_t unixMs) { return HoursAndMinutes(LocalTime(unixMs)); };
    return L10n::Format("ui.mb.sched.days", at(regOpenAt), at(regEndAt), at(startAt), at(endAt));
}
