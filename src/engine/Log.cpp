#include "engine/Log.h"

#include <cstdint>
#include <cstdio>
#include <mutex>
#include <string>

namespace {
std::mutex lock;
std::function<void(Log::Level, std::string_view)> listener;

// Lines hold words of players and servers, which must neither fill the log nor look like lines of their own.
std::string OneLine(std::string_view text) {
    constexpr size_t Longest = 1000;
    std::string line(text.substr(0, Longest));
    for (char& sign : line)
        if (uint8_t(sign) < ' ') sign = ' ';
    return text.size() > Longest ? line + "…" : line;
}

}  // namespace

void Log::SetListener(std::function<void(Level, std::string_view)> newListener) {
    const std::lock_guard guard(lock);
    listener = std::move(newListener);
}

void Log::Write(Level level, std::string_view text) {
    const std::string line = OneLine(text);
    const std::lock_guard guard(lock);
    if (listener) return listener(level, line);
    const char* prefix = level == Level::Error ? "error: " : level == Level::Warning ? "warning: " : "";
    std::fprintf(stderr, "%s%s\n", prefix, line.c_str());
}
