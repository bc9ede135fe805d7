#include "core/data/FailureReports.h"

#include "engine/data/Paths.h"
#include "engine/run/Posted.h"

#include <cstdlib>
#include <utility>

namespace core {

std::string WithoutLogin(std::string text) {
    const char* home = std::getenv("HOME");
    const std::pair<std::string, const char*> folders[] = {
        {engine::Paths().Persistent.string(), "_persistentDataPath"}, {home ? home : "", "~"}};
    for (const auto& [folder, name] : folders) {
        if (folder.size() < 2) continue;  // skips "/", which is in every path
        for (std::size_t at = 0; (at = text.find(folder, at)) != std::string::npos;) {
            text.replace(at, folder.size(), name);
        }
    }
    return text;
}

namespace {

// Whether the byte at `at` belongs to a UTF-8 character that begins before it.
bool IsInsideCharacter(std::string_view text, std::size_t at) {
    return at < text.size() && (static_cast<unsigned char>(text[at]) & 0xC0) == 0x80;
}

std::string LastPart(std::string text, std::size_t longest) {
    if (longest == 0 || text.size() <= longest) return text;
    std::size_t start = text.size() - longest;
    while (IsInsideCharacter(text, start)) ++start;
    return text.substr(start);
}

std::string FirstPart(std::string text, std::size_t longest) {
    if (longest == 0 || text.size() <= longest) return text;
    std::size_t end = longest;
    while (IsInsideCharacter(text, end)) --end;
    return text.substr(0, end);
}

}  // namespace

void FailureReports::Report(std::string_view source,
    std::string_view reason,
    std::string_view object,
    std::string_view message,
    const EventTexts& more) const {
    engine::RunOnMain([*this,
                          source = std::string(source),
                          reason = std::string(reason),
                          object = std::string(object),
                          message = std::string(message),
                          more] {
        EventTexts texts;
        const auto add = [&](const char* key, std::string_view text) {
            if (!text.empty()) texts.emplace_back(key, text);
        };
        add("module", _module);
        add("version", _version);
        add("source", LastPart(WithoutLogin(source), _longest));
        add("reason", reason);
        add("object", WithoutLogin(object));
        texts.insert(texts.end(), more.begin(), more.end());
        add("message", FirstPart(WithoutLogin(message), _longest));
        TheOutside().SendEvent("game_handled_exception", texts);
    });
}

}  // namespace core
