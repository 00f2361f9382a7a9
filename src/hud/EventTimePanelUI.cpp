/*
 * Lists timed events with a countdown and a clock, and keeps asking the server for the schedule
 * while the panel runs. OnEnable clears what an earlier opening left, asks, and starts
 * KeepCurrent, which redraws once a second and asks again when NeedsNews says so. An answer comes
 * in through HandleSchedule, which replaces all entries at once. RefreshRows turns each entry into
 * a row by way of StateOf. Countdowns are reckoned by the server's clock, while the pause between
 * invasion requests runs on real time.
 */
#include "hud/EventTimePanelUI.h"

#include <algorithm>
#include <cmath>

#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "monsters/MonsterData.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Rankings.h"
#include "session/MountArenaSched.h"
#include "session/NetworkSender.h"
#include "session/ServerClock.h"
#include "ui/L10n.h"
#include "ui/LocalTime.h"
#include "ui/Names.h"

void EventTimePanelUI::OnBuild() {
    auto& box = Window(*this, "title.panel.event_time", {.name = "eventTimes"});
    _emptyState = box.Text("ui.event_time.none", {.align = Align::Centre, .width = Fill});
    _rows.In(box.List({.name = "events"}), [](Box& list) {
        constexpr float IconSize = 96;
        auto& row = list.Row({.frame = "ui/page", .padding = Sides(24, 16), .gap = 24, .name = "event"});
        auto& icon = row.Image("", {.fits = true, .width = IconSize, .height = IconSize});
        auto& words = row.Column({.gap = 4, .width = Fill});
        auto& name = words.Text({.bold = true, .width = Fill, .name = "eventName"});
        auto& countdown = words.Text({.width = Fill, .name = "countdown"});
        auto& clock = row.Column({.gap = 0, .align = Align::Right, .width = Fit});
        auto& time = clock.Text({.size = TextSize::Heading, .width = Fit, .name = "eventClock"});
        return Row{icon, name, countdown, time, clock.Text({.colour = Palette::Quiet, .width = Fit})};
    });
}

void EventTimePanelUI::OnEnable() {
    Listen(NetworkEvents::OnEventSchedule, &EventTimePanelUI::HandleSchedule);
    Listen(NetworkEvents::OnRoomReconnected, &EventTimePanelUI::RequestSchedule);  // the answer was lost
    _emptyState->Hide();
    _entries.clear();
    // Starts the watch at this moment. Left at its value from the last opening, it would make
    // times that passed while the panel was closed look as if they had just come.
    _lookedAt = ServerNowMs();
    RefreshRows();
    RequestSchedule();
    Run(KeepCurrent());
}

void EventTimePanelUI::RequestSchedule() {
    // Moved on by every request, whatever caused it, so an invasion asks again five seconds after
    // the latest one, even if that stayed unanswered.
    _nextRefresh = Clock::RealTime() + InvasionRefreshSeconds;
    NetworkSender::SendEventScheduleRequest();
}

void EventTimePanelUI::HandleSchedule(const EventScheduleMessage& schedule) {
    constexpr double WorthTelling = 5000;
    const double drift = double(schedule.serverTime) - double(ServerNowMs());
    // A drift beyond five seconds either way is only logged. The countdowns go on by ServerNowMs,
    // not by the time in the message.
    if (std::abs(drift) > WorthTelling)
        Log::Warning(
            Filled("[EventTime] Giờ server trong gói lệch {0:F0}ms so với ServerTimeOffsetMs — đếm ngược có "
                   "thể sai chừng đó.",
                   drift));
    _entries = schedule.entries;
    _emptyState->Show(_entries.empty());
    RefreshRows();
}

Task<> EventTimePanelUI::KeepCurrent() {
    while (true) {
        co_await WaitReal(1);
        RefreshRows();
        if (NeedsNews()) RequestSchedule();
    }
}

// When a time that was shown has come, and once more a little later; and while bosses of an invasion are being slain.
bool EventTimePanelUI::NeedsNews() {
    // Each call moves the window on, so it must be called once per tick: a second call would find
    // it nearly empty. As one window begins where the last ended, a late tick skips no time.
    const int64_t now = ServerNowMs(), before = std::exchange(_lookedAt, now);
    const auto hasCome = [&](int64_t time) {
        // Open at the start and closed at the end, so a time falls into one window only. With a
        // time of 10500, the tick from 10000 to 11000 asks first, and the tick from 15000 to 16000
        // asks once more. A time of 0 lies before both windows and asks for nothing.
        return (before < time && time <= now) || (before - AskAgainMs < time && time <= now - AskAgainMs);
    };
    return std::ranges::any_of(_entries, [&](const EventScheduleEntry& entry) {
        return hasCome(entry.regEndAt) || hasCome(entry.startAt) || hasCome(entry.endAt) ||
               (entry.IsInvasion() && entry.alive > 0 && Clock::RealTime() >= _nextRefresh);
    });
}

