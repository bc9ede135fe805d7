#pragma once

#include "engine/base/Curve.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Math.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

class AssetScope;
class Component;
class Node;
class Visitor;

/// The kinds of values that fields hold. Templates, JSON, clones and dumps treat each in their own way.
enum class ValueKind {
    Bool,
    Whole,
    Number,
    Text,
    Enum,
    Floats,
    Color,
    Curve,
    List,
    Map,
    Optional,
    Record,
    Reference,
    Asset
};

/// The description of one type of value. Together with the address of a field, it reads and writes that
/// field: `type.As<ListValue>().Append(field)`.
class ValueType {
public:
    const ValueKind Kind;

    virtual void Copy(void* to, const void* from) const = 0;
    template <class V>
    const V& As() const {
        return static_cast<const V&>(*this);
    }

protected:
    constexpr explicit ValueType(ValueKind kind) : Kind(kind) {}
    ~ValueType() = default;
};

/// The type of bools and whole numbers.
class WholeValue : public ValueType {
public:
    virtual std::int64_t Get(const void* field) const = 0;
    // Writes a whole number into the field. If the field's type can't hold it, returns false and writes
    // nothing.
    virtual bool Set(void* field, std::int64_t value) const = 0;

protected:
    using ValueType::ValueType;
};

class NumberValue : public ValueType {
public:
    virtual double Get(const void* field) const = 0;
    virtual void Set(void* field, double value) const = 0;

protected:
    using ValueType::ValueType;
};

class TextValue final : public ValueType {
public:
    constexpr TextValue() : ValueType(ValueKind::Text) {}
    void Copy(void* to, const void* from) const override { Get(to) = Get(from); }
    static std::string& Get(void* field) { return *static_cast<std::string*>(field); }
    static const std::string& Get(const void* field) { return *static_cast<const std::string*>(field); }
};

/// The type of an enum with its table of names, or of flags, which files write as `daily|main`.
class EnumValue : public ValueType {
public:
    virtual std::int64_t Get(const void* field) const = 0;
    virtual void Set(void* field, std::int64_t value) const = 0;
    virtual std::vector<std::pair<std::int64_t, std::string_view>> Names() const = 0;
    virtual bool AreFlags() const = 0;

protected:
    using ValueType::ValueType;
};

/// The type of structs that hold only floats: `Vec2`, `Edges` and the like, and colors, which files may also
/// write in hex.
class FloatsValue : public ValueType {
public:
    constexpr FloatsValue(ValueKind kind, int count) : ValueType(kind), Count(count) {}
    const int Count;
    void Copy(void* to, const void* from) const override {
        std::copy_n(static_cast<const float*>(from), Count, static_cast<float*>(to));
    }
};

class CurveValue final : public ValueType {
public:
    constexpr CurveValue() : ValueType(ValueKind::Curve) {}
    void Copy(void* to, const void* from) const override { Get(to) = *static_cast<const Curve*>(from); }
    static Curve& Get(void* field) { return *static_cast<Curve*>(field); }
};

class ListValue : public ValueType {
public:
    virtual const ValueType& Item() const = 0;
    virtual std::size_t Size(const void* field) const = 0;
    virtual void* At(void* field, std::size_t index) const = 0;
    virtual void* Append(void* field) const = 0;
    virtual void Clear(void* field) const = 0;

protected:
    using ValueType::ValueType;
};

/// The type of a map from texts to values, sorted by key.
class MapValue : public ValueType {
public:
    virtual const ValueType& Item() const = 0;
    virtual std::vector<std::pair<std::string, void*>> Items(void* field) const = 0;
    /// The address of the value that the map has for this key. Adds the key if it is missing.
    virtual void* At(void* field, const std::string& key) const = 0;
    virtual void Clear(void* field) const = 0;

protected:
    using ValueType::ValueType;
};

class OptionalValue : public ValueType {
public:
    virtual const ValueType& Item() const = 0;
    virtual void* Get(void* field) const = 0;  // the address of the value; none if the field is empty
    /// The address of the optional value. If the field is empty, it first gets a value.
    virtual void* Make(void* field) const = 0;
    virtual void Clear(void* field) const = 0;

protected:
    using ValueType::ValueType;
};

/// The type of a class that lists fields of its own.
class RecordValue : public ValueType {
public:
    virtual void Visit(void* record, Visitor& visit) const = 0;

protected:
    using ValueType::ValueType;
};

/// The type of a reference to a node, a component or an interface. `scene/` implements it.
class ReferenceValue : public ValueType {
public:
    virtual bool PointTo(void* field, Node& node) const = 0;  // false if the node has no such component
    // Lets the reference point to a component. Returns false if it can't point to components of that type.
    virtual bool PointTo(void* field, Component& component) const = 0;
    virtual void Clear(void* field) const = 0;
    virtual Node* TargetNode(const void* field) const = 0;  // the node, or the one that has the component
    virtual Component* TargetComponent(const void* field) const = 0;  // none if the field refers to a node

protected:
    using ValueType::ValueType;
};

