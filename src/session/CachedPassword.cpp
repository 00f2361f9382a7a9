// The password of the last login, kept with the device's own cipher, which the other settings can do without.

#include "engine/Preferences.h"
#include "session/SecureTokenStorage.h"
#include "ui/LocalSettingsCache.h"

static constexpr const char* KEY_AUTH_PASS = "auth.password";

// Written on another device, or damaged, it reads as none.
std::string LocalSettingsCache::Password() {
    const std::string secret = Preferences::GetText(KEY_AUTH_PASS);
    if (secret.empty()) return {};
    try {
        return SecureTokenStorage::Decrypt(secret);
    } catch (const std::exception&) {
        return {};
    }
}

void LocalSettingsCache::SetPassword(std::string_view password) {
    std::string secret;
    try {
        if (!password.empty()) secret = SecureTokenStorage::Encrypt(password);
    } catch (const std::exception&) {
        // Rather none than one that anybody can read.
    }
    if (secret.empty())
        Preferences::Delete(KEY_AUTH_PASS);
    else
        Preferences::SetText(KEY_AUTH_PASS, secret);
    Preferences::Save();
}
