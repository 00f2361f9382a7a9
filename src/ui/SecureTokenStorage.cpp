/*
 * Turns text into Base64 ciphertext and back, and keeps two tokens in the preferences, each under
 * its own key. The cipher's key and vector are computed from the device's id at every call and not
 * stored, so a text can be read back only while that id stays the same. Saving goes through Save
 * and loading through Load, and both catch what the cipher throws.
 */
#include "ui/SecureTokenStorage.h"

#include <stdexcept>

#include "engine/Cipher.h"
#include "engine/Device.h"
#include "engine/Log.h"
#include "engine/Preferences.h"

static constexpr const char* PREFS_KEY = "st_data";
static constexpr const char* PREFS_REFRESH_KEY = "st_rdata";

// ---- the cipher

std::string SecureTokenStorage::GetAesKey() { return Cipher::Sha256(Device::Id() + GAME_KEY_SALT); }
std::string SecureTokenStorage::GetAesIV() { return Cipher::Md5(GAME_VECTOR_PREFIX + Device::Id()); }

std::string SecureTokenStorage::Encrypt(std::string_view plainText) {
    const auto secret = Cipher::Encrypt(plainText, GetAesKey(), GetAesIV());
    if (!secret) throw std::runtime_error("the cipher failed");
    return Cipher::ToBase64(*secret);
}

std::string SecureTokenStorage::Decrypt(std::string_view cipherText) {
    const auto secret = Cipher::FromBase64(cipherText);
    // Text that is not Base64 and bytes that the cipher refuses both end as nullopt, so the one
    // check below covers them.
    const auto plainText = secret ? Cipher::Decrypt(*secret, GetAesKey(), GetAesIV()) : std::nullopt;
    if (!plainText) throw std::runtime_error("this is no text of this device");
    return *plainText;
}

// ---- the tokens

void SecureTokenStorage::Save(const char* key, std::string_view plainText, const char* name) {
    std::string secret;
    try {
        // An empty text skips the cipher and a failure leaves `secret` empty as well. Both then
        // reach the deletion below, so no older value survives under this key.
        if (!plainText.empty()) secret = Encrypt(plainText);
    } catch (const std::exception& error) {
        Log::Warning(std::string("[SecureTokenStorage] Failed to save ") + name + ": " + error.what());
    }
    if (secret.empty()) {
        Preferences::Delete(key);
    } else {
        Preferences::SetText(key, secret);
    }
    Preferences::Save();
}

static std::string Load(const char* key) {
    const std::string stored = Preferences::GetText(key);
    if (stored.empty()) return {};
    try {
        return SecureTokenStorage::Decrypt(stored);
    } catch (const std::exception&) {
        return stored;
    }
}

void SecureTokenStorage::SaveToken(std::string_view accessToken) { Save(PREFS_KEY, accessToken, "token"); }
void SecureTokenStorage::SaveRefreshToken(std::string_view refreshToken) {
    Save(PREFS_REFRESH_KEY, refreshToken, "refresh token");
}
std::string SecureTokenStorage::LoadToken() { return Load(PREFS_KEY); }
std::string SecureTokenStorage::LoadRefreshToken() { return Load(PREFS_REFRESH_KEY); }

// Removes the two tokens only: what was stored through Save under other keys stays.
void SecureTokenStorage::ClearAll() {
    Preferences::Delete(PREFS_KEY);
    Preferences::Delete(PREFS_REFRESH_KEY);
    Preferences::Save();
}
