#pragma once

#include "engine/data/Fields.h"

#include <concepts>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

/// Reads a value that is written as one text: a number, name, vector, color or curve. Returns false if that
/// fails, and leaves the field as it was. Lists, records, optional values, references and assets are read
/// elsewhere.
bool ValueFromText(const ValueType& type, void* field, std::string_view text);

/// Says why `ValueFromText` failed: "can't read 'blue'; it should be a color such as #2E6FD0".
std::string FaultOfText(const ValueType& type, std::string_view text);

/// Writes a value as a template would. Lists are joined by semicolons, records look like {a=1 b=2}.
std::string ValueToText(const ValueType& type, const void* field);

std::string_view Trim(std::string_view text);
/// Returns the text up to the character `end`, and removes both from `text`.
std::string_view TakeUntil(char end, std::string_view& text);
bool ParseNumber(std::string_view text, double& number);  // the whole text must be a finite number
bool ParseWhole(std::string_view text, std::int64_t& number);
/// Reads a whole number. Returns false also if it is too large for its type.
template <std::integral T>
bool ParseWhole(std::string_view text, T& number) {
    std::int64_t whole = 0;
    const bool isRead = ParseWhole(text, whole) && std::in_range<T>(whole);
    if (isRead) number = static_cast<T>(whole);
    return isRead;
}

/// Joins items like "a, b". `toText` turns each into a text if it isn't one.
template <class List, class ToText = std::identity>
std::string Join(const List& list, std::string_view between, ToText toText = {}) {
    std::string text;
    for (const auto& each : list) {
        if (!text.empty()) text += between;
        text += std::invoke(toText, each);
    }
    return text;
}

}  // namespace engine
