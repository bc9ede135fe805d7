#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

namespace engine {

/// A text or number that `Format` writes in place of a placeholder such as {0}.
class FormatValue {
public:
    FormatValue(std::string_view text) : _value(text) {}
    FormatValue(const std::string& text) : _value(std::string_view(text)) {}
    FormatValue(const char* text) : _value(std::string_view(text)) {}
    template <class T>
    requires std::is_integral_v<T> FormatValue(T number) : _value(static_cast<std::int64_t>(number)) {}
    FormatValue(double number) : _value(number) {}

    std::string Show(std::string_view form) const;

private:
    std::variant<std::string_view, std::int64_t, double> _value;
};

std::string FormatList(std::string_view pattern, std::initializer_list<FormatValue> values);

/// Replaces placeholders such as {0}, {1:00}, {0:0.00} and {0:X2} by the values. Never throws, and ignores
/// the system's language. Broken placeholders and those without a value stay in the text.
template <class... A>
std::string Format(std::string_view pattern, const A&... values) {
    return FormatList(pattern, {FormatValue(values)...});
}

/// The shortest text that reads back as the same number. It has a dot, and no exponent for numbers of usual
/// size.
std::string ToText(double number);
std::string ToText(float number);

}  // namespace engine