// ---- the rows

static const Sprite* ResolveIcon(const EventScheduleEntry& entry) {
    if (entry.IsGoldenHour()) return Sprites::Find("ItemIcons/Currency/gold");
    if (entry.IsMountArena()) return Sprites::Find("Icons/Menu/mount");
    const MonsterData* boss = MonsterData::Find(entry.key);
    // A key without monster data gets the skull, so the row still has a picture.
    return boss ? boss->icon : Sprites::Find("Icons/Inline/skull");
}

static std::string DisplayName(const EventScheduleEntry& entry) {
    if (entry.IsMountArena()) return L10n::Get("ui.event_time.mount_arena");
    if (entry.IsGoldenHour())
        return entry.multiplier > 0 ? L10n::Format("ui.event_time.golden_hour_x", Filled("{0:0.##}", entry.multiplier))
                                    : L10n::Get("ui.event_time.golden_hour");
    if (const MonsterData* boss = MonsterData::Find(entry.key)) return L10n::Get(boss->monsterName);
    return Names::Monster(Names::KeyOf(entry.name), entry.name);
}

namespace {

struct EventState {
    // 0 where there is no hour to show.
    int64_t time;  // what its clock shows
    std::string countdown;
    Colour colour;
};

constexpr Colour Active = Palette::Good, Upcoming = Palette::DarkGold, Finished = Palette::Quiet;

}  // namespace

// Chooses clock, countdown and colour from the entry and the given time. Invasions and the arena
// are judged by their own numbers and times; for the rest the server's active flag decides first.
static EventState StateOf(const EventScheduleEntry& entry, int64_t now) {
    const auto until = [now](const char* key, int64_t time, Colour colour) {
        return EventState{time, L10n::Format(key, MountArenaSched::Duration(time - now)), colour};
    };
    const auto lasting = [&] { return until("ui.event_time.ends_in", entry.endAt, Active); };
    const auto coming = [&] { return until("ui.event_time.starts_in", entry.startAt, Upcoming); };
    if (entry.IsInvasion()) {
        // Comes before the look at the end, so slain bosses read as defeated even when time is
        // left.
        if (entry.alive <= 0) return {0, L10n::Get("ui.event_time.defeated"), Finished};
        return now < entry.endAt ? lasting() : EventState{0, L10n::Get("ui.event_time.left"), Finished};
    }
    // The three times are tried in order. With registration until 12:00, start at 12:05 and end at
    // 12:20, 12:03 counts down to the start and 12:10 to the end.
    if (entry.IsMountArena()) {
        if (now < entry.regEndAt) return until("ui.event_time.mb_reg_ends", entry.regEndAt, Upcoming);
        if (now < entry.startAt) return coming();
        return now < entry.endAt ? lasting() : EventState{entry.endAt, L10n::Get("ui.event_time.mb_ended"), Finished};
    }
    // The flag outranks the times until the next answer: still active past its end reads as
    // ongoing, and not yet active past its start reads as soon. Neither counts below zero.
    if (entry.active)
        return now < entry.endAt ? lasting() : EventState{entry.endAt, L10n::Get("ui.event_time.ongoing"), Active};
    return now < entry.startAt ? coming() : EventState{entry.startAt, L10n::Get("ui.event_time.soon"), Upcoming};
}

void EventTimePanelUI::RefreshRows() {
    const int64_t now = ServerNowMs();
    _rows.Show(_entries, [now](Row& row, const EventScheduleEntry& entry) {
        const EventState state = StateOf(entry, now);
        row.icon->Set(ResolveIcon(entry));
        row.name->Set(Literal(DisplayName(entry)));
        row.countdown->Set(Literal(state.countdown));
        row.countdown->SetColour(state.colour);
        if (entry.IsInvasion()) {
            // The other branch sets this too, so the second line fits the entry whichever way it
            // goes.
            row.utc->Hide();
            return row.time->Set(Literal(Filled("{0}/{1}", std::max(entry.alive, 0), std::max(entry.total, 0))));
        }
        // The server's hours are UTC; the player's own stand above them where they differ.
        const std::string here = HoursAndMinutes(LocalTime(state.time));
        const std::string there = HoursAndMinutes(UtcTime(state.time)) + " UTC";
        // 19:00 here against 12:00 UTC fills both lines. Where the hours agree, the single line
        // carries the UTC mark and the second is hidden.
        const bool isElsewhere = state.time > 0 && !there.starts_with(here);
        row.time->Set(Literal(state.time <= 0 ? "--:--" : isElsewhere ? here : there));
        row.utc->Show(isElsewhere);
        row.utc->Set(Literal(there));
    });
}
