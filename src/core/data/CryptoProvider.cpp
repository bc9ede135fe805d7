#include "core/data/CryptoProvider.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>
#include <stdexcept>

namespace core {

namespace {

constexpr int KeySize = 32, BlockSize = 16;
constexpr int Iterations = 1000;

unsigned char* Bytes(std::string& text) {
    return reinterpret_cast<unsigned char*>(text.data());
}
const unsigned char* Bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

/// Encrypts or decrypts with AES-256 in CBC mode. `secret` is the key, followed by the first block.
engine::Result<std::string> Run(const std::string& secret, std::string_view text, bool isEncrypting) {
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(
        EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
    const unsigned char* key = Bytes(secret);
    std::string result(text.size() + BlockSize, '\0');
    int size = 0, rest = 0;
    const bool isFine =
        EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, key, key + KeySize, isEncrypting) == 1 &&
        EVP_CipherUpdate(context.get(), Bytes(result), &size, Bytes(text), static_cast<int>(text.size())) ==
            1 &&
        EVP_CipherFinal_ex(context.get(), Bytes(result) + size, &rest) == 1;
    if (!isFine) return engine::Fail("it was changed, or encrypted with another password");
    result.resize(static_cast<std::size_t>(size + rest));
    return result;
}

engine::Result<std::string> RunWith(
    std::string_view key, std::string_view vector, std::string_view text, bool isEncrypting) {
    if (key.size() != KeySize || vector.size() != BlockSize)
        return engine::Fail("the key needs 32 bytes, and the initialization vector 16");
    return Run(std::string(key).append(vector), text, isEncrypting);
}

}  // namespace

CryptoProvider::CryptoProvider(std::string_view password, std::string_view salt)
    : _secret(KeySize + BlockSize, '\0') {
    if (password.empty()) throw std::invalid_argument("null or empty password");
    if (salt.empty()) throw std::invalid_argument("null or empty salt");
    PKCS5_PBKDF2_HMAC_SHA1(password.data(),
        static_cast<int>(password.size()),
        Bytes(salt),
        static_cast<int>(salt.size()),
        Iterations,
        static_cast<int>(_secret.size()),
        Bytes(_secret));
}

std::string CryptoProvider::Encrypt(std::string_view text) const {
    return *Run(_secret, text, true);
}

engine::Result<std::string> CryptoProvider::Decrypt(std::string_view bytes) const {
    return Run(_secret, bytes, false);
}

engine::Result<std::string> CryptoProvider::EncryptBytes(
    std::string_view text, std::string_view key, std::string_view vector) {
    return RunWith(key, vector, text, true);
}

engine::Result<std::string> CryptoProvider::DecryptBytes(
    std::string_view bytes, std::string_view key, std::string_view vector) {
    return RunWith(key, vector, bytes, false);
}

std::string CryptoProvider::GetEncryptedString(std::string_view text) const {
    const std::string bytes = Encrypt(text);
    // OpenSSL also writes a zero after the Base64 text. A string has room for it, because it always ends with
    // one.
    std::string base64((bytes.size() + 2) / 3 * 4, '\0');
    EVP_EncodeBlock(Bytes(base64), Bytes(bytes), static_cast<int>(bytes.size()));
    return base64;
}

engine::Result<std::string> CryptoProvider::GetDecryptedString(std::string_view base64) const {
    std::string bytes(base64.size() / 4 * 3, '\0');
    const int size = EVP_DecodeBlock(Bytes(bytes), Bytes(base64), static_cast<int>(base64.size()));
    if (base64.empty() || size != static_cast<int>(bytes.size())) return engine::Fail("it is no Base64 text");
    bytes.resize(bytes.size() - (base64.ends_with("==") ? 2 : base64.ends_with('=') ? 1 : 0));
    return Decrypt(bytes);
}

std::string CryptoProvider::GetSalt(std::size_t length) {
    std::string salt(length, '\0');
    for (char& byte : salt) {
        while (byte == 0) {  // a salt has no zeros, so that it can be stored as a text
            if (RAND_bytes(reinterpret_cast<unsigned char*>(&byte), 1) != 1)
                throw std::runtime_error("no random bytes");
        }
    }
    return salt;
}

}  // namespace core