/// The type of a sprite, sound, template … that files name by its path. `assets/` implements it.
class AssetValue : public ValueType {
public:
    /// Loads the asset into the field. Throws if the asset is missing or faulty.
    virtual void Load(void* field, std::string_view name, const AssetScope* scope) const = 0;
    /// Loads the asset only to check it. Throws if it is missing or faulty.
    virtual void Check(std::string_view name) const = 0;
    virtual void Clear(void* field) const = 0;
    virtual std::string Name(const void* field) const = 0;

protected:
    using ValueType::ValueType;
};

/// Gives the description of the type T. Scenes and assets specialize this for their own types.
template <class T>
struct ValueTypeOf;

template <class T>
const ValueType& TypeOfValue() {
    return ValueTypeOf<std::remove_cv_t<T>>::Get();
}

/// The names given to `VISIT`, as files write them: "_title, Time" becomes "title,time".
template <std::size_t N>
struct FieldNames {
    char Text[N];
    consteval explicit FieldNames(const char (&code)[N]) : Text{} {
        std::size_t length = 0;
        for (const char c : code) {
            const bool isFirst = length == 0 || Text[length - 1] == ',';
            if (c == ' ' || (isFirst && c == '_')) continue;
            Text[length++] = isFirst && c >= 'A' && c <= 'Z' ? c + 'a' - 'A' : c;
        }
    }
};

/// Visits the fields of an object. Code that reads, writes, copies or shows objects derives from this.
class Visitor {
public:
    virtual ~Visitor() = default;
    template <class... T>
    void Each(const char* names, T&... fields) {
        (OnField(TakeName(names), TypeOfValue<T>(), &fields), ...);
    }
    /// Visits a field under a name that differs from the name in the code.
    template <class T>
    void operator()(std::string_view name, T& field) {
        OnField(name, TypeOfValue<T>(), &field);
    }
    virtual void OnField(std::string_view name, const ValueType& type, void* field) = 0;

private:
    static std::string_view TakeName(const char*& names) {
        const char* const name = names;
        while (*names && *names != ',') ++names;
        const std::string_view taken(name, names);
        if (*names) ++names;
        return taken;
    }
};

