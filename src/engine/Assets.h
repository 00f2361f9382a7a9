#pragma once
// Files packaged with the program: `assets/` and what the set-up brings.

#include <optional>
#include <string>
#include <string_view>

class Assets {
public:
    // Finds the folder beside the program or above it; the working folder counts first.
    static void Open();

    static const std::string& Folder();  // "…/assets"
    static std::string Path(std::string_view file) { return Folder() + "/" + std::string(file); }
    static std::string Brought(std::string_view file);  // by the set-up
    static std::string Fonts() { return Brought("fonts"); }

    static std::optional<std::string> Read(std::string_view file);  // below the assets folder

    // A text from a server may name a packaged thing, never a way to another folder.
    static bool IsPlainName(std::string_view name) {
        return !name.empty() && name.find("..") == name.npos && name.find_first_of("/\\") == name.npos &&
               name.find('\0') == name.npos;
    }
};
