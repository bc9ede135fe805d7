#pragma once

#include "core/serializer/Bytes.h"
#include "engine/base/EnumNames.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <typeinfo>

namespace core {

/// What the description of a container calls the kinds of values. Numbers below 200 are record classes.
enum class StoredKind : std::uint8_t {
    Bool = 200,
    Byte,
    Short,
    UShort,
    Int,
    UInt,
    Long,
    ULong,
    String,
    Array,
    List,
    Dictionary,
    TwoBytes,  // known only by its width
    Float,
    EightBytes,  // known only by its width
};
constexpr auto Names(StoredKind) {
    using enum StoredKind;
    using engine::Named;
    return std::array{Named{Bool, "bool"},
        Named{Byte, "byte"},
        Named{Short, "short"},
        Named{UShort, "ushort"},
        Named{Int, "int"},
        Named{UInt, "uint"},
        Named{Long, "long"},
        Named{ULong, "ulong"},
        Named{String, "string"},
        Named{Array, "array"},
        Named{List, "list"},
        Named{Dictionary, "dictionary"},
        Named{TwoBytes, "2 bytes"},
        Named{Float, "float"},
        Named{EightBytes, "8 bytes"}};
}

/// How a container describes one value: its kind or record class, and for collections what they hold.
class StoredType {
public:
    explicit StoredType(const char* at) : _at(at) {}

    std::uint8_t Id() const { return static_cast<std::uint8_t>(*_at); }
    StoredKind Kind() const { return static_cast<StoredKind>(Id()); }
    bool IsRecord() const { return Id() < 200; }
    /// What an array or list holds; the key of a dictionary.
    StoredType Element() const { return StoredType(_at + 1); }
    StoredType MappedValue() const { return StoredType(Element().End()); }
    std::size_t Width() const;  // 0 when the values differ in length
    /// How many types follow that of a collection.
    int InnerTypes() const {
        if (Kind() == StoredKind::Dictionary) return 2;
        return Kind() == StoredKind::Array || Kind() == StoredKind::List ? 1 : 0;
    }
    /// The byte after the description of this type.
    const char* End() const {
        const char* at = _at;
        for (int left = 1; left > 0; --left) left += StoredType(at++).InnerTypes();
        return at;
    }
    bool operator==(const StoredType& other) const {
        return std::string_view(_at, End()) == std::string_view(other._at, other.End());
    }

private:
    const char* _at;
};

/// The stored fields of one record class, in the order of their values.
class StoredFields {
public:
    StoredFields() = default;
    StoredFields(const char* at, int count) : _next(at), _left(count) {}

    bool IsEmpty() const { return _left == 0; }
    std::uint8_t Index() const { return static_cast<std::uint8_t>(*_next); }
    StoredType Type() const { return StoredType(_next + 1); }
    void Advance() {
        _next = Type().End();
        --_left;
    }

private:
    const char* _next = nullptr;
    int _left = 0;
};

/// Why a record can't be read, and the byte of the container at which that showed.
struct RecordFault {
    std::size_t Offset = 0;
    std::string Reason;
};

/// Goes through a container of stored records by the description that the container brings along.
/// Nothing in it is trusted, since records also come from the network. After the first fault all numbers
/// are zero and all collections and records empty, so callers finish soon and ask Failed() at the end.
class RecordReader {
public:
    /// Reads everything up to the fields of the root record.
    explicit RecordReader(std::string_view container);
    /// For values that stand alone, without a container's head. No records can be among them.
    struct WithoutHead {};
    RecordReader(std::string_view values, WithoutHead) : _bytes(values), _recordsLeft(0) {}

    std::uint16_t ContainerId() const { return _containerId; }
    std::uint16_t ContainerVersion() const { return _containerVersion; }
    std::uint8_t RootClass() const { return _rootClass; }

    /// The stored fields of a class; none when the container doesn't describe it.
    StoredFields FieldsOf(std::uint8_t classId) const;

    /// Begins the root record, which must be of that class.
    StoredFields EnterRoot(std::uint8_t classId, const std::type_info& type);
    /// Begins a record of that class. `type` names the reader's own record in the fault, if it has one.
    StoredFields Enter(std::uint8_t classId, const std::type_info* type = nullptr);
    void Leave() { --_depth; }

    template <PlainNumber V>
    V Number() {
        if constexpr (std::is_same_v<V, bool>) {
            return Number<std::uint8_t>() == 1;
        } else {
            V value{};
            if (const char* from = Take(sizeof(V))) std::memcpy(&value, from, sizeof(V));
            return value;
        }
    }
    std::string_view Text();
    /// The length of a collection whose elements take at least so many bytes each.
    std::size_t Count(std::size_t elementWidth);
    /// None when the container ends before.
    const char* Take(std::size_t count) {
        if (count > _bytes.size() - _offset) return Fail("the data ends too early"), nullptr;
        _offset += count;
        return _bytes.data() + _offset - count;
    }
    void Skip(StoredType type);

    void Fail(std::string reason);
    bool Failed() const { return _failed; }
    const RecordFault& Fault() const { return _fault; }
    std::size_t Offset() const { return _offset; }
    std::size_t Left() const { return _bytes.size() - _offset; }

private:
    void ReadDescription(std::size_t length);

    std::string_view _bytes;  // cut off at the first fault
    std::size_t _offset = 0;
    std::array<std::uint32_t, 200> _classes{};  // where the entry of each class begins; 0 for none
    // A description can let classes contain each other without using any bytes. Depth alone doesn't stop
    // such data, since every level may have 255 fields.
    std::size_t _recordsLeft;
    int _depth = 0;
    bool _failed = false;
    std::uint8_t _rootClass = 0;
    std::uint16_t _containerId = 0;
    std::uint16_t _containerVersion = 0;
    RecordFault _fault;
};

}  // namespace core
