#pragma once

#include "engine/base/EnumNames.h"

#include <concepts>
#include <cstdint>
#include <optional>
#include <tuple>
#include <type_traits>

namespace core {

/// An enum in a record. Saves and servers may carry a number of a later version of the game: it reads as
/// zero, the enum's plainest value or none of them, and is written again as it came until something else
/// takes its place. So no code has to expect numbers that it doesn't know. Flags come through as they are.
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

/// The numbers by which stored data knows a record. They never change once a game has been out.
struct RecordIds {
    std::uint16_t Container = 0;  // each feature counts its own from 1; 0: only ever part of another record
    std::uint8_t Class = 0;       // below 200, and unlike that of every other record in the same container
    std::uint16_t Version = 1;
    bool ReportsFaults = false;  // failures to write or read are reported by the codec itself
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

/// A field and its index. An index is never given to a second field: old saves still carry the first.
/// Stored are numbers, bools, texts, dates, `StoredEnum`s (as wide as their underlying type), other records,
/// vectors and maps of these; a map's keys may be plain enums. A record that may be missing is a
/// std::optional or std::unique_ptr.
template <class Owner, class Value>
constexpr StoredField<Owner, Value> Stored(std::uint8_t index, Value Owner::*member) {
    return {index, member, false};
}

/// A vector that stored data calls an array. It differs from a list in one byte of the description.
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

/// The table of a record's fields, in the order in which they are written. Everything that reads or
/// writes the record runs on it. The form of a base record may stand among the fields and adds its own.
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

/// A record that there may be or not. Stored data has an array of that length.
template <class T>
struct AtMostOne : std::optional<T> {
    using std::optional<T>::optional;
};

struct NotStored {};

/// How T is stored. Give it at global scope, right after the record:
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