/// Lists the fields that files may set. Used in a class's `Fields(Visitor& visit)`. Files write the names in
/// camel case.
#define VISIT(...)                                                                                           \
    do {                                                                                                     \
        static constexpr engine::FieldNames visitNames(#__VA_ARGS__);                                        \
        visit.Each(visitNames.Text, __VA_ARGS__);                                                            \
    } while (false)

template <class T>
concept HasFields = requires(T& object, Visitor& visit) {
    object.Fields(visit);
};

// ---- The description of each C++ type ------------------------------------------------------------------

template <class T>
class WholeValueOf final : public WholeValue {
public:
    constexpr WholeValueOf() : WholeValue(std::is_same_v<T, bool> ? ValueKind::Bool : ValueKind::Whole) {}
    void Copy(void* to, const void* from) const override {
        *static_cast<T*>(to) = *static_cast<const T*>(from);
    }
    std::int64_t Get(const void* field) const override {
        return static_cast<std::int64_t>(*static_cast<const T*>(field));
    }
    bool Set(void* field, std::int64_t value) const override {
        if constexpr (std::is_same_v<T, bool>) {
            *static_cast<T*>(field) = value != 0;
        } else {
            if (!std::in_range<T>(value)) return false;
            *static_cast<T*>(field) = static_cast<T>(value);
        }
        return true;
    }
};

template <class T>
class NumberValueOf final : public NumberValue {
public:
    constexpr NumberValueOf() : NumberValue(ValueKind::Number) {}
    void Copy(void* to, const void* from) const override {
        *static_cast<T*>(to) = *static_cast<const T*>(from);
    }
    double Get(const void* field) const override {
        return static_cast<double>(*static_cast<const T*>(field));
    }
    void Set(void* field, double value) const override { *static_cast<T*>(field) = static_cast<T>(value); }
};

template <class E>
class EnumValueOf final : public EnumValue {
public:
    constexpr EnumValueOf() : EnumValue(ValueKind::Enum) {}
    void Copy(void* to, const void* from) const override {
        *static_cast<E*>(to) = *static_cast<const E*>(from);
    }
    std::int64_t Get(const void* field) const override {
        return static_cast<std::int64_t>(*static_cast<const E*>(field));
    }
    void Set(void* field, std::int64_t value) const override {
        *static_cast<E*>(field) = static_cast<E>(value);
    }
    std::vector<std::pair<std::int64_t, std::string_view>> Names() const override {
        std::vector<std::pair<std::int64_t, std::string_view>> names;
        for (const auto& row : NamesOf<E>())
            names.emplace_back(static_cast<std::int64_t>(row.Value), row.Name);
        return names;
    }
    bool AreFlags() const override { return IsFlagsEnum<E>; }
};

template <class C, class T>
class ListValueOf final : public ListValue {
public:
    constexpr ListValueOf() : ListValue(ValueKind::List) {}
    void Copy(void* to, const void* from) const override { Get(to) = *static_cast<const C*>(from); }
    const ValueType& Item() const override { return TypeOfValue<T>(); }
    std::size_t Size(const void* field) const override { return static_cast<const C*>(field)->size(); }
    void* At(void* field, std::size_t index) const override { return &Get(field)[index]; }
    void* Append(void* field) const override { return &Get(field).emplace_back(); }
    void Clear(void* field) const override { Get(field).clear(); }

private:
    static C& Get(void* field) { return *static_cast<C*>(field); }
};

template <class T>
class MapValueOf final : public MapValue {
public:
    using Map = std::map<std::string, T, std::less<>>;
    constexpr MapValueOf() : MapValue(ValueKind::Map) {}
    void Copy(void* to, const void* from) const override { Get(to) = *static_cast<const Map*>(from); }
    const ValueType& Item() const override { return TypeOfValue<T>(); }
    std::vector<std::pair<std::string, void*>> Items(void* field) const override {
        std::vector<std::pair<std::string, void*>> items;
        for (auto& [key, value] : Get(field)) items.emplace_back(key, &value);
        return items;
    }
    void* At(void* field, const std::string& key) const override { return &Get(field)[key]; }
    void Clear(void* field) const override { Get(field).clear(); }

private:
    static Map& Get(void* field) { return *static_cast<Map*>(field); }
};

template <class T>
class OptionalValueOf final : public OptionalValue {
public:
    constexpr OptionalValueOf() : OptionalValue(ValueKind::Optional) {}
    void Copy(void* to, const void* from) const override {
        Of(to) = *static_cast<const std::optional<T>*>(from);
    }
    const ValueType& Item() const override { return TypeOfValue<T>(); }
    void* Get(void* field) const override { return Of(field) ? &*Of(field) : nullptr; }
    void* Make(void* field) const override { return Of(field) ? &*Of(field) : &Of(field).emplace(); }
    void Clear(void* field) const override { Of(field).reset(); }

private:
    static std::optional<T>& Of(void* field) { return *static_cast<std::optional<T>*>(field); }
};

template <class T>
class RecordValueOf final : public RecordValue {
public:
    constexpr RecordValueOf() : RecordValue(ValueKind::Record) {}
    void Copy(void* to, const void* from) const override {
        *static_cast<T*>(to) = *static_cast<const T*>(from);
    }
    void Visit(void* record, Visitor& visit) const override { static_cast<T*>(record)->Fields(visit); }
};

template <class V>
const ValueType& OnlyOne() {
    static const V type;
    return type;
}

template <class T>
requires std::is_integral_v<T>
struct ValueTypeOf<T> {
    static const ValueType& Get() { return OnlyOne<WholeValueOf<T>>(); }
};
template <class T>
requires std::is_floating_point_v<T>
struct ValueTypeOf<T> {
    static const ValueType& Get() { return OnlyOne<NumberValueOf<T>>(); }
};
template <class T>
requires std::is_enum_v<T>
struct ValueTypeOf<T> {
    static const ValueType& Get() { return OnlyOne<EnumValueOf<T>>(); }
};
template <HasFields T>
struct ValueTypeOf<T> {
    static const ValueType& Get() { return OnlyOne<RecordValueOf<T>>(); }
};
template <>
struct ValueTypeOf<std::string> {
    static const ValueType& Get() { return OnlyOne<TextValue>(); }
};
template <>
struct ValueTypeOf<Curve> {
    static const ValueType& Get() { return OnlyOne<CurveValue>(); }
};
template <class T>
struct ValueTypeOf<std::vector<T>> {
    static const ValueType& Get() { return OnlyOne<ListValueOf<std::vector<T>, T>>(); }
};
template <class T>
struct ValueTypeOf<std::map<std::string, T, std::less<>>> {
    static const ValueType& Get() { return OnlyOne<MapValueOf<T>>(); }
};
template <class T>
struct ValueTypeOf<std::optional<T>> {
    static const ValueType& Get() { return OnlyOne<OptionalValueOf<T>>(); }
};

/// The description of a struct that holds only floats.
template <class T, ValueKind Kind = ValueKind::Floats>
struct FloatsType {
    static_assert(std::is_trivially_copyable_v<T> && sizeof(T) % sizeof(float) == 0);
    static const ValueType& Get() {
        static const FloatsValue type(Kind, sizeof(T) / sizeof(float));
        return type;
    }
};
template <>
struct ValueTypeOf<Vec2> : FloatsType<Vec2> {};
template <>
struct ValueTypeOf<Edges> : FloatsType<Edges> {};
template <>
struct ValueTypeOf<Box> : FloatsType<Box> {};
template <>
struct ValueTypeOf<Color> : FloatsType<Color, ValueKind::Color> {};

}  // namespace engine
