#include "engine/data/Zip.h"

#include "engine/base/Format.h"

#include <zlib.h>

#include <algorithm>
#include <array>

namespace engine {

namespace {

constexpr std::size_t MaxEntries = 10'000;
constexpr std::uint64_t MaxUnpacked = 64u << 20;
constexpr std::uint32_t LocalMark = 0x04034B50, EntryMark = 0x02014B50, EndMark = 0x06054B50;

// Reads a little-endian number. If it would reach beyond the end of the bytes, the result is 0.
std::uint32_t Number(std::string_view bytes, std::size_t at, int size) {
    std::uint32_t value = 0;
    if (at + static_cast<std::size_t>(size) > bytes.size()) return 0;
    for (int i = size; i-- > 0;)
        value = value << 8 | static_cast<unsigned char>(bytes[at + static_cast<std::size_t>(i)]);
    return value;
}
void Put(std::string& bytes, std::uint32_t value, int size) {
    for (int i = 0; i < size; ++i) bytes += static_cast<char>(value >> (8 * i) & 255);
}

bool IsSafe(std::string_view name) {
    if (name.empty() || name[0] == '/' ||
        name.find_first_of(std::string_view("\\\0", 2)) != std::string_view::npos) {
        return false;
    }
    return ("/" + std::string(name) + "/").find("/../") == std::string::npos;
}

// Unpacks the whole input with zlib. `bits` is -15 for raw deflate, and 47 for gzip or HTTP's deflate.
Result<std::string> Inflate(std::string_view packed, int bits, std::size_t expected, std::size_t limit) {
    z_stream stream{};
    if (inflateInit2(&stream, bits) != Z_OK) return Fail("can't unpack");
    std::string content;
    content.reserve(std::min(expected, limit));
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
    stream.avail_in = static_cast<uInt>(packed.size());
    std::array<char, 32768> part;
    int state = Z_OK;
    while (state == Z_OK) {
        stream.next_out = reinterpret_cast<Bytef*>(part.data());
        stream.avail_out = part.size();
        state = inflate(&stream, Z_NO_FLUSH);
        content.append(part.data(), part.size() - stream.avail_out);
        if (content.size() > limit) break;
    }
    inflateEnd(&stream);
    if (content.size() > limit) return Fail(Format("unpacks to more than {0} bytes", limit));
    if (state != Z_STREAM_END) return Fail("the packed data is damaged");
    return content;
}

std::string Deflate(std::string_view content, int bits) {
    z_stream stream{};
    deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, bits, 8, Z_DEFAULT_STRATEGY);
    std::string packed(deflateBound(&stream, content.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(content.data()));
    stream.avail_in = static_cast<uInt>(content.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

std::uint32_t Crc(std::string_view content) {
    return static_cast<std::uint32_t>(
        crc32(0, reinterpret_cast<const Bytef*>(content.data()), static_cast<uInt>(content.size())));
}

}  // namespace

Result<ZipReader> ZipReader::Open(std::string archive) {
    ZipReader zip;
    zip._archive = std::move(archive);
    const std::string_view bytes = zip._archive;
    // A ZIP file ends with the place of its directory, and perhaps a comment of up to 64 KB.
    std::size_t end = bytes.size() < 22 ? std::string_view::npos : bytes.size() - 22;
    while (end != std::string_view::npos && Number(bytes, end, 4) != EndMark) {
        end = end == 0 || bytes.size() - end > 22 + 65535 ? std::string_view::npos : end - 1;
    }
    if (end == std::string_view::npos) return Fail("not a ZIP archive");
    const std::size_t count = Number(bytes, end + 10, 2);
    std::size_t at = Number(bytes, end + 16, 4);
    if (count > MaxEntries) return Fail("more than 10,000 entries");
    std::uint64_t total = 0, packed = 0;
    for (std::size_t i = 0; i < count; ++i) {
        const std::size_t nameSize = Number(bytes, at + 28, 2);
        if (Number(bytes, at, 4) != EntryMark || at + 46 + nameSize > bytes.size()) {
            return Fail("the archive's directory is damaged");
        }
        Entry entry{std::string(bytes.substr(at + 46, nameSize)),
            Number(bytes, at + 42, 4),
            Number(bytes, at + 20, 4),
            Number(bytes, at + 24, 4),
            Number(bytes, at + 16, 4),
            static_cast<std::uint16_t>(Number(bytes, at + 10, 2))};
        at += 46 + nameSize + Number(bytes, at + 30, 2) + Number(bytes, at + 32, 2);
        total += entry.Size;
        if (total > MaxUnpacked) return Fail("unpacks to more than 64 MB");
        // Thousands of entries with the same bytes would take minutes to unpack.
        packed += entry.Packed;
        if (packed > bytes.size()) return Fail("the archive's entries overlap");
        if (!IsSafe(entry.Name) || entry.Name.ends_with('/')) continue;
        if (zip._byName.emplace(entry.Name, zip._entries.size()).second)
            zip._entries.push_back(std::move(entry));
    }
    return zip;
}

std::vector<std::string> ZipReader::Names() const {
    std::vector<std::string> names;
    for (const Entry& entry : _entries) names.push_back(entry.Name);
    return names;
}

Result<std::string> ZipReader::Read(std::string_view name) const {
    const auto found = _byName.find(std::string(name));
    if (found == _byName.end()) return Fail(Format("no entry '{0}'", name));
    const Entry& entry = _entries[found->second];
    const std::string_view bytes = _archive;
    const std::size_t start = std::size_t{entry.Offset} + 30 + Number(bytes, entry.Offset + 26, 2) +
                              Number(bytes, entry.Offset + 28, 2);
    if (Number(bytes, entry.Offset, 4) != LocalMark || start + entry.Packed > bytes.size()) {
        return Fail(Format("{0}: the entry is cut short", name));
    }
    const std::string_view packed = bytes.substr(start, entry.Packed);
    std::string content;
    if (entry.Method == 0) {
        content = packed;
    } else if (entry.Method == 8) {
        auto unpacked = Inflate(packed, -15, entry.Size, entry.Size);
        if (!unpacked) return Fail(Format("{0}: {1}", name, unpacked.Fault()));
        content = std::move(*unpacked);
    } else {
        return Fail(Format("{0}: packed in an unknown way", name));
    }
    if (content.size() != entry.Size || Crc(content) != entry.Crc) {
        return Fail(Format("{0}: the checksum is wrong", name));
    }
    return content;
}

void ZipWriter::Add(std::string_view name, std::string_view content) {
    const std::string packed = Deflate(content, -15);
    const auto offset = static_cast<std::uint32_t>(_archive.size());
    std::string facts;  // these bytes stand both before the file's content and in the archive's directory
    Put(facts, 20, 2);
    Put(facts, 0x800, 2);  // marks names as UTF-8
    Put(facts, 8, 2);
    Put(facts, 0, 2);
    Put(facts, 0x21, 2);  // always 1 January 1980, so that equal content gives equal archives
    Put(facts, Crc(content), 4);
    Put(facts, static_cast<std::uint32_t>(packed.size()), 4);
    Put(facts, static_cast<std::uint32_t>(content.size()), 4);
    Put(facts, static_cast<std::uint32_t>(name.size()), 2);
    Put(facts, 0, 2);
    Put(_archive, LocalMark, 4);
    _archive += facts;
    _archive += name;
    _archive += packed;
    Put(_directory, EntryMark, 4);
    Put(_directory, 20, 2);
    _directory += facts;
    Put(_directory, 0, 2);
    Put(_directory, 0, 4);
    Put(_directory, 0, 4);
    Put(_directory, offset, 4);
    _directory += name;
    ++_count;
}

std::string ZipWriter::Finish() {
    std::string archive = std::move(_archive);
    const auto start = static_cast<std::uint32_t>(archive.size());
    archive += _directory;
    Put(archive, EndMark, 4);
    Put(archive, 0, 4);
    Put(archive, _count, 2);
    Put(archive, _count, 2);
    Put(archive, static_cast<std::uint32_t>(_directory.size()), 4);
    Put(archive, start, 4);
    Put(archive, 0, 2);
    *this = {};
    return archive;
}

std::string GzipPack(std::string_view content) {
    return Deflate(content, 31);
}

Result<std::string> GzipUnpack(std::string_view packed, std::size_t limit) {
    return packed.empty() ? std::string() : Inflate(packed, 47, packed.size() * 4, limit);
}

}  // namespace engine
