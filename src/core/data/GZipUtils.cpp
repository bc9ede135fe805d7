#include "core/data/GZipUtils.h"

#include <zlib.h>

#include <algorithm>
#include <new>

namespace core {

namespace {

constexpr int GZipFormat = 16;  // added to the window size, zlib writes and reads gzip

z_stream StreamOver(std::string_view bytes) {
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));  // zlib only reads it
    stream.avail_in = static_cast<uInt>(bytes.size());
    return stream;
}

}  // namespace

std::string GZipUtils::Compress(std::string_view bytes) {
    z_stream stream = StreamOver(bytes);
    if (::deflateInit2(
            &stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, MAX_WBITS + GZipFormat, 8, Z_DEFAULT_STRATEGY) !=
        Z_OK) {
        throw std::bad_alloc();
    }
    std::string packed(::deflateBound(&stream, bytes.size()), '\0');
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    ::deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    ::deflateEnd(&stream);
    return packed;
}

engine::Result<std::string> GZipUtils::Decompress(std::string_view bytes, std::size_t limit) {
    std::string unpacked;
    if (bytes.empty()) return unpacked;
    z_stream stream = StreamOver(bytes);
    if (::inflateInit2(&stream, MAX_WBITS + GZipFormat) != Z_OK) throw std::bad_alloc();
    int state = Z_OK;
    while (state == Z_OK && unpacked.size() <= limit) {
        const std::size_t done = unpacked.size();
        unpacked.resize(done + std::clamp<std::size_t>(done, 16 * 1024, 4 * 1024 * 1024));
        stream.next_out = reinterpret_cast<Bytef*>(unpacked.data() + done);
        stream.avail_out = static_cast<uInt>(unpacked.size() - done);
        state = ::inflate(&stream, Z_NO_FLUSH);
        unpacked.resize(unpacked.size() - stream.avail_out);
    }
    ::inflateEnd(&stream);
    if (unpacked.size() > limit) return engine::Fail("the data unpacks to more than is allowed");
    if (state != Z_STREAM_END) return engine::Fail("the data is no gzip, or damaged");
    return unpacked;
}

}  // namespace core
