// What the system says about the device, and what it can be asked to open.

#include <SDL.h>
#include <sys/utsname.h>

#include <algorithm>
#include <fstream>

#include "engine/Cipher.h"
#include "engine/Device.h"
#include "engine/Log.h"
#include "engine/Preferences.h"

#ifdef __ANDROID__
#include <sys/system_properties.h>
#endif

static std::string FirstLine(const char* path) {
    std::ifstream file(path);
    std::string line;
    std::getline(file, line);
    return line;
}

std::string Device::AppIdentifier() { return GAME_IDENTIFIER; }
std::string Device::AppVersion() { return GAME_VERSION; }

// The system's own number of the machine, mixed with ours so that it tells others nothing. Where there is none,
// one made up at the first start is kept with the settings.
std::string Device::Id() {
    constexpr auto Setting = "device.id";
    constexpr size_t Length = 32;
    const std::string machine = FirstLine("/etc/machine-id");
    if (!machine.empty()) return Cipher::ToHex(Cipher::Sha256(machine + AppIdentifier())).substr(0, Length);
    std::string id = Preferences::GetText(Setting);
    if (id.empty()) {
        id = Cipher::ToHex(Cipher::RandomBytes(Length / 2));
        Preferences::SetText(Setting, id);
        Preferences::Save();
    }
    return id;
}

#ifdef __ANDROID__
static std::string SystemProperty(const char* name) {
    char value[PROP_VALUE_MAX] = "";
    __system_property_get(name, value);
    return value;
}

std::string Device::Model() {
    return SystemProperty("ro.product.manufacturer") + " " + SystemProperty("ro.product.model");
}
std::string Device::System() { return "Android " + SystemProperty("ro.build.version.release"); }
#else
std::string Device::Model() {
    const std::string product = FirstLine("/sys/class/dmi/id/product_name");
    return product.empty() ? "PC" : product;
}

std::string Device::System() {
    utsname names{};
    uname(&names);
    return std::string(names.sysname) + " " + names.release;
}
#endif

std::string Device::DataFolder() {
    char* folder = SDL_GetPrefPath(nullptr, AppIdentifier().c_str());
    const std::string copy = folder ? folder : "";
    SDL_free(folder);
    return copy.substr(0, copy.find_last_not_of('/') + 1);
}

bool Device::OpenAddress(const std::string& address) {
    const auto startsWith = [&](std::string_view start) { return address.starts_with(start); };
    const bool isPrintable = std::all_of(address.begin(), address.end(), [](char c) { return c > ' ' && c < 127; });
    if (!isPrintable || !(startsWith("https://") || startsWith("http://") || startsWith("market://"))) {
        Log::Warning("[Device] refused to open an address that is no web or store page");
        return false;
    }
    Log::Info("[Device] opens " + address);
    return IsHeadless() || SDL_OpenURL(address.c_str()) == 0;
}
