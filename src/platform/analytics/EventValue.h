#pragma once

#include "engine/base/Date.h"
#include "engine/base/EnumNames.h"

#include <concepts>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace platform {

/// A value of an analytics event in the form in which it is sent. Numbers and bools are plain, everything
/// else is quoted text. An enum is sent by its name, a missing text as an empty one.
class EventValue {
public:
    EventValue(bool value) : _json(value ? "true" : "false") {}
    template <std::integral T>
    EventValue(T value) : _json(std::to_string(value)) {}
    EventValue(float value);   // sent with up to 7 digits
    EventValue(double value);  // sent with up to 15 digits
    EventValue(engine::Date value);
    EventValue(std::string_view value);
    EventValue(const std::string& value) : EventValue(std::string_view(value)) {}
    EventValue(const char* value) : EventValue(std::string_view(value)) {}
    EventValue(const std::optional<std::string>& value) : EventValue(value ? *value : std::string()) {}
    template <engine::HasNames E>
    EventValue(E value) : EventValue(engine::NameOf(value)) {}

    const std::string& Json() const { return _json; }
    /// Whether the value is a float or a double. This is also true for 3.0, although it is sent as "3".
    bool IsFraction() const { return _isFraction; }

private:
    std::string _json;
    bool _isFraction = false;
};

/// The parameters of an event, in the order in which they are sent.
using EventParams = std::vector<std::pair<std::string, EventValue>>;

}  // namespace platform
