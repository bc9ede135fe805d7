#include "platform/packed/RpkFormat.h"

#include "core/serializer/Bytes.h"

#include <zlib.h>

#include <algorithm>
#include <new>

namespace platform {

namespace {

constexpr std::uint32_t mostUnpacked = 64 * 1024 * 1024;  // no resource of the game comes near
constexpr std::size_t piece = 16 * 1024;

engine::Result<std::string> Unpack(std::istream& package, std::uint32_t length) {
    constexpr int gzipFormat = 16;  // added to the window size, zlib reads gzip
    z_stream stream{};
    if (::inflateInit2(&stream, MAX_WBITS + gzipFormat) != Z_OK) throw std::bad_alloc();
    std::string unpacked, packed;
    int state = Z_OK;
    while (state == Z_OK && unpacked.size() < length) {
        if (stream.avail_in == 0) {
            packed = ReadBytes(package, piece);
            if (packed.empty()) break;
            stream.next_in = reinterpret_cast<Bytef*>(packed.data());
            stream.avail_in = static_cast<uInt>(packed.size());
        }
        const std::size_t done = unpacked.size();
        unpacked.resize(std::min<std::size_t>(length, done + std::max(done, piece)));
        stream.next_out = reinterpret_cast<Bytef*>(unpacked.data() + done);
        stream.avail_out = static_cast<uInt>(unpacked.size() - done);
        state = ::inflate(&stream, Z_NO_FLUSH);
        unpacked.resize(unpacked.size() - stream.avail_out);
    }
    ::inflateEnd(&stream);
    if (state != Z_OK && state != Z_STREAM_END) return engine::Fail("the resource is no gzip, or damaged");
    return unpacked;
}

}  // namespace

RPKFileHeader RPKFileHeader::Read(std::string_view bytes) {
    core::ByteReader in(bytes);
    RPKFileHeader header;
    header.ResourceDefinition = in.UInt16();
    header.FormatVersion = in.UInt16();
    header.DataType = in.Number<RPKDataType>();
    header.CategoriesCount = in.UInt32();
    header.ResourcesCount = in.UInt32();
    return header;
}

void RPKFileHeader::AppendTo(std::string& bytes) const {
    core::AppendNumber(bytes, ResourceDefinition);
    core::AppendNumber(bytes, FormatVersion);
    core::AppendNumber(bytes, DataType);
    core::AppendNumber(bytes, CategoriesCount);
    core::AppendNumber(bytes, ResourcesCount);
}

RPKCategoryHeader RPKCategoryHeader::Read(std::string_view bytes) {
    core::ByteReader in(bytes);
    RPKCategoryHeader header;
    header.HashName = in.UInt32();
    header.Count = in.UInt16();
    return header;
}

void RPKCategoryHeader::AppendTo(std::string& bytes) const {
    core::AppendNumber(bytes, HashName);
    core::AppendNumber(bytes, Count);
}

RPKResourceHeader RPKResourceHeader::Read(std::string_view bytes) {
    core::ByteReader in(bytes);
    RPKResourceHeader header;
    header.HashName = in.UInt32();
    header.Offset = in.UInt32();
    header.Length = in.UInt32();
    return header;
}

void RPKResourceHeader::AppendTo(std::string& bytes) const {
    core::AppendNumber(bytes, HashName);
    core::AppendNumber(bytes, Offset);
    core::AppendNumber(bytes, Length);
}

std::optional<std::string> RpkFailMessage::GetAsStringMessage() const {
    if (Reason == RpkFailReason::None) return std::nullopt;
    return Reason == RpkFailReason::Exception ? Exception : std::string(engine::NameOf(Reason));
}

std::uint64_t LengthOf(std::istream& package) {
    const auto place = package.tellg();
    const auto end = package.seekg(0, std::ios::end).tellg();
    package.seekg(place);
    return end < 0 ? 0 : static_cast<std::uint64_t>(end);
}

std::string ReadBytes(std::istream& package, std::size_t count) {
    std::string bytes(count, '\0');
    package.read(bytes.data(), static_cast<std::streamsize>(count));
    bytes.resize(static_cast<std::size_t>(package.gcount()));
    package.clear();  // the next read may be of another place
    return bytes;
}

engine::Result<std::string> ReadResource(
    std::istream& package, std::uint64_t at, std::uint32_t length, RPKDataType type) {
    const std::uint64_t end = LengthOf(package);
    if (at > end) return std::string();
    package.seekg(static_cast<std::streamoff>(at));
    if (type != RPKDataType::Compressed) return ReadBytes(package, std::min<std::uint64_t>(length, end - at));
    if (length > mostUnpacked) return engine::Fail("the resource unpacks to more than is allowed");
    return Unpack(package, length);
}

}  // namespace platform
