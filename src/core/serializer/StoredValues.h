#pragma once

#include "core/serializer/RecordReader.h"
#include "core/serializer/StoredForm.h"
#include "engine/base/Date.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstring>
#include <memory>
#include <optional>
#include <string>
#include <typeinfo>
#include <utility>
#include <vector>

// How each type of value is described, measured, written and read. Other code uses Records.h.

namespace core {

/// Adds up the size of a record, and finds values that can't be stored, before anything is written.
struct RecordSize {
    std::size_t Bytes = 0;
    std::string Fault;

    void AddCount(std::size_t count, const char* kind);
    void AddText(std::size_t length);
    void AddMissing(const std::type_info& type);
};

/// Writes the description of a record class and of all classes in it, each once, the outermost first.
class DescriptionWriter {
public:
    std::vector<char> Bytes;

    constexpr void Add(std::uint8_t byte) { Bytes.push_back(static_cast<char>(byte)); }
    constexpr void Add(StoredKind kind) { Add(static_cast<std::uint8_t>(kind)); }
    /// Begins the description of a class. Returns false if it is described already.
    constexpr bool Begin(std::uint8_t classId, const void* form) {
        if (!_isTaken[classId]) {
            _isTaken[classId] = true;
            _forms[classId] = form;
            return true;
        }
        if (_forms[classId] != form) throw "two record classes in one container have the same id";
        return false;
    }

private:
    // Whether a record class with this id is described already. `_forms` alone can't tell, because with
    // sanitizers the compiler can't compare a form's address with null.
    std::array<bool, 200> _isTaken{};
    std::array<const void*, 200> _forms{};
};

inline void Copy(char*& to, const void* from, std::size_t count) {
    std::memcpy(to, from, count);
    to += count;
}

/// Each type of value has these members:
///   Width                  its size in bytes; 0 if it varies
///   DescribeType(out)      writes its type into the description
///   DescribeClasses(out)   writes the record classes that it contains
///   Measure, Write, Read   for its bytes; Read replaces the old value
template <class V>
struct StoredValue;

struct PlainValue {
    static constexpr void DescribeClasses(DescriptionWriter&) {}
};

template <PlainNumber V>
struct StoredValue<V> : PlainValue {
    static constexpr std::size_t Width = sizeof(V);
    static constexpr StoredKind Kind = [] {
        if constexpr (std::is_enum_v<V>) {
            return StoredValue<std::underlying_type_t<V>>::Kind;
        } else if constexpr (std::is_floating_point_v<V>) {
            static_assert(sizeof(V) == 4, "stored numbers with a fraction are floats");
            return StoredKind::Float;
        } else if constexpr (std::is_same_v<V, bool>) {
            return StoredKind::Bool;
        } else if constexpr (sizeof(V) == 1) {
            static_assert(std::is_unsigned_v<V>, "stored single bytes have no sign");
            return StoredKind::Byte;
        } else {
            constexpr StoredKind isSigned = sizeof(V) == 2   ? StoredKind::Short
                                            : sizeof(V) == 4 ? StoredKind::Int
                                                             : StoredKind::Long;
            return static_cast<StoredKind>(static_cast<int>(isSigned) + std::is_unsigned_v<V>);
        }
    }();
    static constexpr void DescribeType(DescriptionWriter& out) { out.Add(Kind); }
    static void Measure(RecordSize& size, V) { size.Bytes += Width; }
    static void Write(char*& to, V value) { Copy(to, &value, Width); }
    static void Read(RecordReader& in, V& value) { value = in.Number<V>(); }
};

template <class E>
struct StoredValue<StoredEnum<E>> : StoredValue<E> {
    static void Write(char*& to, StoredEnum<E> value) { StoredValue<E>::Write(to, value.AsStored()); }
    static void Read(RecordReader& in, StoredEnum<E>& value) { value = in.Number<E>(); }
};

template <>
struct StoredValue<std::string> : PlainValue {
    static constexpr std::size_t Width = 0;
    static constexpr void DescribeType(DescriptionWriter& out) { out.Add(StoredKind::String); }
    static void Measure(RecordSize& size, const std::string& text) { size.AddText(text.size()); }
    static void Write(char*& to, const std::string& text) {
        StoredValue<std::uint16_t>::Write(to, static_cast<std::uint16_t>(text.size()));
        Copy(to, text.data(), text.size());
    }
    static void Read(RecordReader& in, std::string& text) { text = in.Text(); }
};

/// A date is stored as its steps of 100 ns, and read as UTC.
template <>
struct StoredValue<engine::Date> : PlainValue {
    static constexpr std::size_t Width = 8;
    static constexpr void DescribeType(DescriptionWriter& out) { out.Add(StoredKind::Long); }
    static void Measure(RecordSize& size, engine::Date) { size.Bytes += Width; }
    static void Write(char*& to, engine::Date date) { StoredValue<std::int64_t>::Write(to, date.Ticks()); }
    static void Read(RecordReader& in, engine::Date& date) {
        date = engine::Date(in.Number<std::int64_t>(), engine::DateKind::Utc);
    }
};

template <class E>
struct StoredValue<std::vector<E>> {
    static_assert(
        !std::is_same_v<E, bool>, "std::vector<bool> has no elements to point at; use std::uint8_t");
    static_assert(!std::is_enum_v<E>, "a later version may know more values: use StoredEnum");
    using Element = StoredValue<E>;
    static constexpr std::size_t Width = 0;

