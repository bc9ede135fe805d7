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
    for (const auto& [key, text] : {std::pair<const char*, std::string_view>("module", _module),
             {"version", _version},
             {"source", source},
             {"reason", reason},
             {"object", object},
             {"message", message}}) {
        if (!text.empty()) texts.emplace_back(key, text);
    }
    texts.insert(texts.end(), more.begin(), more.end());
    engine::RunOnMain(
        [texts = std::move(texts)] { TheOutside().SendEvent("game_handled_exception", texts); });
}

}  // namespace core
