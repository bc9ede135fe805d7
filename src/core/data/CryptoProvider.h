#pragma once

#include "engine/base/Result.h"

#include <cstddef>
#include <string>
#include <string_view>

namespace core {

/// Encrypts texts with a password, in the form that other builds of the game read and write. Equal texts give
/// equal bytes, so that a value can be found by its encrypted key. Decrypting fails with nearly every other
/// password, but notices changes only near the end of the bytes: what players must not change needs more.
class CryptoProvider {
public:
    static constexpr std::string_view DefaultSalt = "\x5a\x1e\x97\xc0\x3b\xd2\x48\x0f\x6e\x1a\xb3\x7c\x9d";

    /// Neither password nor salt may be empty. `GetSalt` makes a salt. It isn't secret, but must be stored,
    /// because decrypting needs it again.
    explicit CryptoProvider(std::string_view password, std::string_view salt = DefaultSalt);

    std::string Encrypt(std::string_view text) const;
    engine::Result<std::string> Decrypt(std::string_view bytes) const;

    /// Encrypt to Base64 texts, and decrypt them.
    std::string GetEncryptedString(std::string_view text) const;
    engine::Result<std::string> GetDecryptedString(std::string_view base64) const;

    /// Encrypt and decrypt with a given key of 32 bytes and an initialization vector of 16 bytes, such as a
    /// server sends. Both fail if a length is wrong.
    static engine::Result<std::string> EncryptBytes(
        std::string_view text, std::string_view key, std::string_view vector);
    static engine::Result<std::string> DecryptBytes(
        std::string_view bytes, std::string_view key, std::string_view vector);

    static std::string GetSalt(std::size_t length);

private:
    std::string _secret;
};

}  // namespace core
