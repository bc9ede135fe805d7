#pragma once

#include "engine/base/EnumNames.h"

#include <concepts>
#include <cstdint>
#include <optional>
#include <tuple>
#include <type_traits>

namespace core {

/// An enum in a record. Data may contain a number from a later version of the game. It then reads as zero,
/// which is the enum's simplest value or none, but is written back unchanged until a new value is set. So
/// code never sees unknown numbers. Flags are kept as they are.
template <engine::HasNames E>
class StoredEnum {
public:
    constexpr StoredEnum(E value = E{}) : _stored(value) {}
    constexpr operator E() const { return IsKnown() ? _stored : E{}; }
    constexpr bool IsKnown() const { return engine::IsFlagsEnum<E> || !engine::NameOf(_stored).empty(); }
    constexpr E AsStored() const { return _stored; }
    template <std::integral Number>
    explicit constexpr operator Number() const {
        return static_cast<Number>(_stored);
    }
    constexpr bool operator==(const StoredEnum&) const = default;
    constexpr bool operator==(E value) const { return E(*this) == value; }

private:
    E _stored;
};

/// The numbers that identify a record in stored data. They must never change after a release.
struct RecordIds {
    // The number of the file or message that consists of this record; each feature counts from 1. 0: the
    // record is only stored inside others.
    std::uint16_t Container = 0;
    std::uint8_t Class = 0;  // below 200, and different for all records in the same file or message
    std::uint16_t Version = 1;
    bool ReportsFaults = false;  // whether failures to write or read are reported automatically
};

template <class Owner, class Value>
struct StoredField {
    static_assert(!std::is_enum_v<Value>, "a later version may know more values: make it a StoredEnum");
    std::uint8_t Index;
    Value Owner::*Member;
    bool IsArray;
};

template <class FieldTuple>
struct RecordForm {
    RecordIds Ids;
    FieldTuple Fields;
};

/// A field with its index. Never give an index to another field, because old saved data still contains the
/// first one.
///
/// A field can be a number, a bool, a text, a date, a `StoredEnum`, another record, or a vector or map of
/// these. Keys of a map may be plain enums. Use std::optional or std::unique_ptr for a record that may be
/// missing.
template <class Owner, class Value>
constexpr StoredField<Owner, Value> Stored(std::uint8_t index, Value Owner::*member) {
    return {index, member, false};
}

/// A field with a vector that is stored as an array. An array differs from a list in one byte of the
/// description.
template <class Owner, class Value>
constexpr StoredField<Owner, Value> StoredArray(std::uint8_t index, Value Owner::*member) {
    return {index, member, true};
}

template <class Owner, class Value>
constexpr auto FieldsOf(const StoredField<Owner, Value>& field) {
    return std::tuple(field);
}
template <class FieldTuple>
constexpr auto FieldsOf(const RecordForm<FieldTuple>& form) {
    return form.Fields;
}

/// The table of a record's fields, in the order in which they are written. All code that reads or writes the
/// record uses this table. If one of `parts` is the table of a base class, its fields are added.
template <class... Parts>
consteval auto Record(RecordIds ids, const Parts&... parts) {
    auto fields = std::tuple_cat(FieldsOf(parts)...);
    bool isTaken[256] = {};
    std::apply(
        [&](const auto&... field) {
            for (const std::uint8_t index : {field.Index...}) {
                if (isTaken[index]) throw "two fields of the record have the same index";
                isTaken[index] = true;
            }
        },
        fields);
    if (ids.Class >= 200) throw "class ids end at 199";
    return RecordForm<decltype(fields)>{ids, fields};
}

/// A record that may be missing. It is stored as an array with one element or none.
template <class T>
struct AtMostOne : std::optional<T> {
    using std::optional<T>::optional;
};

struct NotStored {};

/// How T is stored. Define it at global scope, right after the record:
///   template <>
///   inline constexpr auto core::StoredForm<gameplay::ArrowData> = core::Record(
///       {.Container = 7, .Class = 7},
///       core::Stored(1, &gameplay::ArrowData::State),
///       core::StoredArray(2, &gameplay::ArrowData::Positions));
template <class T>
inline constexpr auto StoredForm = NotStored{};

template <class T>
concept StoredRecord = !std::is_same_v<std::remove_cv_t<decltype(StoredForm<T>)>, NotStored>;

}  // namespace core
