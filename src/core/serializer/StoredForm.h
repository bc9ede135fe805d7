#pragma once

#include "engine/base/EnumNames.h"

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <type_traits>
#include <utility>

namespace core {

/// An enum in a record. Data may contain a number from a later version of the game. It then reads as zero,
/// which is the enum's simplest value or none, but is written back unchanged until a new value is set. So
/// code never sees unknown numbers. Flags are kept as they are. The number of a value must never change.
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

/// One field in a `FieldList`. The number keeps fields of the same type apart.
template <std::size_t Number, class Field>
struct ListedField {
    Field Value;
};

/// The fields of a record. A `std::tuple` would do, but most files use many records, and tuples would make up
/// a tenth of the game's build.
template <class Numbers, class... Field>
struct FieldList;
template <std::size_t... Number, class... Field>
struct FieldList<std::index_sequence<Number...>, Field...> : ListedField<Number, Field>... {
    static constexpr std::size_t Count = sizeof...(Field);

    /// Calls a function with all fields as its arguments.
    template <class Use>
    constexpr auto Apply(const Use& use) const {
        return use(this->ListedField<Number, Field>::Value...);
    }
};

template <std::size_t Number, class Field>
constexpr const Field& FieldAt(const ListedField<Number, Field>& field) {
    return field.Value;
}

template <class... Field>
struct RecordForm {
    RecordIds Ids;
    FieldList<std::index_sequence_for<Field...>, Field...> Fields;
};

/// A field with its index. Never give an index to another field or another type, because old saved data
/// still contains the first one.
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

/// The table of a record's fields, in the order in which they are written. All code that reads or writes the
/// record uses this table.
template <class... Owner, class... Value>
constexpr auto Record(RecordIds ids, const StoredField<Owner, Value>&... fields) {
    bool isTaken[256] = {};
    for (const std::uint8_t index : {fields.Index...}) {
        if (isTaken[index]) throw "two fields of the record have the same index";
        isTaken[index] = true;
    }
    if (ids.Class >= 200) throw "class ids end at 199";
    return RecordForm<StoredField<Owner, Value>...>{ids, {{fields}...}};
}
/// The same for a record whose base class has a table: the fields of the base come first.
template <class... Inherited, class... Own>
constexpr auto Record(RecordIds ids, const RecordForm<Inherited...>& base, const Own&... own) {
    return base.Fields.Apply([&](const auto&... inherited) { return Record(ids, inherited..., own...); });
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
