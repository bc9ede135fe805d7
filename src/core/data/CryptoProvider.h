#pragma once

#include "engine/base/Result.h"

#include <cstddef>
#include <string>
#include <string_view>

namespace core {

/// Encrypts texts with a password. Equal texts give equal bytes, so that a value can be found by its
/// encrypted key. Decrypting fails for damaged bytes, and for another password or salt.
class CryptoProvider {
public:
    /// Neither password nor salt may be empty. `GetSalt` makes a salt. It isn't secret, but must be stored,
    /// because decrypting needs it again.
    CryptoProvider(std::string_view password, std::string_view salt);

    std::string Encrypt(std::string_view text) const;  // the result is 17 bytes longer
    engine::Result<std::string> Decrypt(std::string_view bytes) const;

    /// Encrypt to Base64 texts, and decrypt them.
    std::string GetEncryptedString(std::string_view text) const;
    engine::Result<std::string> GetDecryptedString(std::string_view base64) const;

    static std::string GetSalt(std::size_t length);

private:
    std::string _key;
};

}  // namespace core
