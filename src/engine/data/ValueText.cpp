#include "engine/data/ValueText.h"

#include "engine/base/Format.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>

namespace engine {

namespace {

// Returns the next word of a text and removes it from there.
std::string_view NextWord(std::string_view& text) {
    text = Trim(text);
    const std::size_t end = std::min(text.find_first_of(" \t\n\r,"), text.size());
    const std::string_view word = text.substr(0, end);
    text.remove_prefix(std::min(text.size(), end + (end < text.size() ? 1 : 0)));
    return word;
}

bool ReadFloats(float* to, int count, std::string_view text) {
    std::array<float, 16> values{};
    if (count > static_cast<int>(values.size())) return false;
    for (int i = 0; i < count; ++i) {
        double number = 0;
        if (!ParseNumber(NextWord(text), number)) return false;
        values[i] = static_cast<float>(number);
    }
    if (!Trim(text).empty()) return false;
    std::copy_n(values.begin(), count, to);
    return true;
}

bool ReadEnum(const EnumValue& type, void* field, std::string_view text) {
    const auto names = type.Names();
    std::int64_t value = 0;
    while (!text.empty() || !type.AreFlags()) {  // an empty text means no flags
        const std::string_view name = Trim(type.AreFlags() ? TakeUntil('|', text) : text);
        const auto row = std::ranges::find_if(names, [&](auto& n) { return n.second == name; });
        if (row == names.end()) return false;
        value |= row->first;
        if (!type.AreFlags()) break;
    }
    type.Set(field, value);
    return true;
}

std::string EnumText(const EnumValue& type, const void* field) {
    const std::int64_t value = type.Get(field);
    std::string text;
    for (const auto& [known, name] : type.Names()) {
        if (!type.AreFlags() && known == value) return std::string(name);
        if (type.AreFlags() && known != 0 && (value & known) == known) {
            text += (text.empty() ? "" : "|") + std::string(name);
        }
    }
    return text.empty() && !type.AreFlags() ? std::to_string(value) : text;
}

bool ReadCurve(Curve& curve, std::string_view text) {
    std::array<float, 4> points{};
    if (ReadFloats(points.data(), 4, text)) {
        curve = Curve(points[0], points[1], points[2], points[3]);
        return true;
    }
    const auto ease = FromName<Ease>(NextWord(text));
    if (!ease) return false;
    double overshoot = static_cast<double>(Curve::DefaultOvershoot);
    if (!Trim(text).empty() && !ParseNumber(Trim(text), overshoot)) return false;
    curve = Curve(*ease, static_cast<float>(overshoot));
    return true;
}

std::string FloatsText(const float* values, int count) {
    std::string text;
    for (int i = 0; i < count; ++i) text += (i ? " " : "") + ToText(values[i]);
    return text;
}

class FieldsToText final : public Visitor {
public:
    std::string Text;
    void OnField(std::string_view name, const ValueType& type, void* field) override {
        Text += (Text.empty() ? "" : " ") + std::string(name) + "=" + ValueToText(type, field);
    }
};

/// Says, for error messages, what a text for this type of field looks like.
std::string FormOf(const ValueType& type) {
    switch (type.Kind) {
    case ValueKind::Bool:
        return "true or false";
    case ValueKind::Whole:
        return "a whole number";
    case ValueKind::Number:
        return "a number";
    case ValueKind::Floats:
        return std::to_string(type.As<FloatsValue>().Count) + " numbers";
    case ValueKind::Color:
        return "a color such as #2E6FD0";
    case ValueKind::Enum:
        return "one of " +
               Join(type.As<EnumValue>().Names(), ", ", [](const auto& name) { return name.second; });
    default:
        return {};
    }
}

}  // namespace

std::string_view Trim(std::string_view text) {
    const std::size_t start = text.find_first_not_of(" \t\n\r");
    if (start == std::string_view::npos) return {};
    return text.substr(start, text.find_last_not_of(" \t\n\r") - start + 1);
}

std::string_view TakeUntil(char end, std::string_view& text) {
    const std::string_view piece = text.substr(0, text.find(end));
    text.remove_prefix(std::min(piece.size() + 1, text.size()));
    return piece;
}

bool ParseNumber(std::string_view text, double& number) {
    double value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (text.empty() || error != std::errc() || end != text.data() + text.size() || !std::isfinite(value) ||
        std::fabs(value) > 3e38) {
        return false;
    }
    number = value;
    return true;
}

bool ParseWhole(std::string_view text, std::int64_t& number) {
    std::int64_t value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (text.empty() || error != std::errc() || end != text.data() + text.size()) return false;
    number = value;
    return true;
}

bool ValueFromText(const ValueType& type, void* field, std::string_view text) {
    switch (type.Kind) {
    case ValueKind::Bool:
        if (text != "true" && text != "false") return false;
        return type.As<WholeValue>().Set(field, text == "true");
    case ValueKind::Whole: {
        std::int64_t number = 0;
        return ParseWhole(Trim(text), number) && type.As<WholeValue>().Set(field, number);
    }
    case ValueKind::Number: {
        double number = 0;
        if (!ParseNumber(Trim(text), number)) return false;
        type.As<NumberValue>().Set(field, number);
        return true;
    }
    case ValueKind::Text:
        TextValue::Get(field) = text;
        return true;
    case ValueKind::Enum:
        return ReadEnum(type.As<EnumValue>(), field, Trim(text));
    case ValueKind::Color:
        if (const auto color = Color::FromHex(Trim(text))) {
            *static_cast<Color*>(field) = *color;
            return true;
        }
        [[fallthrough]];
    case ValueKind::Floats:
        return ReadFloats(static_cast<float*>(field), type.As<FloatsValue>().Count, text);
    case ValueKind::Curve:
        return ReadCurve(CurveValue::Get(field), text);
    default:
        return false;
    }
}

std::string FaultOfText(const ValueType& type, std::string_view text) {
    std::int64_t whole = 0;
    if (type.Kind == ValueKind::Whole && ParseWhole(text, whole))
        return Format("'{0}' is too small or too large", text);
    const std::string form = FormOf(type);
    return Format("can't read '{0}'{1}", text, form.empty() ? "" : "; it should be " + form);
}

std::string ValueToText(const ValueType& type, const void* constField) {
    // `ValueType` takes only writable fields, even for reading. This function changes nothing.
    void* field = const_cast<void*>(constField);
    switch (type.Kind) {
    case ValueKind::Bool:
        return type.As<WholeValue>().Get(field) ? "true" : "false";
    case ValueKind::Whole:
        return std::to_string(type.As<WholeValue>().Get(field));
    case ValueKind::Number:
        return ToText(static_cast<float>(type.As<NumberValue>().Get(field)));
    case ValueKind::Text:
        return TextValue::Get(constField);
    case ValueKind::Enum:
        return EnumText(type.As<EnumValue>(), field);
    case ValueKind::Color:
        return static_cast<const Color*>(constField)->ToHex();
    case ValueKind::Floats:
        return FloatsText(static_cast<float*>(field), type.As<FloatsValue>().Count);
    case ValueKind::Curve: {
        const Curve& curve = CurveValue::Get(field);
        if (curve.IsBezier()) return FloatsText(curve.Points().data(), 4);
        const std::string name(NameOf(curve.GetEase()));
        return curve.Overshoot() == Curve::DefaultOvershoot ? name : name + " " + ToText(curve.Overshoot());
    }
    case ValueKind::List: {
        const auto& list = type.As<ListValue>();
        std::string text;
        for (std::size_t i = 0; i < list.Size(field); ++i) {
            text += (i ? "; " : "") + ValueToText(list.Item(), list.At(field, i));
        }
        return text;
    }
    case ValueKind::Map: {
        std::string text;
        for (const auto& [key, value] : type.As<MapValue>().Items(field)) {
            text += (text.empty() ? "" : "; ") + key + ": " + ValueToText(type.As<MapValue>().Item(), value);
        }
        return text;
    }
    case ValueKind::Optional: {
        const void* value = type.As<OptionalValue>().Get(field);
        return value ? ValueToText(type.As<OptionalValue>().Item(), value) : "";
    }
    case ValueKind::Record: {
        FieldsToText visitor;
        type.As<RecordValue>().Visit(field, visitor);
        return "{" + visitor.Text + "}";
    }
    case ValueKind::Asset:
        return type.As<AssetValue>().Name(field);
    case ValueKind::Reference:
        return type.As<ReferenceValue>().TargetNode(field) ? "set" : "";
    }
    return {};
}

}  // namespace engine
