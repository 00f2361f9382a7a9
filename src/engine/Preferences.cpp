/*
 * Keeps settings in a map in memory and writes them as one JSON file on a thread of their own. The
 * setters change the map and raise a mark; Save turns the map into text and hands that with the
 * path to the worker, which thus touches none of the shared state. When the worker is through, it
 * posts a call that takes its result and saves again if something changed meanwhile. Only one
 * write is on its way at a time.
 */
#include "engine/Preferences.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <future>
#include <nlohmann/json.hpp>
#include <sstream>

#include "engine/Log.h"
#include "engine/Loop.h"
#include "engine/Numbers.h"

namespace {

std::string path;  // empty: nothing is kept, as in tests
// The transparent comparison lets a string_view be looked up without building a string.
std::map<std::string, nlohmann::json, std::less<>> values;
// What memory has beyond the last save begun; whether Open set a file aside; whether the last
// finished write failed.
bool changed = false, wereDamaged = false, isRefused = false;
std::future<int> writing;  // on its way to the disk, which may take its time; in the end 0 or the error's number

// Marks a change only when the value differs, so setting the same again causes no write. JSON
// numbers compare by value: 3 over 3.0 is no change.
template <class T>
void Set(std::string_view key, T value) {
    nlohmann::json json = std::move(value);
    auto [at, isNew] = values.try_emplace(std::string(key), json);
    if (!isNew && at->second == json) return;
    at->second = std::move(json);
    changed = true;
}

const nlohmann::json* Find(std::string_view key) {
    const auto at = values.find(key);
    return at == values.end() ? nullptr : &at->second;
}

// False when it holds no settings. Whatever else lies in it is left out.
bool Read() {
    // A longer file is cut off here; a cut object does not parse, so it counts as damaged.
    constexpr size_t Largest = 1 << 20;
    if (!std::filesystem::is_regular_file(path)) return false;  // a pipe would never end
    std::string text(Largest, '\0');
    std::ifstream file(path, std::ios::binary);
    file.read(text.data(), Largest);
    text.resize(size_t(file.gcount()));
    // Without exceptions, bad text gives a discarded value, which is no object either.
    const auto json = nlohmann::json::parse(text, nullptr, false);
    if (!json.is_object()) return false;
    for (auto& [key, value] : json.items())
        if (value.is_string() || value.is_number()) values[key] = value;
    return true;
}

// Another running game may save into the same folder. One that cannot be locked is written all the same.
struct FolderLock {
    explicit FolderLock(const std::string& folder) : _folder(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
        // Waits until another holder lets go; this happens on the worker's thread.
        flock(_folder, LOCK_EX);
    }
    ~FolderLock() { close(_folder); }

private:
    const int _folder;
};

// Writes a file beside the target and renames it over the old one, so that a reader finds either
// the old text or the new. Gives 0 or the error's number.
int WriteWhole(const std::string& target, const std::string& text) {
    const FolderLock lock(std::filesystem::path(target).parent_path());
    const std::string fresh = target + ".new";
    const int file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0) return errno;
    size_t written = 0;
    while (written < text.size()) {
        const ssize_t n = write(file, text.data() + written, text.size() - written);
        // A signal came before anything was written: try again. A short write just moves on by
        // what it took.
        if (n < 0 && errno == EINTR) continue;
        if (n <= 0) break;
        written += size_t(n);
    }
    // The content must be on the disk before the rename, or a power cut could leave the name on an
    // empty file.
    const bool whole = written == text.size() && fsync(file) == 0;
    const bool closed = close(file) == 0;
    if (whole && closed && rename(fresh.c_str(), target.c_str()) == 0) return 0;
    // Taken before unlink, which may set its own. EIO stands in when no number was left, as 0
    // would mean success.
    const int error = errno;
    unlink(fresh.c_str());
    return error ? error : EIO;
}

