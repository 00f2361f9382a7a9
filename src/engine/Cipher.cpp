/*
 * Encrypts, decrypts, digests and encodes bytes with OpenSSL. Encrypt and Decrypt share one path,
 * Run, which picks the AES variant by the key's length and returns nothing if a step fails; both
 * digests go through Digest. No state is kept between calls. Where the final length is known only
 * afterwards, OpenSSL writes into a string made large enough, which is then cut.
 */
#include "engine/Cipher.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>

namespace {

using Context = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

const EVP_CIPHER* CipherFor(std::string_view key) {
    switch (key.size()) {
        case 16: return EVP_aes_128_cbc();
        case 24: return EVP_aes_192_cbc();
        case 32: return EVP_aes_256_cbc();
        default: return nullptr;
    }
}

std::optional<std::string> Run(bool encrypts, std::string_view in, std::string_view key, std::string_view vector) {
    const EVP_CIPHER* cipher = CipherFor(key);
    if (!cipher || vector.size() != 16) return std::nullopt;
    const Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    // Padding adds 1 to 16 bytes, so 32 spare ones suffice. 16 plain bytes become 32: 16 from the
    // update and 16 from the final call.
    std::string out(in.size() + 32, '\0');
    int first = 0, last = 0;
    // When decrypting, the final call checks the padding, so an input that is no multiple of 16
    // bytes ends in nullopt.
    if (!context || !EVP_CipherInit_ex(context.get(), cipher, nullptr, Bytes(key), Bytes(vector), encrypts) ||
        !EVP_CipherUpdate(context.get(), Bytes(out), &first, Bytes(in), int(in.size())) ||
        !EVP_CipherFinal_ex(context.get(), Bytes(out) + first, &last))
        return std::nullopt;
    out.resize(size_t(first + last));
    return out;
}

std::string Digest(const EVP_MD* kind, std::string_view bytes) {
    std::string out(EVP_MAX_MD_SIZE, '\0');
    unsigned length = 0;
    EVP_Digest(bytes.data(), bytes.size(), Bytes(out), &length, kind, nullptr);
    out.resize(length);
    return out;
}

}  // namespace

std::optional<std::string> Cipher::Encrypt(std::string_view plain, std::string_view key, std::string_view vector) {
    return Run(true, plain, key, vector);
}

std::optional<std::string> Cipher::Decrypt(std::string_view secret, std::string_view key, std::string_view vector) {
    return Run(false, secret, key, vector);
}

std::string Cipher::Sha256(std::string_view bytes) { return Digest(EVP_sha256(), bytes); }
std::string Cipher::Md5(std::string_view bytes) { return Digest(EVP_md5(), bytes); }

std::string Cipher::RandomBytes(size_t count) {
    std::string out(count, '\0');
    RAND_bytes(Bytes(out), int(count));
    return out;
}

std::string Cipher::ToBase64(std::string_view bytes) {
    // EVP_EncodeBlock also writes a closing zero, hence the + 1. For 5 bytes the buffer has 4 * 2
    // + 1 = 9, and the 8 characters returned remain.
    std::string out(4 * ((bytes.size() + 2) / 3) + 1, '\0');
    out.resize(size_t(EVP_EncodeBlock(Bytes(out), Bytes(bytes), int(bytes.size()))));
    return out;
}

std::optional<std::string> Cipher::FromBase64(std::string_view text) {
    if (text.size() % 4) return std::nullopt;
    std::string out(text.size() / 4 * 3 + 1, '\0');
    const int length = EVP_DecodeBlock(Bytes(out), Bytes(text), int(text.size()));
    if (length < 0) return std::nullopt;
    // EVP_DecodeBlock counts padding as decoded zero bytes. "QQ==" gives length 3 and padding 2,
    // so one byte remains.
    size_t padding = 0;
    while (padding < 2 && padding < text.size() && text[text.size() - 1 - padding] == '=') ++padding;
    out.resize(size_t(length) - padding);
    return out;
}

std::string Cipher::ToHex(std::string_view bytes) {
    std::string out;
    // Unsigned, so that the shift below cannot yield a negative index for bytes from 128 up.
    for (const unsigned char byte : bytes) {
        out += "0123456789abcdef"[byte >> 4];
        out += "0123456789abcdef"[byte & 15];
    }
    return out;
}
