#include "core/data/CryptoProvider.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>
#include <stdexcept>

namespace core {

namespace {

constexpr int KeySize = 64;  // one half encrypts, the other half protects against changes
constexpr int SealSize = 16;
constexpr int Iterations = 100'000;

struct FreeCipher {
    void operator()(EVP_CIPHER* cipher) const { EVP_CIPHER_free(cipher); }
    void operator()(EVP_CIPHER_CTX* context) const { EVP_CIPHER_CTX_free(context); }
};

unsigned char* Bytes(std::string& text) {
    return reinterpret_cast<unsigned char*>(text.data());
}
const unsigned char* Bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

/// AES-SIV (RFC 5297). Equal texts give equal bytes, and changed bytes are noticed.
class Cipher {
public:
    Cipher(const std::string& key, bool isEncrypting)
        : _cipher(EVP_CIPHER_fetch(nullptr, "AES-256-SIV", nullptr)), _context(EVP_CIPHER_CTX_new()) {
        if (!_cipher || !_context ||
            EVP_CipherInit_ex(_context.get(), _cipher.get(), nullptr, Bytes(key), nullptr, isEncrypting) !=
                1) {
            throw std::runtime_error("AES-SIV is missing in this OpenSSL");
        }
    }
    bool SetSeal(std::string_view seal) {
        return EVP_CIPHER_CTX_ctrl(
                   _context.get(), EVP_CTRL_AEAD_SET_TAG, SealSize, const_cast<char*>(seal.data())) == 1;
    }
    std::string Seal() {
        std::string seal(SealSize, '\0');
        EVP_CIPHER_CTX_ctrl(_context.get(), EVP_CTRL_AEAD_GET_TAG, SealSize, seal.data());
        return seal;
    }
    engine::Result<std::string> Run(std::string_view text) {
        std::string result(text.size(), '\0');
        int size = 0;
        const bool isFine =
            EVP_CipherUpdate(
                _context.get(), Bytes(result), &size, Bytes(text), static_cast<int>(text.size())) == 1 &&
            EVP_CipherFinal_ex(_context.get(), Bytes(result) + size, &size) == 1;
        if (!isFine) return engine::Fail("it was changed, or encrypted with another password");
        return result;
    }

private:
    std::unique_ptr<EVP_CIPHER, FreeCipher> _cipher;
    std::unique_ptr<EVP_CIPHER_CTX, FreeCipher> _context;
};

}  // namespace

CryptoProvider::CryptoProvider(std::string_view password, std::string_view salt) : _key(KeySize, '\0') {
    if (password.empty()) throw std::invalid_argument("null or empty password");
    if (salt.empty()) throw std::invalid_argument("null or empty salt");
    PKCS5_PBKDF2_HMAC(password.data(),
        static_cast<int>(password.size()),
        Bytes(salt),
        static_cast<int>(salt.size()),
        Iterations,
        EVP_sha256(),
        KeySize,
        Bytes(_key));
}

// A byte is added before the text, because the cipher doesn't protect an empty text.
std::string CryptoProvider::Encrypt(std::string_view text) const {
    Cipher cipher(_key, true);
    const std::string encrypted = *cipher.Run('\1' + std::string(text));
    return cipher.Seal() + encrypted;
}

engine::Result<std::string> CryptoProvider::Decrypt(std::string_view bytes) const {
    if (bytes.size() <= SealSize) return engine::Fail("it is cut short");
    Cipher cipher(_key, false);
    cipher.SetSeal(bytes.substr(0, SealSize));
    auto text = cipher.Run(bytes.substr(SealSize));
    if (text) text->erase(0, 1);
    return text;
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
