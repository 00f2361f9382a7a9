#pragma once
// When the mount arena opens and closes, told to players.

#include <string>

#include "protocol/Fields.h"

// The times of one cycle, in Unix milliseconds of the server.
struct MountArenaSched {
    int64_t regOpenAt = 0, regEndAt = 0, startAt = 0, endAt = 0;

    bool Known() const { return endAt > 0; }
    std::string Phase() const;  // "off", "register", "closed", "live" and "off" again
    bool Stale() const;         // over: the next cycle's times are due
    bool CanRegister() const { return Phase() == "register"; }
    bool IsLive() const { return Phase() == "live"; }

    // For players, in the device's own time zone.
    static std::string Clock(int64_t unixMs);  // "14:05", on another day "14:05 Mon"
    static std::string Duration(int64_t ms);
    std::string StatusLine() const;  // what goes on and until when
    std::string DaysLine() const;    // all four times

    void Read(const Fields& in) {
        in("regOpenAt", regOpenAt)("regEndAt", regEndAt)("startAt", startAt)("endAt", endAt);
    }
};
