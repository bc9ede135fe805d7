#pragma once

#include "engine/data/Fields.h"

#include <concepts>
#include <functional>
#include <string>
#include <string_view>
#include <utility>

namespace engine {

/// Reads what stands as one text: numbers, names, vectors, colours, curves. False leaves the field as it was.
/// Lists, records, references and assets are read elsewhere.
bool ValueFromText(const ValueType& type, void* field, std::string_view text);

/// The same text as a template would hold. Lists are joined by semicolons; records show as {a=1 b=2}.
std::string ValueToText(const ValueType& type, const void* field);

std::string_view Trim(std::string_view text);
/// Takes the next piece off a row of them, and the character behind it.
std::string_view TakeUntil(char end, std::string_view& text);
bool ParseNumber(std::string_view text, double& number);  // finite, the whole text
bool ParseWhole(std::string_view text, std::int64_t& number);
/// False also for a number that has no room there.
template <std::integral T>
bool ParseWhole(std::string_view text, T& number) {
    std::int64_t whole = 0;
    const bool isRead = ParseWhole(text, whole) && std::in_range<T>(whole);
    if (isRead) number = static_cast<T>(whole);
    return isRead;
}

/// "a, b"; what isn't a text yet is made one.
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
