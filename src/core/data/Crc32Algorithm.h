#pragma once

#include "engine/base/Result.h"
#include "engine/data/Files.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace core {

/// The checksum that servers publish for their files: the CRC-32 of zip, gzip and PNG.
class Crc32Algorithm {
public:
    static std::uint32_t Compute(std::string_view bytes) { return Append(0, bytes); }
    /// The sum of all bytes so far, from the sum of those before.
    static std::uint32_t Append(std::uint32_t before, std::string_view bytes);

    /// Adds the sum of the bytes at their end, the lowest byte first.
    static void ComputeAndWriteToEnd(std::string& bytes);
    static bool IsValidWithCrcAtEnd(std::string_view bytes);
};

class CrcCalculator {
public:
    /// Reads the file piece by piece, however large it is. Blocks: large files belong on a worker.
    static engine::Result<std::uint32_t> GetCrc(const engine::Path& file);
};

}  // namespace core
