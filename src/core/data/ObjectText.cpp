#include "core/data/ObjectText.h"

#include "core/serializer/Bytes.h"

namespace core {

namespace {

enum Mark : std::uint8_t { Header = 0, Text = 6, End = 11 };
constexpr std::int32_t RootId = 1;

/// The first bytes of an object record: the root's id, no headers, version 1.0.
std::string HeaderBytes() {
    std::string bytes(1, static_cast<char>(Header));
    for (const std::int32_t number : {RootId, -1, 1, 0}) AppendNumber(bytes, number);
    return bytes;
}

}  // namespace

std::string WriteObjectText(std::string_view text) {
    std::string bytes = HeaderBytes();
    AppendNumber(bytes, Text);
    AppendNumber(bytes, RootId);
    std::size_t length = text.size();
    // The text's length is written with seven bits in each byte. The eighth bit says that another byte of the
    // length follows.
    for (; length > 127; length >>= 7) bytes += static_cast<char>(length | 128);
    bytes += static_cast<char>(length);
    bytes += text;
    AppendNumber(bytes, End);
    return bytes;
}

engine::Result<std::string> ReadObjectText(std::string_view record) {
    const std::string header = HeaderBytes();
    ByteReader in(record);
    if (in.Bytes(header.size()) != header) return engine::Fail("no object record");
    if (in.UInt8() != Text || in.Int32() != RootId) return engine::Fail("the object is no text");
    std::size_t length = 0;
    for (int shift = 0;; shift += 7) {
        const std::uint8_t part = in.UInt8();
        length |= static_cast<std::size_t>(part & 127) << shift;
        if (part < 128) break;
        if (shift > 21) return engine::Fail("the text is too long");
    }
    const std::string_view text = in.Bytes(length);
    if (in.UInt8() != End || in.Failed()) return engine::Fail("the object record is cut short");
    return std::string(text);
}

}  // namespace core
