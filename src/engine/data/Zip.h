#pragma once

#include "engine/base/Result.h"

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {

/// Reads a ZIP archive, which may come from anywhere. It may have 10,000 entries and 64 MB unpacked. Names
/// with `..`, `\` or a leading `/` are skipped. An entry is unpacked and checked when it is read.
class ZipReader {
public:
    static Result<ZipReader> Open(std::string archive);

    std::vector<std::string> Names() const;  // in the order of the archive
    bool Contains(std::string_view name) const { return _byName.contains(std::string(name)); }
    Result<std::string> Read(std::string_view name) const;

private:
    struct Entry {
        std::string Name;
        std::uint32_t Offset, Packed, Size, Crc;
        std::uint16_t Method;
    };
    std::string _archive;
    std::vector<Entry> _entries;
    std::unordered_map<std::string, std::size_t> _byName;
};

/// Writes archives for tools, tests and the local servers.
class ZipWriter {
public:
    void Add(std::string_view name, std::string_view content);
    std::string Finish();

private:
    std::string _archive;
    std::string _directory;
    std::uint16_t _count = 0;
};

/// Pack and unpack gzip; `GzipUnpack` also takes what HTTP calls deflate. An empty text unpacks to an empty
/// one. Damaged data and data that unpacks to more than `limit` bytes are refused: a few bytes from the
/// network can hold gigabytes.
std::string GzipPack(std::string_view content);
Result<std::string> GzipUnpack(std::string_view packed, std::size_t limit = 64 << 20);

}  // namespace engine
