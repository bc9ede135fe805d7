#include "core/data/Crc32Algorithm.h"

#include "core/serializer/Bytes.h"

#include <zlib.h>

#include <algorithm>
#include <fstream>
#include <numeric>

namespace core {

std::uint32_t Crc32Algorithm::Append(std::uint32_t before, std::string_view bytes) {
    return static_cast<std::uint32_t>(
        ::crc32_z(before, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

std::string Crc32Algorithm::HashFinal(std::uint32_t crc, bool isBigEndian) {
    std::string bytes;
    AppendNumber(bytes, crc);
    if (isBigEndian) std::ranges::reverse(bytes);
    return bytes;
}

void Crc32Algorithm::ComputeAndWriteToEnd(std::string& bytes) {
    AppendNumber(bytes, Compute(bytes));
}

bool Crc32Algorithm::IsValidWithCrcAtEnd(std::string_view bytes) {
    if (bytes.size() < sizeof(std::uint32_t)) return false;
    const std::size_t end = bytes.size() - sizeof(std::uint32_t);
    return ByteReader(bytes.substr(end)).UInt32() == Compute(bytes.substr(0, end));
}

engine::Result<std::uint32_t> CrcCalculator::GetCrc(const engine::Path& file) {
    std::ifstream in(file, std::ios::binary);
    std::string piece(512 * 1024, '\0');
    std::uint32_t crc = 0;
    while (in.read(piece.data(), static_cast<std::streamsize>(piece.size())) || in.gcount() > 0) {
        crc = Crc32Algorithm::Append(
            crc, std::string_view(piece).substr(0, static_cast<std::size_t>(in.gcount())));
    }
    // Reading has failed if it stops before the end of the file. For example, a folder can be opened but not
    // read.
    if (!in.eof() || in.bad()) return engine::Fail(file.string() + ": can't be read");
    return crc;
}

std::uint8_t CalculateChecksum(std::string_view bytes) {
    return static_cast<std::uint8_t>(std::accumulate(bytes.begin(), bytes.end(), 0u));
}

std::uint8_t CalculateChecksum(std::u32string_view text) {
    return CalculateChecksum(
        std::string_view(reinterpret_cast<const char*>(text.data()), text.size() * sizeof(char32_t)));
}

}  // namespace core
