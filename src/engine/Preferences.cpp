#include "engine/Preferences.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/Log.h"
#include "engine/Numbers.h"

namespace {

std::string path;  // empty: nothing is kept, as in tests
std::map<std::string, nlohmann::json, std::less<>> values;
bool changed = false, wereDamaged = false, isRefused = false;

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

bool WriteWhole(const std::string& text) {
    const std::string fresh = path + ".new";
    const int file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0) return false;
    size_t written = 0;
    while (written < text.size()) {
        const ssize_t n = write(file, text.data() + written, text.size() - written);
        if (n < 0 && errno == EINTR) continue;
        if (n <= 0) break;
        written += size_t(n);
    }
    const bool whole = written == text.size() && fsync(file) == 0;
    const bool closed = close(file) == 0;
    if (whole && closed && rename(fresh.c_str(), path.c_str()) == 0) return true;
    const int error = errno;
    unlink(fresh.c_str());
    errno = error;
    return false;
}

}  // namespace

void Preferences::Open(const std::string& folder) {
    values.clear();
    changed = wereDamaged = isRefused = false;
    path.clear();
    if (folder.empty()) return;
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    path = folder + "/settings.json";
    std::ifstream file(path);
    if (!file) return;
    const auto json = nlohmann::json::parse(file, nullptr, false);
    if (json.is_object()) {
        for (auto& [key, value] : json.items()) values[key] = value;
        return;
    }
    wereDamaged = true;
    Log::Warning("[Preferences] the settings file is damaged; it is kept as settings.damaged.json");
    std::filesystem::rename(path, folder + "/settings.damaged.json", ignored);
}

void Preferences::Close() {
    Save();
    path.clear();
    values.clear();
}

bool Preferences::Save() {
    if (path.empty() || !changed) return true;
    const std::string text = nlohmann::json(values).dump(1, ' ', false, nlohmann::json::error_handler_t::replace);
    const bool isSaved = WriteWhole(text);
    const bool wasRefused = std::exchange(isRefused, !isSaved);
    changed = !isSaved;
    if (isRefused && !wasRefused) {
        Log::Warning(std::string("[Preferences] could not save: ") + std::strerror(errno));
        OnRefused();
    }
    return isSaved;
}

bool Preferences::WereDamaged() { return wereDamaged; }

bool Preferences::Has(std::string_view key) { return Find(key) != nullptr; }

std::string Preferences::GetText(std::string_view key, std::string_view absent) {
    const auto* value = Find(key);
    return value && value->is_string() ? value->get<std::string>() : std::string(absent);
}

int Preferences::GetInt(std::string_view key, int absent) {
    const auto* value = Find(key);
    return value && value->is_number() ? Saturated<int>(value->get<double>()) : absent;
}

float Preferences::GetFloat(std::string_view key, float absent) {
    const auto* value = Find(key);
    return value && value->is_number() ? value->get<float>() : absent;
}

void Preferences::SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Set(key, FiniteOr0(value)); }

void Preferences::Delete(std::string_view key) {
    const auto at = values.find(key);
    if (at == values.end()) return;
    values.erase(at);
    changed = true;
}
