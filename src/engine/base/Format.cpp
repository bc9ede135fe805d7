#include "engine/base/Format.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>

namespace engine {

namespace {

std::string PadDigits(std::string digits, std::size_t width) {
    const std::size_t sign = digits.starts_with('-') ? 1 : 0;
    if (digits.size() - sign < width) digits.insert(sign, width - (digits.size() - sign), '0');
    return digits;
}

template <class T>
std::string Shortest(T number) {
    std::array<char, 400> text;
    const double size = std::fabs(static_cast<double>(number));
    const auto format =
        size != 0 && (size < 1e-5 || size >= 1e15) ? std::chars_format::general : std::chars_format::fixed;
    const auto end = std::to_chars(text.data(), text.data() + text.size(), number, format).ptr;
    return {text.data(), end};
}

std::string Fixed(double number, int decimals) {
    std::array<char, 400> text;
    const auto end =
        std::to_chars(text.data(), text.data() + text.size(), number, std::chars_format::fixed, decimals).ptr;
    return {text.data(), end};
}

}  // namespace

std::string ToText(double number) {
    return Shortest(number);
}
std::string ToText(float number) {
    return Shortest(number);
}

std::string FormatValue::Show(std::string_view form) const {
    if (const auto* text = std::get_if<std::string_view>(&_value)) return std::string(*text);
    const auto* whole = std::get_if<std::int64_t>(&_value);
    if (whole && (form.starts_with('X') || form.starts_with('x'))) {
        std::array<char, 20> text;
        const auto bits = static_cast<std::uint64_t>(*whole);
        std::string digits(text.data(), std::to_chars(text.data(), text.data() + text.size(), bits, 16).ptr);
        if (form[0] == 'X') {
            std::ranges::transform(digits, digits.begin(), [](char c) {
                return c >= 'a' ? static_cast<char>(c - 'a' + 'A') : c;
            });
        }
        int width = 0;
        std::from_chars(form.data() + 1, form.data() + form.size(), width);
        return PadDigits(digits, static_cast<std::size_t>(std::clamp(width, 0, 64)));
    }
    if (form.empty()) return whole ? std::to_string(*whole) : ToText(std::get<double>(_value));

    const std::size_t dot = form.find('.');
    const std::string_view before = form.substr(0, dot);
    const auto width = static_cast<std::size_t>(std::ranges::count(before, '0'));
    const int decimals = dot == std::string_view::npos ? 0 : static_cast<int>(form.size() - dot - 1);
    const double number = whole ? static_cast<double>(*whole) : std::get<double>(_value);
    if (whole && decimals == 0) return PadDigits(std::to_string(*whole), width);
    std::string text = Fixed(number, std::min(decimals, 20));
    const std::size_t point = std::min(text.find('.'), text.size());
    return PadDigits(text.substr(0, point), width) + text.substr(point);
}

std::string FormatList(std::string_view pattern, std::initializer_list<FormatValue> values) {
    std::string text;
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        const std::size_t end = pattern[i] == '{' ? pattern.find('}', i) : std::string_view::npos;
        if (end != std::string_view::npos) {
            const std::string_view inner = pattern.substr(i + 1, end - i - 1);
            const std::size_t colon = std::min(inner.find(':'), inner.size());
            std::size_t index = 0;
            const auto [stop, error] = std::from_chars(inner.data(), inner.data() + colon, index);
            if (error == std::errc() && stop == inner.data() + colon && index < values.size()) {
                const std::string_view form =
                    colon < inner.size() ? inner.substr(colon + 1) : std::string_view();
                text += values.begin()[index].Show(form);
                i = end;
                continue;
            }
        }
        text += pattern[i];
    }
    return text;
}

}  // namespace engine
