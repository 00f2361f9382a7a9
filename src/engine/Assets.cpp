/*
 * Finds the folder of packaged files and reads from it. Open tries a list of places in order and
 * stores the first that fits in `folder` and `brought`, which the other methods build their paths
 * from, so it has to run before them.
 */
#include "engine/Assets.h"

#include <SDL.h>

#include <filesystem>

#include "engine/Log.h"

namespace {
std::string folder = "assets", brought = "build";
}

// A phone's files lie inside the app's package, where only SDL finds them.
static bool Exists(const std::filesystem::path& file) {
    SDL_RWops* stream = SDL_RWFromFile(file.c_str(), "rb");
    if (stream) SDL_RWclose(stream);
    return stream != nullptr;
}

void Assets::Open() {
    std::error_code ignored;  // the working folder may have been deleted
    std::vector<std::filesystem::path> places{std::filesystem::current_path(ignored)};
    if (char* base = SDL_GetBasePath()) {
        // Climbs from the program's folder and stops before the root, which is its own parent.
        for (std::filesystem::path at = base; at != at.parent_path(); at = at.parent_path()) places.push_back(at);
        SDL_free(base);
    }
    places.emplace_back();  // no folder: the package itself
    for (const auto& place : places) {
        if (!Exists(place / "assets/sprites/sprites.json")) continue;
        folder = (place / "assets").string();
        // The font tells where the set-up's files lie: packed in with the assets or still in
        // `build`.
        const bool arePackaged = Exists(place / "assets/fonts/Galmuri7.ttf");
        brought = (place / (arePackaged ? "assets" : "build")).string();
        return;
    }
    // Both folders keep their previous values here.
    Log::Error("[Assets] the folder 'assets' is missing beside the program");
}

const std::string& Assets::Folder() { return folder; }
std::string Assets::Brought(std::string_view file) { return brought + "/" + std::string(file); }

std::optional<std::string> Assets::Read(std::string_view file) {
    SDL_RWops* stream = SDL_RWFromFile(Path(file).c_str(), "rb");
    if (!stream) return std::nullopt;
    std::string text(size_t(std::max<Sint64>(SDL_RWsize(stream), 0)), '\0');
    const bool whole = SDL_RWread(stream, text.data(), 1, text.size()) == text.size();
    SDL_RWclose(stream);
    // A file that could only be read in part counts as unreadable.
    return whole ? std::optional(std::move(text)) : std::nullopt;
}