// Waits for the running write, if there is one, and takes its result. That empties the future,
// which lets Save begin another.
void EndWriting() {
    if (!writing.valid()) return;
    const int error = writing.get();
    const bool wasRefused = std::exchange(isRefused, error != 0);
    // What was refused still has to be written, so the mark is raised again.
    changed |= isRefused;
    // Told only at the first of several refusals in a row: after success, failure, failure,
    // success, failure it is told twice.
    if (!isRefused || wasRefused) return;
    Log::Warning(std::string("[Preferences] could not save: ") + std::strerror(error));
    Preferences::OnRefused();
}

}  // namespace

void Preferences::Open(const std::string& folder) {
    // A write for the former folder must end first, or its result would count for the new one.
    EndWriting();
    values.clear();
    changed = wereDamaged = isRefused = false;
    path.clear();
    if (folder.empty()) return;
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    path = folder + "/settings.json";
    if (!std::filesystem::exists(path, ignored) || Read()) return;
    wereDamaged = true;
    Log::Warning("[Preferences] the settings file is damaged; it is kept as settings.damaged.json");
    // Moved away so that the next save does not replace it; the path stays, and saving goes on
    // there.
    std::filesystem::rename(path, folder + "/settings.damaged.json", ignored);
}

// Saves while path and values still stand; without a path, later calls of Save do nothing.
void Preferences::Close() {
    SaveNow();
    path.clear();
    values.clear();
}

void Preferences::Save() {
    // While a write is running the change stays marked, and the call posted at its end saves it.
    if (path.empty() || !changed || writing.valid()) return;
    // Lowered before the write begins, so that a change during it raises it anew.
    changed = false;
    // Text that is not valid UTF-8 gets replacement characters; by default dump would throw.
    std::string text = nlohmann::json(values).dump(1, ' ', false, nlohmann::json::error_handler_t::replace);
    writing = std::async(std::launch::async, [file = path, text = std::move(text)] {
        const int error = WriteWhole(file, text);
        Loop::Post([] {
            EndWriting();
            // Not after a refusal: the mark is up again then, and a full disk would be tried
            // without end.
            if (!isRefused) Save();  // what has changed meanwhile
        });
        return error;
    });
}

bool Preferences::SaveNow() {
    // Save does nothing while a write is running, so that one is awaited first, and then the new
    // one for its result.
    EndWriting();
    Save();
    EndWriting();
    return !isRefused;
}

bool Preferences::WereDamaged() { return wereDamaged; }

bool Preferences::Has(std::string_view key) { return Find(key) != nullptr; }

// A value of another kind counts as absent, here and in the getters for numbers.
std::string Preferences::GetText(std::string_view key, std::string_view absent) {
    const auto* value = Find(key);
    return value && value->is_string() ? value->get<std::string>() : std::string(absent);
}

int Preferences::GetInt(std::string_view key, int absent) {
    const auto* value = Find(key);
    // A double holds each int exactly, and also takes what was stored with a fraction.
    return value && value->is_number() ? Saturated<int>(value->get<double>()) : absent;
}

float Preferences::GetFloat(std::string_view key, float absent) {
    const auto* value = Find(key);
    return value && value->is_number() ? value->get<float>() : absent;
}

void Preferences::SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }
// JSON has no infinity or NaN; they would be written as null, which Read leaves out.
void Preferences::SetFloat(std::string_view key, float value) { Set(key, FiniteOr0(value)); }

// An absent key gives an empty list, as empty lines are skipped.
std::vector<std::string> Preferences::GetLines(std::string_view key) {
    std::vector<std::string> lines;
    std::istringstream text(GetText(key));
    for (std::string line; std::getline(text, line);)
        if (!line.empty()) lines.push_back(line);
    return lines;
}

// Joins with line breaks, so a line must hold none itself: "a\nb" would come back as two.
void Preferences::SetLines(std::string_view key, const std::vector<std::string>& lines) {
    std::string text;
    for (const std::string& line : lines) text += (text.empty() ? "" : "\n") + line;
    SetText(key, text);
}

void Preferences::Delete(std::string_view key) {
    const auto at = values.find(key);
    if (at == values.end()) return;
    values.erase(at);
    changed = true;
}
