#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <type_traits>

namespace core {

// Stored numbers have their lowest byte first. All devices that run the game do so, too.
static_assert(
    std::endian::native == std::endian::little, "stored numbers need their bytes turned round here");

template <class V>
concept PlainNumber = std::is_arithmetic_v<V> || std::is_enum_v<V>;

/// Reads bytes from the first to the last. After the end it returns zeros and empty texts. So code can read
/// everything and then check `Failed` once.
class ByteReader {
public:
    explicit ByteReader(std::string_view bytes) : _bytes(bytes) {}

    template <PlainNumber V>
    V Number() {
        V value{};
        const std::string_view from = Bytes(sizeof(V));
        if (!from.empty()) std::memcpy(&value, from.data(), sizeof(V));
        return value;
    }
    std::uint8_t UInt8() { return Number<std::uint8_t>(); }
    std::uint16_t UInt16() { return Number<std::uint16_t>(); }
    std::uint32_t UInt32() { return Number<std::uint32_t>(); }
    std::int32_t Int32() { return Number<std::int32_t>(); }
    std::string_view Bytes(std::size_t count) {
        if (count > Left()) {
            _failed = true;
            return {};
        }
        _offset += count;
        return _bytes.substr(_offset - count, count);
    }

    std::size_t Offset() const { return _offset; }
    std::size_t Left() const { return _failed ? 0 : _bytes.size() - _offset; }
    bool HasMore() const { return Left() > 0; }
    bool Failed() const { return _failed; }

private:
    std::string_view _bytes;
    std::size_t _offset = 0;  // after a failure, the place where bytes are missing
    bool _failed = false;
};

template <PlainNumber V>
void AppendNumber(std::string& bytes, V value) {
    char raw[sizeof(V)];
    std::memcpy(raw, &value, sizeof(V));
    bytes.append(raw, sizeof(V));
}

}  // namespace core
