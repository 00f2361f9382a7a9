#pragma once
// Ciphers and digests over raw bytes held in texts.

#include <optional>
#include <string>
#include <string_view>

class Cipher {
public:
    // AES in CBC mode with PKCS7 padding; the key has 16, 24 or 32 bytes, the initialisation vector 16.
    static std::optional<std::string> Encrypt(std::string_view plain, std::string_view key, std::string_view vector);
    static std::optional<std::string> Decrypt(std::string_view secret, std::string_view key, std::string_view vector);

    static std::string Sha256(std::string_view bytes);
    static std::string Md5(std::string_view bytes);
    static std::string RandomBytes(size_t count);

    static std::string ToBase64(std::string_view bytes);
    static std::optional<std::string> FromBase64(std::string_view text);
    static std::string ToHex(std::string_view bytes);
};
