#include "engine/data/Json.h"

#include "engine/base/Format.h"
#include "engine/base/Utf8.h"
#include "engine/data/ValueText.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {

namespace {

constexpr int MaxNesting = 64;

class Parser {
public:
    explicit Parser(std::string_view text) : _text(text) {}

    Result<Json> Run() {
        Json json;
        if (!Value(json, 0)) return Error();
        Skip();
        if (_at != _text.size()) {
            _fault = "more text after the value";
            return Error();
        }
        return json;
    }

private:
    Result<Json> Error() const {
        const auto line = 1 + std::ranges::count(_text.substr(0, _at), '\n');
        return Fail(Format("JSON, line {0}: {1}", line, _fault));
    }
    bool Stop(const char* fault) {
        if (_fault.empty()) _fault = fault;
        return false;
    }
    void Skip() {
        while (_at < _text.size() && std::string_view(" \t\r\n").find(_text[_at]) != std::string_view::npos)
            ++_at;
    }
    bool Take(char c) {
        Skip();
        if (_at >= _text.size() || _text[_at] != c) return false;
        ++_at;
        return true;
    }
    bool TakeWord(std::string_view word) {
        if (!_text.substr(_at).starts_with(word)) return false;
        _at += word.size();
        return true;
    }

    bool Value(Json& json, int depth) {
        if (depth > MaxNesting) return Stop("nested too deeply");
        Skip();
        if (_at >= _text.size()) return Stop("the text ends early");
        const char c = _text[_at];
        if (c == '{') return ObjectValue(json, depth);
        if (c == '[') return ListValue(json, depth);
        if (c == '"') {
            std::string text;
            if (!TextValue(text)) return false;
            json = std::move(text);
            return true;
        }
        if (TakeWord("true")) {
            json = true;
        } else if (TakeWord("false")) {
            json = false;
        } else if (TakeWord("null")) {
            json = nullptr;
        } else {
            return NumberValue(json);
        }
        return true;
    }
    bool ObjectValue(Json& json, int depth) {
        ++_at;
        Json::Object members;
        if (!Take('}')) {
            do {
                Skip();
                auto& [name, value] = members.emplace_back();
                if (_at >= _text.size() || _text[_at] != '"') return Stop("a member has no name");
                if (!TextValue(name)) return false;
                if (!Take(':')) return Stop("':' is missing");
                if (!Value(value, depth + 1)) return false;
            } while (Take(','));
            if (!Take('}')) return Stop("',' or '}' is missing");
        }
        json = std::move(members);
        return true;
    }
    bool ListValue(Json& json, int depth) {
        ++_at;
        Json::List items;
        if (!Take(']')) {
            do {
                if (!Value(items.emplace_back(), depth + 1)) return false;
            } while (Take(','));
            if (!Take(']')) return Stop("',' or ']' is missing");
        }
        json = std::move(items);
        return true;
    }
    bool Hex(std::uint32_t& code) {
        const char* from = _text.data() + _at;
        if (_at + 4 > _text.size() || std::from_chars(from, from + 4, code, 16).ptr != from + 4) {
            return Stop("bad \\u");
        }
        _at += 4;
        return true;
    }
    bool TextValue(std::string& text) {
        ++_at;
        while (_at < _text.size()) {
            const char c = _text[_at++];
            if (c == '"') return true;
            if (static_cast<unsigned char>(c) < 32) return Stop("a control character in a text");
            if (c != '\\') {
                text += c;
                continue;
            }
            if (_at >= _text.size()) break;
            const char escape = _text[_at++];
            static constexpr std::string_view letters = "\"\\/bfnrt", values = "\"\\/\b\f\n\r\t";
            if (const std::size_t at = letters.find(escape); at != std::string_view::npos) {
                text += values[at];
                continue;
            }
            if (escape != 'u') return Stop("an unknown escape");
            std::uint32_t code = 0;
            if (!Hex(code)) return false;
            if (code >= 0xD800 && code < 0xDC00 && TakeWord("\\u")) {
                std::uint32_t low = 0;
                if (!Hex(low)) return false;
                code = low >= 0xDC00 && low < 0xE000 ? 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00)
                                                     : 0xFFFD;
            } else if (code >= 0xD800 && code < 0xE000) {
                code = 0xFFFD;
            }
            AppendUtf8(text, code);
        }
        return Stop("a text has no end");
    }
    bool NumberValue(Json& json) {
        const std::size_t end = std::min(_text.find_first_not_of("+-.0123456789eE", _at), _text.size());
        const std::string_view word = _text.substr(_at, end - _at);
        std::int64_t whole = 0;
        double number = 0;
        if (word.empty() || (word[0] != '-' && (word[0] < '0' || word[0] > '9'))) return Stop("no value");
        if (ParseWhole(word, whole)) {
            json = whole;
        } else if (const auto [stop, error] = std::from_chars(word.data(), word.data() + word.size(), number);
                   error == std::errc() && stop == word.data() + word.size()) {
            json = number;
        } else {
            return Stop("not a number");
        }
        _at = end;
        return true;
    }

