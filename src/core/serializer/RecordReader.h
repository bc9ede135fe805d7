#pragma once

#include "core/serializer/Bytes.h"
#include "engine/base/EnumNames.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <typeinfo>

namespace core {

/// The numbers of types in a container's description. Numbers below 200 are classes of records.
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
    TwoBytes,  // a value of two bytes, whose exact type isn't known
    Float,
    EightBytes,  // a value of eight bytes, whose exact type isn't known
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

/// The description of one value in a container: its type, and for collections also the types in it.
class StoredType {
public:
    explicit StoredType(const char* at) : _at(at) {}

    std::uint8_t Id() const { return static_cast<std::uint8_t>(*_at); }
    StoredKind Kind() const { return static_cast<StoredKind>(Id()); }
    bool IsRecord() const { return Id() < 200; }
    /// The type of the elements of an array or list, or of the keys of a dictionary.
    StoredType Element() const { return StoredType(_at + 1); }
    StoredType MappedValue() const { return StoredType(Element().End()); }
    std::size_t Width() const;  // in bytes; 0 if values may differ in length
    /// The number of types that follow this one in the description of a collection. 0 for all other values.
    int InnerTypes() const {
        if (Kind() == StoredKind::Dictionary) return 2;
        return Kind() == StoredKind::Array || Kind() == StoredKind::List ? 1 : 0;
    }
    /// The place right after the description of this type and of the types in it.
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

/// The stored fields of a record class, in the order of their values.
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

/// The reason why a record can't be read, with the place of the fault in the container.
struct RecordFault {
    std::size_t Offset = 0;
    std::string Reason;
};

/// Reads a container of stored records, using the description in it. Everything is checked, because records
/// may come from the network. After the first fault, all numbers are 0 and all texts and collections empty,
/// so code can read on and call `Failed` at the end.
class RecordReader {
public:
    /// Reads everything before the fields of the root record.
    explicit RecordReader(std::string_view container);
    /// Reads values that were stored without a container. They can't contain records.
    struct WithoutHead {};
    RecordReader(std::string_view values, WithoutHead) : _bytes(values), _recordsLeft(0) {}

    std::uint16_t ContainerId() const { return _containerId; }
    std::uint16_t ContainerVersion() const { return _containerVersion; }
    std::uint8_t RootClass() const { return _rootClass; }

    /// The stored fields of a class. None if the container doesn't describe it.
    StoredFields FieldsOf(std::uint8_t classId) const;

    /// Begins to read the root record. Fails if the record is of another class.
    StoredFields EnterRoot(std::uint8_t classId, const std::type_info& type);
    /// Begins to read a record of this class. `type` is the C++ type that receives it, for the message about
    /// a fault.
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
    /// Reads the length of a collection. Fails if not enough bytes are left for its elements.
    std::size_t Count(std::size_t elementWidth);
    /// The next bytes. None if fewer are left.
    const char* Take(std::size_t count) {
        if (count > _bytes.size() - _offset) {
            Fail("the data ends too early");
            return nullptr;
        }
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

    std::string_view _bytes;  // shortened at the first fault, so that nothing more can be read
    std::size_t _offset = 0;
    std::array<std::uint32_t, 200> _classes{};  // the place of each class in the description; 0 for none
    // A limit for the number of records. Faulty descriptions may contain classes that contain each other
    // without using any bytes. A limit for depth isn't enough, because each level may have 255 fields.
    std::size_t _recordsLeft;
    int _depth = 0;
    bool _failed = false;
    std::uint8_t _rootClass = 0;
    std::uint16_t _containerId = 0;
    std::uint16_t _containerVersion = 0;
    RecordFault _fault;
};

}  // namespace core
