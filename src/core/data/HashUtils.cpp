#include "core/data/HashUtils.h"

#include "core/serializer/Bytes.h"
#include "engine/base/Utf8.h"

#include <openssl/evp.h>

#include <array>
#include <new>

namespace core {

namespace {

const EVP_MD* Algorithm(HashAlgorithmType type) {
    switch (type) {
    case HashAlgorithmType::SHA1:
        return EVP_sha1();
    case HashAlgorithmType::SHA256:
        return EVP_sha256();
    case HashAlgorithmType::SHA384:
        return EVP_sha384();
    case HashAlgorithmType::SHA512:
        return EVP_sha512();
    case HashAlgorithmType::MD5:
        break;
    }
    return EVP_md5();
}

}  // namespace

std::string HashUtils::GetHash(std::string_view bytes, HashAlgorithmType type) {
    std::array<unsigned char, EVP_MAX_MD_SIZE> digest;
    unsigned size = 0;
    if (EVP_Digest(bytes.data(), bytes.size(), digest.data(), &size, Algorithm(type), nullptr) != 1) {
        throw std::bad_alloc();
    }
    constexpr std::string_view digits = "0123456789abcdef";
    std::string text;
    for (unsigned i = 0; i < size; ++i) {
        text += digits[digest[i] >> 4];
        text += digits[digest[i] & 15];
    }
    return text;
}

std::string HashUtils::GetHashUnicodeEncoding(std::string_view text, HashAlgorithmType type) {
    std::string bytes;
    for (const char16_t unit : engine::ToUtf16(engine::FromUtf8(text))) AppendNumber(bytes, unit);
    return GetHash(bytes, type);
}

engine::Result<std::string> HashUtils::GetFileHash(const engine::Path& file, HashAlgorithmType type) {
    const auto bytes = engine::Files().Read(file);
    if (!bytes) return engine::Fail(bytes.Fault());
    return GetHash(*bytes, type);
}

std::map<std::string, std::string> HashUtils::GetHashAllFilesInDirectory(
    const engine::Path& folder, HashAlgorithmType type) {
    std::map<std::string, std::string> hashes;
    for (const std::string& name : engine::Files().List(folder, "*")) {
        if (auto hash = GetFileHash(folder / name, type)) hashes.emplace(name, std::move(*hash));
    }
    return hashes;
}

bool HashUtils::CompareFilesByHash(
    const engine::Path& first, const engine::Path& second, HashAlgorithmType type) {
    const auto a = GetFileHash(first, type), b = GetFileHash(second, type);
    return a && b && *a == *b;
}

}  // namespace core