    std::string_view _text;
    std::size_t _at = 0;
    std::string _fault;
};

void WriteTo(std::string& text, const Json& json, int indent, int depth) {
    const auto newLine = [&](int levels) {
        if (indent) text += "\n" + std::string(static_cast<std::size_t>(indent * levels), ' ');
    };
    if (json.IsNull()) {
        text += "null";
    } else if (json.IsBool()) {
        text += json.Bool() ? "true" : "false";
    } else if (json.IsWhole()) {
        text += std::to_string(json.Whole());
    } else if (json.IsNumber()) {
        text += std::isfinite(json.Number()) ? ToText(json.Number()) : "null";
    } else if (json.IsText()) {
        text += JsonQuote(json.Text());
    } else if (json.IsList()) {
        text += '[';
        bool first = true;
        for (const Json& item : json.Items()) {
            if (!std::exchange(first, false)) text += ',';
            newLine(depth + 1);
            WriteTo(text, item, indent, depth + 1);
        }
        if (!first) newLine(depth);
        text += ']';
    } else {
        text += '{';
        bool first = true;
        for (const auto& [name, value] : json.Members()) {
            if (!std::exchange(first, false)) text += ',';
            newLine(depth + 1);
            text += JsonQuote(name) + (indent ? ": " : ":");
            WriteTo(text, value, indent, depth + 1);
        }
        if (!first) newLine(depth);
        text += '}';
    }
}

class JsonFieldWriter final : public Visitor {
public:
    Json Object = Json::Object();
    void OnField(std::string_view name, const ValueType& type, void* field) override {
        if (type.Kind == ValueKind::Optional && !type.As<OptionalValue>().Get(field)) return;
        Object.Set(name, ValueToJson(type, field));
    }
};

class JsonFieldReader final : public Visitor {
public:
    explicit JsonFieldReader(const Json& json) : _json(json) {}
    void OnField(std::string_view name, const ValueType& type, void* field) override {
        if (const Json* value = _json.Find(name)) ValueFromJson(type, field, *value);
    }

private:
    const Json& _json;
};

}  // namespace

bool Json::Bool(bool other) const {
    const bool* value = std::get_if<bool>(&_value);
    return value ? *value : other;
}

std::int64_t Json::Whole(std::int64_t other) const {
    if (const auto* whole = std::get_if<std::int64_t>(&_value)) return *whole;
    const double* number = std::get_if<double>(&_value);
    return number && std::trunc(*number) == *number && std::fabs(*number) < 9e18
               ? static_cast<std::int64_t>(*number)
               : other;
}

double Json::Number(double other) const {
    if (const auto* whole = std::get_if<std::int64_t>(&_value)) return static_cast<double>(*whole);
    const double* number = std::get_if<double>(&_value);
    return number ? *number : other;
}

std::string Json::Text(std::string_view other) const {
    const auto* value = std::get_if<std::string>(&_value);
    return value ? *value : std::string(other);
}

const Json::List& Json::Items() const {
    static const List none;
    const List* value = std::get_if<List>(&_value);
    return value ? *value : none;
}

const Json::Object& Json::Members() const {
    static const Object none;
    const Object* value = std::get_if<Object>(&_value);
    return value ? *value : none;
}

const Json* Json::Find(std::string_view name) const {
    const auto& members = Members();
    const auto at = std::ranges::find_if(members, [&](auto& m) { return m.first == name; });
    return at == members.end() ? nullptr : &at->second;
}

const Json& Json::operator[](std::string_view name) const {
    static const Json none;
    const Json* found = Find(name);
    return found ? *found : none;
}

Json& Json::Set(std::string_view name, Json value) {
    if (!IsObject()) _value = Object();
    auto& members = std::get<Object>(_value);
    const auto at = std::ranges::find_if(members, [&](auto& m) { return m.first == name; });
    if (at != members.end()) return at->second = std::move(value);
    return members.emplace_back(std::string(name), std::move(value)).second;
}

Json& Json::Append(Json value) {
    if (!IsList()) _value = List();
    return std::get<List>(_value).emplace_back(std::move(value));
}

