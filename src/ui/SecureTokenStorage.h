#pragma once
// Keeps the session's tokens on this device, encrypted with a key of the device's own. The cached password uses the
// same cipher.

#include <string>
#include <string_view>

class SecureTokenStorage {
public:
    // An empty token is forgotten, and so is one that cannot be encrypted.
    static void SaveToken(std::string_view accessToken);
    // Empty without one. What was stored in another form comes back as it stands.
    static std::string LoadToken();
    static void ClearAll();

    // Any other secret, by its key in the preferences, and forgotten in the same cases. The log calls it by its name.
    static void Save(const char* key, std::string_view plainText, const char* name);

    // Both throw when they fail. The same text always gives the same secret on a device.
    static std::string Encrypt(std::string_view plainText);
    static std::string Decrypt(std::string_view cipherText);

    // ---- used nowhere else

    static void SaveRefreshToken(std::string_view refreshToken);
    static std::string LoadRefreshToken();

private:
    static std::string GetAesKey();
    static std::string GetAesIV();
};
