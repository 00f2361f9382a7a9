#pragma once
// Log lines at three levels. Each starts with the class in brackets: Log::Info("[NetworkSender] …").

#include <functional>
#include <string>
#include <string_view>

class Log {
public:
    enum class Level { Info, Warning, Error };

    static void Info(std::string_view line) { Write(Level::Info, "", line); }
    static void Warning(std::string_view line) { Write(Level::Warning, "warning: ", line); }
    static void Error(std::string_view line) { Write(Level::Error, "error: ", line); }
    // Warns of a text or a picture that the game should have brought along, of each once. Journeys fail on it.
    static void Missing(std::string_view line);

    // Tests look at what was said; an empty function gives the lines back to the console.
    static void SetListener(std::function<void(Level, std::string_view)> listener);

private:
    static void Write(Level level, const char* mark, std::string_view line);
};