std::string Json::Write(int indent) const {
    std::string text;
    WriteTo(text, *this, indent, 0);
    return text;
}

Result<Json> Json::Parse(std::string_view text) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    return Parser(text).Run();
}

std::string JsonQuote(std::string_view text) {
    std::string quoted = "\"";
    for (const char c : text) {
        switch (c) {
        case '"':
            quoted += "\\\"";
            break;
        case '\\':
            quoted += "\\\\";
            break;
        case '\n':
            quoted += "\\n";
            break;
        case '\r':
            quoted += "\\r";
            break;
        case '\t':
            quoted += "\\t";
            break;
        default:
            if (static_cast<unsigned char>(c) < 32) {
                quoted += Format("\\u{0:X4}", static_cast<int>(c));
            } else {
                quoted += c;
            }
        }
    }
    return quoted + '"';
}

Json ValueToJson(const ValueType& type, const void* constField) {
    // `ValueType` takes only writable fields, even for reading. This function changes nothing.
    void* field = const_cast<void*>(constField);
    switch (type.Kind) {
    case ValueKind::Bool:
        return type.As<WholeValue>().Get(field) != 0;
    case ValueKind::Whole:
        return type.As<WholeValue>().Get(field);
    case ValueKind::Number:
        return type.As<NumberValue>().Get(field);
    case ValueKind::Floats: {
        Json list = Json::List();
        for (int i = 0; i < type.As<FloatsValue>().Count; ++i) {
            list.Append(static_cast<double>(static_cast<const float*>(constField)[i]));
        }
        return list;
    }
    case ValueKind::List: {
        const auto& list = type.As<ListValue>();
        Json items = Json::List();
        for (std::size_t i = 0; i < list.Size(field); ++i) {
            items.Append(ValueToJson(list.Item(), list.At(field, i)));
        }
        return items;
    }
    case ValueKind::Map: {
        Json object = Json::Object();
        for (const auto& [key, value] : type.As<MapValue>().Items(field)) {
            object.Set(key, ValueToJson(type.As<MapValue>().Item(), value));
        }
        return object;
    }
    case ValueKind::Optional: {
        const void* value = type.As<OptionalValue>().Get(field);
        return value ? ValueToJson(type.As<OptionalValue>().Item(), value) : Json();
    }
    case ValueKind::Record: {
        JsonFieldWriter writer;
        type.As<RecordValue>().Visit(field, writer);
        return writer.Object;
    }
    default:
        return ValueToText(type, field);
    }
}

void ValueFromJson(const ValueType& type, void* field, const Json& json) {
    switch (type.Kind) {
    case ValueKind::Bool:
        if (json.IsBool()) (void)type.As<WholeValue>().Set(field, json.Bool());
        return;
    case ValueKind::Whole:
        if (json.IsNumber())
            (void)type.As<WholeValue>().Set(field, json.Whole(type.As<WholeValue>().Get(field)));
        return;
    case ValueKind::Number:
        if (json.IsNumber()) type.As<NumberValue>().Set(field, json.Number());
        return;
    case ValueKind::Enum:
        if (json.IsWhole()) {
            type.As<EnumValue>().Set(field, json.Whole());
            return;
        }
        break;
    case ValueKind::Floats:
        if (json.IsList() && static_cast<int>(json.Items().size()) == type.As<FloatsValue>().Count) {
            auto* to = static_cast<float*>(field);
            for (const Json& item : json.Items()) *to++ = static_cast<float>(item.Number());
            return;
        }
        break;
    case ValueKind::List: {
        if (!json.IsList()) return;
        const auto& list = type.As<ListValue>();
        list.Clear(field);
        for (const Json& item : json.Items()) ValueFromJson(list.Item(), list.Append(field), item);
        return;
    }
    case ValueKind::Map: {
        if (!json.IsObject()) return;
        const auto& map = type.As<MapValue>();
        map.Clear(field);
        for (const auto& [key, value] : json.Members()) ValueFromJson(map.Item(), map.At(field, key), value);
        return;
    }
    case ValueKind::Optional: {
        const auto& optional = type.As<OptionalValue>();
        if (json.IsNull()) {
            optional.Clear(field);
        } else {
            ValueFromJson(optional.Item(), optional.Make(field), json);
        }
        return;
    }
    case ValueKind::Record: {
        JsonFieldReader reader(json);
        type.As<RecordValue>().Visit(field, reader);
        return;
    }
    default:
        break;
    }
    if (json.IsText()) (void)ValueFromText(type, field, json.Text());
}

}  // namespace engine
