#pragma once

#include "core/serializer/RecordReader.h"
#include "core/serializer/StoredValues.h"
#include "engine/base/ClassName.h"
#include "engine/base/EnumNames.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace core {

/// The names of a record and its fields, as in code. Stored data has only their numbers.
struct RecordNames {
    struct Field {
        std::string Name;
        std::string_view (*ValueName)(std::int64_t value) = nullptr;  // only for enums with names
    };
    struct Class {
        std::string Name;
        std::map<std::uint8_t, Field> Fields;  // by their stored index
    };

    std::string Name;
    // The first bytes of a file or message with this record, up to the record's first field.
    std::string_view Head;
    std::map<std::uint8_t, Class> Classes;
};

namespace detail {
template <class T>
RecordNames NamesOf();
}

/// All records that are a whole file or message, for `./fletch record`. Each module adds its own in
/// `RegisterTypes()`:
///   core::KnownRecords().Add<RateUsData, UnsentLetters>();
class RecordBook {
public:
    template <class... T>
    void Add() {
        // Only the functions that make the names are stored, because the game itself never needs the names.
        (_makers.push_back(&detail::NamesOf<T>), ...);
    }
    std::vector<RecordNames> All() const {
        std::vector<RecordNames> all;
        for (const auto make : _makers) all.push_back(make());
        return all;
    }

private:
    std::vector<RecordNames (*)()> _makers;
};

RecordBook& KnownRecords();

// ---- How names are found -------------------------------------------------------------------------------

namespace detail {

/// The name of a record's member. The compiler makes it a part of this function's own name.
template <auto Member>
std::string NameOfMember() {
    const std::string_view function =
        __PRETTY_FUNCTION__;  // … [with auto Member = &gameplay::LevelData::Arrows; …
    const std::string_view name =
        function.substr(0, function.find_first_of(";]", function.find("Member = ")));
    return std::string(name.substr(name.rfind(':') + 1));
}

template <class E>
std::string_view NameOfValue(std::int64_t value) {
    return engine::NameOf(static_cast<E>(value));
}

template <class V>
struct InnerRecord {};
template <class V>
requires requires {
    typename V::value_type;
}
struct InnerRecord<V> : InnerRecord<typename V::value_type> {};
template <class K, class V>
struct InnerRecord<std::pair<K, V>> : InnerRecord<V> {};
template <class T>
struct InnerRecord<std::unique_ptr<T>> : InnerRecord<T> {};
template <StoredRecord T>
struct InnerRecord<T> {
    using Type = T;
};

template <class T>
void AddClass(RecordNames& names) {
    static constexpr auto& form = StoredForm<T>;
    RecordNames::Class& added = names.Classes[form.Ids.Class];
    if (!added.Name.empty()) return;
    added.Name = engine::ShortName(typeid(T));
    const auto addField = [&]<std::size_t I>() {
        static constexpr auto& field = FieldAt<I>(form.Fields);
        using V = std::remove_cvref_t<decltype(std::declval<T>().*field.Member)>;
        RecordNames::Field named{NameOfMember<field.Member>()};
        if constexpr (requires(V value) { value.AsStored(); })
            named.ValueName = &NameOfValue<decltype(std::declval<V>().AsStored())>;
        names.Classes[form.Ids.Class].Fields[field.Index] = named;
        if constexpr (requires { typename InnerRecord<V>::Type; })
            AddClass<typename InnerRecord<V>::Type>(names);
    };
    [&]<std::size_t... I>(std::index_sequence<I...>) {
        (addField.template operator()<I>(), ...);
    }
    (std::make_index_sequence<form.Fields.Count>());
}

template <class T>
RecordNames NamesOf() {
    RecordNames names{engine::ShortName(typeid(T)), {ContainerHead<T>.data(), ContainerHead<T>.size()}, {}};
    AddClass<T>(names);
    return names;
}

}  // namespace detail

}  // namespace core
