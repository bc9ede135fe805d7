#include "core/data/IDataProvider.h"

#include "engine/data/Json.h"
#include "engine/data/ValueText.h"

namespace core {

bool IDataProvider::Read(const std::string& text, const engine::ValueType& type, void* value) {
    using enum engine::ValueKind;
    if (text.empty()) return false;
    if (type.Kind == Text) {
        engine::TextValue::Get(value) = text;
        return true;
    }
    if (type.Kind == Bool) {
        const bool isTrue = text == "True" || text == "true";
        if (!isTrue && text != "False" && text != "false") return false;
        return type.As<engine::WholeValue>().Set(value, isTrue);
    }
    if (type.Kind == Whole || type.Kind == Number) return engine::ValueFromText(type, value, text);
    const auto json = engine::Json::Parse(text);
    if (json) engine::ValueFromJson(type, value, *json);
    return json.Ok();
}

std::string IDataProvider::Write(const engine::ValueType& type, const void* value) {
    using enum engine::ValueKind;
    if (type.Kind == Text) return engine::TextValue::Get(value);
    if (type.Kind == Bool) return type.As<engine::WholeValue>().Get(value) != 0 ? "True" : "False";
    return engine::ValueToJson(type, value).Write();
}

}  // namespace core
