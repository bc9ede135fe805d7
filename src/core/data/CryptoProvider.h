#pragma once

#include "engine/base/Result.h"

#include <cstddef>
#include <string>
#include <string_view>

namespace core {

/// Encrypts by a password. Equal texts give equal bytes, so that a value can be found by its encrypted key;
/// what was damaged or made with another password or salt is refused.
class CryptoProvider {
public:
    /// Both must hold something. `GetSalt` makes a salt, which isn't secret but must be kept.
    CryptoProvider(std::string_view password, std::string_view salt);

    std::string Encrypt(std::string_view text) const;  // 17 bytes longer
    engine::Result<std::string> Decrypt(std::string_view bytes) const;

    /// The same as Base64 texts.
    std::string GetEncryptedString(std::string_view text) const;
    engine::Result<std::string> GetDecryptedString(std::string_view base64) const;

    static std::string GetSalt(std::size_t length);

private:
    std::string _key;
};

}  // namespace core
