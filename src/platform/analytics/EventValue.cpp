#include "platform/analytics/EventValue.h"

#include "engine/data/Json.h"

#include <array>
#include <charconv>
#include <cmath>

namespace platform {

namespace {

std::string Number(double value, int digits) {
    if (!std::isfinite(value)) return "null";
    std::array<char, 40> text;
    const auto end =
        std::to_chars(text.data(), text.data() + text.size(), value, std::chars_format::general, digits).ptr;
    std::string number(text.data(), end);
    if (const auto exponent = number.find('e'); exponent != std::string::npos) number[exponent] = 'E';
    return number;
}

}  // namespace

EventValue::EventValue(float value) : _json(Number(value, 7)), _isFraction(true) {}
EventValue::EventValue(double value) : _json(Number(value, 15)), _isFraction(true) {}
EventValue::EventValue(engine::Date value) : EventValue(value.Format("MM/dd/yyyy HH:mm:ss")) {}
EventValue::EventValue(std::string_view value) : _json(engine::JsonQuote(value)) {}

}  // namespace platform
