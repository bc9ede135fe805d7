#pragma once

#include "engine/base/Result.h"
#include "engine/data/Files.h"

#include <map>
#include <string>
#include <string_view>

namespace core {

enum class HashAlgorithmType { MD5, SHA1, SHA256, SHA384, SHA512 };

/// Digests as hexadecimal texts in lower case.
class HashUtils {
public:
    static std::string GetHash(std::string_view bytes, HashAlgorithmType type);
    /// The digest of a text's UTF-16 bytes, the lower byte of each unit first.
    static std::string GetHashUnicodeEncoding(std::string_view text, HashAlgorithmType type);
    static engine::Result<std::string> GetFileHash(const engine::Path& file, HashAlgorithmType type);
    /// The digests of all files in a folder, by name. Files that can't be read are left out, and so are inner
    /// folders.
    static std::map<std::string, std::string> GetHashAllFilesInDirectory(
        const engine::Path& folder, HashAlgorithmType type);
    /// Whether both files have the same content. False if one can't be read.
    static bool CompareFilesByHash(
        const engine::Path& first, const engine::Path& second, HashAlgorithmType type);
};

}  // namespace core
