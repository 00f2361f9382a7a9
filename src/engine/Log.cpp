#include "engine/Log.h"

#include <cstdio>
#include <mutex>

namespace {
std::mutex lock;
std::function<void(Log::Level, std::string_view)> listener;
}  // namespace

void Log::SetListener(std::function<void(Level, std::string_view)> newListener) {
    const std::lock_guard guard(lock);
    listener = std::move(newListener);
}

void Log::Write(Level level, std::string_view line) {
    const std::lock_guard guard(lock);
    if (listener) return listener(level, line);
    const char* prefix = level == Level::Error ? "error: " : level == Level::Warning ? "warning: " : "";
    std::fprintf(stderr, "%s%.*s\n", prefix, int(line.size()), line.data());
}
