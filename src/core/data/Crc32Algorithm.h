#pragma once

#include "engine/base/Result.h"
#include "engine/data/Files.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace core {

/// The checksum that servers send for their files: the CRC-32 of zip, gzip and PNG.
class Crc32Algorithm {
public:
    static std::uint32_t Compute(std::string_view bytes) { return Append(0, bytes); }
    /// Continues a checksum with more bytes. `before` is the checksum of all bytes before these.
    static std::uint32_t Append(std::uint32_t before, std::string_view bytes);

    /// A checksum as four bytes, its highest byte first unless told otherwise.
    static std::string HashFinal(std::uint32_t crc, bool isBigEndian = true);

    /// Computes the checksum of the bytes and writes it after them, its lowest byte first.
    static void ComputeAndWriteToEnd(std::string& bytes);
    static bool IsValidWithCrcAtEnd(std::string_view bytes);
};

class CrcCalculator {
public:
    /// The checksum of a file of any size. Blocks until it is read, so use another thread for large files.
    static engine::Result<std::uint32_t> GetCrc(const engine::Path& file);
};

/// The sum of all bytes, from 0 to 255. Old formats have it. For a text they sum the bytes of its UTF-32:
///   core::CalculateChecksum(engine::FromUtf8(text))
std::uint8_t CalculateChecksum(std::string_view bytes);
std::uint8_t CalculateChecksum(std::u32string_view text);

}  // namespace core
