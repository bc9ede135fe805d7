#include "core/data/FailureReports.h"

#include "engine/run/Posted.h"

#include <utility>

namespace core {

void FailureReports::Report(std::string_view source,
    std::string_view reason,
    std::string_view object,
    std::string_view message,
    const EventTexts& more) const {
    const auto isInside = [](std::string_view text, std::size_t at) {  // a character of several bytes
        return at < text.size() && (static_cast<unsigned char>(text[at]) & 0xC0) == 0x80;
    };
    if (_longest > 0 && source.size() > _longest) {
        std::size_t start = source.size() - _longest;
        while (isInside(source, start)) ++start;
        source.remove_prefix(start);
    }
    if (_longest > 0 && message.size() > _longest) {
        std::size_t end = _longest;
        while (isInside(message, end)) --end;
        message = message.substr(0, end);
    }
    EventTexts texts;
    const auto add = [&](const char* key, std::string_view text) {
        if (!text.empty()) texts.emplace_back(key, text);
    };
    add("module", _module);
    add("version", _version);
    add("source", source);
    add("reason", reason);
    add("object", object);
    texts.insert(texts.end(), more.begin(), more.end());
    add("message", message);
    engine::RunOnMain(
        [texts = std::move(texts)] { TheOutside().SendEvent("game_handled_exception", texts); });
}

}  // namespace core