    static constexpr void DescribeType(DescriptionWriter& out) {
        out.Add(std::is_same_v<E, std::uint8_t> ? StoredKind::Array : StoredKind::List);
        Element::DescribeType(out);
    }
    static constexpr void DescribeClasses(DescriptionWriter& out) { Element::DescribeClasses(out); }
    static void Measure(RecordSize& size, const std::vector<E>& values) {
        size.AddCount(values.size(), "list");
        if constexpr (Element::Width != 0) {
            size.Bytes += values.size() * Element::Width;
        } else {
            for (const E& value : values) Element::Measure(size, value);
        }
    }
    static void Write(char*& to, const std::vector<E>& values) {
        StoredValue<std::uint16_t>::Write(to, static_cast<std::uint16_t>(values.size()));
        if constexpr (PlainNumber<E>) {
            if (!values.empty()) Copy(to, values.data(), values.size() * sizeof(E));
        } else {
            for (const E& value : values) Element::Write(to, value);
        }
    }
    static void Read(RecordReader& in, std::vector<E>& values) {
        values.clear();
        if constexpr (PlainNumber<E>) {
            const std::size_t count = in.Count(sizeof(E));
            values.resize(count);
            if (count != 0) std::memcpy(values.data(), in.Take(count * sizeof(E)), count * sizeof(E));
        } else {
            const std::size_t count = in.Count(0);
            values.reserve(std::min(count, in.Left()));
            for (std::size_t i = 0; i < count && !in.Failed(); ++i) Element::Read(in, values.emplace_back());
        }
    }
};

/// Maps of all kinds. The order of their pairs doesn't matter.
template <class Map>
requires requires {
    typename Map::mapped_type;
}
struct StoredValue<Map> {
    using Key = StoredValue<typename Map::key_type>;
    using Mapped = StoredValue<typename Map::mapped_type>;
    static_assert(!std::is_enum_v<typename Map::mapped_type>, "use StoredEnum, as everywhere");
    static constexpr std::size_t Width = 0;

    static constexpr void DescribeType(DescriptionWriter& out) {
        out.Add(StoredKind::Dictionary);
        Key::DescribeType(out);
        Mapped::DescribeType(out);
    }
    static constexpr void DescribeClasses(DescriptionWriter& out) { Mapped::DescribeClasses(out); }
    static void Measure(RecordSize& size, const Map& map) {
        size.AddCount(map.size(), "dictionary");
        for (const auto& [key, value] : map) {
            Key::Measure(size, key);
            Mapped::Measure(size, value);
        }
    }
    static void Write(char*& to, const Map& map) {
        StoredValue<std::uint16_t>::Write(to, static_cast<std::uint16_t>(map.size()));
        for (const auto& [key, value] : map) {
            Key::Write(to, key);
            Mapped::Write(to, value);
        }
    }
    static void Read(RecordReader& in, Map& map) {
        map.clear();
        const std::size_t count = in.Count(0);
        for (std::size_t i = 0; i < count && !in.Failed(); ++i) {
            typename Map::key_type key{};
            Key::Read(in, key);
            const auto [place, isNew] = map.try_emplace(std::move(key));
            if (!isNew) in.Fail("a dictionary has the same key twice");
            Mapped::Read(in, place->second);
        }
    }
};

/// A record inside another one is stored as its fields alone, without a mark before or after them.
template <StoredRecord T>
struct RecordValue {
    static constexpr std::size_t Width = 0;

