#include "engine/Log.h"

#include <algorithm>
#include <chrono>
#include <cstdint>
#include <cstdio>
#include <mutex>
#include <set>
#include <string>
#include <utility>

namespace {
std::mutex lock;
std::function<void(Log::Level, std::string_view)> listener;
std::set<std::string, std::less<>> missing;

// Lines hold words of players and servers, which must neither fill the log nor look like lines of their own.
std::string OneLine(std::string_view text) {
    constexpr size_t Longest = 1000;
    std::string line(text.substr(0, Longest));
    for (char& sign : line)
        if (uint8_t(sign) < ' ') sign = ' ';
    return text.size() > Longest ? line + "…" : line;
}

// A server can also make the game say something as often as it likes, and the console may be a file. Joining alone says
// a few hundred lines at once.
bool IsLineTooMany() {
    using Clock = std::chrono::steady_clock;
    constexpr double MostAtOnce = 500, MostInASecond = 20;
    static double room = MostAtOnce;
    static Clock::time_point last = Clock::now();
    static int leftOut = 0;

    const auto now = Clock::now();
    room = std::min(MostAtOnce, room + std::chrono::duration<double>(now - last).count() * MostInASecond);
    last = now;
    if (room < 1) return ++leftOut;
    if (leftOut > 0) std::fprintf(stderr, "warning: %d lines were left out\n", std::exchange(leftOut, 0));
    --room;
    return false;
}

}  // namespace

void Log::SetListener(std::function<void(Level, std::string_view)> newListener) {
    const std::lock_guard guard(lock);
    listener = std::move(newListener);
    missing.clear();
}

void Log::Missing(std::string_view text) {
    constexpr size_t Most = 1000;  // a server can name what does not exist for as long as it likes
    const std::string line = OneLine(text);
    {
        const std::lock_guard guard(lock);
        if (missing.size() >= Most || !missing.insert(line).second) return;
    }
    Write(Level::Warning, "missing: ", line);
}

void Log::Write(Level level, const char* mark, std::string_view text) {
    const std::string line = OneLine(text);
    const std::lock_guard guard(lock);
    if (listener) return listener(level, line);
    if (!IsLineTooMany()) std::fprintf(stderr, "%s%s\n", mark, line.c_str());
}
