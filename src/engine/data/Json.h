#pragma once

#include "engine/base/Result.h"
#include "engine/data/Fields.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

/// A JSON value. Objects keep the order of their members.
class Json {
public:
    using List = std::vector<Json>;
    using Object = std::vector<std::pair<std::string, Json>>;

    Json() = default;
    Json(std::nullptr_t) {}
    Json(bool value) : _value(value) {}
    template <class T>
    requires std::is_integral_v<T> Json(T value) : _value(static_cast<std::int64_t>(value)) {}
    Json(double value) : _value(value) {}
    Json(std::string value) : _value(std::move(value)) {}
    Json(std::string_view value) : _value(std::string(value)) {}
    Json(const char* value) : _value(std::string(value)) {}
    Json(List value) : _value(std::move(value)) {}
    Json(Object value) : _value(std::move(value)) {}

    bool IsNull() const { return std::holds_alternative<std::monostate>(_value); }
    bool IsBool() const { return std::holds_alternative<bool>(_value); }
    bool IsNumber() const { return IsWhole() || std::holds_alternative<double>(_value); }
    bool IsWhole() const { return std::holds_alternative<std::int64_t>(_value); }
    bool IsText() const { return std::holds_alternative<std::string>(_value); }
    bool IsList() const { return std::holds_alternative<List>(_value); }
    bool IsObject() const { return std::holds_alternative<Object>(_value); }

    /// Return the value as a certain type, or `other` if the value has another type.
    bool Bool(bool other = false) const;
    std::int64_t Whole(std::int64_t other = 0) const;  // also reads numbers like 2.0
    double Number(double other = 0) const;
    std::string Text(std::string_view other = {}) const;
    /// The parts of a list or an object. Empty if the value is neither.
    const List& Items() const;
    const Object& Members() const;

    /// The member of an object with this name. Without one, `Find` returns none and `[]` a null value, so
    /// `json["a"]["b"]` works on any value.
    const Json* Find(std::string_view name) const;
    const Json& operator[](std::string_view name) const;
    /// Add a member to an object or an item to a list. A null value becomes an object or a list first.
    Json& Set(std::string_view name, Json value);
    Json& Append(Json value);

    /// Writes JSON on one line, or with `indent` on several lines: values inside others are indented by so
    /// many more blanks. Numbers that JSON doesn't have, such as infinity, become null.
    std::string Write(int indent = 0) const;
    static Result<Json> Parse(std::string_view text);  // at most 64 objects inside each other

    bool operator==(const Json&) const = default;

private:
    std::variant<std::monostate, bool, std::int64_t, double, std::string, List, Object> _value;
};

/// A text in quotes, as JSON has it, with special characters escaped.
std::string JsonQuote(std::string_view text);

Json ValueToJson(const ValueType& type, const void* field);
/// Reads a field from JSON. Unknown members are ignored. Fields that are missing or unreadable there keep
/// their value.
void ValueFromJson(const ValueType& type, void* field, const Json& json);

template <HasFields T>
std::string ToJson(const T& object) {
    return ValueToJson(TypeOfValue<T>(), &object).Write();
}
template <class T>
Result<T> FromJson(std::string_view text) {
    const auto json = Json::Parse(text);
    if (!json) return Fail(json.Fault());
    if (HasFields<T> && !json->IsObject()) return Fail("the text holds no object");
    T object{};
    ValueFromJson(TypeOfValue<T>(), &object, *json);
    return object;
}

}  // namespace engine
