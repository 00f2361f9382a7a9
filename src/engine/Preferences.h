#pragma once
// Small settings kept on the device, in one file that is replaced whole and never half-written.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Event.h"

class Preferences {
public:
    // Reads the file in this folder; a damaged one is set aside and play goes on with none.
    static void Open(const std::string& folder);
    static void Close();  // saves what has changed

    static bool Has(std::string_view key);
    static std::string GetText(std::string_view key, std::string_view absent = "");
    static int GetInt(std::string_view key, int absent = 0);
    static float GetFloat(std::string_view key, float absent = 0);

    static void SetText(std::string_view key, std::string_view value);
    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void Delete(std::string_view key);

    // A text as a list, such as of names. No line is empty.
    static std::vector<std::string> GetLines(std::string_view key);
    static void SetLines(std::string_view key, const std::vector<std::string>& lines);

    // Writes the file beside the game. When the device refuses (a full disk) nothing is lost from memory, and the next
    // save tries again.
    static void Save();
    // The same, to the end: before the program may be ended from outside. False when the device refuses.
    static bool SaveNow();

    // For the player's eyes: the device has begun to refuse, or the file was damaged when it was opened.
    static constinit inline Event<> OnRefused;
    static bool WereDamaged();
};