    static constexpr void DescribeType(DescriptionWriter& out) { out.Add(StoredForm<T>.Ids.Class); }
    static constexpr void DescribeClasses(DescriptionWriter& out) {
        if (!out.Begin(StoredForm<T>.Ids.Class, &StoredForm<T>)) return;
        out.Add(StoredForm<T>.Ids.Class);
        out.Add(static_cast<std::uint8_t>(StoredForm<T>.Fields.Count));
        EachField([&]<class O, class V>(const StoredField<O, V>& field) {
            out.Add(field.Index);
            const std::size_t type = out.Bytes.size();
            StoredValue<V>::DescribeType(out);
            if (field.IsArray) out.Bytes[type] = static_cast<char>(StoredKind::Array);
        });
        EachField([&]<class O, class V>(const StoredField<O, V>&) { StoredValue<V>::DescribeClasses(out); });
    }
    static void Measure(RecordSize& size, const T& record) {
        EachField([&]<class O, class V>(const StoredField<O, V>& field) {
            StoredValue<V>::Measure(size, record.*field.Member);
        });
    }
    static void Write(char*& to, const T& record) {
        EachField([&]<class O, class V>(
                      const StoredField<O, V>& field) { StoredValue<V>::Write(to, record.*field.Member); });
    }
    static void Read(RecordReader& in, T& record) {
        record = T();
        ReadFields(in, in.Enter(StoredForm<T>.Ids.Class, &typeid(T)), record);
    }
    /// Reads the stored fields of a record. Another version of the game may have stored more, fewer or other
    /// fields, in any order. Each is read with the type that it has in code, because the type of an index
    /// never changes.
    static void ReadFields(RecordReader& in, StoredFields stored, T& record) {
        for (; !stored.IsEmpty() && !in.Failed(); stored.Advance()) {
            const bool isKnown = StoredForm<T>.Fields.Apply(
                [&](const auto&... field) { return (ReadIf(stored.Index(), field, in, record) || ...); });
            if (!isKnown) in.Skip(stored.Type());
        }
        in.Leave();
    }

private:
    template <class F>
    static constexpr void EachField(F&& use) {
        StoredForm<T>.Fields.Apply([&](const auto&... field) { (use(field), ...); });
    }
    template <class O, class V>
    static bool ReadIf(std::uint8_t index, const StoredField<O, V>& field, RecordReader& in, T& record) {
        if (field.Index != index) return false;
        StoredValue<V>::Read(in, record.*field.Member);
        return true;
    }
};

template <StoredRecord T>
struct StoredValue<T> : RecordValue<T> {};

/// A record inside another one that may be empty while the game runs. It must be set when the outer record is
/// written.
template <class Pointer, class T>
struct OptionalRecord {
    static_assert(StoredRecord<T>, "only records may be missing: other values are stored empty");
    static constexpr std::size_t Width = 0;

    static constexpr void DescribeType(DescriptionWriter& out) { RecordValue<T>::DescribeType(out); }
    static constexpr void DescribeClasses(DescriptionWriter& out) { RecordValue<T>::DescribeClasses(out); }
    static void Measure(RecordSize& size, const Pointer& record) {
        if (record) {
            RecordValue<T>::Measure(size, *record);
        } else {
            size.AddMissing(typeid(T));
        }
    }
    static void Write(char*& to, const Pointer& record) { RecordValue<T>::Write(to, *record); }
};

template <class T>
struct StoredValue<std::optional<T>> : OptionalRecord<std::optional<T>, T> {
    static void Read(RecordReader& in, std::optional<T>& record) {
        RecordValue<T>::Read(in, record.emplace());
    }
};

template <class T>
struct StoredValue<std::unique_ptr<T>> : OptionalRecord<std::unique_ptr<T>, T> {
    static void Read(RecordReader& in, std::unique_ptr<T>& record) {
        record = std::make_unique<T>();
        RecordValue<T>::Read(in, *record);
    }
};

template <class T>
struct StoredValue<AtMostOne<T>> : StoredValue<std::vector<T>> {
    static void Measure(RecordSize& size, const AtMostOne<T>& record) {
        size.AddCount(record.has_value(), "list");
        if (record) RecordValue<T>::Measure(size, *record);
    }
    static void Write(char*& to, const AtMostOne<T>& record) {
        StoredValue<std::uint16_t>::Write(to, record.has_value());
        if (record) RecordValue<T>::Write(to, *record);
    }
    static void Read(RecordReader& in, AtMostOne<T>& record) {
        std::vector<T> records;
        StoredValue<std::vector<T>>::Read(in, records);
        record.reset();
        if (!records.empty()) record = std::move(records.front());
    }
};

/// All bytes before the fields of the root record. Only the length of the content is set later.
template <StoredRecord T>
inline constexpr auto ContainerHead = [] {
    constexpr auto describe = [] {
        DescriptionWriter out;
        RecordValue<T>::DescribeClasses(out);
        return out.Bytes;
    };
    constexpr std::size_t length = describe().size();
    constexpr std::size_t begin = 19;
    static_assert(length <= 65535);

    std::array<char, begin + length + 1> head{};
    std::size_t at = 0;
    const auto add = [&](std::uint32_t value, int width) {
        for (; width > 0; --width, value >>= 8) head[at++] = static_cast<char>(value & 255);
    };
    add(1, 1);  // the version of the format
    add(StoredForm<T>.Ids.Container, 2);
    add(StoredForm<T>.Ids.Version, 2);
    add(begin, 4);
    add(length, 2);
    add(begin + length, 4);
    add(0, 4);  // the length of the content; set later
    const std::vector<char> description = describe();
    std::ranges::copy(description, head.begin() + begin);
    head.back() = static_cast<char>(StoredForm<T>.Ids.Class);
    return head;
}();
constexpr std::size_t ContentLengthAt = 15;

}  // namespace core
